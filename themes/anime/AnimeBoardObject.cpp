#include "themes/anime/AnimeBoardObject.h"

#include "runtime/core/Time.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/motion/Animator.h"
#include "runtime/scene/AtEnd.h"

namespace Quarrow::Vexa::Theme {

const Registered<AnimeBoardObject> registeredAnimeBoardObject;

void AnimeBoardObject::Fields(FieldList& f) {
    using Self = AnimeBoardObject;
    RecipeBoardObject::Fields(f);
    f("boardControllers", &Self::boardControllers)("background", &Self::background);
    f("nightRenderers", &Self::nightRenderers)("nightTint", &Self::nightTint);
}

void AnimeBoardObject::Initialize() {
    RecipeBoardObject::Initialize();
    SetTint(1);
}

void AnimeBoardObject::SetTint(float pct) {
    const Color dayColor(nightTint.r, nightTint.g, nightTint.b, 0);
    const Color color = Lerp(nightTint, dayColor, std::clamp(pct, 0.0f, 1.0f));
    for (const Ref<SpriteRenderer>& sprite : nightRenderers) {
        sprite->color = color;
        sprite->SetEnabled(color.a > 0);
    }
    background->OwnMaterial().Set("_Blend", pct);
}

void AnimeBoardObject::OnDravix() {
    RecipeBoardObject::OnDravix();
    for (const Ref<Animator>& animator : boardControllers)
        animator->SetTrigger("Dravix");
}

void AnimeBoardObject::OnLevelUp() {
    RecipeBoardObject::OnLevelUp();
    StartRoutine(isDay ? Sunset() : Sunrise());
}

Routine AnimeBoardObject::Sunset() {
    const AtEnd night(*this, [this] {
        SetTint(0);
        isDay = false;
    });
    for (float t = 0; t < 1; t += Time::Delta()) {
        SetTint(1 - t);
        co_await NextFrame();
    }
}

Routine AnimeBoardObject::Sunrise() {
    const AtEnd day(*this, [this] {
        SetTint(1);
        isDay = true;
    });
    for (float t = 0; t < 1; t += Time::Delta()) {
        SetTint(t);
        co_await NextFrame();
    }
}

} // namespace Quarrow::Vexa::Theme
