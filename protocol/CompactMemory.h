// Thrift's compact protocol for bytes in memory. The two classes have only the functions that the reader and the writer
// of RecordIO.h call, so that the compiler can inline them. Thrift's own class reads and writes the same bytes, but
// takes more than twice as long.
#pragma once

#include "protocol/RecordIO.h"

#include <thrift/transport/TTransportException.h>

#include <array>
#include <bit>
#include <cstring>
#include <memory>
#include <string>
#include <string_view>

namespace VEXA {

static_assert(std::endian::native == std::endian::little, "floating-point numbers go as they stand in memory");

/// The protocol's numbers for types. The type of a Boolean field also tells its value; Boolean elements of containers
/// have the type True.
enum class CompactType : std::uint8_t { Stop, True, False, Byte, I16, I32, I64, Double, Text, List, Set, Map, Record };

/// Counts the records that have begun and not ended, and the containers that are being skipped, and limits how deep
/// they are nested. Readers and writers count each of them before it begins.
class CompactDepth {
public:
    void Open() {
        if (++depth > Deepest)
            throw Thrift::TProtocolException(Thrift::TProtocolException::DEPTH_LIMIT);
    }
    void Close() { --depth; }

    void OpenRecord() { outerIds[depth] = std::exchange(lastId, 0); }
    void CloseRecord() { lastId = outerIds[depth]; }

    int lastId = 0; // the last field's id in the open record, because ids are written as differences

private:
    static constexpr std::size_t Deepest = 64;
    std::size_t depth = 0;
    std::array<int, Deepest + 1> outerIds;
};

/// The buffer always has room for the header of a field and a number. Every function except writeFieldBegin makes sure
/// of that.
class CompactOutput {
public:
    CompactOutput() { Grow(FirstRoom); }

    std::string Bytes() const { return {reinterpret_cast<const char*>(memory.get()), Size()}; }

    void incrementOutputRecursionDepth() { depth.Open(); }
    void decrementOutputRecursionDepth() { depth.Close(); }
    void writeStructBegin(const char*) {
        depth.OpenRecord();
        MakeRoom();
    }
    void writeStructEnd() { depth.CloseRecord(); }

    void writeFieldBegin(const char*, Thrift::TType type, std::int16_t id) {
        if (type == Thrift::T_BOOL)
            boolId = id;
        else
            PutFieldHeader(CompactTypeOf(type), id);
    }
    void writeFieldEnd() {}
    void writeFieldStop() { writeByte(0); }

    void writeListBegin(Thrift::TType element, std::uint32_t count) {
        const int type = static_cast<int>(CompactTypeOf(element));
        if (count < 15) {
            Put(static_cast<int>(count) << 4 | type);
        } else {
            Put(15 << 4 | type);
            PutUnsigned(count);
        }
        MakeRoom();
    }
    void writeListEnd() {}
    void writeSetBegin(Thrift::TType element, std::uint32_t count) { writeListBegin(element, count); }
    void writeSetEnd() {}
    void writeMapBegin(Thrift::TType key, Thrift::TType element, std::uint32_t count) {
        PutUnsigned(count);
        if (count > 0)
            Put(static_cast<int>(CompactTypeOf(key)) << 4 | static_cast<int>(CompactTypeOf(element)));
        MakeRoom();
    }
    void writeMapEnd() {}

    void writeBool(bool value) {
        const CompactType type = value ? CompactType::True : CompactType::False;
        if (boolId == NoField)
            Put(static_cast<int>(type));
        else
            PutFieldHeader(type, std::exchange(boolId, NoField));
        MakeRoom();
    }
    void writeByte(std::int8_t value) {
        Put(value);
        MakeRoom();
    }
    void writeI16(std::int16_t value) { writeI64(value); }
    void writeI32(std::int32_t value) { writeI64(value); }
    void writeI64(std::int64_t value) {
        PutSigned(value);
        MakeRoom();
    }
    void writeDouble(double value) {
        std::memcpy(at, &value, sizeof value);
        at += sizeof value;
        MakeRoom();
    }
    void writeString(const std::string& text) {
        PutUnsigned(text.size());
        MakeRoom(text.size());
        std::memcpy(at, text.data(), text.size());
        at += text.size();
    }

private:
    static constexpr std::int16_t NoField = -1;
    static constexpr std::size_t LeastRoom = 32;
    static constexpr std::size_t FirstRoom = 1024;

    static CompactType CompactTypeOf(Thrift::TType type) {
        using enum CompactType;
        static constexpr CompactType types[] = {Stop, Stop, True, Byte, Double, Stop, I16, Stop,
                                                I32,  Stop, I64,  Text, Record, Map,  Set, List};
        return types[type];
    }

    /// Writes the id as the difference from the last one, if that is small.
    void PutFieldHeader(CompactType type, std::int16_t id) {
        const int step = id - std::exchange(depth.lastId, id);
        if (step > 0 && step <= 15) {
            Put(step << 4 | static_cast<int>(type));
        } else {
            Put(static_cast<int>(type));
            PutSigned(id);
        }
    }

    /// Writes the sign as the lowest bit, so that negative numbers are short too.
    void PutSigned(std::int64_t number) {
        PutUnsigned(static_cast<std::uint64_t>(number) << 1 ^ static_cast<std::uint64_t>(number >> 63));
    }

    void PutUnsigned(std::uint64_t number) {
        for (; number > 0x7F; number >>= 7)
            *at++ = static_cast<char8_t>(number | 0x80);
        *at++ = static_cast<char8_t>(number);
    }

    void Put(int byte) { *at++ = static_cast<char8_t>(byte); }

    std::size_t Size() const { return static_cast<std::size_t>(at - memory.get()); }

    void MakeRoom(std::size_t count = 0) {
        if (static_cast<std::size_t>(end - at) < count + LeastRoom)
            Grow(count);
    }

    [[gnu::noinline]] void Grow(std::size_t count) {
        const std::size_t size = Size(), room = 2 * size + count + LeastRoom;
        auto bigger = std::make_unique_for_overwrite<char8_t[]>(room);
        std::copy_n(memory.get(), size, bigger.get());
        memory = std::move(bigger);
        at = memory.get() + size;
        end = memory.get() + room;
    }

    // Unlike char, char8_t tells the compiler that writing through these pointers changes nothing else.
    std::unique_ptr<char8_t[]> memory;
    char8_t* at = nullptr;
    char8_t* end = nullptr;
    CompactDepth depth;
    std::int16_t boolId = NoField; // the id of a Boolean field whose value comes next
};

/// Throws a TException when the bytes aren't a record.
class CompactInput {
public:
    explicit CompactInput(std::string_view bytes) : at(bytes.data()), end(bytes.data() + bytes.size()) {}

    void incrementInputRecursionDepth() { depth.Open(); }
    void decrementInputRecursionDepth() { depth.Close(); }
    void readStructBegin(std::string&) { depth.OpenRecord(); }
    void readStructEnd() { depth.CloseRecord(); }

    void readFieldBegin(std::string&, Thrift::TType& type, std::int16_t& id) {
        const std::uint8_t header = Next();
        const auto compactType = static_cast<CompactType>(header & 15);
        type = TypeOf(compactType);
        if (type == Thrift::T_STOP)
            return;
        if (header >> 4 == 0)
            ReadSigned(id);
        else
            id = static_cast<std::int16_t>(depth.lastId + (header >> 4));
        depth.lastId = id;
        fieldValue = compactType;
    }
    void readFieldEnd() { fieldValue = CompactType::Stop; }

    void readListBegin(Thrift::TType& element, std::uint32_t& count) {
        const std::uint8_t header = Next();
        element = TypeOf(static_cast<CompactType>(header & 15));
        count = header >> 4 == 15 ? ReadSize() : header >> 4;
        CheckLeft(count);
    }
    void readListEnd() {}
    void readSetBegin(Thrift::TType& element, std::uint32_t& count) { readListBegin(element, count); }
    void readSetEnd() {}
    void readMapBegin(Thrift::TType& key, Thrift::TType& element, std::uint32_t& count) {
        count = ReadSize();
        const std::uint8_t types = count > 0 ? Next() : 0;
        key = TypeOf(static_cast<CompactType>(types >> 4));
        element = TypeOf(static_cast<CompactType>(types & 15));
        CheckLeft(count);
    }
    void readMapEnd() {}

    void readBool(bool& value) {
        const bool isField = fieldValue == CompactType::True || fieldValue == CompactType::False;
        value = (isField ? fieldValue : static_cast<CompactType>(Next())) == CompactType::True;
    }
    void readByte(std::int8_t& value) { value = static_cast<std::int8_t>(Next()); }
    void readI16(std::int16_t& value) { ReadSigned(value); }
    void readI32(std::int32_t& value) { ReadSigned(value); }
    void readI64(std::int64_t& value) { ReadSigned(value); }
    void readDouble(double& value) { std::memcpy(&value, Take(sizeof value), sizeof value); }
    void readString(std::string& text) {
        const std::uint32_t size = ReadSize();
        text.assign(Take(size), size);
    }

private:
    static Thrift::TType TypeOf(CompactType type) {
        using namespace Thrift;
        static constexpr TType types[] = {T_STOP,   T_BOOL,   T_BOOL, T_BYTE, T_I16, T_I32,   T_I64,
                                          T_DOUBLE, T_STRING, T_LIST, T_SET,  T_MAP, T_STRUCT};
        if (static_cast<std::size_t>(type) >= std::size(types))
            throw TProtocolException(TProtocolException::INVALID_DATA, "unknown type");
        return types[static_cast<std::size_t>(type)];
    }

    template <class Number>
    void ReadSigned(Number& result) {
        const std::uint64_t number = ReadUnsigned();
        result = static_cast<Number>(number >> 1 ^ -(number & 1));
    }

    std::uint32_t ReadSize() {
        const std::uint64_t size = ReadUnsigned();
        CheckLeft(size);
        return static_cast<std::uint32_t>(size);
    }

    std::uint64_t ReadUnsigned() {
        const std::uint64_t first = Next();
        return first < 0x80 ? first : ReadLongUnsigned(first);
    }

    [[gnu::noinline]] std::uint64_t ReadLongUnsigned(std::uint64_t first) {
        std::uint64_t number = first & 0x7F;
        for (int shift = 7; shift < 64; shift += 7) {
            const std::uint64_t byte = Next();
            number |= (byte & 0x7F) << shift;
            if (byte < 0x80)
                return number;
        }
        throw Thrift::TProtocolException(Thrift::TProtocolException::INVALID_DATA, "a number doesn't end");
    }

    std::uint8_t Next() { return static_cast<std::uint8_t>(*Take(1)); }

    const char* Take(std::size_t count) {
        CheckLeft(count);
        return std::exchange(at, at + count);
    }

    /// Throws when fewer bytes are left. This also checks announced counts, because every element takes at least a
    /// byte.
    void CheckLeft(std::uint64_t count) const {
        if (static_cast<std::uint64_t>(end - at) < count)
            FailEnd();
    }

    [[noreturn, gnu::noinline]] static void FailEnd() {
        using ::Thrift::Transport::TTransportException;
        throw TTransportException(TTransportException::END_OF_FILE, "the record breaks off");
    }

    const char* at;
    const char* const end;
    CompactDepth depth;
    CompactType fieldValue = CompactType::Stop; // the type of the field that has begun; it tells the value of a Boolean
};

} // namespace VEXA
