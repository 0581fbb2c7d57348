// The header of a battle season: a templated view that tells when the season ends.
#pragma once

#include "protocol/config.h"
#include "ui/templates/TemplateAssetView.h"

namespace Quarrow::Vexa {

class TemplateVantorSeasonView : public TemplateModelView<Config::VantorSeason> {
public:
    using TemplateModelView::Setup;
    void Setup(const Config::VantorSeason* model, Ref<IAssetLoader> loader,
               const std::vector<std::string>& withTemplates) override;
    void PromiseImplicits(const AddImplicit& addImplicit) const override;

private:
    void DeliverImplicits(Replacements& replacements) override;
};

} // namespace Quarrow::Vexa
