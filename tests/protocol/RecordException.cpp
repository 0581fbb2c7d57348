/*
 * Pins the text that what() gives for a thrown record: its name, then fields by name, enumeration
 * values by name.
 */
#include "protocol/protocol.h"

#include <gtest/gtest.h>

namespace VEXA::Protocol {
namespace {

TEST(RecordException, SaysWhatTheRecordHolds) {
    try {
        throw Error(ErrorReason::Timeout, "too late");
    } catch (const std::exception& exception) {
        EXPECT_STREQ(exception.what(), "Error(, ErrorReason: Timeout, ErrorDetails: too late)");
    }
}

} // namespace
} // namespace VEXA::Protocol
