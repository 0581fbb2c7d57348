// The view over the board in a match against others. Nothing pauses such a game, and the back key asks whether to
// leave.
#pragma once

#include "ui/playing/UIGameplayView.h"

namespace Quarrow::Vexa {

class ConnectivityIndicatorWidget;

class UIMatchGameView : public UIGameplayView {
public:
    /// Raised by the back key.
    Event<> OnClickLeave;

    static void Fields(FieldList& f);

    void TogglePauseButton(bool isOn);
    const Ref<Vexa::ConnectivityIndicatorWidget>& ConnectivityIndicatorWidget() const {
        return connectivityIndicatorWidget;
    }
    void HandleBackKey() override { OnClickLeave(); }
    void ShowCountDown(Action onFinish) override;

protected:
    void Initialize() override;

    Ref<Button> pauseButton; // may be null
    Ref<Vexa::ConnectivityIndicatorWidget> connectivityIndicatorWidget;
};

} // namespace Quarrow::Vexa
