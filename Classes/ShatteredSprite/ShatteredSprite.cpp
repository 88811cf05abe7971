/*
 * Copies a sprite's picture, cuts it into a grid of jittered cells and each cell into two
 * triangles, then moves and draws these itself. Each corner has a place, which update() changes,
 * and a point in the texture, which stays, so a piece carries its bit of the picture along. The
 * copy has to come first, since the corners' texture points are worked out from it. update() may
 * also split a piece, and draw() sends what there is as one batch. The limits maxCells and
 * maxPieces fit together: 8 * 8 cells give 128 pieces.
 */
#include "Classes/ShatteredSprite/ShatteredSprite.h"

#include "Classes/common/effects/NodeLooks.h"
#include "Classes/common/effects/RandomRanges.h"
#include "engine/base/Random.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {

using Corner = ShatteredSprite::Corner;

/// The corner at which the edge to break begins: mostly the longest, so that pieces don't become needles.
int edgeToSplit(const std::array<Corner, 3>& corners) {
    constexpr int longestPercent = 75;
    // In a quarter of the cases the edge is drawn by lot, starting at 2 and moving on with a
    // chance of one in three. So 2 is the likeliest, then 0, then 1.
    if (Random::below(100) >= longestPercent) {
        int edge = 2;
        while (Random::below(3) == 0) edge = (edge + 1) % 3;
        return edge;
    }
    // Edge n runs from corner n to the next one, so edge 2 leads from corner 2 back to corner 0.
    auto length = [&](int edge) { return corners[edge].place.distance(corners[(edge + 1) % 3].place); };
    if (length(0) > std::max(length(1), length(2))) return 0;
    return length(1) > std::max(length(0), length(2)) ? 1 : 2;
}

}  // namespace

RefPtr<ShatteredSprite> ShatteredSprite::shatterWithSprite(const Sprite* source, int columns, int rows,
                                                           float speedVariance, float rotationVariance, Flight flight) {
    return makeWith<ShatteredSprite>(&ShatteredSprite::initWithSprite, source, columns, rows, speedVariance,
                                     rotationVariance, flight);
}

bool ShatteredSprite::initWithSprite(const Sprite* source, int columns, int rows, float speedVariance,
                                     float rotationVariance, Flight flight) {
    speedVariance_ = speedVariance;
    rotationVariance_ = rotationVariance;
    flight_ = flight;
    // Without a usable picture the sprite is still made, but it has no pieces and draws nothing.
    if (source && source->texture() && source->width() >= 1 && source->height() >= 1) {
        copyPicture(*source);
        // The grid in shatterSprite has room for maxCells each way, so larger counts are cut down
        // here.
        shatterSprite(std::min(columns, maxCells), std::min(rows, maxCells));
    }
    scheduleUpdate();
    return true;
}

/// The picture alone, however the source is placed, tinted or faded.
void ShatteredSprite::copyPicture(const Sprite& source) {
    if (source.frame())
        setFrame(source.frame());
    else
        setTexture(source.texture());
    if (textureRect() != source.textureRect()) setTextureRect(source.textureRect());
    // An untrimmed picture fills its whole box and can be broken straight from the shared texture.
    if (pictureBox() == Rect({}, contentSize())) return;

    // The border that was trimmed off breaks as well, and in the sheet other pictures lie there.
    RefPtr<Sprite> whole = Sprite::withFrame(source.frame());
    // Drawn once at full size into a texture of its own, where the trimmed border is empty space.
    setTexture(getRenderSprite(whole, static_cast<int>(width()), static_cast<int>(height()))->texture());
}

void ShatteredSprite::shatterSprite(int columns, int rows) {
    if (columns < 1 || rows < 1) return;
    constexpr double jitter = 0.45;  // of a cell, so that neighbours never change places
    // For a cell 25 wide the limit is 11.25, rounded to 11 at most. Two neighbours that move
    // towards each other still end 3 apart.
    auto stray = [](float cell) { return std::round(randf(0, static_cast<float>(cell * jitter))); };
    Size cell{width() / static_cast<float>(columns), height() / static_cast<float>(rows)};

    // Holds corners, not cells, hence one more each way. Neighbouring cells read the same corner,
    // so the pieces fit without gaps before they fly.
    Vec2 grid[maxCells + 1][maxCells + 1];
    for (int i = 0; i <= columns; ++i)
        for (int j = 0; j <= rows; ++j) {
            grid[i][j] = {static_cast<float>(i) * cell.width, static_cast<float>(j) * cell.height};
            // Corners on the rim stay put, so the unbroken picture keeps its straight outline.
            bool isInner = i > 0 && i < columns && j > 0 && j < rows;
            if (isInner) grid[i][j] += {stray(cell.width), stray(cell.height)};
        }
    for (int i = 0; i < columns; ++i)
        for (int j = 0; j < rows; ++j) shatterCell(grid[i][j], grid[i + 1][j], grid[i][j + 1], grid[i + 1][j + 1]);
}

void ShatteredSprite::shatterCell(Vec2 lowerLeft, Vec2 lowerRight, Vec2 upperLeft, Vec2 upperRight) {
    auto add = [this](Piece piece, Vec2 a, Vec2 b, Vec2 c) {
        auto corner = [this](Vec2 place) { return Corner{place, toTexture().apply(place)}; };
        piece.corners = {corner(a), corner(b), corner(c)};
        if (flight_ == Flight::Radial) {
            Vec2 middle = contentSize().middle(), away = piece.centre() - middle;
            // Replaces the random velocity but leaves the spin. The speed grows with the distance
            // from the middle: in a picture of 100 by 60, a piece centred at (75, 30) gets half of
            // speedVariance_ to the right and nothing upwards.
            piece.velocity = Vec2{away.x / middle.x, away.y / middle.y} * speedVariance_;
        }
        pieces_.push_back(piece);
    };
    Piece first = launchedPiece({}, speedVariance_);
    Piece second = launchedPiece({}, speedVariance_);
    // The cell is cut along one diagonal or the other by lot, so that the cuts don't all run the
    // same way.
    if (Random::below(2) == 0) {
        add(first, lowerLeft, lowerRight, upperLeft);
        add(second, lowerRight, upperRight, upperLeft);
    } else {
        add(first, lowerLeft, upperRight, upperLeft);
        add(second, lowerLeft, lowerRight, upperRight);
    }
}

ShatteredSprite::Piece ShatteredSprite::launchedPiece(Vec2 velocity, float variance) const {
    // The corners are left empty for the caller to fill in.
    return {{}, {randf(velocity.x, variance), randf(velocity.y, variance)}, randf(0, rotationVariance_)};
}

void ShatteredSprite::subShatter() {
    int count = static_cast<int>(pieces_.size());
    auto broken = pieces_.begin() + Random::below(count);
    // Keeps the count within maxPieces, for which draw() has its indices. A full grid of 128
    // pieces doesn't split further.
    if (count == 0 || count >= maxPieces - 1) return;

    // A copy, because the first half overwrites the piece in the list while the second is still to
    // be made from it.
    const Piece whole = *broken;
    int edge = edgeToSplit(whole.corners);
    const Corner &a = whole.corners[edge], &b = whole.corners[(edge + 1) % 3], &c = whole.corners[(edge + 2) % 3];
    // Halving place and texture point alike keeps the picture unbroken across the new cut.
    Corner middle{(a.place + b.place) * 0.5f, (a.inTexture + b.inTexture) * 0.5f};
    auto half = [&](const std::array<Corner, 3>& corners) {
        // In a radial flight the halves keep the course of the whole and stray from it by a
        // quarter of the usual variance; otherwise they set out afresh.
        Piece piece = flight_ == Flight::Radial ? launchedPiece(whole.velocity, speedVariance_ * 0.25f)
                                                : launchedPiece({}, speedVariance_);
        piece.corners = corners;
        return piece;
    };
    *broken = half({middle, c, a});
    pieces_.insert(broken + 1, half({b, c, middle}));
}

void ShatteredSprite::shadowedPieces() { shadowTexture_ = Texture::fromImage(Image::filled(64, 64, {0, 0, 0, 64})); }

void ShatteredSprite::update(float) {
    for (Piece& piece : pieces_) {
        Vec2 centre = piece.centre();
        float cosine = std::cos(piece.rotationSpeed), sine = std::sin(piece.rotationSpeed);
        // Turns the piece about its own centre and moves it on. Velocity and spin are amounts per
        // call, so the elapsed seconds play no part.
        Transform step{cosine, sine, -sine, cosine, centre.x + piece.velocity.x, centre.y + piece.velocity.y};
        for (Corner& corner : piece.corners) corner.place = step.apply(corner.place - centre);
    }
    if (Random::below(100) < subShatterPercent_) subShatter();
}

void ShatteredSprite::draw(Renderer& renderer, const Transform& world) {
    if (pieces_.empty() || displayedOpacity() == 0) return;
    // No corners are shared between pieces, so the indices just count up. They are made once, at
    // compile time, and draw() takes as many as it needs.
    static constexpr auto inOrder = [] {
        std::array<uint16_t, 3 * maxPieces> indices{};
        std::iota(indices.begin(), indices.end(), 0);
        return indices;
    }();
    size_t count = 3 * pieces_.size();
    Vertex* next = renderer.triangles(paint(), static_cast<int>(count), std::span(inOrder).first(count));
    float slot = renderer.textureSlot();
    Color4 color = seenThrough(*this, {});
    for (const Piece& piece : pieces_)
        for (const Corner& corner : piece.corners) {
            Vec2 place = world.apply(corner.place);
            *next++ = {place.x, place.y, corner.inTexture.x, corner.inTexture.y, color, slot};
        }
}
