/*
 * Checks transforms, rectangles and vectors with values worked out by hand, using expectNear where
 * sines and roots bring rounding.
 */
#include "engine/base/Geometry.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

void expectNear(Vec2 a, Vec2 b) {
    EXPECT_NEAR(a.x, b.x, 1e-3f);
    EXPECT_NEAR(a.y, b.y, 1e-3f);
}

TEST(GeometryTest, TransformsNestAndHaveAWayBack) {
    float angle = radians(30);
    // Turns by 30 degrees, scales by 2 and 3 and moves. In parent * child the child is applied
    // first.
    Transform parent{2 * std::cos(angle), 2 * std::sin(angle), -3 * std::sin(angle), 3 * std::cos(angle), 100, -20};
    Transform child{1, 0, 0.5f, -1, 7, 8};
    Vec2 point{12, 34};
    expectNear((parent * child).apply(point), parent.apply(child.apply(point)));
    expectNear((parent * child).inverse().apply(parent.apply(child.apply(point))), point);
    // The determinant is 0 * 5 - 0 * 0 = 0, so there is no way back and the identity is returned.
    EXPECT_EQ((Transform{0, 0, 0, 5, 1, 1}).inverse(), Transform()) << "flattened";
}

TEST(GeometryTest, ATurnedRectangleHasAnUprightOneAroundIt) {
    Transform quarterTurn{0, 1, -1, 0, 10, 0};
    // Here x becomes 10 - y, so y from 2 to 42 gives x from -32 to 8.
    EXPECT_EQ(quarterTurn.apply(Rect(1, 2, 30, 40)), Rect(-32, 1, 40, 30));
    Transform mirrored{-1, 0, 0, 1, 0, 0};
    EXPECT_EQ(mirrored.apply(Rect(1, 2, 30, 40)), Rect(-31, 2, 30, 40));
    // Covers x from 0 to 6 and y from -1 to 2.
    EXPECT_EQ(Rect(0, 0, 2, 2).united(Rect(5, -1, 1, 1)), Rect(0, -1, 6, 3));
}

TEST(GeometryTest, EdgesBelongToARectangle) {
    Rect rect(1, 1, 2, 2);
    EXPECT_TRUE(rect.contains({3, 1}));
    EXPECT_FALSE(rect.contains({3.01f, 1}));
    EXPECT_TRUE(rect.overlaps(Rect(3, 3, 1, 1)));
    EXPECT_FALSE(rect.overlaps(Rect(3.01f, 1, 1, 1)));
}

TEST(GeometryTest, DistancesHaveLengthAndDirection) {
    EXPECT_FLOAT_EQ(Vec2(3, 4).length(), 5);
    EXPECT_FLOAT_EQ(Vec2(0, -2).angle(), radians(-90));
    expectNear(Vec2(-3, 4).normalized(), {-0.6f, 0.8f});
    // A vector without length stays zero instead of being divided by 0.
    EXPECT_EQ(Vec2().normalized(), Vec2());
}

}  // namespace
