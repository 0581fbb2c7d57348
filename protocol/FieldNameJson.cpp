/*
 * Fills a record from JSON by walking the JSON and the record's type table side by side.
 * ReadRecord picks the short or the long form, ReadFields matches names to fields, and ReadValue
 * stores one value by its kind, coming back to ReadRecord for nested records and containers of
 * them. One reader serves one outermost call: its path grows and shrinks with the walk and goes
 * into faults and LocalizedString keys. Values go straight into the caller's record, so after a
 * throw it may be partly filled.
 */
#include "protocol/FieldNameJson.h"

#include "protocol/NumberIn.h"
#include "protocol/RecordIO.h"

#include <nlohmann/json.hpp>

#include <chrono>
#include <iomanip>
#include <limits>
#include <sstream>

namespace VEXA {

namespace {

using Json = nlohmann::ordered_json;

// Limits the recursion that a record type containing itself would allow. Only records count: the
// 64th level is still read and the 65th fails.
constexpr int DeepestRecord = 64;

/// "2026-01-05T12:00:00Z" as seconds since 1970.
std::optional<std::int64_t> SecondsIn(const std::string& time) {
    std::tm parts{};
    std::istringstream stream(time);
    stream.imbue(std::locale::classic());
    stream >> std::get_time(&parts, "%Y-%m-%dT%H:%M:%SZ");
    // A tm counts years from 1900 and months from 0. get_time checks each number only by itself,
    // so 2026-02-30 gets through it, and day.ok() is what refuses it.
    const auto day = std::chrono::year(parts.tm_year + 1900) / (parts.tm_mon + 1) / parts.tm_mday;
    // peek refuses anything after the Z, such as a second time or a blank.
    if (stream.fail() || stream.peek() != EOF || !day.ok())
        return std::nullopt;
    // sys_days counts in UTC, so the machine's time zone plays no part: 1970-01-02T00:00:00Z gives
    // 86400.
    const auto instant = std::chrono::sys_days(day) + std::chrono::hours(parts.tm_hour)
                         + std::chrono::minutes(parts.tm_min) + std::chrono::seconds(parts.tm_sec);
    return std::chrono::duration_cast<std::chrono::seconds>(instant.time_since_epoch()).count();
}

class FieldNameReader {
public:
    // The key is passed only for a record that is a map's value, and only ReadFields uses it. A
    // throw skips the decrement of depth, but the reader isn't used again after that.
    void ReadRecord(const RecordType& type, const Json& json, void* record, const Json* key = nullptr) {
        if (++depth > DeepestRecord)
            Fail("is nested too deep");
        if (json.is_string())
            ReadFromText(type, json.get_ref<const std::string&>(), record);
        else
            ReadFields(type, json, record, key);
        --depth;
    }

private:
    void ReadFields(const RecordType& type, const Json& json, void* record, const Json* key) {
        if (!json.is_object())
            Fail("is no object");
        // One bit for each position in type.fields, as CheckRequired expects. There are at most 64
        // fields, so the shift stays in range.
        std::uint64_t seen = 0;
        // In {"7": {"count": 2}} the inner object may lack its first field, which then becomes 7
        // and counts as seen. If the object names that field, its own value is used instead.
        if (key && !json.contains(type.fields[0].name)) {
            ReadValue(*type.fields[0].type, *key, type.fields[0].Make(record));
            seen = 1;
        }
        for (const auto& [name, value] : json.items()) {
            const Step step(way, name);
            const Field* field = type.Find(name);
            if (!field)
                Fail("is no field of " + std::string(type.name));
            // A JSON null is a fault for every kind of value; an optional field without a value
            // has to be left out.
            ReadValue(*field->type, value, field->Make(record));
            seen |= std::uint64_t{1} << (field - type.fields.data());
        }
        // CheckRequired knows nothing of the path, so its exception is caught and thrown again
        // with the path in front, as in "themes.Base: required field Name not set".
        try {
            CheckRequired(type, seen);
        } catch (const Thrift::TProtocolException& missing) {
            Fail(missing.what());
        }
    }

    /// The two records that have a short form.
    void ReadFromText(const RecordType& type, const std::string& text, void* record) {
        // The name is a plain char pointer; the string_view makes this compare the characters and
        // not the addresses.
        if (type.name == std::string_view("DateTimeUTC")) {
            // Digits are tried first, so "1767614400" and "2026-01-05T12:00:00Z" store the same
            // number. The test is whether there is a number, so "0" is accepted too.
            const auto digits = NumberIn<std::int64_t>(text);
            const auto seconds = digits ? digits : SecondsIn(text);
            if (!seconds)
                Fail("is no time");
            *static_cast<std::int64_t*>(type.fields[0].Make(record)) = *seconds;
        } else if (type.name == std::string_view("LocalizedString")) {
            *static_cast<std::string*>(type.fields[0].Make(record)) = Way();
            *static_cast<std::string*>(type.fields[1].Make(record)) = text;
        } else {
            Fail("is no object");
        }
    }

    // The value must point to an object of the C++ type that belongs to the kind, because the
    // casts check nothing.
    void ReadValue(const ValueType& type, const Json& json, void* value, const Json* key = nullptr) {
        switch (type.kind) {
        case Kind::Bool:
            *static_cast<bool*>(value) = json.is_boolean() ? json.get<bool>() : Integer(json, 0, 1) != 0;
            break;
        case Kind::Byte:
            StoreInteger<std::int8_t>(json, value);
            break;
        case Kind::I16:
            StoreInteger<std::int16_t>(json, value);
            break;
        case Kind::I32:
            StoreInteger<std::int32_t>(json, value);
            break;
        case Kind::I64:
            StoreInteger<std::int64_t>(json, value);
            break;
        case Kind::Double:
            *static_cast<double*>(value) = Double(json);
            break;
        case Kind::Enumeration:
            ReadEnumeration(*type.enumeration, json, value);
            break;
        case Kind::Text:
            *static_cast<std::string*>(value) = String(json);
            break;
        case Kind::Record:
            ReadRecord(*type.record, json, value, key);
            break;
        case Kind::List:
            ReadList(*type.container, json, value);
            break;
        case Kind::Set:
            ReadSet(*type.container, json, value);
            break;
        case Kind::Map:
            ReadMap(*type.container, json, value);
            break;
        }
    }

    // Both bounds are included. A number with a fraction or exponent, even 1.0, counts as floating
    // point in the JSON library and is refused.
    std::int64_t Integer(const Json& json, std::int64_t least, std::int64_t most) const {
        // Must be checked before the bounds: read as signed, 18446744073709551615 would turn into
        // -1 and could pass them.
        const bool isTooBig = json.is_number_unsigned()
                              && json.get<std::uint64_t>() > std::uint64_t{std::numeric_limits<std::int64_t>::max()};
        if (!json.is_number_integer() || isTooBig || json.get<std::int64_t>() < least
            || json.get<std::int64_t>() > most)
            Fail("is no whole number from " + std::to_string(least) + " to " + std::to_string(most));
        return json.get<std::int64_t>();
    }

    template <class Number>
    void StoreInteger(const Json& json, void* value) const {
        using Limits = std::numeric_limits<Number>;
        *static_cast<Number*>(value) = static_cast<Number>(Integer(json, Limits::min(), Limits::max()));
    }

    double Double(const Json& json) const {
        if (json.is_number())
            return json.get<double>();
        // JSON has no literals for these three values, so they come as texts.
        const std::string& name = String(json);
        if (name == "NaN")
            return std::numeric_limits<double>::quiet_NaN();
        if (name != "Infinity" && name != "-Infinity")
            Fail("is no number");
        return name[0] == '-' ? -std::numeric_limits<double>::infinity() : std::numeric_limits<double>::infinity();
    }

    const std::string& String(const Json& json) const {
        if (!json.is_string())
            Fail("is no text");
        return json.get_ref<const std::string&>();
    }

    // A text must be the name of a member, while a number is stored even if no member has it.
    void ReadEnumeration(const EnumerationType& type, const Json& json, void* value) const {
        std::optional<std::int32_t> number;
        if (json.is_string())
            number = type.ValueOf(json.get_ref<const std::string&>());
        else
            StoreInteger<std::int32_t>(json, &number.emplace());
        if (!number)
            Fail("is no " + std::string(type.name));
        // The real type behind the pointer is an enumeration unknown here, so the four bytes are
        // copied instead of being written through an int32 pointer.
        std::memcpy(value, &*number, sizeof *number);
    }

    void ReadList(const ContainerType& type, const Json& json, void* list) {
        for (std::size_t i = 0; i < Array(json).size(); ++i) {
            const Step step(way, "[" + std::to_string(i) + "]");
            // The new element is filled before the next one is added, since adding may move the
            // elements.
            ReadValue(*type.element, json[i], type.add(list, nullptr));
        }
    }

    void ReadSet(const ContainerType& type, const Json& json, void* set) {
        // Elements of a set add no step to the path, so a fault in one is reported at the set.
        for (const Json& element : Array(json))
            AddUnderKey(*type.element, element, type, set);
    }

    const Json& Array(const Json& json) const {
        if (!json.is_array())
            Fail("is no list");
        return json;
    }

    void ReadMap(const ContainerType& type, const Json& json, void* map) {
        // Takes both [{"a": 1}] and {"a": 1}. An array of any other length is no map.
        const Json& entries = json.is_array() && json.size() == 1 ? json[0] : json;
        if (!entries.is_object())
            Fail("is no map");
        for (const auto& [name, value] : entries.items()) {
            const Step step(way, name);
            // Has to live until the value is read, because a record may take its first field from
            // it.
            const Json key = KeyIn(name, *type.key);
            void* const place = AddUnderKey(*type.key, key, type, map);
            ReadValue(*type.element, value, place, HasKeyInRecords(type) ? &key : nullptr);
        }
    }

    /// JSON has only texts for keys.
    static Json KeyIn(const std::string& name, const ValueType& type) {
        // For a map with text keys "123" stays a text. For other keys it becomes the number 123,
        // and a name that is no number stays a text, which ReadEnumeration can look up.
        const auto number = type.kind == Kind::Text ? std::nullopt : NumberIn<std::int64_t>(name);
        return number ? Json(*number) : Json(name);
    }

    // Only the kinds are compared. The first field must also have id 1 and be required; otherwise
    // the record has to be written out in full.
    static bool HasKeyInRecords(const ContainerType& map) {
        const RecordType* const record = map.element->record;
        return record && !record->fields.empty() && record->fields[0].id == 1 && record->fields[0].isRequired
               && record->fields[0].type->kind == map.key->kind;
    }

    void* AddUnderKey(const ValueType& keyType, const Json& json, const ContainerType& type, void* container) {
        if (keyType.kind == Kind::Text) {
            std::string key = String(json);
            return type.add(container, &key);
        }
        // Room for one number, boolean or enumeration value, at most 8 bytes. A text key needs a
        // real std::string and so has its own branch above.
        alignas(std::int64_t) std::byte key[sizeof(std::int64_t)];
        ReadValue(keyType, json, key);
        return type.add(container, key);
    }

    /// One more name on the way from the outermost record to the value in hand.
    class Step {
    public:
        // The destructor takes the name off again even when an exception passes. Fail has built
        // its message by then, so the path in it is complete.
        Step(std::vector<std::string>& way, std::string name) : way(way) { way.push_back(std::move(name)); }
        ~Step() { way.pop_back(); }
        Step(const Step&) = delete;

    private:
        std::vector<std::string>& way;
    };

    // The names "themes", "[2]" and "name" become "themes[2].name": an index follows without a
    // dot.
    std::string Way() const {
        std::string text;
        for (const std::string& name : way)
            text += (text.empty() || name[0] == '[' ? "" : ".") + name;
        return text;
    }

    [[noreturn]] void Fail(const std::string& fault) const {
        throw Thrift::TProtocolException(Thrift::TProtocolException::INVALID_DATA,
                                         (way.empty() ? "" : Way() + ": ") + fault);
    }

    std::vector<std::string> way;
    int depth = 0;
};

} // namespace

void ReadFieldNameJson(const Json& json, const RecordType& type, void* record) {
    FieldNameReader().ReadRecord(type, json, record);
}

void ReadFieldNameJson(std::string_view text, const RecordType& type, void* record) {
    // With false as the last argument a syntax error gives a discarded value instead of the
    // library's own exception, so callers have to catch only TProtocolException.
    const Json json = Json::parse(text, nullptr, false);
    if (json.is_discarded())
        throw Thrift::TProtocolException(Thrift::TProtocolException::INVALID_DATA, "no JSON");
    ReadFieldNameJson(json, type, record);
}

} // namespace VEXA
