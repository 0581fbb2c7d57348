// The templated view of one prize: a card in a list, or a toast in the game.
#pragma once

#include "app/views/loading/ViewAssets.h"
#include "ui/templates/TemplateAssetView.h"

namespace Quarrow::Vexa {

/// A place where prizes are shown. Each prize has a template of its own for it.
struct PrizePlace {
    VEXA::Text Config::PrizeDraw::* assetId;
    VEXA::List<std::string> Config::PrizeDraw::* templateIds;
    VEXA::List<Config::TemplatePrefetch> Config::PrizeDraw::* prefetches;

    static const PrizePlace list, summary, toast;

    /// Adds what the screen has to load for its TemplatePrizeDrawViews.
    void AddAssets(const std::vector<Config::PrizeDraw>& prizeDraws, ViewAssets& assets) const;
    /// Adds what is needed in all places, so that nothing has to be loaded in the middle of a tournament.
    static void AddAllAssets(const std::vector<Config::PrizeDraw>& prizeDraws, ViewAssets& assets);
};

class TemplatePrizeDrawView : public TemplateModelView<Config::PrizeDraw> {
public:
    using TemplateModelView::Setup;
    /// Amounts of money have this number pattern.
    void Setup(const Config::PrizeDraw& model, std::string currencyFormat, Ref<IAssetLoader> loader,
               const std::vector<std::string>& withTemplates);
    void PromiseImplicits(const AddImplicit& addImplicit) const override;

    /// Makes the prize's view for this place below the parent. Null when that fails, which is logged, or when the prize
    /// names no template.
    static Ref<TemplatePrizeDrawView> Create(const Config::PrizeDraw& model, const PrizePlace& place,
                                             const std::string& currencyFormat, Ref<IAssetLoader> loader,
                                             Ref<SceneObject> parent);

private:
    void DeliverImplicits(Replacements& replacements) override;

    std::string currencyFormat;
};

} // namespace Quarrow::Vexa
