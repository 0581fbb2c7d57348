/*
 * Applies a class's list of fields and operations to its objects, and resolves the references
 * written in templates. Read finds the field for each piece of markup and leaves the conversion to
 * it; Invoke does the same for operations by name.
 */
#include "runtime/scene/FieldList.h"

#include "runtime/core/Log.h"

#include <set>

namespace Quarrow::Runtime {

namespace {

// Searches in widening circles: the object itself, what Find yields below it, then the same from
// its parent upwards. An empty path means the starting object.
Ref<SceneObject> FindNearest(std::string_view path, SceneObject* from) {
    for (SceneObject* scope = from; scope; scope = scope->PeekParent()) {
        if (path.empty() || scope->Name() == path)
            return scope;
        if (const Ref<SceneObject> found = scope->Find(path))
            return found;
    }
    return nullptr;
}

} // namespace

SceneObject& ResolveReference(std::string_view reference, SceneObject* from) {
    // With "#Name" the mark is 0 and the search starts at `from`. With "panel" there is no mark,
    // so the rest is empty and the template's root itself is found.
    const std::size_t mark = std::min(reference.find('#'), reference.size());
    if (mark > 0)
        from = Resources::LoadTemplate(reference.substr(0, mark)).Get();
    const Ref<SceneObject> found = FindNearest(reference.substr(std::min(mark + 1, reference.size())), from);
    if (!found)
        throw Exception("\"" + std::string(reference) + "\" refers to nothing");
    return *found;
}

void Call::operator()(std::string_view value) const {
    // An argument written in the binding takes precedence over the event's own value.
    if (target && !target->Send(operation, argument ? *argument : value))
        Log::Error("No component of " + target->Path() + " has the operation " + operation);
}

// The first match wins, so a base's field, listed first, hides a later one of the same name.
const Field* FieldList::Find(std::string_view name) const {
    for (const auto& field : fields)
        if (field->Name() == name)
            return field.get();
    return nullptr;
}

void FieldList::Read(FieldOwner owner, const Markup& element, SceneObject* from) const {
    const auto fieldFor = [&](std::string_view name) -> const Field& {
        if (const Field* field = Find(name))
            return *field;
        throw Exception(element.name + " has no field \"" + std::string(name) + "\"");
    };
    element.Reading([&] {
        for (const auto& [name, value] : element.attributes)
            fieldFor(name).Parse(owner, value, from);
        if (!element.text.empty())
            fieldFor("text").Parse(owner, element.text, from);
    });
    // Tells each field whether a child is the first of its name, so that a list is cleared once
    // and then grows. Children are read after attributes and text, and so have the last word.
    std::set<std::string_view> seen;
    for (const Markup& child : element.children)
        child.Reading([&] { fieldFor(child.name).Read(owner, child, seen.insert(child.name).second, from); });
}

void FieldList::Copy(FieldOwner original, FieldOwner copy) const {
    for (const auto& field : fields)
        field->Copy(original, copy);
}

bool FieldList::HasOperation(std::string_view name) const {
    return std::ranges::any_of(operations, [&](const auto& operation) { return operation.first == name; });
}

bool FieldList::Invoke(Component& component, std::string_view name, std::string_view argument) const {
    for (const auto& [operationName, operation] : operations)
        if (operationName == name) {
            operation(component, argument);
            return true;
        }
    return false;
}

} // namespace Quarrow::Runtime
