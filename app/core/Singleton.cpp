/*
 * Makes the services' holder on the first call and returns the same object while it exists.
 */
#include "app/core/Singleton.h"

namespace Quarrow::Vexa {

SceneObject& SingletonManager::Instance() {
    static Ref<SceneObject> holder;
    if (!holder) {
        holder = SceneObject::Create("- Singletons");
        holder->SetSurvivesLoads(true);
    }
    return *holder;
}

} // namespace Quarrow::Vexa
