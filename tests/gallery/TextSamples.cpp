// The components of the page "Text".
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/controls/Handlers.h"
#include "runtime/core/Time.h"
#include "runtime/format/Format.h"
#include "runtime/text/Text.h"

#include <cmath>

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;

/// Shows a rising number in the label on its object.
class CountingNumber : public Component {
    void Update() override {
        const int score = 48'250 + int(std::fmod(Time::Now() * 137, 50'000));
        Object().GetComponent<Text>()->SetContent(Format("{0:N0}", score));
    }
};

/// Shows the label on its object character by character, over and over.
class Typewriter : public Component {
    void Update() override {
        const Ref<Text> text = Object().GetComponent<Text>();
        text->maxVisibleCharacters = int(std::fmod(Time::Now() * 14, text->CharacterCount() + 20));
    }
};

class BreathingGlow : public Component {
    void Update() override {
        Object().GetComponent<Text>()->FontMaterial().Set("_GlowPower", 0.6f + 0.4f * float(std::cos(Time::Now() * 2)));
    }
};

/// Writes the id of the link that is clicked into another label.
class LinkEcho : public Component, public IPointerClickHandler {
public:
    static void Fields(FieldList& f) { f("echo", &LinkEcho::echo); }

    void OnPointerClick(PointerEvent& event) override {
        const Ref<Text> text = Object().GetComponent<Text>();
        const std::optional<Vector2> point = ScreenToLocal(Object(), event.position);
        if (const int link = point ? text->LinkAt(*point) : -1; link >= 0)
            echo->SetContent(text->LinkId(link));
    }

private:
    Ref<Text> echo;
};

const Registered<CountingNumber, Typewriter, BreathingGlow, LinkEcho> registeredTextSamples;

} // namespace
} // namespace Quarrow::Gallery
