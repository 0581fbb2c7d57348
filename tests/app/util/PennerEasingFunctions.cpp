/*
 * Checks easing curves at chosen points, the lookup that turns a type into its curve, and the
 * search that runs a curve backwards. A curve is called with the time, the start value, the change
 * and the duration; the change is a distance, not an end value, and may be negative.
 */
#include "app/util/PennerEasingFunctions.h"

#include "runtime/scene/FieldList.h"

#include <gtest/gtest.h>

namespace Quarrow::Testing {
namespace {

using namespace Vexa::PennerEasingFunctions;
using Type = Vexa::PennerEasingFunctionType;

TEST(PennerEasing, CurvesPassThroughTheirKnownPoints) {
    // Each row holds a curve, a share of the duration and the share of the change expected there.
    // QuadEaseIn at 2 gives 4, so times past the end are not clamped. An OutIn curve runs its two
    // halves one after the other: QuadEaseOutIn at 0.25 is half of 0.75, at 0.75 it is 0.5 plus
    // half of 0.25.
    const std::tuple<PennerEasingFunction, float, float> cases[] = {{Linear, 1.5f, 1.5f},
                                                                    {ExpoEaseIn, 0, 0},
                                                                    {ExpoEaseIn, 0.5f, 0.03125f},
                                                                    {ExpoEaseInOut, 0, 0},
                                                                    {ExpoEaseOutIn, 0.5f, 0.5f},
                                                                    {CircEaseOut, 0.5f, 0.866025f},
                                                                    {QuadEaseIn, 2, 4},
                                                                    {QuadEaseInOut, 0.25f, 0.125f},
                                                                    {QuadEaseOutIn, 0.25f, 0.375f},
                                                                    {QuadEaseOutIn, 0.75f, 0.625f},
                                                                    {SineEaseIn, 0.5f, 0.292893f},
                                                                    {SineEaseInOut, 0.25f, 0.353553f},
                                                                    {CubicEaseOut, 0.5f, 0.875f},
                                                                    {QuartEaseIn, 0.5f, 0.0625f},
                                                                    {QuintEaseInOut, 0.75f, 0.984375f},
                                                                    {ElasticEaseIn, 0, -1 / 2048.0f},
                                                                    {ElasticEaseInOut, 0, 0.000085f},
                                                                    {ElasticEaseOut, 0.15f, 1.353553f},
                                                                    {BounceEaseOut, 0.5f, 0.765625f},
                                                                    {BounceEaseInOut, 0.25f, 0.117188f},
                                                                    {BackEaseIn, 0.5f, -0.087698f},
                                                                    {BackEaseInOut, 0.75f, 1.099682f}};
    for (const auto& [curve, share, expected] : cases)
        EXPECT_NEAR(curve(4 * share, 10, -20, 4), 10 - 20 * expected, 1e-4) << curve.number << " at " << share;
    // At the full duration each of the 41 types must land exactly on 10 - 20, without tolerance.
    for (int number = 0; number <= 40; ++number)
        EXPECT_EQ(GetFunction(Type(number))(4, 10, -20, 4), -10) << number;
}

TEST(PennerEasing, TypesNameTheirCurves) {
    EXPECT_EQ(GetFunction(Runtime::Parse<Type>("BounceEaseOut")), BounceEaseOut);
    EXPECT_EQ(GetFunction(Type::BackEaseOutIn), BackEaseOutIn);
    EXPECT_EQ(GetFunction(Type(41)), Linear);
    EXPECT_EQ(GetFunction(Type(-1)), Linear);
}

TEST(PennerEasing, HalvingFindsTheTime) {
    EXPECT_NEAR(ApproximateFunction(Type::QuadEaseIn, 0.25f, 30, 1e-5f), 0.5f, 1e-4);
    // With few steps the halving shows: between 0.25 and 1 the middle is 0.625, whose square is
    // too large, so the next middle is that of 0.25 and 0.625, 0.4375.
    EXPECT_EQ(ApproximateFunction(Type::QuadEaseIn, 0.25f, 1, 1e-5f), 0.625f);
    EXPECT_EQ(ApproximateFunction(Type::QuadEaseIn, 0.25f, 2, 1e-5f), 0.4375f);
    // No time up to the end reaches 1.2, so the search settles at the end itself.
    EXPECT_EQ(ApproximateFunction(Type::QuadEaseIn, 1.2f, 30, 1e-5f), 1);
}

} // namespace
} // namespace Quarrow::Testing
