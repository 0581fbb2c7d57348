/*
 * Checks small containers and value types by what they return and by what they leave behind. The
 * cache tests record the callbacks as text beside the contents, which shows the order of evictions
 * and additions as well as their result.
 */
#include "app/util/CollectionExtensions.h"
#include "app/util/HubComponents.h"
#include "app/util/IntRange.h"
#include "app/util/LRUCache.h"

#include <gtest/gtest.h>

#include <set>

namespace Quarrow::Testing {
namespace {

using namespace Vexa;

TEST(LRUCache, EvictsWhatWasAddedLongestAgo) {
    std::string told;
    // The newest item stands first. A full cache evicts before it adds, hence "-a+c", while adding
    // an item it already holds just moves that to the front and calls nobody.
    LRUCache<char> cache(2, [&](char item) { told += {'+', item}; }, [&](char item) { told += {'-', item}; });
    const auto afterAdding = [&](std::string_view items) {
        for (const char item : items)
            cache.Add(item);
        return std::string(cache.begin(), cache.end()) + " " + std::exchange(told, "");
    };
    EXPECT_EQ(afterAdding("abc"), "cb +a+b-a+c");
    EXPECT_FALSE(cache.Contains('a'));
    EXPECT_EQ(afterAdding("cb"), "bc ");
    EXPECT_EQ(afterAdding("a"), "ab -c+a");
    cache.ChangeCapacity(0);
    EXPECT_EQ(afterAdding("d"), " -b-a");
}

TEST(LRUCache, HoldsFiveAndNeedsNoCallbacks) {
    LRUCache<std::string> cache;
    for (int i = 0; i < 7; ++i)
        cache.Add(std::to_string(i));
    EXPECT_EQ(std::vector(cache.begin(), cache.end()), (std::vector<std::string>{"6", "5", "4", "3", "2"}));
    cache.ChangeCapacity(-1);
    EXPECT_FALSE(cache.Contains("6"));
}

TEST(Collections, TakeFromQueuesAndMaps) {
    std::queue<int> queue({1, 2, 3, 4, 5});
    // Taken items leave the queue, so this call must come first: a negative limit takes none of
    // the five.
    EXPECT_TRUE(DequeuWithMaxToList(queue, -1).empty());
    EXPECT_EQ(DequeuWithMaxToList(queue, 3), (std::vector{1, 2, 3}));
    EXPECT_EQ(DequeuWithMaxToList(queue, 3), (std::vector{4, 5}));

    const std::map<int, char> map{{1, 'a'}, {2, 'b'}, {3, 'c'}};
    EXPECT_EQ(KeyArray(map), (std::vector{1, 2, 3}));
    EXPECT_EQ(GetOrDefault(map, 2, 'x'), 'b');
    EXPECT_EQ(GetOrDefault(map, 4, 'x'), 'x');

    const Random random(7);
    std::set<char> drawn;
    // Fifty even draws miss one of three values about once in 200 million runs.
    for (int i = 0; i < 50; ++i)
        drawn.insert(RandomValue(map));
    EXPECT_EQ(drawn, (std::set{'a', 'b', 'c'}));
    EXPECT_THROW(RandomItem(std::vector<int>()), std::out_of_range);
}

TEST(SmallValues, RangesHoldBothEndsAndFlagsCombine) {
    for (int value = 2; value <= 6; ++value)
        EXPECT_EQ((IntRange{3, 5}.Contains(value)), value != 2 && value != 6);
    using namespace HubTypeExtensions;
    const auto both = HubComponents::NextQueue | HubComponents::Holder;
    EXPECT_TRUE(HasNextQueue(both) && HasHolder(both) && HasHolder(HubComponents::Holder));
    EXPECT_FALSE(HasNextQueue(HubComponents::Holder) || HasHolder(HubComponents::NextQueue));
}

} // namespace
} // namespace Quarrow::Testing
