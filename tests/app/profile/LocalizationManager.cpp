/*
 * Checks that texts are looked up in the data set last, that they are dropped when the stage ends,
 * and that the debug language stays apart from the active one.
 */
#include "app/profile/LocalizationManager.h"

#include "app/profile/LocalizedButtonStrings.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Vexa {
namespace {

TEST(Localization, TranslationsEndWithTheGame) {
    {
        Testing::Stage stage;
        EXPECT_EQ(LocalizationManager::Get("OK"), "");
        const auto german = std::make_shared<Config::LocalizationData>();
        // The entry's own key differs from the one it is stored under. The result "Gut" shows that
        // the look-up ends here and doesn't go on to "CANCEL".
        german->strings["OK"] = Config::Create("CANCEL", "Gut");
        german->strings["CANCEL"] = Config::Create("CANCEL", "Abbrechen");
        LocalizationManager::SetData(german);
        EXPECT_EQ(LocalizationManager::Get("OK"), "Gut");
        EXPECT_EQ(LocalizationManager::Get("SKIP"), "");
        EXPECT_EQ(Config::LocalizedValue(LocalizedButtonStrings::OK), "Gut");
    }
    // Without translations the button's text falls back to its default, whereas Get gives an empty
    // string for an unknown key.
    EXPECT_EQ(Config::LocalizedValue(LocalizedButtonStrings::OK), "OK");
}

TEST(Localization, TheDebugLanguageIsTheDevicesUntilSetAndNotActiveInThisBuild) {
    Testing::Stage stage;
    stage.host.facts.language = "German";
    EXPECT_EQ(LocalizationManager::DebugLanguage(), "German");
    LocalizationManager::SetDebugLanguage("French");
    EXPECT_EQ(LocalizationManager::DebugLanguage(), "French");
    EXPECT_EQ(LocalizationManager::ActiveLanguage(), "German");
}

} // namespace
} // namespace Quarrow::Vexa
