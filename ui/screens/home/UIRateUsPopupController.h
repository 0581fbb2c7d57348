// The popup that asks for a rating in the store. The server decides when it is due, and is told the answer.
#pragma once

#include "app/views/UIController.h"
#include "runtime/controls/Button.h"

namespace Quarrow::Vexa {

class UIRateUsModel : public UIModel {
public:
    explicit UIRateUsModel(std::string id) : UIModel(std::move(id), false) {}
};

class UIRateUsPopupView : public UIView {
public:
    Event<> OnAccept, OnDontRemindMe, OnMaybeLater;

    static void Fields(FieldList& f);

private:
    void Initialize() override;

    Ref<Button> AcceptButton, DontRemindMeButton, MaybeLaterButton;
};

class UIRateUsPopupController : public UIController<UIRateUsPopupView, UIRateUsModel> {
public:
    /// Opens the popup if the profile says that it is due, and it isn't open.
    static void Check();

private:
    void OnShowEnd() override;
    void Accept() { Answer(true, false, false); }
    void MaybeLater() { Answer(false, true, false); }
    void DontRemindMe() { Answer(false, false, true); }
    void Answer(bool rate, bool maybeLater, bool dontRemindMe);
};

} // namespace Quarrow::Vexa
