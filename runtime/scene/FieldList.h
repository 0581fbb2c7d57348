// A component names its fields once; loading, copying, checking and animating all use that list:
//
//     void Dial::Fields(FieldList& f) {
//         Graphic::Fields(f);
//         f("needle", &Dial::needle)("steps", &Dial::steps).Operation("Reset", &Dial::Reset);
//     }
//
// A field is written as an attribute or as a child element of its name; an element's own text is the field "text".
//
//     bool, numbers, text      true   12.5   Hello
//     vectors, Rect, Insets    12 -4         (one number stands for all of a vector's)
//     Color                    see Color.h
//     an enumeration           a word of its `constexpr std::string_view NamesOf(Enum)`, which counts from 0
//     a class with Parse       whatever its `static T Parse(std::string_view)` takes
//     Ref<T>                   #Name or #Row/Name in this tree (the nearest), # for this object; the path of another
//                              template, perhaps with #Name behind it
//     shared_ptr<T>            the path of a resource, or, as an element, the record itself
//     a record with Fields     an element
//     vector<T>                values with commas between them, or one element for each
//     optional<T>, Call
#pragma once

#include "runtime/core/Color.h"
#include "runtime/core/Markup.h"
#include "runtime/core/Words.h"
#include "runtime/scene/Resources.h"
#include "runtime/scene/SceneObject.h"

#include <optional>
#include <span>

namespace Quarrow::Runtime {

/// Leads from a tree that is being copied into its copy. What is outside the tree leads to itself.
class Copies {
public:
    static SceneObject* Of(SceneObject* object) { return object->copy ? object->copy : object; }
    static Component* Of(Component* component) { return component->copy ? component->copy : component; }
};

/// The object that a reference stands for, as seen from the object that has it. Throws when there is none.
SceneObject& ResolveReference(std::string_view reference, SceneObject* from);

/// An operation that a template binds to an event: "#Sparks.Emit(12)", or "#Form.OnInputChanged" to pass on the
/// event's own value.
struct Call {
    Ref<SceneObject> target;
    std::string operation;
    std::optional<std::string> argument;

    /// Does nothing when it isn't set; logs an error when nobody has the operation.
    void operator()(std::string_view value = {}) const;
};

/// The owner of a field: a Component, or a record.
using FieldOwner = void*;

class Field {
public:
    explicit Field(std::string name) : name(std::move(name)) {}
    virtual ~Field() = default;

    const std::string& Name() const { return name; }
    /// References are looked up from the given object.
    virtual void Parse(FieldOwner owner, std::string_view text, SceneObject* from) const = 0;
    /// The first element of a list takes the place of what the list held.
    virtual void Read(FieldOwner owner, const Markup& element, bool first, SceneObject* from) const = 0;
    virtual void Copy(FieldOwner original, FieldOwner copy) const = 0;
    /// The numbers of a float, a vector or a colour, to blend between keys; none for other fields.
    virtual std::span<float> Numbers(FieldOwner owner) const = 0;
    /// A call that gives the field its present value back, while the owner lives.
    virtual std::function<void()> Remember(FieldOwner owner) const = 0;

private:
    std::string name;
};

template <class T>
struct FieldType;

class FieldList {
public:
    /// What the list's FieldOwners are.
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

    /// The list of a record.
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
    /// Throws for whatever in the element is no field.
    void Read(FieldOwner owner, const Markup& element, SceneObject* from) const;
    void Copy(FieldOwner original, FieldOwner copy) const;
    bool HasOperation(std::string_view name) const;
    /// False when there is no such operation.
    bool Invoke(Component& component, std::string_view name, std::string_view argument) const;

private:
    template <class Owner, class T>
    class Member;

    Kind kind;
    std::vector<std::unique_ptr<Field>> fields;
    std::vector<std::pair<std::string, std::function<void(Component&, std::string_view)>>> operations;
};

/// For the Load of a resource that is one record in the file `path`.xml.
template <class Record>
std::shared_ptr<Record> LoadRecord(const std::string& path) {
    const std::optional<Markup> markup = Resources::ReadMarkup(path + ".xml");
    return markup ? std::make_shared<Record>(FieldType<Record>::Read(*markup, nullptr)) : nullptr;
}

/// A value from the text that a field of its type would take.
template <class T>
T Parse(std::string_view text) {
    return FieldType<T>::Parse(text, nullptr);
}

} // namespace Quarrow::Runtime

#include "runtime/scene/FieldTypes.h"
