#include "tournament/prizes/TemplatePrizeDrawView.h"

#include "config/LocalizedText.h"
#include "runtime/core/Log.h"
#include "runtime/format/Format.h"
#include "tournament/prizes/PrizeMoney.h"

namespace Quarrow::Vexa {

const Registered<TemplatePrizeDrawView> registeredTemplatePrizeDrawView;

void TemplatePrizeDrawView::Setup(const Config::PrizeDraw& model, std::string format, Ref<IAssetLoader> loader,
                                  const std::vector<std::string>& withTemplates) {
    currencyFormat = std::move(format);
    Setup(&model, loader, withTemplates);
}

Ref<TemplatePrizeDrawView> TemplatePrizeDrawView::Create(const std::string& assetId, Ref<SceneObject> parent,
                                                         const Config::PrizeDraw& model,
                                                         const std::string& currencyFormat, Ref<IAssetLoader> loader,
                                                         const std::vector<std::string>& withTemplates) {
    Ref<TemplatePrizeDrawView> view;
    Guarded("making the view of a prize", [&] {
        if (const auto original = loader->GetAssetById<SceneObject>(assetId))
            view = original->Instantiate(parent)->GetComponent<TemplatePrizeDrawView>();
        if (view)
            view->Setup(model, currencyFormat, loader, withTemplates);
    });
    return view;
}

void TemplatePrizeDrawView::PromiseImplicits(const AddImplicit& addImplicit) const {
    using enum Config::TemplateSymbolType;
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
    replacements["prizedraw.amount"] = PrizeMoney(prizeDraw->amount, currencyFormat);
    replacements["prizedraw.maxwinners"] = Format("{0:N0}", prizeDraw->maxWinners);
    replacements["prizedraw.icon"] = std::string(prizeDraw->icon);
}

} // namespace Quarrow::Vexa
