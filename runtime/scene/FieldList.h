// A component names its fields once; loading, copying, checking and animating all use that list:
//
//     void Dial::Fields(FieldList& f) {
//         Graphic::Fields(f);
//         f("needle", &Dial::needle)("steps", &Dial::steps).Operation("Reset", &Dial::Reset);
//     }
//
// In a template, a field is an attribute or a child element of that name. An element's own text is the field "text".
//
//     bool, numbers, text      true   12.5   Hello
//     vectors, Rect, Insets    12 -4         (a single number fills all of a vector)
//     Color                    see Color.h
//     an enumeration           the name of a value: FromLeft or from-left
//     a class with Parse       whatever its `static T Parse(std::string_view)` takes
//     Ref<T>                   #Name or #Row/Name for the nearest such object in this tree, # for this object itself;
//                              or the path of another template, which #Name may follow
//     shared_ptr<T>            the path of a resource, or an element that is the record itself
//     a record with Fields     an element
//     vector<T>                comma-separated values, or one element for each
//     optional<T>              the same as T
//     Call                     see below
#pragma once

#include "runtime/core/Color.h"
#include "runtime/core/Markup.h"
#include "runtime/core/Words.h"
#include "runtime/scene/Resources.h"
#include "runtime/scene/SceneObject.h"

#include <optional>
#include <span>

namespace Quarrow::Runtime {

/// Finds the copy of an object or component while its tree is being copied. Whatever is outside the tree stays itself.
class Copies {
public:
    static SceneObject* Of(SceneObject* object) { return object->copy ? object->copy : object; }
    static Component* Of(Component* component) { return component->copy ? component->copy : component; }
};

/// Finds the object that a reference names, starting at the object that holds the reference. Throws if there is none.
SceneObject& ResolveReference(std::string_view reference, SceneObject* from);

/// An operation that a template binds to an event: "#Sparks.Emit(12)", or "#Form.OnInputChanged" to pass on the
/// event's own value.
struct Call {
    Ref<SceneObject> target;
    std::string operation;
    std::optional<std::string> argument;

    /// Does nothing if no target is set. Logs an error if no component of the target has the operation.
    void operator()(std::string_view value = {}) const;
};

/// Points to the Component or the record that has the field.
using FieldOwner = void*;

class Field {
public:
    explicit Field(std::string name) : name(std::move(name)) {}
    virtual ~Field() = default;

    const std::string& Name() const { return name; }
    /// References in the text are looked up from the object `from`.
    virtual void Parse(FieldOwner owner, std::string_view text, SceneObject* from) const = 0;
    /// Each element of a list adds an item; the first one also clears the items that were there before.
    virtual void Read(FieldOwner owner, const Markup& element, bool first, SceneObject* from) const = 0;
    virtual void Copy(FieldOwner original, FieldOwner copy) const = 0;
    /// The numbers in a float, a vector or a colour, which animations interpolate. Empty for other fields.
    virtual std::span<float> Numbers(FieldOwner owner) const = 0;
    /// Returns a function that sets the field back to its present value. Call it only while the owner lives.
    virtual std::function<void()> Remember(FieldOwner owner) const = 0;

private:
    std::string name;
};

template <class T>
struct FieldType;

class FieldList {
public:
    /// What the list's FieldOwners point to.
    enum class Kind { Component, Record };
    explicit FieldList(Kind kind) : kind(kind) {}

    template <class Owner, class T>
    FieldList& operator()(std::string name, T Owner::* member) {
        fields.push_back(std::make_unique<Member<Owner, T>>(std::move(name), member, kind));
        return *this;
    }

    /// Lets messages, bound events and animations call a method by name. Its argument is written as a field is.
    template <class Owner, class Result, class... Argument>
    requires(sizeof...(Argument) <= 1)
    FieldList& Operation(std::string name, Result (Owner::*method)(Argument...)) {
        operations.emplace_back(std::move(name),
                                [method](Component& component, [[maybe_unused]] std::string_view text) {
                                    (static_cast<Owner&>(component).*method)(
                                        FieldType<std::remove_cvref_t<Argument>>::Parse(text, &component.Object())...);
                                });
        return *this;
    }

    /// The fields of a record class.
    template <class Record>
    static const FieldList& Of() {
        static const FieldList list = [] {
            FieldList made(Kind::Record);
            Record::Fields(made);
            return made;
        }();
        return list;
    }

    const Field* Find(std::string_view name) const;
    /// Throws if an attribute or a child of the element isn't a field.
    void Read(FieldOwner owner, const Markup& element, SceneObject* from) const;
    void Copy(FieldOwner original, FieldOwner copy) const;
    bool HasOperation(std::string_view name) const;
    /// Returns false if there is no such operation.
    bool Invoke(Component& component, std::string_view name, std::string_view argument) const;

private:
    template <class Owner, class T>
    class Member;

    Kind kind;
    std::vector<std::unique_ptr<Field>> fields;
    std::vector<std::pair<std::string, std::function<void(Component&, std::string_view)>>> operations;
};

/// Reads the record in the file `path`.xml, or returns null if there is no such file. For the Load of such a resource.
template <class Record>
std::shared_ptr<Record> LoadRecord(const std::string& path) {
    const std::optional<Markup> markup = Resources::ReadMarkup(path + ".xml");
    return markup ? std::make_shared<Record>(FieldType<Record>::Read(*markup, nullptr)) : nullptr;
}

/// Parses a value from the text that a field of its type would take.
template <class T>
T Parse(std::string_view text) {
    return FieldType<T>::Parse(text, nullptr);
}

} // namespace Quarrow::Runtime

#include "runtime/scene/FieldTypes.h"
