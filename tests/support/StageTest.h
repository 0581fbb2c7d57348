// A test on a fresh stage. The runtime goes on after a failing callback, so a test fails if an error was logged that it
// hasn't taken with TakeErrors.
#pragma once

#include "runtime/stage/Stage.h"

#include <gtest/gtest.h>

namespace Quarrow::Testing {

template <std::derived_from<Stage> Base>
class TestOn : public testing::Test, public Base {
protected:
    using Base::Base;

    void TearDown() override { EXPECT_EQ(this->TakeErrors(), std::vector<std::string>()); }
};

class StageTest : public TestOn<Stage> {
protected:
    using TestOn::TestOn;
};

template <glm::length_t length>
testing::AssertionResult Near(glm::vec<length, float> actual, glm::vec<length, float> expected,
                              float tolerance = 1e-3f) {
    if (glm::distance(actual, expected) <= tolerance)
        return testing::AssertionSuccess();
    testing::AssertionResult failure = testing::AssertionFailure() << "it is";
    for (glm::length_t i = 0; i < length; ++i)
        failure << " " << actual[i];
    return failure;
}

} // namespace Quarrow::Testing
