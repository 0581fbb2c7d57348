// The view of one cell, and the kinds that undo a theme's changes whenever they leave their pool.
#pragma once

#include "app/pools/IPoolManager.h"
#include "runtime/core/Color.h"

namespace Quarrow::Runtime {
class SpriteRenderer;
}

namespace Quarrow::Vexa {

namespace Engine {
class Monomino;
}

/// A cell of the stack isn't drawn above the well, where it would cover the score.
class MonominoObject : public Component, public IPoolableObject {
public:
    void Setup(Engine::Monomino& value) { monomino = &value; }
    /// Null until the view belongs to a cell of the board, and while it is in its pool.
    Engine::Monomino* Monomino() const { return monomino; }

    void PoolActivate() override;
    void PoolDeactivate() override;

protected:
    void LateUpdate() override;

private:
    Engine::Monomino* monomino = nullptr;
    bool isHidden = false;
};

class ResettableMonominoObject : public MonominoObject {
public:
    /// Template fields: resetScale, resetRotation, resetColor (all on by default), mainRenderer
    static void Fields(FieldList& f);

    const Ref<SpriteRenderer>& MainRenderer() const { return mainRenderer; }

    void PoolActivate() override;

protected:
    void OnCreate() override;

private:
    bool resetScale = true, resetRotation = true, resetColor = true;
    Ref<SpriteRenderer> mainRenderer;

    Vector3 startScale{1};
    Quaternion startRotation;
    Color startColor;
};

class DualSpriteMonominoObject : public MonominoObject {
public:
    /// Template fields: mainSprite, altSprite
    static void Fields(FieldList& f);

    const Ref<SpriteRenderer>& MainSprite() const { return mainSprite; }
    const Ref<SpriteRenderer>& AltSprite() const { return altSprite; }

    void PoolActivate() override;

private:
    void OnCreate() override;

    Ref<SpriteRenderer> mainSprite, altSprite;
    Color mainSpriteDefault, altSpriteDefault;
    bool showsMainSprite = true, showsAltSprite = false;
};

} // namespace Quarrow::Vexa
