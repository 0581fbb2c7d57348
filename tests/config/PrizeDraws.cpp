/*
 * Checks that the amounts of a set of prize draws add up to a 32-bit total, first on the function
 * itself and then through the compiler program, which must refuse a configuration whose total is
 * too large.
 */
#include "config/PrizeDraws.h"

#include "base/Exception.h"
#include "runtime/stage/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <fstream>

namespace VEXA::Config {
namespace {

TEST(PrizeDraws, AddUp) {
    Data data;
    const auto add = [&](const char* id, std::int32_t maxWinners, std::int32_t amount) {
        data.prizeDraws[id].maxWinners = maxWinners;
        data.prizeDraws[id].amount = amount;
    };
    add("small", 3, 100);
    add("big", 1, 500);
    // half is worth 2^30, so once fits and twice is 2^31, one more than the maximum. wrapping is
    // 2^32, which cut to 32 bits would pass for 0.
    add("half", 1 << 15, 1 << 15);
    add("wrapping", 1 << 16, 1 << 16);
    const auto total = [&](std::vector<std::string> prizes) {
        return CalculateTotalAmount(PrizeDrawSet("set", prizes, "$0", "USD"), data);
    };
    EXPECT_EQ(total({}), 0);
    EXPECT_EQ(total({"small", "big"}), 800);
    // A prize named twice counts twice: 300 + 500 + 300.
    EXPECT_EQ(total({"small", "big", "small"}), 1100);
    EXPECT_EQ(total({"half"}), 1 << 30);
    EXPECT_THROW(total({"half", "half"}), Quarrow::Exception);
    EXPECT_THROW(total({"wrapping"}), Quarrow::Exception);
    EXPECT_THROW(total({"unknown"}), Quarrow::Exception);
}

TEST(PrizeDraws, AreRefusedByTheCompilerWhenTheyDoNotAddUp) {
    const Quarrow::Testing::TemporaryFolder folder;
    const std::filesystem::path authored = folder.Path() / "config";
    std::filesystem::copy(CONFIG, authored);
    const auto compile = [&] {
        // The last quote is opened here and closed in the call below.
        const std::string paths = " '" + authored.string() + "' '" PACKED "' '" + (folder.Path() / "out").string();
        return std::system((COMPILE + paths + "'").c_str());
    };
    // Shows that the copy is accepted unchanged, so the later refusal comes from the new amount.
    EXPECT_EQ(compile(), 0);
    std::stringstream prizes;
    prizes << std::ifstream(authored / "prizes.json").rdbuf();
    const std::string text = prizes.str(), amount = R"("amount": 1000)";
    // If the file lacks this amount, replace throws, so the test can't go on with an unchanged
    // text.
    folder.Write("config/prizes.json",
                 std::string(text).replace(text.find(amount), amount.size(), R"("amount": 2147483647)"));
    EXPECT_NE(compile(), 0);
}

} // namespace
} // namespace VEXA::Config
