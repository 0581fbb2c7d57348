// Records with something in every field, to see that nothing gets lost.
#pragma once

#include "protocol/Record.h"

#include <cstring>

namespace VEXA {

// Fills a record by following the description of its type, with values made from a running
// counter. The same type and setting therefore give the same content each time, while neighbouring
// fields differ.
class Filler {
public:
    explicit Filler(bool withOptional) : withOptional(withOptional) {}

    void Fill(const RecordType& type, void* record) {
        ++depth;
        if (IsUnion(type))
            FillField(type.fields[Next() % type.fields.size()], record);
        else
            for (const Field& field : type.fields)
                if (field.isRequired || (withOptional && depth <= Deepest))
                    FillField(field, record);
        --depth;
    }

private:
    // Records at depths 1 to 3 get optional fields and filled containers. From depth 4 on only
    // required fields are filled and containers stay empty, which keeps types that contain
    // themselves from growing on.
    static constexpr int Deepest = 3; // record that gets more than it needs

    /// The members of a union share a place.
    static bool IsUnion(const RecordType& type) {
        // A type with a single field isn't taken for a union and is filled like any other record.
        return type.fields.size() > 1 && type.fields[0].offset == type.fields[1].offset;
    }

    void FillField(const Field& field, void* record) { FillValue(*field.type, field.Make(record)); }

    void FillValue(const ValueType& type, void* value) {
        const int number = Next();
        // Writes as many bytes as the type of its argument has, so the casts below have to match
        // the field exactly; a plain int stored in an I16 would overwrite what lies behind it.
        const auto store = [&]<class T>(T content) { *static_cast<T*>(value) = std::move(content); };
        switch (type.kind) {
        case Kind::Bool:
            return store(number % 2 == 0);
        case Kind::Byte:
            return store(static_cast<std::int8_t>(number));
        case Kind::I16:
            return store(static_cast<std::int16_t>(number * -77));
        case Kind::I32:
            return store(static_cast<std::int32_t>(number * -7777777LL));
        case Kind::I64:
            return store(number * -77777777777777);
        case Kind::Double:
            return store(number / -8.0);
        case Kind::Enumeration:
            return Put(type.enumeration->members[number % type.enumeration->members.size()].value, value);
        case Kind::Text:
            // Holds characters that a text format has to escape and one outside ASCII. The number
            // makes each text different, so texts used as keys don't coincide.
            return store("\"\\\n\x01\x7F é " + std::to_string(number));
        case Kind::Record:
            return Fill(*type.record, value);
        case Kind::List:
            return FillContainer(
                type, [&](const ContainerType& list) { FillValue(*list.element, list.add(value, nullptr)); });
        case Kind::Set:
            return FillContainer(type, [&](const ContainerType& set) { AddUnderKey(*set.element, set, value); });
        case Kind::Map:
            return FillContainer(
                type, [&](const ContainerType& map) { FillValue(*map.element, AddUnderKey(*map.key, map, value)); });
        }
    }

    // The enumeration's own type isn't known here, so its value is copied as the four bytes of an
    // int32.
    static void Put(std::int32_t number, void* enumeration) { std::memcpy(enumeration, &number, sizeof number); }

    void FillContainer(const ValueType& type, auto addOne) {
        // Gives two or three entries, or none below the deepest level.
        for (int count = depth <= Deepest ? 2 + Next() % 2 : 0; count > 0; --count)
            addOne(*type.container);
    }

    void* AddUnderKey(const ValueType& keyType, const ContainerType& type, void* container) {
        std::string text;
        // Room for a key of up to eight bytes, aligned for the widest integer. Texts need a real
        // string and use the one above.
        alignas(std::int64_t) std::byte number[sizeof(std::int64_t)];
        void* key = keyType.kind == Kind::Text ? static_cast<void*>(&text) : number;
        FillValue(keyType, key);
        return type.add(container, key);
    }

    int Next() { return counter++; }

    bool withOptional;
    int depth = 0;
    // Starts at 1, because a 0 could pass for a field that was never filled.
    int counter = 1;
};

} // namespace VEXA
