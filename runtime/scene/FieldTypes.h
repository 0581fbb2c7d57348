// How each type of field is parsed, read from an element and copied. FieldList.h includes this file.
#pragma once

#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

// These come ahead of the templates because the call in FieldType::Parse looks up overloads for
// bool and std::string only among those declared above it. Argument-dependent lookup doesn't
// search this namespace for them.
void ParseValue(std::string_view text, bool& value);
void ParseValue(std::string_view text, std::string& value);
void ParseValue(std::string_view text, Vector2& value);
void ParseValue(std::string_view text, Vector3& value);
void ParseValue(std::string_view text, Vector4& value);
void ParseValue(std::string_view text, Rect& value);
void ParseValue(std::string_view text, Insets& value);
void ParseValue(std::string_view text, Color& value);

// Selects the record form of FieldType below. A type qualifies by having a static Fields that
// accepts a FieldList.
template <class T>
concept HasFields = requires(FieldList& list) { T::Fields(list); };

/// What most types share: an element holds the same text as an attribute, and a copy is the same value.
template <class T>
struct PlainFieldType {
    // Goes through FieldType<T> and not a Parse of its own, so each specialization that inherits
    // this supplies the parser. Attributes and children of the element are not looked at.
    static T Read(const Markup& element, SceneObject* from) { return FieldType<T>::Parse(element.text, from); }
    // Member::Copy has already assigned the value, so there is nothing left to do.
    static void Remap(T&) {}
};

template <class T>
struct FieldType : PlainFieldType<T> {
    // The order matters: a type's own Parse goes first. bool counts as arithmetic in C++, so it is
    // kept out of ParseNumber and falls through to ParseValue.
    static T Parse(std::string_view text, SceneObject*) {
        if constexpr (requires { T::Parse(text); })
            return T::Parse(text);
        else if constexpr (std::is_enum_v<T>)
            return ParseEnumeration<T>(text);
        else if constexpr (std::is_arithmetic_v<T> && !std::is_same_v<T, bool>)
            return ParseNumber<T>(text);
        else {
            T value{};
            ParseValue(text, value);
            return value;
        }
    }
};

/// A record may have a `void Finish()`, which runs when its fields have been read, and throws if they are inconsistent.
template <HasFields T>
struct FieldType<T> {
    static T Parse(std::string_view text, SceneObject*) {
        if constexpr (requires { T::Parse(text); })
            return T::Parse(text);
        else
            throw Exception("this is written as an element");
    }
    // Fields that the element doesn't mention keep the defaults of T.
    static T Read(const Markup& element, SceneObject* from) {
        T record{};
        FieldList::Of<T>().Read(&record, element, from);
        if constexpr (requires { record.Finish(); })
            element.Reading([&] { record.Finish(); });
        return record;
    }
    // Copies the record onto itself: each field is assigned its own value and then remapped in
    // place, so references nested in records are reached too.
    static void Remap(T& record) { FieldList::Of<T>().Copy(&record, &record); }
};

template <class T>
struct FieldType<Ref<T>> : PlainFieldType<Ref<T>> {
    // Empty text means no reference. Otherwise the text leads to an object, and for a component
    // type the object must have such a component.
    static Ref<T> Parse(std::string_view text, SceneObject* from) {
        if (text.empty())
            return nullptr;
        SceneObject& object = ResolveReference(text, from);
        if constexpr (std::is_same_v<T, SceneObject>)
            return object;
        else if (const Ref<T> component = object.GetComponent<T>())
            return component;
        else
            throw Exception("\"" + std::string(text) + "\" has no " + NameOfType(typeid(T)));
    }
    // The static_cast is unchecked, so Copies::Of has to return an object that is a T. If T is
    // neither SceneObject nor a Component, such as an interface, the target is first cast to
    // Component; one that isn't a component keeps its reference.
    static void Remap(Ref<T>& ref) {
        if (!ref)
            return;
        if constexpr (std::is_same_v<T, SceneObject> || std::is_base_of_v<Component, T>)
            ref = static_cast<T*>(Copies::Of(ref.Get()));
        else if (auto* component = dynamic_cast<Component*>(ref.Get()))
            ref = Ref<Component>(Copies::Of(component)).As<T>();
    }
};

template <>
struct FieldType<Call> : PlainFieldType<Call> {
    static Call Parse(std::string_view text, SceneObject* from);
    static void Remap(Call& call) { FieldType<Ref<SceneObject>>::Remap(call.target); }
};

template <class T>
struct FieldType<std::shared_ptr<T>> : PlainFieldType<std::shared_ptr<T>> {
    static std::shared_ptr<T> Parse(std::string_view text, SceneObject*) {
        return text.empty() ? nullptr : Resources::Require<T>(text);
    }
    // An element with attributes or children holds the record itself, which becomes a new object
    // outside the cache of Resources. With text alone it is a path. The record is read with a null
    // `from`, so its fields don't learn which object the element belongs to.
    static std::shared_ptr<T> Read(const Markup& element, SceneObject* from) {
        using Record = std::remove_const_t<T>;
        if constexpr (HasFields<Record>)
            if (!element.attributes.empty() || !element.children.empty())
                return std::make_shared<Record>(FieldType<Record>::Read(element, nullptr));
        return Parse(element.text, from);
    }
};

template <class T>
struct FieldType<std::optional<T>> {
    // Returns a plain T, which the assignment in Member wraps. Empty text goes to the parser of T
    // and doesn't stand for an empty optional.
    static T Parse(std::string_view text, SceneObject* from) { return FieldType<T>::Parse(text, from); }
    static T Read(const Markup& element, SceneObject* from) { return FieldType<T>::Read(element, from); }
    static void Remap(std::optional<T>& value) {
        if (value)
            FieldType<T>::Remap(*value);
    }
};

// There is no Read here: the name Item tells Member::Read that the field is a list, filled by one
// element per item.
template <class T>
struct FieldType<std::vector<T>> {
    using Item = FieldType<T>;

    // For integers, "3,5" gives two items, 3 and 5. A comma inside an item would split it.
    static std::vector<T> Parse(std::string_view text, SceneObject* from) {
        std::vector<T> items;
        for (const std::string_view item : Split(text, ","))
            items.push_back(Item::Parse(item, from));
        return items;
    }
    static void Remap(std::vector<T>& items) {
        for (T& item : items)
            Item::Remap(item);
    }
};

template <class Owner, class T>
class FieldList::Member final : public Field {
public:
    Member(std::string name, T Owner::* member, Kind kind) : Field(std::move(name)), member(member), kind(kind) {}

    void Parse(FieldOwner owner, std::string_view text, SceneObject* from) const override {
        // The field is assigned after parsing, so it keeps its old value if Parse throws.
        In(owner) = FieldType<T>::Parse(text, from);
    }
    void Read(FieldOwner owner, const Markup& element, [[maybe_unused]] bool first, SceneObject* from) const override {
        if constexpr (requires { typename FieldType<T>::Item; }) {
            // The first element drops the defaults and later ones append: a default list of two
            // items followed by three elements ends up with three.
            if (first)
                In(owner).clear();
            In(owner).push_back(FieldType<T>::Item::Read(element, from));
        } else
            In(owner) = FieldType<T>::Read(element, from);
    }
    // The assignment yields the copy's field, so Remap changes the copy and leaves a separate
    // original alone.
    void Copy(FieldOwner original, FieldOwner copy) const override { FieldType<T>::Remap(In(copy) = In(original)); }
    // The span points into the field itself: writing to it changes the owner, and it is valid only
    // while the owner lives. A float gives one number, and types not listed give an empty span.
    std::span<float> Numbers([[maybe_unused]] FieldOwner owner) const override {
        if constexpr (isOneOf<float, Vector2, Vector3, Vector4, Color>)
            return {reinterpret_cast<float*>(&In(owner)), sizeof(In(owner)) / (sizeof(float))};
        else
            return {};
    }
    // Keeps a reference to the field beside a copy of its value, so the function must not be
    // called after the owner is gone.
    std::function<void()> Remember(FieldOwner owner) const override {
        return [&field = In(owner), value = In(owner)] { field = value; };
    }

private:
    template <class... Types>
    static constexpr bool isOneOf = (std::is_same_v<T, Types> || ...);

    // A component is handed over as a Component pointer, and a base can lie at another address, so
    // the cast has to pass through Component first. The dynamic_cast then crosses to the other
    // base, and throws std::bad_cast if the component has none.
    T& In(FieldOwner owner) const {
        if constexpr (std::is_base_of_v<Component, Owner>)
            return static_cast<Owner*>(static_cast<Component*>(owner))->*member;
        else if (kind == Kind::Component) // Owner is another base of the component's class
            return dynamic_cast<Owner&>(*static_cast<Component*>(owner)).*member;
        else
            return static_cast<Owner*>(owner)->*member;
    }

    T Owner::* member;
    Kind kind;
};

} // namespace Quarrow::Runtime
