/*
 * Builds the view of one prize from the template that the prize names for the place where it
 * appears. A PrizePlace tells, through pointers to members, which fields of a prize hold the
 * asset, the template ids and the prefetches for that place. A screen collects these with
 * AddAssets, and Create later gets the asset from the loader by the same id. The view then feeds
 * the template: PromiseImplicits announces the symbols with their types, and DeliverImplicits
 * supplies their values.
 */
#include "tournament/prizes/TemplatePrizeDrawView.h"

#include "config/LocalizedText.h"
#include "runtime/core/Log.h"
#include "runtime/format/Format.h"
#include "tournament/prizes/PrizeMoney.h"

namespace Quarrow::Vexa {

const Registered<TemplatePrizeDrawView> registeredTemplatePrizeDrawView;

// The toast reads the notification fields of a prize. Within a place, all three pointers have to
// belong together, as Create applies the template ids to the asset of the same place.
constexpr PrizePlace PrizePlace::list{&Config::PrizeDraw::listAssetId, &Config::PrizeDraw::listTemplateIds,
                                      &Config::PrizeDraw::listTemplatePrefetch},
    PrizePlace::summary{&Config::PrizeDraw::summaryAssetId, &Config::PrizeDraw::summaryTemplateIds,
                        &Config::PrizeDraw::summaryTemplatePrefetch},
    PrizePlace::toast{&Config::PrizeDraw::notificationAssetId, &Config::PrizeDraw::notificationTemplateIds,
                      &Config::PrizeDraw::notificationTemplatePrefetch};

void PrizePlace::AddAssets(const std::vector<Config::PrizeDraw>& prizeDraws, ViewAssets& assets) const {
    for (const Config::PrizeDraw& prizeDraw : prizeDraws) {
        const auto& prefetched = prizeDraw.*prefetches;
        // Ids go in as they are, so prizes that share an asset add it more than once.
        assets.AssetIds.push_back(prizeDraw.*assetId);
        assets.Prefetches.insert(assets.Prefetches.end(), prefetched.begin(), prefetched.end());
    }
}

void PrizePlace::AddAllAssets(const std::vector<Config::PrizeDraw>& prizeDraws, ViewAssets& assets) {
    for (const PrizePlace& place : {summary, toast, list})
        place.AddAssets(prizeDraws, assets);
}

void TemplatePrizeDrawView::Setup(const Config::PrizeDraw& model, std::string format, Ref<IAssetLoader> loader,
                                  const std::vector<std::string>& withTemplates) {
    // Stored first, so that the format is in place whenever DeliverImplicits, which reads it, gets
    // called.
    currencyFormat = std::move(format);
    Setup(&model, loader, withTemplates);
}

Ref<TemplatePrizeDrawView> TemplatePrizeDrawView::Create(const Config::PrizeDraw& model, const PrizePlace& place,
                                                         const std::string& currencyFormat, Ref<IAssetLoader> loader,
                                                         Ref<SceneObject> parent) {
    Ref<SceneObject> object;
    Ref<TemplatePrizeDrawView> view;
    Guarded("making the view of a prize", [&] {
        if (const auto original = loader->GetAssetById<SceneObject>(model.*place.assetId)) {
            object = original->Instantiate(parent);
            object->GetComponent<TemplatePrizeDrawView>()->Setup(model, currencyFormat, loader,
                                                                 model.*place.templateIds);
            view = object->GetComponent<TemplatePrizeDrawView>();
        }
    });
    // The view is assigned only after Setup has come through, so an object without one is half
    // made. It is destroyed, or it would stay below the parent.
    if (object && !view)
        object->Destroy();
    return view;
}

void TemplatePrizeDrawView::PromiseImplicits(const AddImplicit& addImplicit) const {
    using enum Config::TemplateSymbolType;
    // These ids have to match the keys that DeliverImplicits fills in, and so does the icon, which
    // is announced as a sprite instead of a string.
    for (const char* id :
         {"prizedraw.name", "prizedraw.objective", "prizedraw.value", "prizedraw.amount", "prizedraw.maxwinners"})
        addImplicit(String, id);
    addImplicit(AsyncSprite, "prizedraw.icon");
}

void TemplatePrizeDrawView::DeliverImplicits(Replacements& replacements) {
    const Config::PrizeDraw* prizeDraw = Info();
    if (!prizeDraw)
        return;
    replacements["prizedraw.name"] = Config::LocalizedValue(*prizeDraw->nameLabel);
    replacements["prizedraw.objective"] = Config::LocalizedValue(*prizeDraw->objectiveLabel);
    replacements["prizedraw.value"] = Format("{0:N0}", prizeDraw->value);
    // Only the amount is money and takes the currency pattern; value and maxwinners are written as
    // plain whole numbers.
    replacements["prizedraw.amount"] = PrizeMoney(prizeDraw->amount, currencyFormat);
    replacements["prizedraw.maxwinners"] = Format("{0:N0}", prizeDraw->maxWinners);
    replacements["prizedraw.icon"] = std::string(prizeDraw->icon);
}

} // namespace Quarrow::Vexa
