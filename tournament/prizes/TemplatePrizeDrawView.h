// The templated view of one prize: a card in a list, or a toast in the game.
#pragma once

#include "protocol/config.h"
#include "ui/templates/TemplateAssetView.h"

namespace Quarrow::Vexa {

class TemplatePrizeDrawView : public TemplateModelView<Config::PrizeDraw> {
public:
    using TemplateModelView::Setup;
    /// Amounts of money have this number pattern.
    void Setup(const Config::PrizeDraw& model, std::string currencyFormat, Ref<IAssetLoader> loader,
               const std::vector<std::string>& withTemplates);
    void PromiseImplicits(const AddImplicit& addImplicit) const override;

    /// Makes a copy of the template with this asset id below the parent, and sets it up. Null when there is no such
    /// template, which is logged.
    static Ref<TemplatePrizeDrawView> Create(const std::string& assetId, Ref<SceneObject> parent,
                                             const Config::PrizeDraw& model, const std::string& currencyFormat,
                                             Ref<IAssetLoader> loader, const std::vector<std::string>& withTemplates);

private:
    void DeliverImplicits(Replacements& replacements) override;

    std::string currencyFormat;
};

} // namespace Quarrow::Vexa
