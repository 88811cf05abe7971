#pragma once

#include "engine/draw/Sprite.h"

#include <vector>

class EffectSprite;

/// One way to draw a picture: a fragment shader from a file.
class Effect : public Ref {
public:
    static RefPtr<Effect> create(std::string_view fragmentFile);
    Effect();
    ~Effect() override;
    /// False when the file is missing.
    bool initGLProgramState(std::string_view fragmentFile);

    ShaderProgram* program() const { return program_; }
    /// Told when a sprite takes the effect on.
    virtual void setTarget(EffectSprite*) {}

private:
    RefPtr<ShaderProgram> program_;
};

/// A picture that is drawn several times, each time through another effect.
class EffectSprite : public Sprite {
public:
    static RefPtr<EffectSprite> create(std::string_view file);
    static RefPtr<EffectSprite> createWithSpriteFrame(SpriteFrame* frame);
    EffectSprite();
    ~EffectSprite() override;

    /// For the picture itself.
    void setEffect(Effect* effect);
    /// In addition: behind the picture with an order below 0, else before it, the highest last.
    void addEffect(Effect* effect, int order);

    void draw(Renderer& renderer, const Transform& world) override;

private:
    struct Layer {
        int order;
        RefPtr<Effect> effect;
    };
    std::vector<Layer> layers_;  // by order
    RefPtr<Effect> effect_;
};
