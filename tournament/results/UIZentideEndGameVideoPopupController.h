// The end of a tournament for the player: a video, and what comes next. It leads home.
#pragma once

#include "runtime/controls/Button.h"
#include "tournament/CupPopupController.h"
#include "tournament/banner/UIZentBannerInfo.h"

namespace Quarrow::Vexa {

// A declaration is enough here, as the view just holds a Ref to it. The source file includes the
// full type.
class VideoBehaviour;

class UIZentideEndModel : public UIModel {
public:
    // The controller tests for WinVideo; the other value leads to the video for a loss.
    enum class VideoType { WinVideo, LoseVideo };

    UIZentideEndModel(std::string id, VideoType type) : UIModel(std::move(id)), VideoSelectionType(type) {}

    VideoType VideoSelectionType;
};

class UIZentideEndGameVideoPopupView : public UIView {
public:
    Event<> OnClickContinueButton;

    static void Fields(FieldList& f);

    const Ref<UIZentBannerInfo>& BannerInfo() const { return uIZentBannerInfo; }
    // Inside this class the method's name hides the type's, so the type needs its namespace in
    // front, here and in the field below.
    const Ref<Vexa::VideoBehaviour>& VideoBehaviour() const { return videoBehaviour; }

private:
    void Initialize() override;

    Ref<Button> continueButton;
    Ref<UIZentBannerInfo> uIZentBannerInfo;
    Ref<Vexa::VideoBehaviour> videoBehaviour;
};

class UIZentideEndGameVideoPopupController
    : public CupPopupController<UIZentideEndGameVideoPopupView, UIZentideEndModel> {
    void OnShowStart() override;
    void OnShowEnd() override;
    void OnHideStart() override;
    void ContinueHandler();
};

} // namespace Quarrow::Vexa
