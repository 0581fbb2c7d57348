// What the runtime knows about a class of components: its name, how to make one, and its fields.
#pragma once

#include "runtime/scene/Component.h"

#include <string>
#include <string_view>
#include <typeinfo>

namespace Quarrow::Runtime {

/// The name of a class as it is written, without namespace and template arguments.
std::string NameOfType(const std::type_info& type);

class ComponentType {
public:
    template <class T>
    static const ComponentType& Of() {
        // Inherited accepts only Component's own method: an override belongs to another class or is inaccessible.
        constexpr bool neverUpdates = requires { Inherited(&T::Update); };
        constexpr bool neverLateUpdates = requires { Inherited(&T::LateUpdate); };
        static const ComponentType type(
            typeid(T), []() -> std::unique_ptr<Component> { return std::make_unique<T>(); }, &T::Fields, !neverUpdates,
            !neverLateUpdates);
        return type;
    }
    /// Null if no class of this name is registered.
    static const ComponentType* Find(std::string_view name);
    static void Register(const ComponentType& type);

    ~ComponentType();

    const std::string& Name() const { return name; }
    const FieldList& Fields() const { return *fields; }

private:
    friend class Scene;
    friend class SceneObject;
    using Make = std::unique_ptr<Component> (*)();

    static void Inherited(void (Component::*)());
    ComponentType(const std::type_info& type, Make make, void (*describe)(FieldList&), bool updates, bool lateUpdates);

    std::string name;
    Make make;
    std::unique_ptr<FieldList> fields;
    bool updates, lateUpdates;
};

/// Registers component classes, so that templates can use them by name. In the source file of the class:
///
///     const Registered<Button> registeredButton;
template <class... Classes>
struct Registered {
    Registered() { (ComponentType::Register(ComponentType::Of<Classes>()), ...); }
};

} // namespace Quarrow::Runtime
