// The components of which there is one: the services that outlast a restart, and the application object.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Scene.h"

namespace Quarrow::Vexa {

/// The object that holds the services, whatever scene is loaded.
class SingletonManager {
public:
    /// Made at first use.
    static SceneObject& Instance();

    /// For a service with an object of its own below the holder, which has the name of its class.
    template <std::derived_from<Component> T>
    static T& Child() {
        if (const Ref<T> found = Instance().GetComponentInChildren<T>())
            return *found;
        return *SceneObject::Create(ComponentType::Of<T>().Name(), Instance())->template AddComponent<T>();
    }
};

/// A service that is made at first use and lives until the game ends. What it offers without an instance, it keeps in
/// its instance all the same: nothing outlives the scene.
template <class T>
class Singleton : public Component {
public:
    /// The one that a scene holds, or else one on the holder. Not for destructors and OnDestroy.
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

/// The first one that is created registers itself, and stays when another scene is loaded.
template <class T>
class MonoSingleton : public Component {
public:
    /// None before the first is created and after the game has quit.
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
