/*
 * Pins a binary form in which each outermost record starts with a table of its distinct texts, and
 * the fields after it name a text by its index. TinyBytes writes records through one protocol into
 * one buffer, and ReaderOf makes a protocol that reads given bytes. The later tests feed it
 * hand-made bytes to see what it skips and what it refuses.
 */
#include "protocol/TTinyProtocol.h"

#include "protocol/RecordIO.h"
#include "protocol/config.h"
#include "protocol/protocol.h"

#include <gtest/gtest.h>

using namespace std::string_literals;

namespace VEXA {
namespace {

using ::Thrift::Transport::TMemoryBuffer;

std::string TinyBytes(const auto&... records) {
    const auto buffer = std::make_shared<TMemoryBuffer>();
    Thrift::TTinyProtocol out(buffer);
    (RecordWriter(out).Write(records.Type, &records), ...);
    return buffer->getBufferAsString();
}

// The buffer reads the caller's memory without copying it, so the string must outlive the
// protocol.
Thrift::TTinyProtocol ReaderOf(std::string& bytes) {
    return Thrift::TTinyProtocol(std::make_shared<TMemoryBuffer>(reinterpret_cast<std::uint8_t*>(bytes.data()),
                                                                 static_cast<std::uint32_t>(bytes.size())));
}

TEST(TTinyProtocol, WritesEachTextOnce) {
    Config::LocalizedString same("abc");
    same.value = "abc";
    // One text of length 3, then two fields that both name index 0, then the stop byte. In 18, the
    // 1 is the step from the previous field id and the 8 is the type of a text.
    EXPECT_EQ(TinyBytes(same), "\x01\x03"
                               "abc\x18\x00\x18\x00\x00"s);
    EXPECT_EQ(TinyBytes(Protocol::PlayerPollResponse()), "\0\0"s);
    // An empty text takes a table entry too, of length 0.
    EXPECT_EQ(TinyBytes(Config::LocalizedString("")), "\x01\x00\x18\x00\x00"s);

    // Keys and values of a map, and the texts of records within records
    Protocol::PlayerPollRequest poll;
    poll.pollTags = {{"a", "b"}, {"b", "a"}};
    // The map has two entries, and 88 holds the types of key and value; the indices 0 1 and 1 0
    // follow. The literal is split because a hex escape would swallow a following a or b as a
    // digit.
    EXPECT_EQ(TinyBytes(poll), "\x02\x01"
                               "a\x01"
                               "b\x1B\x02\x88\x00\x01\x01\x00\x00"s);
    EXPECT_EQ(TinyBytes(Config::LocalizedLabel("a", Config::LocalizedString("a"))), "\x01\x01"
                                                                                    "a\x18\x00\x1C\x18\x00\x00\x00"s);
}

TEST(TTinyProtocol, GivesEachOutermostRecordATableOfItsOwn) {
    // Both texts get index 0, so the table must start afresh with the second record, when writing
    // as well as when reading.
    std::string bytes = TinyBytes(Config::LocalizedString("a"), Config::LocalizedString("b"));
    EXPECT_EQ(bytes, "\x01\x01"
                     "a\x18\x00\x00\x01\x01"
                     "b\x18\x00\x00"s);
    auto in = ReaderOf(bytes);
    Config::LocalizedString first, second;
    first.Read(in);
    second.Read(in);
    EXPECT_EQ(first.key + second.key, "ab");
}

TEST(TTinyProtocol, KeepsRawBytesOutOfTheTable) {
    const auto buffer = std::make_shared<TMemoryBuffer>();
    Thrift::TTinyProtocol protocol(buffer);
    protocol.writeStructBegin("");
    protocol.writeBinary("abc");
    protocol.writeString("abc");
    protocol.writeStructEnd();
    // The table stands first although its text was written last. The final zero is the index of
    // that text, not a stop byte, as none was written.
    EXPECT_EQ(buffer->getBufferAsString(), "\x01\x03"
                                           "abc\x03"
                                           "abc\x00"s);

    std::string name, bytes, text;
    protocol.readStructBegin(name);
    protocol.readBinary(bytes);
    protocol.readString(text);
    EXPECT_EQ(bytes + text, "abcabc");
}

TEST(TTinyProtocol, SkipsATextAsOneIndex) {
    std::string bytes = "\x02\x01"
                        "a\x01"
                        "b\x18\x01\x00"s;
    auto in = ReaderOf(bytes);
    in.readStructBegin(bytes);
    Thrift::TProtocol& any = in;
    // The byte skipped first is the field header 18. Skipping the text must then take the index 1
    // alone; read as a length, it would swallow the stop byte as well.
    any.skip(Thrift::T_BYTE);
    any.skip(Thrift::T_STRING);
    std::int8_t stop;
    in.readByte(stop);
    EXPECT_EQ(stop, 0);
}

TEST(TTinyProtocol, RefusesToRepeatALongTextWithoutEnd) {
    // The length 80 80 40 is 64 << 14, which is 1 << 20. A list of a hundred indices to this text
    // would turn about one megabyte of input into a hundred.
    const std::string text = "\x01\x80\x80\x40" + std::string(1 << 20, 'a');
    const std::string hundredTimes = "\x19\xF8\x64" + std::string(100, '\0') + "\0"s;
    for (const char* field : {"", "\x19\x08"}) { // known, and unknown behind an empty list
        std::string bytes = text + field + hundredTimes;
        auto in = ReaderOf(bytes);
        try {
            Protocol::BulkReadInboxMessagesRequest().Read(in);
            ADD_FAILURE();
        } catch (const Thrift::TProtocolException& fault) {
            EXPECT_EQ(fault.getType(), Thrift::TProtocolException::SIZE_LIMIT);
        }
    }
}

TEST(TTinyProtocol, RefusesWhatTheInputCantHold) {
    // As variable-length numbers, FF FF FF FF 07 is 2^31 - 1, and 80 80 80 80 10 is 2^32, one more
    // than 32 bits can hold.
    const std::string faulty[] = {
        "",
        "\x01", // no text
        "\x01\x01"
        "a\x18\x01\x00"s,            // an index beyond the table
        "\xFF\xFF\xFF\xFF\x07",      // a table of the greatest size
        "\x80\x80\x80\x80\x10\x00"s, // one that overflows
        "\x01\xFF\xFF\xFF\xFF\x07"
        "a", // a text of the greatest length
        "\x01\x01"
        "a\x18\x00"s, // no end
    };
    for (std::string bytes : faulty) {
        auto in = ReaderOf(bytes);
        Config::LocalizedString text;
        EXPECT_THROW(text.Read(in), apache::thrift::TException) << testing::PrintToString(bytes);
    }
}

} // namespace
} // namespace VEXA
