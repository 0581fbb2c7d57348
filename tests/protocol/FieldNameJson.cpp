/*
 * Reads JSON with field names as a person might write it, and compares what the writer makes of
 * the record with the expected text. Each row holds a type, an input and either that text or the
 * message of the fault, so one loop covers accepted and refused inputs.
 */
#include "protocol/FieldNameJson.h"

#include "protocol/Encodings.h"
#include "protocol/config.h"
#include "protocol/protocol_auth.h"
#include "protocol/protocol_realtime.h"

#include <gtest/gtest.h>

namespace VEXA {
namespace {

struct Row {
    const RecordType& type;
    const char* text;
    const char* content; // in the writer's form, or the fault
};

// The first row counts seconds since 1970: 1767225600 for the start of 2026, plus 4 days of 86400
// and 12 hours of 3600, makes 1767614400. The second is refused because 2026 has no 29 February.
const Row rows[] = {
    {Config::DateTimeUTC::Type, R"("2026-01-05T12:00:00Z")", R"("1767614400")"},
    {Config::DateTimeUTC::Type, R"("2026-02-29T12:00:00Z")", "is no time"},
    {Config::LocalizationData::Type, R"({"language": "English", "strings": {"a": "Hello", "b": {"value": "Bye"}}})",
     R"({"language":"English","strings":[{"a":{"key":"strings.a","value":"Hello"},"b":{"key":"b","value":"Bye"}}]})"},
    {Protocol::Auth::LinkedAccount::Type, R"({"linkedAccountType": "Facebook", "externalId": "e"})",
     R"({"linkedAccountType":3,"externalId":"e"})"},
    {Protocol::Auth::LinkedAccount::Type, R"({"linkedAccountType": "facebook"})",
     "linkedAccountType: is no LinkedAccountType"},
    // Keys that are numbers, and records whose first field isn't the key
    {Protocol::RealTime::GameCountdownEventPayload::Type,
     R"({"closesInMillis": 3, "playersInGame": {"-1": {"playerID": "p", "battlePosition": 0}}})",
     R"({"closesInMillis":3,"playersInGame":[{"-1":{"playerID":"p","battlePosition":0}}]})"},
    {Protocol::RealTime::GameCountdownEventPayload::Type, R"({"playersInGame": {"128": {}}})",
     "playersInGame.128: is no whole number from -128 to 127"},
    {Protocol::RealTime::UpdatePlayerResultResponse::Type, R"({"leaderboardInfo": {"5": {}}})",
     "leaderboardInfo.5: required field LeaderboardPoints not set"},
};

TEST(FieldNameJson, TakesWhatPeopleWrite) {
    for (const Row& row : rows) {
        const auto record = row.type.make();
        std::string content;
        try {
            ReadFieldNameJson(row.text, row.type, record.get());
            content = ToFieldNameJson(row.type, record.get(), FieldNameForm::Compact);
        } catch (const std::exception& fault) {
            // Takes the place of the content, so a fault where content was expected, or the
            // reverse, shows up in the comparison.
            content = fault.what();
        }
        EXPECT_EQ(content, row.content) << row.text;
    }
}

} // namespace
} // namespace VEXA
