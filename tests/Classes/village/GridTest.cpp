/*
 * Checks the village grid without a running village: the fixture gives a test its own CWorldMap,
 * which the test marks with building footprints and then questions. Three answers are kept apart:
 * whether a cell is free to build on, whether it can be walked on, and how a path runs past taken
 * cells. The expected values put the village on cells 13 to 36 of both axes, with what lies beyond
 * blocked.
 */
#include "Classes/village/map/CWorldMap.h"
#include "engine/base/Random.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

class GridTest : public testing::Test {
protected:
    /// From a cell on: '.' is free, 'o' taken but passable, '#' blocked.
    std::string picture(Vec2 from, int columns, int rows) const {
        std::string lines;
        for (int y = 0; y < rows; ++y) {
            for (int x = 0; x < columns; ++x) {
                Vec2 cell = from + Vec2{static_cast<float>(x), static_cast<float>(y)};
                // The order matters: a free cell is passable too and would read as 'o' if
                // GetMoveAtt were asked first.
                lines += grid.GetMapAtt(cell, 0, false) ? '.' : grid.GetMoveAtt(cell) ? 'o' : '#';
            }
            lines += ' ';
        }
        return lines;
    }

    CWorldMap grid;
};

TEST_F(GridTest, ABuildingLeavesItsNearEdgesToStandOnAndFreesAllThatItTook) {
    struct Case {
        int footprint;
        bool mirrored;
        std::string_view cells;
    };
    // Groups are rows along y, characters run along x. Footprint 4 takes 4 by 4 cells but blocks
    // just the first 3 by 3.
    for (auto [footprint, mirrored, cells] : {Case{0, false, "o... .... .... .... "},
                                              {9, false, "o... .... .... .... "},
                                              {1, false, "#o.. oo.. .... .... "},
                                              {2, false, "#o.. oo.. .... .... "},
                                              {2, true, "##.. ##.. #o.. oo.. "},
                                              {3, true, "##o. ##o. ooo. .... "},
                                              {4, false, "###o ###o ###o oooo "}}) {
        grid.SetMapAtt({20, 20}, footprint, mirrored);
        EXPECT_EQ(picture({20, 20}, 4, 4), cells) << footprint;
        // Footprint 1 covers 2 by 2 cells, so from (19, 19) it reaches (20, 20), which is taken in
        // each case.
        EXPECT_FALSE(grid.GetMapAtt({19, 19}, 1, false)) << "one cell of it is taken";
        grid.DelMapAtt({20, 20}, footprint, mirrored);
        EXPECT_EQ(picture({20, 20}, 4, 4), ".... .... .... .... ") << footprint;
    }
}

TEST_F(GridTest, WhatLiesOutsideTheVillageStaysBlocked) {
    for (Vec2 cell : {Vec2{-3, -3}, {48, 48}, {32'000, 20}, {12, 12}}) {
        grid.SetMapAtt(cell, 3, false);
        grid.DelMapAtt(cell, 3, false);
        EXPECT_FALSE(grid.GetMoveAtt(cell));
        EXPECT_FALSE(grid.GetMapAtt(cell, 0, false));
    }
    EXPECT_EQ(picture({12, 12}, 2, 2), "## #. ");
    EXPECT_EQ(picture({36, 36}, 2, 2), ".# ## ");
    EXPECT_TRUE(grid.GetPathFind({20, 20}, {-1, 70}).empty());
}

TEST_F(GridTest, ALongTileNeedsItsWholeLengthWithinTheVillage) {
    EXPECT_TRUE(grid.GetMapAtt({35, 20}, 2, false));
    // Footprint 2 as a tile is four cells long: from 33 it ends on 36, from 34 it would need 37.
    // Mirrored, the length runs along y.
    EXPECT_FALSE(grid.GetTileAtt({34, 20}, 2, false));
    EXPECT_TRUE(grid.GetTileAtt({33, 35}, 2, false));
    EXPECT_FALSE(grid.GetTileAtt({35, 34}, 2, true));
    EXPECT_FALSE(grid.GetTileAtt({12, 20}, 0, false));
}

TEST_F(GridTest, EveryCellIsFoundAgainAtItsPlace) {
    EXPECT_EQ(grid.mapWidth(), 1980);
    EXPECT_EQ(grid.mapHeight(), 1584);
    EXPECT_EQ(grid.GetMapToPOS({13, 13}), (Vec2{991, 934}));
    // 23 cells further along x add 598 to x and take 299 from y, which is 26 and 13 a cell.
    EXPECT_EQ(grid.GetMapToPOS({36, 13}), (Vec2{1589, 635}));
    for (float y = 0; y < 50; ++y)
        for (float x = 0; x < 50; ++x) ASSERT_EQ(grid.GetPosToMAP(grid.GetMapToPOS({x, y})), (Vec2{x, y}));
}

TEST_F(GridTest, APathGoesAroundTheEdgesOfBuildingsUntilTheNextOneIsMarked) {
    using Path = Pathfinder::Path;
    EXPECT_EQ(grid.GetPathFind({20, 20}, {20, 20}), (Path{{20, 20}}));
    grid.SetMapAtt({21, 20}, 0, false);
    Path around{{20, 20}, {20, 19}, {21, 19}, {22, 19}, {22, 20}};
    EXPECT_EQ(grid.GetPathFind({20, 20}, {22, 20}), around);
    EXPECT_EQ(grid.GetPathFind({20, 20}, {21, 20}), (Path{{20, 20}, {21, 20}})) << "it may end on one";

    // Freeing a cell doesn't reach the path search by itself: the old detour stays until SetMapAtt
    // is called again, as the fences below do.
    grid.DelMapAtt({21, 20}, 0, false);
    EXPECT_EQ(grid.GetPathFind({20, 20}, {22, 20}), around);
    // The four side neighbours are passable but taken, and a path takes no diagonal steps, so (30,
    // 30) can't be reached.
    for (Vec2 fence : {Vec2{29, 30}, {31, 30}, {30, 29}, {30, 31}}) grid.SetMapAtt(fence, 0, false);
    EXPECT_EQ(grid.GetPathFind({20, 20}, {22, 20}).size(), 3u);
    EXPECT_TRUE(grid.GetPathFind({20, 20}, {30, 30}).empty());
}

TEST_F(GridTest, AWalkerTurnsAsideAtAWallButNotBack) {
    using enum Direction;
    EXPECT_EQ(grid.GetFindAtt2({20, 20}, Left, Down), Left);
    EXPECT_EQ(grid.GetFindAtt2({13, 20}, Left, Down), Down);
    // Left is blocked at x = 13 and Right would lead straight back, so a side is taken: Up here,
    // Down in the corner where Up is blocked as well.
    EXPECT_EQ(grid.GetFindAtt2({13, 20}, Left, Right), Up);
    EXPECT_EQ(grid.GetFindAtt2({13, 13}, Left, Right), Down);
    EXPECT_EQ(grid.GetFindAtt2({13, 36}, Down, NotYet), Right);
    EXPECT_EQ(grid.GetFindAtt2({13, 13}, None, Left), None);
}

TEST_F(GridTest, RandomCellsArePassableAndLeaveTheLastRowOut) {
    Random::seed(5);
    grid.SetMapAtt({20, 20}, 5, false);
    std::vector<float> coordinates;
    for (int i = 0; i < 2000; ++i) {
        Vec2 cell = grid.GetRandomMapPos();
        ASSERT_TRUE(grid.GetMoveAtt(cell));
        coordinates.insert(coordinates.end(), {cell.x, cell.y});
    }
    EXPECT_EQ(std::ranges::min(coordinates), 13);
    EXPECT_EQ(std::ranges::max(coordinates), 35);
}

}  // namespace
