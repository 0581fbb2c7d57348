/*
 * Walks the objects whose names begin with "#" and hands each the value that its name asks for.
 * ConfigureGraph first turns the delegate into a map from property to binder. Then it takes the
 * property's name out of each object's name, finds the value, and calls the property's own binder
 * or the default one.
 */
#include "ui/widgets/DataBinding.h"

#include "app/util/MethodExtensions.h"
#include "runtime/core/Log.h"
#include "runtime/text/Lettering.h"

#include <map>

namespace Quarrow::Vexa::DataBinding {

namespace {

using Binders = std::map<std::string, Binder, std::less<>>;

Binders BindersOf(const BindingDelegate& delegate) {
    Binders binders;
    for (const auto& [properties, method] : delegate.methods)
        for (const std::string& property : properties)
            if (!binders.insert_or_assign(property, method).second)
                Log::Error("Multiple DataBinder methods for property:" + property + " in class " + delegate.typeName);
    return binders;
}

std::string PropertyName(const SceneObject& object) {
    std::string name = object.Name().substr(object.Name().starts_with("#^") ? 2 : 1);
    // "#^Winner | gold" has lost its "#^" by now; this cuts off the bar and the note, and the next
    // line the space before them, which leaves "Winner". A name without a bar stays whole, and one
    // of spaces only becomes empty.
    name = name.substr(0, name.find('|'));
    return name.substr(0, name.find_last_not_of(' ') + 1);
}

const Value* Find(const Value& data, std::string_view name) {
    if (name.starts_with('@'))
        return &data;
    const auto found = std::ranges::find(data.properties, name, &Property::name);
    return found != data.properties.end() ? &found->value : nullptr;
}

ObjectFilter NameBeginsWith(std::string_view beginning) {
    // The filter keeps a view, not a copy, so the text has to outlive it, as the literals in
    // ConfigureGraph do.
    return [beginning](SceneObject& object) { return object.Name().starts_with(beginning); };
}

} // namespace

void ConfigureGraph(SceneObject& graph, const Value& data, const Binder& defaultHandler,
                    const BindingDelegate& bindingDelegate) {
    const Binders binders = BindersOf(bindingDelegate);
    for (const Ref<SceneObject>& object : DFS(graph, NameBeginsWith("#"), NameBeginsWith("#^"))) {
        const std::string name = PropertyName(*object);
        const auto own = binders.find(name);
        // A property in the map never falls back to the default, even if its own binder is empty;
        // the object is then left alone.
        const Binder& bind = own != binders.end() ? own->second : defaultHandler;
        if (const Value* value = Find(data, name); !value)
            Log::Warning("The data for " + object->Path() + " has no property \"" + name + "\"");
        else if (bind)
            bind(*object, *value);
    }
}

void BindText(SceneObject& object, const Value& value) {
    if (const Ref<Lettering> label = object.GetComponent<Lettering>())
        label->SetContent(value.plain.ToString());
}

} // namespace Quarrow::Vexa::DataBinding
