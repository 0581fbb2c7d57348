// Plays a script without a screen and prints every event, then how the game stands.

#include "engine/driver/EventPrinter.h"
#include "engine/driver/Script.h"

#include <fstream>
#include <iostream>

using namespace Quarrow::Vexa::Engine;

int main(int argc, char** argv) {
    EventPrinter::Options options;
    std::string path;
    // The subspan leaves out the program's name. Of several paths the last one counts, and an
    // unknown option is taken for a path.
    for (const std::string argument : std::span(argv, static_cast<std::size_t>(argc)).subspan(1)) {
        if (argument == "--brief")
            options.brief = true;
        else if (argument == "--full")
            options.full = true;
        else
            path = argument;
    }
    // Without a path the opening fails too, so the usage covers a missing argument and an
    // unreadable script alike.
    std::ifstream file(path);
    if (!file) {
        std::cerr << "usage: engine-run [--brief] [--full] SCRIPT\n";
        return 2;
    }
    try {
        std::ios::sync_with_stdio(false);
        const Script script = Script::Read(file);
        DravixEngine engine(std::make_shared<const DravixData>(script.rules), script.seed,
                            DravixEngineOptions::SafeMode);
        EventPrinter printer(engine, std::cout, options);
        engine.OnRuleFault.Add([](const std::string& message) { std::cerr << message << '\n'; });
        script.Play(engine);
        printer.PrintEndState();
    } catch (const std::exception& exception) {
        // Without the sync to stdio, std::cout keeps its own buffer. Flushing it first puts the
        // events printed so far before the error.
        std::cout.flush();
        std::cerr << path << ": " << exception.what() << '\n';
        return 1;
    }
}
