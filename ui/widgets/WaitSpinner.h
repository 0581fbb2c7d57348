// An overlay that blocks all input when a wait takes longer than expected. The template "widgets/WaitSpinner" contains
// one. All times are in real seconds.
#pragma once

#include "app/Names.h"
#include "runtime/canvas/Image.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class WaitSpinner : public Component {
public:
    static constexpr float scrimAlphaDefault = 0.5f, spinnerAlphaDefault = 1;
    /// Common values for the delay of a request.
    static constexpr float kServerRequestDelay = 2, kScreenTransitionDelay = 2;
    /// The least time for which a text is shown.
    static constexpr float kSpinnerTextSwitchSeconds = 4;

    struct Request {
        float delay;
        double timeCreated;
        std::string text;

        bool HasElapsedDelay() const;
    };
    using RequestHandle = std::shared_ptr<const Request>;

    /// The template must also have a canvas group inside, which fades the content on the scrim.
    static void Fields(FieldList& f);

    /// Asks for the overlay after a delay. It shows the text of the newest request whose delay is over.
    RequestHandle RequestSpinner(float afterDelay, std::string text);
    /// The two opacities are used until the overlay has faded out.
    RequestHandle RequestSpinner(float afterDelay, std::string text, float scrimAlphaOverride,
                                 float spinnerAlphaOverride);
    /// The overlay fades out when no request is left. Finishing a request again does nothing.
    void FinishRequest(const RequestHandle& request);
    void ClearAll();

    /// True from the start of fading in to the end of fading out.
    bool IsSpinning() const { return isSpinning; }
    bool IsFading() const;
    /// Waits until the overlay has faded in, or until no request is left.
    Routine WaitForSpinnerAppear();

    /// Called by a button on the overlay. It closes the overlay if there are no requests.
    void OnButtonPressed();
    /// Shows or hides the overlay itself, and with it blocks or frees the input below.
    void SetInteractable(bool canInteract) { contentContainer->SetActive(canInteract); }

protected:
    void OnCreate() override { SetInteractable(false); }
    void OnEnable() override;
    void Update() override;

private:
    void StartSpinning(const std::string& text);
    void StopSpinning();
    void UpdateInfoText(const std::string& text);
    void StartFade(bool in);
    Routine Fade();
    void EndFade();
    void SetOpacity(float share);

    Ref<Image> spinnerImage, scrimImage;
    Ref<SceneObject> contentContainer;
    Ref<Text> infoText;

    std::vector<RequestHandle> activeRequests; // the oldest first
    std::vector<RoutineHandle> fades;          // all of them fade in the direction of `fadeIn`
    std::optional<double> lastTextUpdateTime;
    float scrimAlpha = scrimAlphaDefault, spinnerAlpha = spinnerAlphaDefault;
    bool isSpinning = false, fadeIn = false;
};

} // namespace Quarrow::Vexa
