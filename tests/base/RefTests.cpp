/*
 * Checks how a Ref behaves once its target is gone, both when it is read and as a key in a set.
 */
#include "base/Ref.h"

#include <gtest/gtest.h>

#include <optional>
#include <unordered_set>

namespace Quarrow {
namespace {

struct Animal : Trackable {
    virtual ~Animal() = default;
    int legs = 4;
};
struct Fox : Animal {};
struct Owl : Animal {};

TEST(Ref, ReadsAsNoneAndThrowsOnceItsTargetIsGone) {
    std::optional<Fox> fox(std::in_place);
    const Ref<Animal> ref = *fox, unset;
    EXPECT_EQ(ref->legs, 4);
    EXPECT_TRUE(ref.As<Fox>());
    EXPECT_FALSE(ref.As<Owl>());

    fox.reset();
    EXPECT_TRUE(ref == nullptr);
    EXPECT_TRUE(ref.IsDestroyed());
    // Both refs read as none, but one that never had a target doesn't count as destroyed.
    EXPECT_FALSE(unset.IsDestroyed());
    EXPECT_THROW(*ref, NoneException);
    EXPECT_THROW(*unset, NoneException);
}

TEST(Ref, StaysAKeyAndIsNotTakenForAnotherTargetAtTheSameAddress) {
    std::optional<Fox> fox(std::in_place);
    const Ref<Fox> first = *fox;
    const std::unordered_set<Ref<Animal>> animals{first};
    // Builds the new fox in the same storage, so comparing addresses alone would take it for the
    // old one.
    fox.emplace();
    EXPECT_FALSE(first);
    EXPECT_TRUE(animals.contains(first));
    EXPECT_FALSE(animals.contains(*fox));
}

} // namespace
} // namespace Quarrow
