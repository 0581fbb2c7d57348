/*
 * Changes the alpha of labels, canvas groups and images. FadeBetweenChildren runs a routine that
 * holds one label, picks the next from a rotating list and fades between the two. FadeText writes
 * its value to the label in each late update, while FadeCanvasGroup and ImageCrossFade act when
 * called. The helpers for labels look for one on a canvas first and then for one in the world, and
 * an object with neither is left alone.
 */
#include "ui/widgets/effects/Fades.h"

#include "app/time/CoroutineUtil.h"
#include "app/util/PennerEasingFunctions.h"
#include "runtime/canvas/CanvasGroup.h"
#include "runtime/core/Time.h"
#include "runtime/motion/Tween.h"
#include "runtime/text/Text.h"
#include "runtime/text/WorldText.h"

#include <algorithm>

namespace Quarrow::Vexa {

namespace {

const Registered<FadeBetweenChildren, FadeCanvasGroup, FadeText, FadeTextUGUI, ImageCrossFade> registeredFades;

template <class Label>
Color* ColorOf(const SceneObject& object) {
    const Ref<Label> label = object.GetComponent<Label>();
    return label ? &label->color : nullptr;
}

Color* ColorOfAnyLabel(const SceneObject& object) {
    Color* const onCanvas = ColorOf<Text>(object);
    return onCanvas ? onCanvas : ColorOf<WorldText>(object);
}

void SetLabelAlpha(const Ref<SceneObject>& object, float alpha) {
    if (Color* color = object ? ColorOfAnyLabel(*object) : nullptr)
        color->a = alpha;
}

} // namespace

void FadeBetweenChildren::Fields(FieldList& f) {
    f("holdSeconds", &FadeBetweenChildren::holdSeconds)("fadeSeconds", &FadeBetweenChildren::fadeSeconds);
}

void FadeBetweenChildren::OnEnable() {
    // Before Begin has run there is no fader, so the first enabling leaves the start to OnStart.
    if (fader)
        Begin();
}

void FadeBetweenChildren::Begin() {
    fader.Stop();
    children = Object().Children();
    std::erase_if(children, [](const auto& child) { return !child->ActiveSelf() || !ColorOfAnyLabel(*child); });
    current = children.empty() ? nullptr : children.front();
    for (const Ref<SceneObject>& child : children)
        SetLabelAlpha(child, child == current ? 1 : 0);
    // The bool counts as 1 unless the list is empty: A, B, C becomes B, C, A, with the current
    // child last.
    std::ranges::rotate(children, children.begin() + !children.empty());
    fader = StartRoutine(Cycle());
}

Routine FadeBetweenChildren::Cycle() {
    do {
        const double end = Time::Now() + holdSeconds;
        // Each round waits at least one frame, so a round without a fade can't loop without
        // yielding, even if holdSeconds is 0.
        co_await NextFrame();
        // The hold ends early if the current child can't be seen but another one can.
        co_await Until(
            [this, end] { return Time::Now() >= end || (!IsSeen(current) && FindNext() != children.end()); });
        // Children that no longer belong to this object are dropped for good, while inactive ones
        // keep their turn.
        std::erase_if(children, [this](const auto& child) { return !IsOwn(child); });
        if (!IsOwn(current))
            current = nullptr;
        const auto next = FindNext();
        // This goes on to the loop's condition: the routine ends if at most one child is left, and
        // otherwise holds again.
        if (next == children.end() || *next == current)
            continue;
        // In B, C, A with B inactive, next is C. The rotation gives A, B, C, so the child to fade
        // to is now the last.
        std::ranges::rotate(children, next + 1);
        co_await FadeTo(children.back());
    } while (children.size() > 1);
}

Routine FadeBetweenChildren::FadeTo(Ref<SceneObject> next) {
    for (float t = 0; t < 1;) {
        // The bound makes the last step land on exactly 1. At t = 0.25 the eased value is 0.125,
        // so the alphas are 0.875 and 0.125.
        t = std::min(1.0f, t + Time::Delta() / fadeSeconds);
        const float eased = PennerEasingFunctions::QuadEaseInOut(t, 0, 1, 1);
        SetLabelAlpha(current, 1 - eased);
        SetLabelAlpha(next, eased);
        co_await NextFrame();
    }
    current = next;
}

std::vector<Ref<SceneObject>>::iterator FadeBetweenChildren::FindNext() {
    return std::ranges::find_if(children, [this](const auto& child) { return IsSeen(child); });
}

void FadeCanvasGroup::Fields(FieldList& f) {
    f.Operation("SetProgress", &FadeCanvasGroup::SetProgress);
}

void FadeCanvasGroup::SetProgress(float zeroToOne) {
    Object().GetComponent<CanvasGroup>()->alpha = std::clamp(zeroToOne, 0.0f, 1.0f);
}

void FadeText::Fields(FieldList& f) {
    f("fade", &FadeText::fade).Operation("SetProgress", &FadeText::SetProgress);
}

void FadeText::SetProgress(float progress) {
    fade = std::clamp(progress, 0.0f, 1.0f);
}

void FadeText::LateUpdate() {
    if (Color* color = LabelColor())
        color->a = fade;
}

Color* FadeText::LabelColor() const {
    return ColorOfAnyLabel(Object());
}

Color* FadeTextUGUI::LabelColor() const {
    return ColorOf<Text>(Object());
}

Routine ImageCrossFade::CrossFadeImages(Ref<Image> /*imageIn*/, Ref<Image> imageOut, float duration) {
    if (duration <= 0) {
        imageOut->SetAlpha(0);
        co_return;
    }
    // Starts from the present alpha, so an image at 0.5 doesn't jump. The routine doesn't drive
    // the tween, but waits for the same duration.
    Tween::Value(imageOut->color.a, 0.0f, duration, [imageOut](float alpha) {
        imageOut->SetAlpha(alpha);
    }).OwnedBy(*imageOut);
    co_await CoroutineUtil::WaitForSeconds(duration);
}

} // namespace Quarrow::Vexa
