/*
 * Checks the order and equality of parsed versions pair by pair, and the texts that parsing must
 * refuse.
 */
#include "config/Version.h"

#include "base/Exception.h"

#include <gtest/gtest.h>

namespace VEXA::Config {
namespace {

TEST(Version, IsComparedNumberByNumber) {
    const char* const ascending[] = {"0.9",   "1.2",    "1.2.0", "1.2.0.0", "1.2.0.7",         "1.2.1",
                                     "1.2.9", "1.2.10", "1.10",  "2.0",     "2.0.4294967295.1"};
    // The loops take references so that the addresses tell the positions in the array: a must be
    // less than b exactly when it stands earlier. "1.2" and "1.2.0" therefore differ.
    for (const char* const& a : ascending)
        for (const char* const& b : ascending) {
            EXPECT_EQ(Version::Parse(a) < Version::Parse(b), &a < &b) << a << " < " << b;
            EXPECT_EQ(Version::Parse(a) == Version::Parse(b), &a == &b) << a << " == " << b;
        }
    EXPECT_EQ(Version::Parse("01.002"), Version::Parse("1.2"));
}

TEST(Version, HasTwoToFourNumbers) {
    // The last text is one more than 32 unsigned bits can hold.
    for (const char* text : {"", "1", "1.2.3.4.5", "1.", ".1", "1..2", "1.-2", "1.+2", "1. 2", "1.2b", "1.4294967296"})
        EXPECT_THROW(Version::Parse(text), Quarrow::Exception) << text;
}

} // namespace
} // namespace VEXA::Config
