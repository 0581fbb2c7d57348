// The components of the page "Touch".
#include "runtime/canvas/CanvasGroup.h"
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/controls/Handlers.h"
#include "runtime/motion/AnimationPlayer.h"
#include "runtime/text/Text.h"
#include "ui/widgets/touch/InputBlocker.h"
#include "ui/widgets/touch/InteractiveItemRaycaster.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;
using namespace Vexa;

/// Names the items under a finger, and can put all of its items to sleep for a while.
class Playground : public Component {
public:
    static void Fields(FieldList& f) { f("label", &Playground::label).Operation("Rest", &Playground::Rest); }

    // Joins the names in the order of the hits, as in "A, then B". Hits from other kinds of
    // raycasters are skipped, and a point with no items empties the label.
    void TellWhoIsAt(Vector2 screenPoint) {
        std::string names;
        for (const Hit& hit : HitTest::At(screenPoint))
            if (hit.caster.As<InteractiveItemRaycaster>())
                names += (names.empty() ? "" : ", then ") + hit.object->Name();
        if (label)
            label->SetContent(names);
    }

private:
    void Rest() {
        // A second call during a rest replaces the blocker, and with it the delay that Update
        // waits for.
        blocker.emplace(InputBlockerType::Popup, 2.0f);
        ShowRest(true);
    }
    void Update() override {
        if (!blocker || !blocker->HasElapsedDelay())
            return;
        // Ends the blocker, and also keeps Update from coming here again in the next frame.
        blocker.reset();
        ShowRest(false);
    }
    void ShowRest(bool rests) {
        const Ref<CanvasGroup> group = Object().GetComponent<CanvasGroup>();
        group->SetInteractable(!rests);
        group->alpha = rests ? 0.45f : 1;
    }

    Ref<Text> label;
    std::optional<InputBlocker> blocker;
};

// Needs an AnimationPlayer on its own object and a Playground on an object above it.
class Poke : public Component, public IPointerDownHandler {
    void OnPointerDown(PointerEvent& event) override {
        Object().GetComponent<AnimationPlayer>()->Play();
        Object().GetComponentInParents<Playground>()->TellWhoIsAt(event.position);
    }
};

/// Lets a finger move its object about in the parent's rect.
class Carry : public Component, public IDragHandler {
    void OnDrag(PointerEvent& event) override {
        const SceneObject& parent = *Object().Parent();
        const std::optional<Vector2> to = ScreenToLocal(parent, event.position);
        // Both ends of the movement are converted, so their difference is in the parent's units
        // and not in those of the screen.
        const std::optional<Vector2> from = ScreenToLocal(parent, event.position - event.delta);
        if (!to || !from)
            return;
        // The object moves around the parent's center: 100 units wide in a parent of 300, it can
        // go 100 to each side. It must not be larger than the parent, because clamp needs its
        // lower bound to be the smaller one.
        const Vector2 reach = (parent.Size() - Object().Size()) / 2.0f;
        Object().SetAnchoredPosition(glm::clamp(Object().AnchoredPosition() + *to - *from, -reach, reach));
    }
};

const Registered<Playground, Poke, Carry> registeredTouch;

} // namespace
} // namespace Quarrow::Gallery
