/*
 * Hides cells above the well by changing their render layer, and lets pooled views start afresh.
 * The two derived kinds record their look once at creation and put it back on each activation, so
 * whatever a theme changed in between doesn't reach the next user of the view.
 */
#include "game/board/MonominoObject.h"

#include "engine/Grid.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<MonominoObject, ResettableMonominoObject, DualSpriteMonominoObject> registeredMonominoObjects;

void MonominoObject::LateUpdate() {
    // With 20 visible rows, the top one is centred at 19, so the border at 19.5 runs between it
    // and the first hidden row.
    constexpr float topOfWell = Engine::GridHeight - Engine::BufferHeight - 0.5f; // a cell's place is its middle
    // A view without a cell, such as a preview's, is drawn at any height.
    const bool isAbove = monomino && Object().Position().y > topOfWell;
    // The exchange stores the new state and yields the old one, so layers are only touched when
    // the cell crosses the border.
    if (std::exchange(isHidden, isAbove) == isAbove)
        return;
    const Layer layer = isAbove ? Layer::Water : Layer::Default;
    Object().SetRenderLayer(layer);
    for (const Ref<SceneObject>& part : Object().Children())
        part->SetRenderLayer(layer);
}

void MonominoObject::PoolActivate() {
    Object().SetActive(true);
}

void MonominoObject::PoolDeactivate() {
    Object().SetActive(false);
    // isHidden keeps its value on purpose: without a cell, the next LateUpdate sees a change and
    // gives a hidden view its default layer back.
    monomino = nullptr;
}

void ResettableMonominoObject::Fields(FieldList& f) {
    f("resetScale", &ResettableMonominoObject::resetScale)("resetRotation", &ResettableMonominoObject::resetRotation);
    f("resetColor", &ResettableMonominoObject::resetColor)("mainRenderer", &ResettableMonominoObject::mainRenderer);
}

void ResettableMonominoObject::OnCreate() {
    startScale = Object().LocalScale();
    startRotation = Object().Rotation();
    if (mainRenderer)
        startColor = mainRenderer->color;
}

void ResettableMonominoObject::PoolActivate() {
    MonominoObject::PoolActivate();
    if (resetScale)
        Object().SetLocalScale(startScale);
    if (resetRotation)
        Object().SetRotation(startRotation);
    if (resetColor && mainRenderer)
        mainRenderer->color = startColor;
}

void DualSpriteMonominoObject::Fields(FieldList& f) {
    f("mainSprite", &DualSpriteMonominoObject::mainSprite)("altSprite", &DualSpriteMonominoObject::altSprite);
}

// Both sprites must be set in the template, as they are used without a check.
void DualSpriteMonominoObject::OnCreate() {
    mainSpriteDefault = mainSprite->color;
    altSpriteDefault = altSprite->color;
    showsMainSprite = mainSprite->Enabled();
    showsAltSprite = altSprite->Enabled();
}

void DualSpriteMonominoObject::PoolActivate() {
    MonominoObject::PoolActivate();
    mainSprite->color = mainSpriteDefault;
    altSprite->color = altSpriteDefault;
    mainSprite->SetEnabled(showsMainSprite);
    altSprite->SetEnabled(showsAltSprite);
}

} // namespace Quarrow::Vexa
