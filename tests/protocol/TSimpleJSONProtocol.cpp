/*
 * Pins the JSON text that records and single values turn into. Whole records go through
 * ToFieldNameJson in its compact and pretty forms, while single values go through Written, which
 * hands a lambda the compact protocol. Each call to Written has its own buffer and protocol, so no
 * open map or key position carries over to the next expectation.
 */
#include "protocol/TSimpleJSONProtocol.h"

#include "protocol/Encodings.h"
#include "protocol/analytics_events.h"
#include "protocol/config.h"
#include "protocol/profile.h"
#include "protocol/protocol.h"

#include <gtest/gtest.h>
#include <thrift/transport/TBufferTransports.h>

#include <limits>

namespace VEXA {
namespace {

using ::Thrift::Protocol::TSimpleJSONCompactProtocol;

TEST(TSimpleJSONProtocol, WritesRecordsInBothForms) {
    Analytics::Events::GAMESoloLevelUp event;
    event.screentime_c = 12.5;
    event.lvl = 3;
    event.score = 450;
    EXPECT_EQ(ToFieldNameJson(event, FieldNameForm::Compact),
              R"({"ec":"GAME","en":"SoloLevelUp","screentime_c":12.5,"lvl":3,"score":450})");
    EXPECT_EQ(ToFieldNameJson(event, FieldNameForm::Pretty), R"({
	"ec": "GAME",
	"en": "SoloLevelUp",
	"screentime_c": 12.5,
	"lvl": 3,
	"score": 450
})");
    EXPECT_EQ(ToFieldNameJson(Protocol::PlayerPollResponse(), FieldNameForm::Compact), "{}");
    EXPECT_EQ(ToFieldNameJson(Protocol::PlayerPollResponse(), FieldNameForm::Pretty), "{\n}");
}

TEST(TSimpleJSONProtocol, IndentsWhatIsNested) {
    Profile::Player player;
    player.basicInfo.emplace("g1", "Ann", Config::DateTimeUTC(1767571200), 5, 1, Profile::BanState::NonBanned, "c1");
    // An assigned list is written even when empty, as two brackets on lines of their own; fields
    // that the test leaves alone don't appear.
    player.inboxMessages = {};
    player.testBuckets = {"a", "b"};
    // A map becomes an array holding one object, so its entries sit two levels below the field.
    player.pollTags = {{"c", "d"}, {"e", "f"}};
    EXPECT_EQ(ToFieldNameJson(player, FieldNameForm::Pretty), R"({
	"basicInfo": {
		"gamerId": "g1",
		"name": "Ann",
		"lastActivity": "1767571200",
		"revision": 5,
		"schemaVersion": 1,
		"banState": 0,
		"cityId": "c1"
	},
	"inboxMessages": [
	],
	"testBuckets": [
		"a",
		"b"
	],
	"pollTags": [
		{
			"c": "d",
			"e": "f"
		}
	]
})");
}

/// What the compact form makes of one value.
std::string Written(auto write) {
    const auto buffer = std::make_shared<apache::thrift::transport::TMemoryBuffer>();
    TSimpleJSONCompactProtocol out(buffer);
    write(out);
    return buffer->getBufferAsString();
}

TEST(TSimpleJSONProtocol, WritesDoublesWithFifteenDigits) {
    using Limits = std::numeric_limits<double>;
    // Fifteen significant digits hide the rounding error of 0.1 + 0.2 and turn 999999999999999.9,
    // which has sixteen, into 1E+15. JSON has no literals for NaN and the infinities, so these are
    // quoted.
    const std::pair<double, const char*> rows[] = {
        {0, "0"},
        {0.1, "0.1"},
        {0.1 + 0.2, "0.3"},
        {-12.5, "-12.5"},
        {0.0001, "0.0001"},
        {0.00001, "1E-05"},
        {123456789012345, "123456789012345"},
        {1e15, "1E+15"},
        {999999999999999.9, "1E+15"},
        {1e20, "1E+20"},
        {1.5e-300, "1.5E-300"},
        {Limits::quiet_NaN(), "\"NaN\""},
        {Limits::infinity(), "\"Infinity\""},
        {-Limits::infinity(), "\"-Infinity\""},
    };
    for (const auto& [value, text] : rows)
        EXPECT_EQ(Written([value = value](auto& out) { out.writeDouble(value); }), text);
}

TEST(TSimpleJSONProtocol, EscapesTexts) {
    // The slash, the byte 7F and the UTF-8 letter pass unchanged; control characters without a
    // short escape take four lower-case hex digits.
    const std::string text = "\"\\/\t\b\f\n\r\x01\x1F\x7Fé";
    EXPECT_EQ(Written([&](auto& out) { out.writeString(text); }), R"("\"\\/\t\b\f\n\r\u0001\u001f)"
                                                                  "\x7Fé\"");
    // Base64 without padding: two bytes are 16 bits and fill three characters, with no equals sign
    // after them.
    EXPECT_EQ(Written([](auto& out) { out.writeBinary(std::string("\0\x01", 2)); }), "\"AAE\"");
    EXPECT_EQ(Written([](auto& out) { out.writeBinary("\xFF"); }), "\"/w\"");
    EXPECT_EQ(Written([](auto& out) { out.writeBinary("abcd"); }), "\"YWJjZA\"");
}

TEST(TSimpleJSONProtocol, QuotesNumbersThatAreKeys) {
    using namespace ::Thrift::Protocol;
    // Quotes depend on the position, not the type: true stands where a key belongs and becomes
    // "1", while false stands as a value and stays a bare 0. The types given to writeMapBegin
    // don't bind what follows.
    EXPECT_EQ(Written([](auto& out) {
                  out.writeMapBegin(T_BOOL, T_I32, 2);
                  out.writeBool(true);
                  out.writeI32(5);
                  out.writeDouble(1.5);
                  out.writeBool(false);
                  out.writeMapEnd();
              }),
              R"([{"1":5,"1.5":0}])");
    EXPECT_EQ(Written([](auto& out) {
                  out.writeMapBegin(T_BOOL, T_I32, 0);
                  out.writeMapEnd();
              }),
              "[{}]");
    EXPECT_EQ(Written([](auto& out) {
                  out.writeMessageBegin("call", T_CALL, 7);
                  out.writeMessageEnd();
              }),
              R"([1,"call",1,7])");
}

} // namespace
} // namespace VEXA
