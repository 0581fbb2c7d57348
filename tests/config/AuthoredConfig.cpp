#include "config/AuthoredConfig.h"

#include <gtest/gtest.h>

namespace VEXA::Config {
namespace {

TEST(AuthoredConfig, IsWhole) {
    const Data data = ReadAuthoredConfig(CONFIG);
    EXPECT_EQ(data.themes.size(), 20u);
}

} // namespace
} // namespace VEXA::Config
