// Small components whose operations let animation clips and buttons control a particle system:
//
//     <Object name="Fountain"> <ParticleSystem/> <ParticleSetColor/> <ParticleSystemControl/> <ScaleParticle/>
//     </Object> <Button onClick="#Fountain.SetColor(jade)"/> <Toggle onValueChanged="#Fountain.EnableEmission"/>
//     <Button onClick="#Fountain.SetParticleScale(1.25)"/>
#pragma once

#include "app/Names.h"
#include "runtime/core/Color.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Runtime {
class ParticleSystem;
}

namespace Quarrow::Vexa {

/// <ParticleEmit systemA="#Few" systemB="#Many" b="60"/> <Button onClick="#.EmitB(0)"/>
class ParticleEmit : public Component {
public:
    /// Template fields: systemA, a, systemB, b
    static void Fields(FieldList& f);

    // These emit `n` particles at once, without the fraction. 0 stands for `a` or `b`.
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

    /// Multiplies the particles' start size. Each call multiplies the result of the one before.
    void SetParticleScale(float scale);
};

/// When this component starts, it gives the particle system on its object the hue of the nearest system above.
class ChildParticleColor : public Component {
protected:
    void OnStart() override;
};

} // namespace Quarrow::Vexa
