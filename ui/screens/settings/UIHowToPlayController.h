// The screen with the rules of the game, as a page to scroll through.
#pragma once

#include "app/views/UIController.h"
#include "runtime/controls/Button.h"
#include "runtime/controls/ScrollView.h"

namespace Quarrow::Vexa {

class UIHowToPlayView : public UIView {
public:
    Event<> OnClickBack;

    static void Fields(FieldList& f);

    /// Scrolls to where the player left the page the last time.
    void Setup();

private:
    void Initialize() override;
    void OnClickBackHandler();

    Ref<Button> backButton;
    Ref<ScrollView> scrollRect;
    float verticalNormalizedPosition = 1;
};

class UIHowToPlayController : public UIController<UIHowToPlayView> {
    void OnShowStart() override;
    void GoBackClicked();
};

} // namespace Quarrow::Vexa
