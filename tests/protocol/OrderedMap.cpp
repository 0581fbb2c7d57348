/*
 * Checks the containers that records are made of. The maps and sets have to keep the order in
 * which keys came, find each key again and stay quick with keys chosen to collide. The last test
 * covers the difference between absent and empty.
 */
#include "protocol/Values.h"

#include <gtest/gtest.h>

namespace VEXA {
namespace {

std::string KeysOf(const OrderedMap<std::string, int>& map) {
    std::string keys;
    for (const auto& [key, value] : map)
        keys += key + std::to_string(value) + " ";
    return keys;
}

TEST(OrderedMap, KeepsTheOrderInWhichKeysCame) {
    OrderedMap<std::string, int> map{{"z", 1}, {"a", 2}, {"m", 3}};
    // A new value for a known key leaves the key in its place; only erasing it and adding it
    // again, as below, moves it to the end.
    map["a"] = 4;
    map["b"] = 5;
    map.insert_or_assign("z", 6);
    EXPECT_EQ(KeysOf(map), "z6 a4 m3 b5 ");

    EXPECT_EQ(map.erase("a"), 1u);
    EXPECT_EQ(map.erase("a"), 0u);
    map["a"] = 7;
    EXPECT_EQ(KeysOf(map), "z6 m3 b5 a7 ");
    EXPECT_EQ(map.at("a"), 7);
    EXPECT_EQ(map.Find("q"), nullptr);
    EXPECT_THROW(map.at("q"), std::out_of_range);
}

TEST(OrderedMap, FindsEveryKeyOfMany) {
    OrderedMap<std::string, int> map;
    for (int i = 0; i < 5000; ++i)
        map[std::to_string(i * 7)] = i;
    for (int i = 0; i < 5000; ++i)
        ASSERT_EQ(map.at(std::to_string(i * 7)), i);
    EXPECT_FALSE(map.contains("1"));
}

TEST(OrderedMap, TakesAnyKeysInLittleTime) {
    OrderedMap<int, int> map;
    // Shifting 18 bits by 14 fills 32, so all keys are distinct while their lowest 14 bits are 0.
    // The shift is done unsigned, because the upper half of the keys doesn't fit a positive int.
    for (int i = 0; i < 1 << 18; ++i)
        map[static_cast<int>(static_cast<unsigned>(i) << 14)] = i; // alike in the bits that a table looks at first
    EXPECT_EQ(map.at(5 << 14), 5);
}

TEST(OrderedSet, TakesAnyTextsInLittleTime) {
    // The standard library's hash doesn't notice which of the two stands in a text.
    const std::string parts[] = {"positionposition", "po0\x83\x0FO\x17\xFDpo0\x83\x0FO\x17\xFD"};
    OrderedSet<std::string> set;
    for (int i = 0; i < 1 << 16; ++i) {
        std::string text;
        // Each of the 16 bits of i picks one of two parts of 16 bytes, which makes 65536 different
        // texts of 256 bytes.
        for (int bit = 0; bit < 16; ++bit)
            text += parts[i >> bit & 1];
        set.insert(text);
    }
    EXPECT_EQ(set.size(), std::size_t{1} << 16);
}

TEST(OrderedSet, TakesAnElementOnce) {
    OrderedSet<std::string> set{"b", "a", "b"};
    EXPECT_FALSE(set.insert("a"));
    EXPECT_EQ(std::vector<std::string>(set.begin(), set.end()), (std::vector<std::string>{"b", "a"}));
}

TEST(Nullable, IsThereOnceAssignedOrFilled) {
    List<int> list{absent};
    EXPECT_TRUE(list.IsAbsent());
    list.push_back(1);
    EXPECT_FALSE(list.IsAbsent());
    list = absent;
    EXPECT_TRUE(list.IsAbsent());
    // Empty braces make an empty list that is there, unlike absent.
    list = {};
    EXPECT_FALSE(list.IsAbsent());

    Text text{absent};
    text = "";
    EXPECT_FALSE(text.IsAbsent());
}

} // namespace
} // namespace VEXA
