// Plays recorded games again: each must raise the very events that it raised when it was recorded.
//
// A game is a script GAME.txt with its print GAME.events, as `engine-run --brief GAME.txt` gives it. If one must be
// recorded anew, the engine needs a new fingerprint, DravixEngine::Hash: builds before the change play it otherwise.

#include "engine/driver/EventPrinter.h"
#include "engine/driver/Script.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <sstream>

namespace Quarrow::Vexa::Engine {
namespace {

class RecordedGames : public testing::TestWithParam<std::string> {};

std::vector<std::string> FindGames() {
    std::vector<std::string> names;
    for (const auto& entry : std::filesystem::directory_iterator(GAMES))
        if (entry.path().extension() == ".txt")
            names.push_back(entry.path().stem());
    std::sort(names.begin(), names.end());
    return names;
}

TEST_P(RecordedGames, GoTheSameWay) {
    const std::string path = std::string(GAMES) + "/" + GetParam();
    std::ifstream text(path + ".txt");
    const Script script = Script::Read(text);
    std::stringstream events;
    DravixEngine engine(std::make_shared<const DravixData>(script.rules), script.seed, DravixEngineOptions::SafeMode);
    EventPrinter printer(engine, events, {.brief = true});
    script.Play(engine);
    printer.PrintEndState();

    std::ifstream recorded(path + ".events");
    ASSERT_TRUE(recorded) << "no recording of " << GetParam();
    std::string expected, actual;
    for (int line = 1; std::getline(recorded, expected); ++line) {
        ASSERT_TRUE(std::getline(events, actual)) << "ends before line " << line << ": " << expected;
        ASSERT_EQ(actual, expected) << "line " << line;
    }
    EXPECT_FALSE(std::getline(events, actual)) << "goes on: " << actual;
}

INSTANTIATE_TEST_SUITE_P(, RecordedGames, testing::ValuesIn(FindGames()), [](const auto& info) { return info.param; });

} // namespace
} // namespace Quarrow::Vexa::Engine
