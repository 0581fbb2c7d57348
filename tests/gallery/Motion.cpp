// The components of the pages about particles and motion.
#include "runtime/canvas/Graphic.h"
#include "runtime/controls/Button.h"
#include "runtime/core/Time.h"
#include "runtime/motion/AnimationPlayer.h"
#include "runtime/motion/Animator.h"
#include "runtime/particles/ParticleSystem.h"
#include "runtime/text/Text.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;

/// Plays the children of `effects` in turn, and makes a button for each, which plays it at once.
class EffectShow : public Component {
public:
    static void Fields(FieldList& f) {
        f("effects", &EffectShow::effects)("button", &EffectShow::button)("label", &EffectShow::label);
        f.Operation("Again", &EffectShow::Again);
    }

private:
    // Seconds until the next effect: after one that followed by itself, after one that was asked
    // for, and the extra time that a looping one gets.
    static constexpr float pause = 0.5f, pauseAfterTap = 3, loopTime = 3;

    void OnCreate() override {
        // A button remembers the index of its effect, so the children of `effects` must keep their
        // order.
        for (int index = 0; index < effects->ChildCount(); ++index) {
            SceneObject& copy = *button->Instantiate(Object());
            copy.SetName(effects->Child(index).Name());
            copy.Find("Label")->GetComponent<Text>()->SetContent(copy.Name());
            copy.GetComponent<Button>()->OnClick.Add(this, [this, index] { Fire(index, pauseAfterTap); });
        }
    }
    void OnStart() override { Fire(0, pause); }
    // An effect that ends is followed by its pause, counted from the moment its last particle is
    // gone. A looping one may never end, so its time runs from the start.
    void Update() override {
        if (!Effect()->IsAlive() || Effect()->looping)
            wait -= Time::Delta();
        if (wait < 0)
            Fire((shown + 1) % effects->ChildCount(), pause);
    }

    Ref<ParticleSystem> Effect() const { return effects->Child(shown).GetComponent<ParticleSystem>(); }
    void Again() { Fire(shown, pauseAfterTap); }
    // Switches from the effect on show to another, or replays the same one. Only the one shown
    // before is switched off, so the others have to be inactive from the beginning.
    void Fire(int index, float pauseAfter) {
        effects->Child(shown).SetActive(shown == index);
        // `shown` changes within this call, so that Effect() means the new effect from here on.
        effects->Child(shown = index).SetActive(true);
        Effect()->Play();
        label->SetContent(Effect()->Object().Name());
        // A looping effect stays for 3.5 seconds when its turn comes, and for 6 after a tap.
        wait = pauseAfter + (Effect()->looping ? loopTime : 0);
    }

    Ref<SceneObject> effects, button;
    Ref<Text> label;
    int shown = 0;
    float wait = 0;
};

/// Keeps playing the clips of the AnimationPlayer on its object in turn.
class Encore : public Component {
    void OnEnable() override { StartRoutine(Run(Object().GetComponent<AnimationPlayer>())); }

    static Routine Run(Ref<AnimationPlayer> player) {
        for (std::size_t next = 0;; ++next) {
            // The index wraps round, so the clips repeat without end. There must be at least one.
            const auto clip = player->clips[next % player->clips.size()];
            player->PlayClip(clip);
            // Waits for the length of the clip and a rest, which is shorter after a clip whose
            // name ends in "-out", as there the next one should follow soon.
            co_await Seconds(player->Length(clip->Name()) + (clip->Name().ends_with("-out") ? 0.3f : 0.9f));
        }
    }
};

/// Draws the easing curves in, out and in-out of the family that the label names, with a bead that runs along each.
class EaseGraph : public Graphic {
public:
    static void Fields(FieldList& f) {
        Graphic::Fields(f);
        f("family", &EaseGraph::family)("dot", &EaseGraph::dot)("colors", &EaseGraph::colors);
    }

private:
    void Draw(DrawList& list, const Matrix4& toWorld, float alpha) override {
        constexpr int steps = 60;
        constexpr float gap = 0.6f;
        constexpr std::array directions{"-in", "-out", "-in-out"};
        const TextureRegion region = dot->Region(list.PixelsPerUnit(toWorld) / 3);
        // The bead runs for 1.5 seconds of every 2 and then rests at the end: 0.75 seconds in it
        // is halfway, and from 1.5 on the value is held at 1.
        const float now = std::min(float(std::fmod(Time::Now(), 2)) / 1.5f, 1.0f);
        Mesh& mesh = list.Scratch();
        for (std::size_t i = 0; i < directions.size(); ++i) {
            // The label's text is the first part of the name: "cubic" would give "cubic-in",
            // "cubic-out" and "cubic-in-out".
            const Easing easing = Easing::Parse(family->Content() + directions[i]);
            const auto place = [&](float time) { return Object().LocalRect().At({time, easing(time)}); };
            const auto add = [&](Vector2 at, float size) {
                // One colour for each direction, so `colors` needs three entries; with fewer, at()
                // throws.
                mesh.AddQuad({at - size / 2, Vector2(size)}, region.uv, colors.at(i));
            };
            for (int step = 0; step < steps; ++step) {
                const Vector2 from = place(float(step) / steps), to = place(float(step + 1) / steps);
                // Sets dots 0.6 apart along the piece, so that steep parts are as dense as flat
                // ones. A piece 2 units long advances by 0.3 and gets four dots. One of no length
                // gets a single dot, because the step is then infinite.
                for (float share = 0; share < 1; share += gap / glm::distance(from, to))
                    add(Lerp(from, to, share), 1.4f);
            }
            // Added after the dots of its curve, so that the bead lies on top of them.
            add(place(now), 6);
        }
        // All quads use the same texture region, so the three curves and their beads are painted
        // as one mesh.
        Paint(list, mesh, toWorld, alpha, region.texture);
    }

    Ref<Text> family;
    std::shared_ptr<Sprite> dot;
    std::vector<Color> colors;
};

/// Writes the name of each state that is entered into a label.
class StateLabel : public StateBehaviour {
public:
    static void Fields(FieldList& f) {
        StateBehaviour::Fields(f);
        f("label", &StateLabel::label);
    }

    // Reads the name from the animator, which must already be in the new state when this is
    // called.
    void OnStateEnter(Animator& animator) override { label->SetContent(animator.State()); }

private:
    Ref<Text> label;
};

const Registered<EffectShow, Encore, EaseGraph, StateLabel> registeredMotion;

} // namespace
} // namespace Quarrow::Gallery
