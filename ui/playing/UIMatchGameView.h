// The view over the board in a match against others. Nothing pauses such a game, and the back key asks whether to
// leave.
#pragma once

#include "ui/playing/UIGameplayView.h"

namespace Quarrow::Vexa {

class ConnectivityIndicatorWidget;
class LoadingWidgetController;

class UIMatchGameView : public UIGameplayView {
public:
    /// Raised by the back key.
    Event<> OnClickLeave;

    static void Fields(FieldList& f);

    void Dispose() override;

    void TogglePauseButton(bool isOn);
    /// Whether to say that the others are still finishing. It is said a moment later, when the result of a cup's gate
    /// is gone, and only if the server hasn't decided by then.
    void ToggleOthersFinishing(bool isOn);
    const Ref<Vexa::ConnectivityIndicatorWidget>& ConnectivityIndicatorWidget() const {
        return connectivityIndicatorWidget;
    }
    void HandleBackKey() override { OnClickLeave(); }
    void ShowCountDown(Action onFinish) override;

protected:
    void Initialize() override;

    Ref<Button> pauseButton; // may be null
    Ref<Vexa::ConnectivityIndicatorWidget> connectivityIndicatorWidget;
    Ref<LoadingWidgetController> othersFinishing;
};

} // namespace Quarrow::Vexa
