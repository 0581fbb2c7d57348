// The view of a tournament's waiting room, which the event's own template fills.
#pragma once

#include "app/views/UIView.h"
#include "protocol/config.h"
#include "tournament/details/TemplateZtDetailsView.h"

namespace Quarrow::Vexa {

class UIBaseTransition;

class UIZentideDetailsView : public UIView {
public:
    static void Fields(FieldList& f);

    /// Makes the event's template and brings it in. Throws when the template can't be made.
    void FinishSetup(const Config::ZentideEvent& zentideEvent, Ref<IAssetLoader> assetLoader);
    void Teardown();

    /// Null until FinishSetup.
    const Ref<Vexa::TemplateZtDetailsView>& TemplateZtDetailsView() const { return templateZtDetailsView; }

private:
    void Initialize() override;

    Ref<UIBaseTransition> tableAnimTransition;
    Ref<SceneObject> templateContainer;
    Ref<SceneObject> ztDetailsTemplateObject;
    Ref<Vexa::TemplateZtDetailsView> templateZtDetailsView;
};

} // namespace Quarrow::Vexa
