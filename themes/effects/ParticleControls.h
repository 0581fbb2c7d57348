// Small components beside a particle system, through whose operations clips and buttons steer it.
#pragma once

#include "app/Names.h"
#include "runtime/core/Color.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Runtime {
class ParticleSystem;
}

namespace Quarrow::Vexa {

class ParticleEmit : public Component {
public:
    /// systemA, a, systemB, b
    static void Fields(FieldList& f);

    // The whole part of the number, at once; 0 stands for `a` or `b`.
    void EmitA(float n);
    void EmitB(float n);

private:
    Ref<ParticleSystem> systemA, systemB;
    int a = 10, b = 10;
};

class ParticleSetColor : public Component {
public:
    static void Fields(FieldList& f);

    void SetColor(Color color);
};

class ParticleSystemControl : public Component {
public:
    static void Fields(FieldList& f);

    void EnableEmission(bool enable);
};

class ScaleParticle : public Component {
public:
    static void Fields(FieldList& f);

    /// Multiplies the start size, with each call anew.
    void SetParticleScale(float scale);
};

/// When it starts, its system takes the hue of the nearest one above it.
class ChildParticleColor : public Component {
protected:
    void OnStart() override;
};

} // namespace Quarrow::Vexa
