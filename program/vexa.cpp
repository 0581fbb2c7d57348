// The game.
#include "program/DesktopGame.h"
#include "runtime/scene/FieldTypes.h"
#include "runtime/window/Window.h"

#include <iostream>

// Creates the game object, then runs the main window; a std::exception from either ends the
// program with its message on standard error and status 1.
int main() {
    using namespace Quarrow;
    try {
        const Vexa::DesktopGame game;
        Runtime::Color bars;
        Runtime::ParseValue("trough", bars);
        Runtime::Window("Vexa", "notifications/icon_0", bars).Run();
    } catch (const std::exception& exception) {
        std::cerr << exception.what() << '\n';
        return 1;
    }
}
