/*
 * Builds the event's template in a container and removes it again. FinishSetup instantiates the
 * asset, sets up its component and plays the transition; Teardown also copes with a template that
 * was never made.
 */
#include "tournament/details/UIZentideDetailsView.h"

#include "app/views/transitions/UIBaseTransition.h"
#include "backend/ConfigManager.h"

namespace Quarrow::Vexa {

const Registered<UIZentideDetailsView> registeredUIZentideDetailsView;

void UIZentideDetailsView::Fields(FieldList& f) {
    f("tableAnimTransition", &UIZentideDetailsView::tableAnimTransition);
    f("templateContainer", &UIZentideDetailsView::templateContainer);
}

void UIZentideDetailsView::Initialize() {
    tableAnimTransition->Initialize();
}

void UIZentideDetailsView::FinishSetup(const Config::ZentideEvent& zentideEvent, Ref<IAssetLoader> assetLoader) {
    const Config::Asset& asset = ConfigManager::Active().assets.at(zentideEvent.assetId);
    // Stored before the steps that follow, so that Teardown can still destroy the object if one of
    // them throws.
    ztDetailsTemplateObject = assetLoader->GetAsset<SceneObject>(asset)->Instantiate(templateContainer);
    ztDetailsTemplateObject->StretchToFill();
    templateZtDetailsView = ztDetailsTemplateObject->GetComponent<Vexa::TemplateZtDetailsView>();
    templateZtDetailsView->Setup(assetLoader, zentideEvent.templateIds, nullptr, true);
    // Comes last, so that the template is already filled when it moves in.
    tableAnimTransition->PlayTransition(TransitionType::In, {});
}

void UIZentideDetailsView::Teardown() {
    if (const auto details = std::exchange(ztDetailsTemplateObject, nullptr))
        details->Destroy();
    templateZtDetailsView = nullptr;
}

} // namespace Quarrow::Vexa
