/*
 * Supplies a season's template with two values of its own: when the season's main phase ends, and
 * the text that announces it. PromiseImplicits declares both symbols with their types, and
 * DeliverImplicits fills the same names from the current season and the localized texts.
 */
#include "ui/screens/rankings/TemplateVantorSeasonView.h"

#include "backend/UnlockUtils.h"
#include "config/LocalizedText.h"

namespace Quarrow::Vexa {

const Registered<TemplateVantorSeasonView> registeredTemplateVantorSeasonView;

namespace {

const Config::LocalizedString VANTOR_COMPETITION_ENDS_IN_FORMAT =
    Config::Create("VANTOR_COMPETITION_ENDS_IN_FORMAT", "Competition Ends in {0}");

/// In milliseconds since 1970, or 0 when the season isn't running.
std::int64_t EndOf(const Config::VantorSeason* season) {
    // A null season and one without a main window end up alike, as an empty optional that becomes
    // 0.
    const auto window = season ? UnlockUtils::GetConfigEventInfo({season->eventId}, EventPhases::Main, false)
                               : std::optional<EventInfo>();
    return window ? std::chrono::duration_cast<std::chrono::milliseconds>(window->endTime.time_since_epoch()).count()
                  : 0;
}

} // namespace

void TemplateVantorSeasonView::Setup(const Config::VantorSeason* model, Ref<IAssetLoader> loader,
                                     const std::vector<std::string>& withTemplates) {
    analyticsInfo = "TemplateVantorSeasonView";
    TemplateModelView::Setup(model, loader, withTemplates);
}

void TemplateVantorSeasonView::PromiseImplicits(const AddImplicit& addImplicit) const {
    addImplicit(Config::TemplateSymbolType::DateTime, "vantor.season.main.endtime");
    addImplicit(Config::TemplateSymbolType::String, "vantor.season.main.endformat");
}

// The names must match the promised ones. The end time goes out as decimal text, and the format
// with its {0} still unfilled.
void TemplateVantorSeasonView::DeliverImplicits(Replacements& replacements) {
    replacements["vantor.season.main.endtime"] = std::to_string(EndOf(Info()));
    replacements["vantor.season.main.endformat"] = Config::LocalizedValue(VANTOR_COMPETITION_ENDS_IN_FORMAT);
}

} // namespace Quarrow::Vexa
