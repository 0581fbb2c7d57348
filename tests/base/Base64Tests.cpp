/*
 * Checks Base64 in both directions with the same pairs, covering each length of padding.
 */
#include "base/Base64.h"

#include <gtest/gtest.h>

namespace Quarrow {
namespace {

TEST(Base64, TextsAndTheirBytes) {
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {"\xff\xfe\x3e", "//4+"}};
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(ToBase64(bytes), text);
        EXPECT_EQ(FromBase64(text), bytes);
    }
    // Missing or excessive padding, foreign characters, spaces and text after the padding are
    // refused.
    for (const char* wrong : {"Zg", "Zg=", "Z===", "Zm9v!Zm9", "Zg==Zg==", "Zm 9"})
        EXPECT_THROW(FromBase64(wrong), Exception) << wrong;
}

} // namespace
} // namespace Quarrow
