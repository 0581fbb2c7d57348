// How records are read, written and shown, whatever the encoding.
#include "protocol/Encodings.h"
#include "protocol/analytics_events.h"
#include "protocol/config.h"
#include "protocol/profile.h"
#include "protocol/protocol.h"
#include "protocol/protocol_auth.h"

#include <gtest/gtest.h>
#include <thrift/protocol/TProtocolException.h>

using namespace std::string_literals;

namespace VEXA {
namespace {

using apache::thrift::protocol::TProtocolException;

// Turns a fault into its message, so that one comparison serves both outcomes. Exceptions of other
// types pass through and fail the test.
std::string TextOrFault(auto get) {
    try {
        return get();
    } catch (const TProtocolException& fault) {
        return fault.what();
    }
}

// Reading

struct Input {
    const RecordType& type;
    Encoding encoding;
    std::string bytes;
    std::string content; // by field names, or the fault
};

/// An Avatar without its last brace.
const std::string avatar = R"({"1":{"str":"a1"},"2":{"i32":3},"3":{"str":"p"},"4":{"tf":1},"5":{"str":"x1"})";
const std::string avatarContent = R"({"avatarID":"a1","sortOrder":3,"path":"p","active":1,"assetId":"x1"})";

// Has to stay below avatar and avatarContent, since the globals of a file are initialized in
// order. The rows show that a field of the wrong type is skipped like an unknown one, so a
// required field then counts as missing. Of a field or key that comes twice the last value holds,
// but a key keeps its first place. Of two members of a union the later one stays, even if its id
// is lower.
const Input inputs[] = {
    {Config::Avatar::Type, Encoding::Json, avatar + "}", avatarContent},
    {Config::Avatar::Type, Encoding::Json,
     R"({"5":{"str":"x1"},"4":{"tf":1},"1":{"str":"a1"},"3":{"str":"p"},"2":{"i32":3}})", avatarContent},
    // Unknown fields
    {Config::Avatar::Type, Encoding::Json,
     avatar
         + R"(,"6":{"tf":1},"7":{"i8":1},"8":{"i16":1},"9":{"i32":1},"10":{"i64":1},"11":{"dbl":1.5},)"
           R"("12":{"str":"a"},"13":{"rec":{"1":{"lst":["str",1,"a"]}}},"14":{"lst":["lst",1,["i32",1,5]]},)"
           R"("15":{"set":["str",1,"a"]},"16":{"map":["i8","rec",1,{"1":{"2":{"str":"a"}}}]}})",
     avatarContent},
    {Config::NoOpGate::Type, Encoding::Compact, "\x01\xFE\xFF\xFF\xFF\x0F\x11\x00"s, "{}"}, // ids too big for any
    // Wrong types
    {Config::Avatar::Type, Encoding::Json, R"({"1":{"str":"a1"},"2":{"i32":3},"3":{"i32":1},"4":{"i8":1}})",
     "required field Path not set"},
    {Config::LocalizedString::Type, Encoding::Json, R"({"1":{"str":"a"},"2":{"i64":5}})", R"({"key":"a"})"},
    {Config::LocalizedString::Type, Encoding::Compact, "\x15\x02\x08\x02\x01z\x00"s, R"({"key":"z"})"},
    // Missing fields, in the order of the definitions: levelMode has a lower id than goVantorTransitionSteps.
    {Config::Avatar::Type, Encoding::Json, R"({"1":{"str":"a1"}})", "required field SortOrder not set"},
    {Config::DravixData::Type, Encoding::Json,
     R"({"1":{"str":""},"2":{"i32":1},"5":{"i32":1},"6":{"i16":1},"7":{"i16":1},"9":{"i32":1},"10":{"i32":1},)"
     R"("11":{"i32":1},"20":{"lst":["str",0]},"21":{"str":""},"28":{"lst":["i32",0]},"33":{"i8":1},"34":{"i8":1}})",
     "required field GoVantorTransitionSteps not set"},
    // Fields, keys and elements that come again
    {Config::LocalizedString::Type, Encoding::Compact,
     "\x18\x01"
     "a\x08\x02\x01"
     "b\x00"s,
     R"({"key":"b"})"},
    {Protocol::PlayerPollRequest::Type, Encoding::Compact,
     "\x1B\x01\x88\x01"
     "a\x01"
     "1\x0B\x02\x01\x88\x01"
     "b\x01"
     "2\x00"s,
     R"({"pollTags":[{"b":"2"}]})"},
    {Protocol::PlayerPollRequest::Type, Encoding::Compact,
     "\x1B\x03\x88\x01"
     "b\x01"
     "1\x01"
     "a\x01"
     "2\x01"
     "b\x01"
     "3\x00"s,
     R"({"pollTags":[{"b":"3","a":"2"}]})"},
    {Config::TestBucket::Type, Encoding::Compact,
     "\x18\x00\x15\x00\x1A\x38\x01"
     "b\x01"
     "a\x01"
     "b\x00"s,
     R"({"testBucketId":"","priority":0,"conflictingTestBucketIds":["b","a"]})"},
    // A number that the enumeration doesn't name
    {Protocol::Auth::LinkedAccount::Type, Encoding::Json, R"({"1":{"i32":-77},"2":{"str":"e"}})",
     R"({"linkedAccountType":-77,"externalId":"e"})"},
    // A union with two members
    {Config::Gate::Type, Encoding::Json, R"({"8":{"rec":{"1":{"str":"2.0"}}},"5":{"rec":{}}})", R"({"noOp":{}})"},
    {Config::Gate::Type, Encoding::Json, "{}", "{}"},
};

TEST(RecordContract, ReadsWhatIsThere) {
    for (const Input& input : inputs) {
        const auto record = input.type.make();
        const std::string content = TextOrFault([&] {
            Decode(input.encoding, input.bytes, {{input.type, record.get()}});
            return ToFieldNameJson(input.type, record.get(), FieldNameForm::Compact);
        });
        // The bytes may hold zeros and control characters, so they are printed in escaped form.
        EXPECT_EQ(content, input.content) << input.type.name << " from " << testing::PrintToString(input.bytes);
    }
}

TEST(RecordContract, KeepsWhatWasReadBeforeAFault) {
    Protocol::Error error(Protocol::ErrorReason::NetworkCommunication, "no route");
    // The first field is right and the second has a number where a text belongs. What was read
    // goes straight into the record and isn't taken back, so the reason changes while the old
    // details remain.
    const std::string bytes = R"({"1":{"i32":2},"2":{"i32":5}})";
    EXPECT_THROW(Decode(Encoding::Json, bytes, {{error.Type, &error}}), TProtocolException);
    EXPECT_EQ(error.errorReason, Protocol::ErrorReason::ErrorPopup);
    EXPECT_EQ(error.errorDetails, "no route");
}

// Writing

TEST(RecordContract, WritesWhatIsSet) {
    const auto written = [](const auto& record) {
        return TextOrFault([&] { return ToFieldNameJson(record, FieldNameForm::Compact); });
    };
    Config::Avatar avatar;
    EXPECT_EQ(written(avatar), "required field AvatarID not set");
    avatar.avatarID = "a1";
    // The sort order wasn't set either, but a number without a value is written as 0 and only
    // texts are reported as missing.
    EXPECT_EQ(written(avatar), "required field Path not set");
    // Empty texts count as set, which satisfies the required fields.
    avatar.path = avatar.assetId = "";
    EXPECT_EQ(written(avatar), R"({"avatarID":"a1","sortOrder":0,"path":"","active":0,"assetId":""})");

    const Config::RegionSettings faultyTitleAndNothingElse(Config::LocalizedString(), {}, {}, absent);
    // The fault of the record inside is the one reported, ahead of the fields that follow it.
    EXPECT_EQ(written(faultyTitleAndNothingElse), "required field Key not set");

    Profile::AnalyticsInfo defaults;
    EXPECT_EQ(written(defaults), R"({"hasChangedTheme":0,"hasSeenLeaderboard":0,"hasPlayedAgain":0})");

    Config::LocalizedString text("k");
    text.value = "v";
    // Taking the value away again has to leave no trace in what is written.
    text.value = absent;
    EXPECT_EQ(written(text), R"({"key":"k"})");
}

/// 64 records, each in the one before.
Config::Gate DeepestGate() {
    Config::Gate gate;
    gate.member = Config::NoOpGate();
    // Starts with two records, the gate and the NoOpGate in it. Each of the 31 rounds, for 2, 4
    // and so on up to 62, puts an OperatorGate and a Gate around them, which makes 2 + 62 = 64.
    for (int records = 2; records < 64; records += 2) {
        Config::OperatorGate around(Config::GateOp::AND, {{std::move(gate)}});
        gate.member = std::move(around);
    }
    return gate;
}

TEST(RecordContract, HoldsSixtyFourRecordsInEachOther) {
    const char* const fault = "TProtocolException: Exceeded depth limit";
    // One record around the 64, so the innermost is the 65th and passes the limit.
    const Config::OperatorGate tooDeep(Config::GateOp::AND, {{DeepestGate()}});
    for (const Encoding encoding : {Encoding::Tiny, Encoding::Compact, Encoding::Json}) {
        const std::string bytes = Encode(encoding, DeepestGate());
        EXPECT_EQ(Encode(encoding, Decode<Config::Gate>(encoding, bytes)), bytes);
        EXPECT_EQ(TextOrFault([&] { return Encode(encoding, tooDeep); }), fault);
    }
    // Encode refuses to write 65 records, so the outer one is put together by hand to test the
    // reader's limit too. The suffix s keeps the zero byte, which would otherwise end the text.
    const std::string bytes = "\x15\x02\x19\x1C"s + Encode(Encoding::Compact, DeepestGate()) + "\0"s;
    EXPECT_EQ(TextOrFault([&] { return Decode<Config::OperatorGate>(Encoding::Compact, bytes).ToString(); }), fault);
}

// Text form

TEST(RecordContract, ShowsRecordsAsText) {
    using namespace Protocol;
    // An optional field that isn't set is left out of this type's text, name and all.
    Config::ClientVersionGate version;
    EXPECT_EQ(version.ToString(), "ClientVersionGate()");
    version.gte = "1.2.0";
    EXPECT_EQ(version.ToString(), "ClientVersionGate(Gte: 1.2.0)");
    // A required text that is absent still shows its name, with nothing behind it.
    EXPECT_EQ(Config::Avatar("a1", 3, absent, true, "x1").ToString(),
              "Avatar(AvatarID: a1, SortOrder: 3, Path: , Active: True, AssetId: x1)");
    EXPECT_EQ(Analytics::Events::GAMESoloCountDown().ToString(), "GAMESoloCountDown(, Ec: GAME, En: SoloCountDown)");
    // A value that the enumeration doesn't name is shown as its number.
    EXPECT_EQ(Auth::LinkedAccount(Auth::LinkedAccountType(77), "e").ToString(),
              "LinkedAccount(, LinkedAccountType: 77, ExternalId: e)");

    const Auth::AuthRequest request("token", "VEXA", "dat", std::nullopt);
    // The token doesn't appear at all, not even by name, whereas the missing device information is
    // shown as null.
    EXPECT_EQ(request.ToString(), "AuthRequest(, GameId: VEXA, GrantType: dat, DeviceInfo: <null>)");
    EXPECT_EQ(UpdateLocationRequest().ToString(), "UpdateLocationRequest(, Location: )");
    RegisterDeviceRequest device;
    device.googleRegistrationId = "token";
    // Here the name of the field is shown but its value is held back, although it was set.
    EXPECT_EQ(device.ToString(), "RegisterDeviceRequest(GoogleRegistrationId: )");
}

TEST(RecordContract, LeavesCredentialsOutOfTraces) {
    const Protocol::Auth::AuthResponse response("token", "g1", 5);
    // The token is left out without a word. The round trips in Encodings.cpp pass true as a
    // further argument, and there each field has to come back.
    EXPECT_EQ(ToFieldNameJson(response, FieldNameForm::Compact), R"({"gamerId":"g1","expires":5})");
}

} // namespace
} // namespace VEXA
