// The screen with the rankings: the boards of the season, and the winners of the last tournament.
#pragma once

#include "app/views/UIController.h"
#include "runtime/controls/Button.h"

namespace Quarrow::Vexa {

class UILeaderboardView : public UIView {
public:
    Event<> OnClickBack;

    static void Fields(FieldList& f);

private:
    void Initialize() override;

    Ref<Button> backButton;
};

class UILeaderboardController : public UIController<UILeaderboardView> {
    void OnShowEnd() override;
};

} // namespace Quarrow::Vexa
