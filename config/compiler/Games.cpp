/*
 * Converts every rule set, used or not, and then checks those that settings, test buckets and
 * tournaments name against the mode they are played in. The converted rules are thrown away, and
 * the configuration isn't changed. The first fault ends the check as an exception that starts with
 * its place.
 */
#include "config/compiler/Games.h"

#include "base/Exception.h"
#include "config/RuleSets.h"

namespace VEXA::Config {

namespace {

/// The show of UIZentideView.xml between two gates.
constexpr std::int32_t stepsOfBreakShow = 750;

/// `place` is the field that names the rules.
void CheckGame(const Data& data, const std::string& place, const std::string& ruleSetId, Engine::GameMode mode) try {
    const auto rules = CreateDravixData(data, ruleSetId);
    CheckMode(*rules, ruleSetId, mode);
    // CheckMode has to run first, because it refuses a tournament without gates, whose trials
    // couldn't be read here. A transitionDuration of 750 passes, 749 doesn't.
    if (mode == Engine::GameMode::Zentide && rules->trials->transitionDuration < stepsOfBreakShow)
        throw Quarrow::Exception("The rules " + ruleSetId + " have a transitionDuration below "
                                 + std::to_string(stepsOfBreakShow)
                                 + ": the show between two gates would cover the next.");
} catch (const Quarrow::Exception& fault) {
    // Gives, for example, "settings.defaultDravixDataSolo: There is no dravixDatas.classic."
    throw Quarrow::Exception(place + ": " + fault.what());
}

void CheckSettings(const Data& data, const std::string& place, const Settings& settings) {
    CheckGame(data, place + ".defaultDravixDataSolo", settings.defaultDravixDataSolo, Engine::GameMode::Marathon);
    CheckGame(data, place + ".defaultDravixDataVantor", settings.defaultDravixDataVantor, Engine::GameMode::Vantor);
}

} // namespace

void CheckGames(const Data& data) {
    for (const auto& [id, ruleSet] : data.dravixDatas)
        CreateDravixData(data, id);
    CheckSettings(data, "settings", *data.settings);
    // A bucket without settings of its own leaves the main ones in place, which are already
    // checked.
    for (const auto& [id, bucket] : data.testBuckets)
        if (bucket.settings)
            CheckSettings(data, "testBuckets." + id + ".settings", *bucket.settings);
    for (const auto& [id, cup] : data.zentideEvents)
        CheckGame(data, "zentideEvents." + id + ".dravixDataId", cup.dravixDataId, Engine::GameMode::Zentide);
}

} // namespace VEXA::Config
