// What the collector learns of a new player's first start, first game and first battle.
#include "tests/program/BattleTest.h"
#include "tests/program/CollectedEvents.h"

#include <set>

namespace Quarrow::Vexa {
namespace {

class RoadTest : public BattleTest {
protected:
    void SetUp() override {}

    /// Presses a button, and waits until what follows has come to rest.
    void Choose(const char* button) {
        Press(button);
        Play(1);
    }

    /// Its name, or for a view "+" where it opens and "-" where it closes, with the view's name.
    static std::string WordOf(const Json& event) {
        const std::string name = event["en"], view = event.value("name", "");
        return name.ends_with("ViewLeave") ? "-" + view : event.contains("name") ? "+" + view : name;
    }
};

TEST_F(RoadTest, TheCollectorHearsOfEachStepOnceAndInOrder) {
    Start();
    Choose("Remind me");
    keyboard.Type("Mirabel");
    keyboard.Press(Key::Enter);

    StartSolo();
    Play(1);
    keyboard.Press(Key::Escape);
    Play(1);
    Choose("Resume");
    while (IsPlaying())
        keyboard.Press(Key::Space);
    PlayUntilShown("UIMarathonBlockoutPopupView");
    Choose("Done");

    EnterLobby();
    AwaitStart();
    while (IsPlaying())
        keyboard.Press(Key::Space);
    ReadResult(blockout);
    Choose("Done");
    Play(10);

    constexpr std::size_t launchEvents = 3; // before the player is known
    const Words expected{"Launch", "FreshInstall", "AuthSuccess", "-Loading", "+OnboardingScreen",
                         "OnBoardingGetNotified", "-OnboardingScreen", "+AskForNameScreen", "-AskForNameScreen",
                         "+GameSelection",
                         // the solo game
                         "SoloCountDown", "SoloStart", "-GameSelection", "+Gameplay", "SoloEnter", "SoloLevelUp",
                         "SoloPause", "+QuitGamePopup", "-Gameplay", "SoloContinue", "+Gameplay", "-QuitGamePopup",
                         "SoloBlockout", "+MarathonBlockoutPopup", "-Gameplay", "+Gameplay", "-MarathonBlockoutPopup",
                         "SoloEnd", "-Gameplay", "+GameSelection",
                         // the battle
                         "VantorStart", "+BasicPopup", "-GameSelection", "+GameSelection", "-BasicPopup",
                         "-GameSelection", "+Lobby", "-Lobby", "+MultiplayerGame", "+VantorBlockoutPopup",
                         "-MultiplayerGame", "-VantorBlockoutPopup", "-MultiplayerGame", "+GameSelection"};
    const std::string player = server.Player().basicInfo->gamerId;
    Words story;
    std::set<std::string> games;
    int seq = 0;
    for (const Json& event : CollectedEvents(host.facts.persistentFolder)) {
        EXPECT_EQ(event["seq"], seq++);
        if (event["en"] == "ContentView")
            continue; // their number depends on the films' lengths
        EXPECT_EQ(event["uid"] == player, story.size() >= launchEvents);
        story.push_back(WordOf(event));
        if (event["ec"] == "GAME")
            games.insert(event["iid"]);
    }
    EXPECT_EQ(story, expected);
    EXPECT_EQ(games.size(), 2u);
}

} // namespace
} // namespace Quarrow::Vexa
