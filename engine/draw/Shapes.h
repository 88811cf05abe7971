#pragma once

#include "engine/draw/Renderer.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Layer.h"

#include <span>
#include <vector>

/// A plain rectangle of colour; the whole window unless it is given a size.
class ColorLayer : public Layer {
public:
    static RefPtr<ColorLayer> create(Color4 color, Size size = {});
    virtual bool initWithColor(Color4 color, Size size = {});

    void setBlend(Blend blend) { blend_ = blend; }
    void draw(Renderer& renderer, const Transform& world) override;

private:
    Blend blend_;
};

/// Goes from one colour to another, from top to bottom unless told otherwise. Each end has an opacity of its own; the
/// layer's opacity multiplies both.
class GradientLayer : public Layer {
public:
    static RefPtr<GradientLayer> create(Color4 from, Color4 to, Vec2 direction = {0, -1}, Size size = {});

    void setFrom(Color4 color) { from_ = color; }
    void setTo(Color4 color) { to_ = color; }
    void setDirection(Vec2 direction) { direction_ = direction; }
    void draw(Renderer& renderer, const Transform& world) override;

private:
    Color4 from_;
    Color4 to_;
    Vec2 direction_{0, -1};
};

/// Drawn figures, in the node's own space, one over the other.
class Shapes : public Node {
public:
    static RefPtr<Shapes> create();

    /// Filled, with an optional border along its edge. It must bulge outwards at every corner.
    void polygon(const std::vector<Vec2>& corners, Color4 fill, float borderWidth = 0, Color4 border = {});
    void circle(Vec2 middle, float radius, int segments, Color4 fill, float scaleX = 1, float scaleY = 1);
    void line(Vec2 from, Vec2 to, float width, Color4 color);
    void clear();
    void setBlend(Blend blend) { blend_ = blend; }

    void draw(Renderer& renderer, const Transform& world) override;

private:
    struct Corner {
        Vec2 place;
        Color4 color;
    };
    void fill(std::span<const Vec2> corners, Color4 color);

    std::vector<Corner> corners_;
    std::vector<uint16_t> indices_;
    bool full_ = false;
    Blend blend_;
};

/// A picture of which only a percentage shows: a pie around its middle, or a bar.
class ProgressPicture : public Node {
public:
    enum class Kind : uint8_t { Radial, Bar };

    static RefPtr<ProgressPicture> create(Sprite* picture, Kind kind = Kind::Radial);
    ProgressPicture();
    ~ProgressPicture() override;
    bool initWithPicture(Sprite* picture, Kind kind);

    /// 0 to 100; what lies outside is cut.
    void setPercent(float percent);
    float percent() const { return percent_; }
    /// Counter-clockwise, or from the other end.
    void setReversed(bool reversed) { reversed_ = reversed; }
    /// Where a bar grows from, 0 to 1 on each axis, and along which axes: (1, 0) only sideways.
    void setMidpoint(Vec2 midpoint) { midpoint_ = midpoint; }
    void setChangeRate(Vec2 rate) { changeRate_ = rate; }
    Sprite* picture() const { return picture_; }
    void setPicture(Sprite* picture);

    void draw(Renderer& renderer, const Transform& world) override;

private:
    void drawPie(Renderer& renderer, const Transform& world) const;
    void drawBar(Renderer& renderer, const Transform& world) const;
    void drawFan(Renderer& renderer, const Transform& world, std::span<const Vec2> corners) const;

    RefPtr<Sprite> picture_;
    Kind kind_ = Kind::Radial;
    float percent_ = 0;
    bool reversed_ = false;
    Vec2 midpoint_{0.5f, 0.5f};
    Vec2 changeRate_{1, 1};
};

/// The trace that a moving point leaves behind, fading. The picture lies along it, its upper edge in front.
class Streak : public Node {
public:
    static RefPtr<Streak> create(float fadeSeconds, float smallestStep, float width, Color3 color,
                                 std::string_view picture);
    Streak();
    ~Streak() override;

    void setBlend(Blend blend) { blend_ = blend; }
    void draw(Renderer& renderer, const Transform& world) override;

protected:
    void animate(float seconds) override;

private:
    struct Point {
        Vec2 place;
        float left;  // 1 when new, 0 when gone
    };

    std::vector<Point> points_;  // in the parent's space, the oldest first
    RefPtr<SpriteFrame> frame_;
    float fadeSeconds_ = 1;
    float smallestStep_ = 1;
    float width_ = 1;
    Blend blend_;
};
