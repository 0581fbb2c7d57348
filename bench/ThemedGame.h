// A solo game on a theme of choice, in which garbage rises and the level goes up every fifteen seconds. It isn't the
// player's first one, which would begin with words about the controls over the well.
#pragma once

#include "app/profile/ProfileManager.h"
#include "protocol/config.h"
#include "protocol/profile.h"
#include "runtime/scene/Resources.h"
#include "tests/support/game/ScriptedGame.h"
#include "themes/framework/DravixThemeCatalog.h"

namespace Quarrow::Vexa {

class ThemedGame : public Testing::ScriptedGame {
public:
    ThemedGame(const std::string& theme, Runtime::Vector2 screenSize, bool hasGates = true) : ScriptedGame(screenSize) {
        if (hasGates)
            server.ChangeConfig(AddGates);
        StartAtHome();
        const auto catalog = Runtime::Resources::Require<Theme::DravixThemeCatalog>("themes/catalog");
        if (!catalog->HasTheme(theme))
            throw Exception("The catalogue has no theme \"" + theme + "\"");
        catalog->GetTheme(theme).Data(); // throws here if it is broken, where the game would choose another
        ProfileManager::Player()->playerPreferences->selectedTheme = theme;
        ProfileManager::Player()->analyticsInfo.emplace().soloGameCount = 1;
    }

    static std::vector<std::string> AllThemes() {
        const Testing::Stage stage;
        std::vector<std::string> ids;
        for (const auto& theme : Runtime::Resources::Require<Theme::DravixThemeCatalog>("themes/catalog")->List())
            ids.push_back(theme.id);
        return ids;
    }

private:
    static void AddGates(Config::Data& config) {
        constexpr int duration = 900, breakDuration = 60, unreachable = 1'000'000;
        config.trialsDatas["garbage"] = Config::TrialsData("garbage", breakDuration, {});
        for (const int level : {1, 2, 3, 4, 5, 6}) {
            const std::string id = "garbage-" + std::to_string(level);
            config.trialGateDatas[id] = {
                id, duration, std::int8_t(level), unreachable, 1.0, Config::TrialPenaltyType::GarbageWell, 2};
            config.trialsDatas["garbage"].gates.push_back(id);
        }
        for (auto& [id, rules] : config.dravixDatas)
            if (rules.gameMode == Config::GameMode::Marathon)
                rules.trialsDataID = "garbage";
    }
};

} // namespace Quarrow::Vexa
