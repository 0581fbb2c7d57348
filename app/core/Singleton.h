// Components that exist once: the services that survive a restart, and the application object.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Scene.h"

namespace Quarrow::Vexa {

/// The scene object that holds the services. It survives the loading of another scene.
class SingletonManager {
public:
    /// The object is made at first use.
    static SceneObject& Instance();

    /// Finds or makes a service that needs a scene object of its own, which is a child of the holder.
    template <std::derived_from<Component> T>
    static T& Child() {
        if (const Ref<T> found = Instance().GetComponentInChildren<T>())
            return *found;
        return *SceneObject::Create(ComponentType::Of<T>().Name(), Instance())->template AddComponent<T>();
    }
};

/// A service that is made at first use and lives until the game ends. Its static functions keep their data in the
/// instance too, so that nothing survives from one test's scene to the next.
template <class T>
class Singleton : public Component {
public:
    /// The component that the scene holds already, or a new one on the holder. Destructors and OnDestroy must not call
    /// this, because it might make the service anew.
    static T& Instance() {
        if (!instance)
            instance = Scene::FindComponent<T>();
        if (!instance)
            instance = SingletonManager::Instance().template AddComponent<T>();
        return *instance;
    }
    static void Instantiate() { Instance(); }

private:
    static inline Ref<T> instance;
};

/// A component whose first instance registers itself and survives the loading of another scene.
template <class T>
class MonoSingleton : public Component {
public:
    /// Null before the first instance is created and after the game has quit.
    static const Ref<T>& Instance() { return instance; }
    static void ClearSingletonInstance() { instance = nullptr; }

protected:
    void OnCreate() override {
        if (instance)
            return;
        instance = static_cast<T*>(this);
        Object().SetSurvivesLoads(true);
    }
    void OnQuit() override { ClearSingletonInstance(); }

private:
    static inline Ref<T> instance;
};

} // namespace Quarrow::Vexa
