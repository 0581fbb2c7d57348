/*
 * Hooks the particle system's OnStopped at creation, so that each stop pushes the system to the
 * pool manager. The system must be on the same object.
 */
#include "themes/effects/ReturnParticlesToPool.h"

#include "app/core/AppManager.h"
#include "app/pools/VexaPoolManager.h"
#include "runtime/particles/ParticleSystem.h"

namespace Quarrow::Vexa {

const Registered<ReturnParticlesToPool> registeredReturnParticlesToPool;

void ReturnParticlesToPool::OnCreate() {
    const Ref<ParticleSystem> ps = Object().GetComponent<ParticleSystem>();
    ps->OnStopped.Add(this, [ps] { App().PoolManager()->Push(ps); });
}

} // namespace Quarrow::Vexa
