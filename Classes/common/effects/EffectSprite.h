#pragma once

#include "engine/draw/Sprite.h"

#include <vector>

/// A picture that is drawn several times, each time through another effect.
class EffectSprite : public Sprite {
public:
    /// One way to draw a picture: a fragment shader from a file.
    class Effect : public Ref {
    public:
        /// None when the file is missing.
        static RefPtr<Effect> create(std::string_view fragmentFile);
        Effect();
        ~Effect() override;
        bool initGLProgramState(std::string_view fragmentFile);

        ShaderProgram* program() const { return program_; }
        /// Told when a sprite takes the effect on.
        virtual void setTarget(EffectSprite*) {}

    private:
        RefPtr<ShaderProgram> program_;
    };

    /// From a file, or from the frame of a loaded sheet; none when it is missing.
    static RefPtr<EffectSprite> create(std::string_view file);
    static RefPtr<EffectSprite> createWithSpriteFrame(SpriteFrame* frame);
    EffectSprite();
    ~EffectSprite() override;

    // A missing effect changes nothing.

    /// For the picture itself.
    void setEffect(Effect* effect);
    /// In addition: behind the picture with an order below 0, else before it, the highest last.
    void addEffect(Effect* effect, int order);

    void draw(Renderer& renderer, const Transform& world) override;

private:
    struct Pass {
        int order;
        RefPtr<Effect> effect;
    };
    std::vector<Pass> passes_;  // by order
    RefPtr<Effect> effect_;
};
