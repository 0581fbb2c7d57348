// An overlay that blocks all input while somebody has been waiting for longer than they expected. The template
// "widgets/WaitSpinner" has one. Its times are real seconds.
#pragma once

#include "app/Names.h"
#include "runtime/canvas/Image.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class WaitSpinner : public Component {
public:
    static constexpr float scrimAlphaDefault = 0.5f, spinnerAlphaDefault = 1;
    /// Delays to ask for.
    static constexpr float kServerRequestDelay = 2, kScreenTransitionDelay = 2;
    /// A text stays at least so long.
    static constexpr float kSpinnerTextSwitchSeconds = 4;

    struct Request {
        float delay;
        double timeCreated;
        std::string text;

        bool HasElapsedDelay() const;
    };
    using RequestHandle = std::shared_ptr<const Request>;

    /// spinnerImage, scrimImage, contentContainer, infoText; the operation OnButtonPressed. The first canvas group
    /// below it fades what is on the scrim.
    static void Fields(FieldList& f);

    /// It shows the text of the newest request whose delay is over.
    RequestHandle RequestSpinner(float afterDelay, std::string text);
    /// The two hold until it has faded out.
    RequestHandle RequestSpinner(float afterDelay, std::string text, float scrimAlphaOverride,
                                 float spinnerAlphaOverride);
    /// It fades out with the last one. Finishing a request again does nothing.
    void FinishRequest(const RequestHandle& request);
    void ClearAll();

    /// From the start of its fading in to the end of its fading out.
    bool IsSpinning() const { return isSpinning; }
    bool IsFading() const;
    /// Until it has faded in, or there is no request left for which it would.
    Routine WaitForSpinnerAppear();

    /// For a button on the overlay: ends it if there are no requests.
    void OnButtonPressed();
    /// Switches the overlay itself, and with it the blocking of what is below.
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
    std::vector<RoutineHandle> fades;          // all of them go the way that `fadeIn` says now
    std::optional<double> lastTextUpdateTime;
    float scrimAlpha = scrimAlphaDefault, spinnerAlpha = spinnerAlphaDefault;
    bool isSpinning = false, fadeIn = false;
};

} // namespace Quarrow::Vexa
