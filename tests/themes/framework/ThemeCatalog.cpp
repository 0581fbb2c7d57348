// The catalogue of themes, and what a theme's record must have.
#include "app/profile/ProfileManager.h"
#include "runtime/scene/Resources.h"
#include "runtime/scene/Scene.h"
#include "tests/support/game/GameTest.h"
#include "themes/framework/DravixThemeCatalog.h"
#include "themes/framework/DravixThemeData.h"

namespace Quarrow::Vexa::Theme {
namespace {

using ThemeDataTest = Testing::StageTest;
using ThemeCatalogTest = Testing::GameTest;

// Each case swaps one piece of the working base theme for something faulty, loads the result as
// "faulty" and looks for the matching message in the exception.
TEST_F(ThemeDataTest, AFaultyThemeTellsItsAuthorWhatIsWrong) {
    resources.Write("Cells.xml", R"(<Object><Object name="i"><MonominoObject/></Object></Object>)");
    // Both the sound and the music named here are missing. The last two cases load this same file
    // but look for different messages, so one exception has to report both faults rather than stop
    // at the first.
    resources.Write("Audio.xml", R"(<DravixThemeAudio folder="base" moveAudio="base/mvoe" music="none/tune"/>)");
    const struct {
        std::string part, replacement, message;
    } cases[] = {
        {"themes/base/cells", "Cells", R"(<tetrominos letter="U"> is missing)"},
        {"<ghost ", R"(<tetrominos letter="X"/><ghost )", R"("X" is not one of the values of TetrominoLetter)"},
        {"<ghost ", R"(<tetrominos letter="T"/><ghost )", "the previewMonomino of T is missing"},
        {"themes/shared/GhostCell", "", "the monomino of <ghost> is missing"},
        {"themes/base/behaviour", "", "the behaviour is missing"},
        {"themes/base/board", "themes/shared/Piece", "has no BoardObject"},
        {"themes/shared/marker/Marker", "", "the garbageMarkerPrefab is missing"},
        {"themes/base/audio", "Audio", R"(the sound "base/mvoe" is missing)"},
        {"themes/base/audio", "Audio", R"(the music "none/tune" is missing)"},
    };
    for (const auto& [part, replacement, message] : cases) {
        // Read afresh for each case, so that the faults don't pile up.
        std::string xml = *Resources::ReadFile("themes/base/theme.xml");
        // Only the first occurrence is replaced. The part must occur in the base theme: otherwise
        // find gives npos and replace throws std::out_of_range, which the catch below doesn't
        // take.
        resources.Write("faulty.xml", xml.replace(xml.find(part), part.size(), replacement));
        try {
            Resources::Require<DravixThemeData>("faulty");
            // Reached only if the faulty theme loads without complaint. FAIL returns from the
            // test, so the cases after it don't run.
            FAIL() << message;
        } catch (const MarkupException& exception) {
            const std::string_view told = exception.what();
            EXPECT_TRUE(told.starts_with("faulty.xml:") && told.find(message) != told.npos) << told;
        }
    }
}

// Covers an id that the catalogue lacks and a listed id whose data can't be loaded. Both must end
// with the base theme and the same popup.
TEST_F(ThemeCatalogTest, AThemeThatIsMissingOrBrokenFallsBackWithAPopup) {
    // Nothing minds that the first theme's data is missing until it is played.
    resources.Write(
        "both.xml",
        R"(<DravixThemeCatalog><list id="Korvu" folder="nowhere"/> <list id="Base"/></DravixThemeCatalog>)");
    resources.Write("other.xml", R"(<DravixThemeCatalog><list id="Korvu"/><list id="Anime"/></DravixThemeCatalog>)");
    StartAtHome();
    const auto selector =
        Make(R"(<Object><DravixThemeSelector themeCatalog="both"/></Object>)")->GetComponent<DravixThemeSelector>();
    EXPECT_TRUE(selector->HasPlayerTheme());
    EXPECT_EQ(selector->GetPlayerTheme()->Name(), "themes/base/theme");
    Play(1);
    // A single view after a second of play means that no popup came up.
    EXPECT_EQ(Views(), std::vector<std::string>{"UIGameSelectionView"});

    // The ids differ only in case: "korvu" isn't listed, while "Korvu" is, but its folder leads
    // nowhere.
    for (const std::string theme : {"korvu", "Korvu"}) {
        const bool isListed = theme == "Korvu";
        ProfileManager::Player()->playerPreferences->selectedTheme = theme;
        EXPECT_EQ(selector->HasPlayerTheme(), isListed);
        EXPECT_EQ(selector->GetPlayerTheme()->Name(), "themes/base/theme");
        // The bool counts as 0 or 1: the unlisted id logs no error, the listed one exactly one.
        EXPECT_EQ(TakeErrors().size(), isListed);
        PlayUntilShown("UIGenericPopupView");
        const std::string text = "The theme " + theme + " isn't in this version, so you get the standard one.";
        EXPECT_EQ(Texts(), (std::vector<std::string>{"Themes Error", text, "OK"}));
        Press("OK");
        // Waits until the popup is gone, so that the next round can't take the old one for its
        // own.
        PlayUntil([&] { return Views().size() == 1; });
    }

    // An empty id gets the first theme of the list.
    EXPECT_EQ(Resources::Require<DravixThemeCatalog>("other")->GetTheme("").id, "Korvu");
}

TEST_F(ThemeCatalogTest, AThemeIsFreedWhenAnotherIsPlayedAndCanBePlayedAgain) {
    for (const std::string& path : Resources::List("themes/base", ".xml")) {
        std::string xml = *Resources::ReadFile(path + ".xml");
        // Both folder names have 12 characters, so the replacement keeps the length. The search
        // resumes at the replaced text, which no longer matches, and so moves on.
        for (std::size_t at = 0; (at = xml.find("themes/base/", at)) != xml.npos;)
            xml.replace(at, 12, "themes/copy/");
        // For example, "themes/base/cells" becomes "themes/copy/cells.xml".
        resources.Write("themes/copy/" + path.substr(12) + ".xml", xml);
    }
    resources.Write("themes/catalog.xml", R"(<DravixThemeCatalog><list id="Base"/>
        <list id="Copy"/></DravixThemeCatalog>)");
    StartAtHome();

    std::vector<int> objects;
    Ref<SceneObject> cells;
    // Even rounds play Base and odd ones Copy, so every game after the first changes the theme.
    for (int game = 0; game < 6; ++game) {
        const bool isCopy = game % 2 == 1;
        ProfileManager::Player()->playerPreferences->selectedTheme = isCopy ? "Copy" : "Base";
        StartSolo();
        // Still refers to the template from the last round, so it must have become empty once this
        // game started. In the first round it is empty anyway.
        EXPECT_FALSE(cells) << "of the theme before";
        cells = Resources::LoadTemplate(isCopy ? "themes/copy/cells" : "themes/base/cells");
        Play(1);
        keyboard.Press(Key::Escape);
        Play(2);
        Press("Quit");
        PlayUntilShown("UIGameSelectionView");
        Play(3);
        objects.push_back(Scene::ObjectCount());
    }
    // Rounds 3 and 5 both end a game with Copy, so like is compared with like. Objects left behind
    // by each game would make the later count higher.
    EXPECT_EQ(objects[5], objects[3]);
}

} // namespace
} // namespace Quarrow::Vexa::Theme
