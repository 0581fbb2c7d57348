/*
 * Turns the markup of a template into a tree of objects that begins at the given root. A first
 * walk makes or finds each object, applies its attributes and attaches its components; a second
 * step reads the components' fields, as these may refer to objects further down. An element can
 * start from a copy of another template, and its child elements then change what came with the
 * copy or add to it.
 */
#include "runtime/scene/TemplateReader.h"

#include "runtime/scene/FieldList.h"

#include <set>

namespace Quarrow::Runtime {

namespace {

struct NamedAnchors {
    std::string_view name;
    Vector2 min, max;
};

const NamedAnchors namedAnchors[] = {
    {"center", {.5, .5}, {.5, .5}},   {"fill", {0, 0}, {1, 1}},      {"top", {.5, 1}, {.5, 1}},
    {"bottom", {.5, 0}, {.5, 0}},     {"left", {0, .5}, {0, .5}},    {"right", {1, .5}, {1, .5}},
    {"top-left", {0, 1}, {0, 1}},     {"top-right", {1, 1}, {1, 1}}, {"bottom-left", {0, 0}, {0, 0}},
    {"bottom-right", {1, 0}, {1, 0}}, {"top-fill", {0, 1}, {1, 1}},  {"middle-fill", {0, .5}, {1, .5}},
    {"bottom-fill", {0, 0}, {1, 0}},  {"left-fill", {0, 0}, {0, 1}}, {"center-fill", {.5, 0}, {.5, 1}},
    {"right-fill", {1, 0}, {1, 1}},
};

void ReadInset(SceneObject& object, std::string_view text) {
    const auto insets = Parse<Insets>(text);
    // Insets count on stretched axes alone; mix keeps the old offsets on the others. With
    // top-fill, left and right take effect, while top and bottom are ignored. An inset of 10 from
    // the right becomes an offset of -10.
    const auto stretches = glm::notEqual(object.AnchorMin(), object.AnchorMax());
    object.SetOffsets(glm::mix(object.OffsetMin(), Vector2(insets.left, insets.bottom), stretches),
                      glm::mix(object.OffsetMax(), -Vector2(insets.right, insets.top), stretches));
}

void ReadAnchors(SceneObject& object, std::string_view text) {
    if (const auto named = std::ranges::find(namedAnchors, text, &NamedAnchors::name);
        named != std::end(namedAnchors)) {
        object.SetAnchors(named->min, named->max);
        object.SetPivot((named->min + named->max) / 2.0f);
        // The factor is 0 on a stretched axis and 1 on the others: top-fill gives (0, 1), so the
        // width adds nothing to the parent's and the height stays.
        object.SetSizeDelta(object.SizeDelta() * (1.0f - (named->max - named->min)));
    } else if (Split(text).size() == 4) {
        const auto numbers = Parse<Vector4>(text);
        object.SetAnchors({numbers.x, numbers.y}, {numbers.z, numbers.w});
    } else
        object.SetAnchors(Parse<Vector2>(text), Parse<Vector2>(text));
}

void ReadAt(SceneObject& object, std::string_view text) {
    const auto at = Parse<Vector3>(text);
    // Goes first, since it also sets x and y, which the anchored position then replaces. With two
    // numbers z becomes 0, even on a copy that had another.
    object.SetLocalPosition({0, 0, Split(text).size() == 3 ? at.z : 0});
    object.SetAnchoredPosition(at);
}

void ReadRect(SceneObject& object, std::string_view text) {
    const auto rect = Parse<Rect>(text);
    object.SetInsetAndSize(Edge::Left, rect.min.x, rect.size.x);
    object.SetInsetAndSize(Edge::Top, rect.min.y, rect.size.y);
}

void ReadRotation(SceneObject& object, std::string_view text) {
    const std::vector<float> n = ParseNumbers(text, Split(text).size() == 1 ? 1 : 3, 3);
    object.SetLocalRotation(FromDegrees(n.size() == 1 ? Vector3(0, 0, n[0]) : Vector3(n[0], n[1], n[2])));
}

void ReadScale(SceneObject& object, std::string_view text) {
    object.SetLocalScale(Split(text).size() == 2 ? Vector3(Parse<Vector2>(text), 1) : Parse<Vector3>(text));
}

struct ObjectAttribute {
    std::string_view name;
    void (*read)(SceneObject&, std::string_view);
};

// Attributes are applied in this order, whatever their order in the markup. Named anchors
// overwrite the pivot and the size, so they must come before both; inset depends on which axes the
// anchors stretch, so it must follow them too.
const ObjectAttribute objectAttributes[] = {
    {"name", [](SceneObject& object, std::string_view text) { object.SetName(std::string(text)); }},
    {"tag", [](SceneObject& object, std::string_view text) { object.SetTag(std::string(text)); }},
    {"layer", [](SceneObject& object, std::string_view text) { object.SetRenderLayer(Parse<Layer>(text)); }},
    {"active", [](SceneObject& object, std::string_view text) { object.SetActive(Parse<bool>(text)); }},
    {"anchors", ReadAnchors},
    {"pivot", [](SceneObject& object, std::string_view text) { object.SetPivot(Parse<Vector2>(text)); }},
    {"at", ReadAt},
    {"size", [](SceneObject& object, std::string_view text) { object.SetSizeDelta(Parse<Vector2>(text)); }},
    {"inset", ReadInset},
    {"rect", ReadRect},
    {"rotation", ReadRotation},
    {"scale", ReadScale},
};

void ReadAttributes(const Markup& element, SceneObject& object) {
    // Names are checked before the first value is applied; ReadObject has dealt with "template"
    // already.
    for (const auto& [name, value] : element.attributes)
        if (name != "template" && std::ranges::count(objectAttributes, name, &ObjectAttribute::name) == 0)
            throw Exception("An object has no attribute \"" + name + "\"");
    for (const ObjectAttribute& attribute : objectAttributes)
        if (const auto text = element.Attribute(attribute.name))
            attribute.read(object, *text);
}

} // namespace

/// First makes all objects and components, then reads the fields, which may refer to any of them.
class TemplateReader {
public:
    void Read(const Markup& markup, SceneObject& root) {
        ReadObject(markup, root);
        for (const auto& [element, component] : components) {
            Markup fields = *element;
            std::erase_if(fields.attributes, [](const auto& attribute) { return attribute.first == "enabled"; });
            component->Type().Fields().Read(component, fields, &component->Object());
        }
    }

private:
    void ReadObject(const Markup& element, SceneObject& object) {
        element.Reading([&] {
            if (element.name != "Object" || !element.text.empty())
                throw Exception("An <Object> with only elements in it is expected");
            if (const auto path = element.Attribute("template"))
                CopyTemplate(*path, object);
            // Follows the copying, so that the element's own attributes override those of the
            // template.
            ReadAttributes(element, object);
        });
        for (const Markup& child : element.children) {
            if (child.name == "Object")
                ReadObject(child, ChildFor(child, object));
            else
                child.Reading([&] { AddComponent(child, object); });
        }
    }

    void CopyTemplate(std::string_view path, SceneObject& object) {
        SceneObject& original = ResolveReference(path, nullptr);
        if (Resources::IsBeingRead(original))
            throw Exception("A template can't be made of itself, nor of one that refers to it");
        if (object.ChildCount() > 0 || !object.Components().empty())
            throw Exception(object.Name() + " is a copy already");
        // CopyInto overwrites the name. An object that has one keeps it, so that later lookups by
        // name still find it; a new one takes the template's name until a name attribute replaces
        // it.
        const std::string name = object.Name();
        original.CopyInto(object);
        if (!name.empty())
            object.SetName(name);
        copies.insert(&object);
    }

    SceneObject& ChildFor(const Markup& element, SceneObject& parent) {
        const Ref<SceneObject> found =
            copies.contains(&parent) ? parent.Find(element.Attribute("name").value_or("")) : nullptr;
        // A match that an earlier element added doesn't count, so two elements with the same new
        // name give two objects.
        if (!found || IsAdded(*found, parent))
            return **added.insert(SceneObject::Create("", parent).Get()).first;
        // Marked as a copy too, so that the elements inside this one are matched against what it
        // holds.
        copies.insert(found.Get());
        return *found;
    }

    /// It didn't come with the copy that the ancestor belongs to.
    bool IsAdded(SceneObject& object, const SceneObject& ancestor) const {
        // Climbs to the ancestor, and one added object on the way is enough. The ancestor itself
        // isn't tested, as it can be both added and a copy.
        return &object != &ancestor && (added.contains(&object) || IsAdded(*object.PeekParent(), ancestor));
    }

    void AddComponent(const Markup& element, SceneObject& object) {
        const ComponentType* type = ComponentType::Find(element.name);
        if (!type)
            throw Exception("There is no component " + element.name);
        Component& component = UnclaimedComponent(*type, object);
        if (const auto enabled = element.Attribute("enabled"))
            component.SetEnabled(Parse<bool>(*enabled));
        components.emplace_back(&element, &component);
    }

    /// One that came with a copy and that no element has changed yet, or else a new one.
    Component& UnclaimedComponent(const ComponentType& type, SceneObject& object) const {
        // With two elements of a type on a copy that brought one such component, the first changes
        // that one and the second adds another.
        for (const auto& component : object.Components())
            if (&component->Type() == &type && std::ranges::count(components, component.get(), &Claim::second) == 0)
                return *component;
        return object.AddComponent(type);
    }

    using Claim = std::pair<const Markup*, Component*>;
    // Both the list of fields to read and the record of components already taken. The markup must
    // stay unchanged until Read returns, as the claims point into it.
    std::vector<Claim> components;
    std::set<SceneObject*> copies, added;
};

// Each call uses a fresh reader, so claims and sets never carry over between templates.
void ReadTemplate(const Markup& markup, SceneObject& root) {
    TemplateReader().Read(markup, root);
}

} // namespace Quarrow::Runtime
