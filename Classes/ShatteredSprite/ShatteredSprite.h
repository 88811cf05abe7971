#pragma once

#include "engine/draw/Sprite.h"

#include <array>
#include <vector>

/// A copy of a picture that breaks into triangles, which fly apart and spin for as long as it is on the scene.
class ShatteredSprite : public Sprite {
public:
    static constexpr int maxPieces = 128;
    static constexpr int maxCells = 8;  // each way; more count as this

    enum class Flight { Anywhere, Radial };
    /// Each cell of the grid gives two pieces. The variances are the most that a piece moves and turns in a frame, in
    /// points and radians.
    static RefPtr<ShatteredSprite> shatterWithSprite(const Sprite* source, int columns, int rows, float speedVariance,
                                                     float rotationVariance, Flight flight);
    bool initWithSprite(const Sprite* source, int columns, int rows, float speedVariance, float rotationVariance,
                        Flight flight);

    struct Corner {
        Vec2 place;
        Vec2 inTexture;
    };
    struct Piece {
        std::array<Corner, 3> corners;
        Vec2 velocity;
        float rotationSpeed = 0;

        Vec2 centre() const { return (corners[0].place + corners[1].place + corners[2].place) / 3; }
    };
    const std::vector<Piece>& pieces() const { return pieces_; }

    /// Splits one piece in two.
    void subShatter();
    /// How likely that happens by itself in a frame.
    int getSubShatterPercent() const { return subShatterPercent_; }
    void setSubShatterPercent(int percent) { subShatterPercent_ = percent; }

    /// Only kept: the pieces fly straight.
    Vec2 getGravity() const { return gravity_; }
    void setGravity(Vec2 gravity) { gravity_ = gravity; }

    /// Makes a texture for shadows, which the sprite itself doesn't draw.
    void shadowedPieces();
    Texture* shadowTexture() const { return shadowTexture_; }

    void update(float seconds) override;
    void draw(Renderer& renderer, const Transform& world) override;

private:
    void copyPicture(const Sprite& source);
    void shatterSprite(int columns, int rows);
    void shatterCell(Vec2 lowerLeft, Vec2 lowerRight, Vec2 upperLeft, Vec2 upperRight);
    Piece launchedPiece(Vec2 velocity, float variance) const;

    std::vector<Piece> pieces_;
    float speedVariance_ = 0;
    float rotationVariance_ = 0;
    Flight flight_ = Flight::Anywhere;
    int subShatterPercent_ = 0;
    Vec2 gravity_;
    RefPtr<Texture> shadowTexture_;
};
