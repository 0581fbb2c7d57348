// Builds the tables of Record.h from the C++ types of the fields. Only the generated code needs this.
#pragma once

#include "protocol/Record.h"

#include <new>

namespace VEXA {

template <class Value>
struct TypeOf;

template <class Value>
inline constexpr ValueType ValueTypeOf = TypeOf<Value>::Get();

template <Kind kind>
struct PlainType {
    static constexpr ValueType Get() { return {kind}; }
};
template <>
struct TypeOf<bool> : PlainType<Kind::Bool> {};
template <>
struct TypeOf<std::int8_t> : PlainType<Kind::Byte> {};
template <>
struct TypeOf<std::int16_t> : PlainType<Kind::I16> {};
template <>
struct TypeOf<std::int32_t> : PlainType<Kind::I32> {};
template <>
struct TypeOf<std::int64_t> : PlainType<Kind::I64> {};
template <>
struct TypeOf<double> : PlainType<Kind::Double> {};
template <>
struct TypeOf<std::string> : PlainType<Kind::Text> {};

template <class Enumeration>
requires std::is_enum_v<Enumeration>
struct TypeOf<Enumeration> {
    static_assert(std::is_same_v<std::underlying_type_t<Enumeration>, std::int32_t>);
    static constexpr ValueType Get() {
        return {.kind = Kind::Enumeration, .enumeration = &TypeOfEnumeration<Enumeration>::Type};
    }
};

template <class T>
requires std::is_base_of_v<Record<T>, T>
struct TypeOf<T> {
    static constexpr ValueType Get() { return {.kind = Kind::Record, .record = &T::Type}; }
};

template <class Container>
ContainerType::Elements ElementsOf(const void* container) {
    const auto& entries = *static_cast<const Container*>(container);
    return {entries.empty() ? nullptr : reinterpret_cast<const std::byte*>(&*entries.begin()), entries.size()};
}

template <class Container>
void ReserveInContainer(void* container, std::size_t count) {
    static_cast<Container*>(container)->reserve(count);
}

/// Makes the table of a list or set. `add` becomes the function of that name.
template <class Container, class Element>
constexpr ContainerType MakeContainerType(void* (*add)(void* container, void* key)) {
    return {.key = nullptr,
            .element = &ValueTypeOf<Element>,
            .stride = sizeof(typename Container::value_type),
            .valueOffset = 0,
            .elements = ElementsOf<Container>,
            .reserve = ReserveInContainer<Container>,
            .add = add,
            .merge = nullptr};
}

template <class Element>
struct TypeOf<std::vector<Element>> {
    static_assert(!std::is_same_v<Element, bool>, "std::vector packs Booleans, so none of them has a place of its own");
    using Container = std::vector<Element>;
    static void* Add(void* list, void*) { return &static_cast<Container*>(list)->emplace_back(); }
    static constexpr ContainerType container = MakeContainerType<Container, Element>(Add);
    static constexpr ValueType Get() { return {.kind = Kind::List, .container = &container}; }
};

template <class Element>
struct TypeOf<OrderedSet<Element>> {
    using Container = OrderedSet<Element>;
    static void* Add(void* set, void* element) {
        static_cast<Container*>(set)->insert(std::move(*static_cast<Element*>(element)));
        return nullptr;
    }
    static constexpr ContainerType container = MakeContainerType<Container, Element>(Add);
    static constexpr ValueType Get() { return {.kind = Kind::Set, .container = &container}; }
};

template <class Key, class Value>
struct TypeOf<OrderedMap<Key, Value>> {
    using Container = OrderedMap<Key, Value>;
    using Entry = typename Container::value_type;
    static void* Add(void* map, void* key) {
        return &static_cast<Container*>(map)->Renew(std::move(*static_cast<Key*>(key)));
    }
    static void Merge(void* map, const void* other) {
        for (const auto& [key, value] : *static_cast<const Container*>(other))
            static_cast<Container*>(map)->insert_or_assign(key, value);
    }
    static constexpr ContainerType MakeType() {
        ContainerType type = MakeContainerType<Container, Value>(Add);
        type.key = &ValueTypeOf<Key>;
        type.valueOffset = offsetof(Entry, second);
        type.merge = Merge;
        return type;
    }
    static constexpr ContainerType container = MakeType();
    static constexpr ValueType Get() { return {.kind = Kind::Map, .container = &container}; }
};

template <class Place>
struct Copyable {
    static void copy(void* place, const void* other) {
        *static_cast<Place*>(place) = *static_cast<const Place*>(other);
    }
};

/// The ways in which a record can store a value: by itself, as a std::optional, or as a nullable text or container.
template <class Place>
struct PlaceOf : Copyable<Place> {
    using Value = Place;
    static constexpr const void* (*get)(const void*) = nullptr;
    static constexpr void* (*make)(void*) = nullptr;
};

template <class T>
struct PlaceOf<std::optional<T>> : Copyable<std::optional<T>> {
    using Value = T;
    static const void* get(const void* place) {
        const auto& optional = *static_cast<const std::optional<T>*>(place);
        return optional ? &*optional : nullptr;
    }
    static void* make(void* place) { return &static_cast<std::optional<T>*>(place)->emplace(); }
};

template <class T>
struct PlaceOf<Nullable<T>> : Copyable<Nullable<T>> {
    using Value = T;
    static const void* get(const void* place) {
        const auto& nullable = *static_cast<const Nullable<T>*>(place);
        return nullable.IsAbsent() ? nullptr : static_cast<const T*>(&nullable);
    }
    static void* make(void* place) { return &static_cast<Nullable<T>*>(place)->Renew(); }
};

/// One member of a union, whose members are all stored at the same place.
template <class Variant, std::size_t index>
struct UnionMember {};

template <class Variant, std::size_t index>
struct PlaceOf<UnionMember<Variant, index>> : Copyable<Variant> {
    using Value = std::variant_alternative_t<index, Variant>;
    static const void* get(const void* place) { return std::get_if<index>(static_cast<const Variant*>(place)); }
    static void* make(void* place) { return &static_cast<Variant*>(place)->template emplace<index>(); }
};

template <class T>
std::shared_ptr<void> MakeRecord() {
    return std::make_shared<T>();
}

template <class Place>
inline constexpr const char* AbsentTextOf =
    TypeOf<typename PlaceOf<Place>::Value>::Get().kind == Kind::Record ? "<null>" : "";

template <const auto& fields, std::size_t... positions>
std::uint64_t PresentAt(const void* record, std::index_sequence<positions...>) {
    return (... | (std::uint64_t{fields[positions].Get(record) != nullptr} << positions));
}

template <const auto& fields>
std::uint64_t PresentIn(const void* record) {
    return PresentAt<fields>(record, std::make_index_sequence<std::size(fields)>());
}

template <const auto& fields>
constexpr std::uint64_t (*PresentOf())(const void*) {
    const bool canLack =
        std::any_of(std::begin(fields), std::end(fields), [](const Field& field) { return field.get; });
    return canLack ? PresentIn<fields> : nullptr;
}

enum class Need : bool { Optional, Required };

template <class Place>
constexpr Field MakeField(std::int16_t id, const char* name, std::size_t offset, Need need, Secret secret = Secret::No,
                          const char* absentText = AbsentTextOf<Place>) {
    return {.id = id,
            .isRequired = need == Need::Required,
            .secret = secret,
            .name = name,
            .absentText = absentText,
            .offset = static_cast<std::uint32_t>(offset),
            .type = &ValueTypeOf<typename PlaceOf<Place>::Value>,
            .get = PlaceOf<Place>::get,
            .make = PlaceOf<Place>::make,
            .copy = PlaceOf<Place>::copy};
}

} // namespace VEXA
