#pragma once

#include "engine/data/Value.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

#include <vector>

/// Many small pictures that fly out of a point. Everything may be changed while it runs. Angles are degrees,
/// counter-clockwise from the right.
class Particles : public Node {
public:
    /// A value and how far each particle's own may lie from it.
    struct Varied {
        float value = 0;
        float variance = 0;
    };
    /// Red, green, blue and alpha, 0 to 1 each.
    struct VariedColor {
        float value[4] = {1, 1, 1, 1};
        float variance[4] = {0, 0, 0, 0};
    };
    struct Particle {
        Vec2 place;  // from the source
        Vec2 born;   // where the node stood in its parent
        Vec2 speed;
        float radialPull = 0, tangentialPull = 0;
        float angle = 0, turning = 0, radius = 0, radiusChange = 0;  // while it circles
        float size = 0, sizeChange = 0;
        float spin = 0, spinChange = 0;
        float color[4] = {1, 1, 1, 1};
        float colorChange[4] = {0, 0, 0, 0};
        float left = 0;  // seconds
    };

    /// From a property list; none when it can't be loaded. Its keys are described in resources/README.md.
    static RefPtr<Particles> fromFile(std::string_view file);
    /// A plain fire to start from: so many particles, then set the rest.
    static RefPtr<Particles> withTotal(int count);
    Particles();
    ~Particles() override;
    bool initFromFile(std::string_view file);
    bool initFromSettings(const Value& settings);
    virtual bool initWithTotal(int count);

    int total = 0;
    float duration = -1;     // seconds; below 0 for ever
    float emissionRate = 0;  // particles a second; 0 for as many as keep the total alive
    Varied life, angle, speed, radialPull, tangentialPull;
    Varied startSize, endSize, startSpin, endSpin;
    VariedColor startColor, endColor;
    Vec2 gravity;
    Vec2 sourceVariance;
    bool circles = false;  // around the source instead of flying off
    Varied startRadius, endRadius, turning;
    bool followsNode = false;  // what has been born moves along with the node
    bool removesItself = false;
    Blend blend = Blend::additive();

    /// None is a soft round dot.
    void setTexture(Texture* texture);
    void setFrame(SpriteFrame* frame);
    Texture* texture() const { return frame_->texture(); }

    void stopEmitting();
    bool isEmitting() const { return emitting_; }
    /// Seconds since the start; stands still at the duration.
    float elapsed() const { return elapsed_; }
    int alive() const { return static_cast<int>(particles_.size()); }

    void draw(Renderer& renderer, const Transform& world) override;

protected:
    /// In each frame, for each particle that will be drawn: may change its size and alpha, and this node's scale. Alpha
    /// below 0 counts as 0.
    virtual void beforeDrawing(Particle&) {}
    void animate(float seconds) override;

private:
    void emit(float seconds);
    Particle born();
    void move(Particle& particle, float seconds) const;
    float varied(const Varied& from);

    std::vector<Particle> particles_;
    RefPtr<SpriteFrame> frame_;
    float elapsed_ = 0;
    float owed_ = 0;  // parts of a particle that are due
    bool emitting_ = true;
    uint32_t random_;
};
