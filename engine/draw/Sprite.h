#pragma once

#include "engine/draw/Pictures.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

/// A node that shows a picture. The `create` functions give none when the picture is missing; callers test for it and
/// choose something else. As large as its picture, untrimmed.
class Sprite : public Node {
public:
    /// Empty: size 0 until it gets a picture.
    static RefPtr<Sprite> create();
    /// From the frame of a loaded sheet.
    static RefPtr<Sprite> fromFrame(std::string_view frameName);
    static RefPtr<Sprite> fromFile(std::string_view file);
    static RefPtr<Sprite> withFrame(SpriteFrame* frame);
    /// The whole texture, or a part given in its pixels from the top left corner.
    static RefPtr<Sprite> withTexture(Texture* texture, Rect part = {});
    Sprite();
    ~Sprite() override;

    /// For subclasses: false when the picture is missing.
    virtual bool init();
    bool initFromFrame(std::string_view frameName);
    bool initFromFile(std::string_view file);
    bool initWithFrame(SpriteFrame* frame);
    bool initWithTexture(Texture* texture, Rect part = {});

    /// Another picture in the same place. Nothing changes when it is missing, and the answer is false.
    bool showFrame(std::string_view frameName);
    bool showFile(std::string_view file);
    void setFrame(SpriteFrame* frame);
    void setTexture(Texture* texture);
    SpriteFrame* frame() const { return frame_; }
    Texture* texture() const { return texture_; }

    /// The part of the texture that shows, in its pixels from the top left corner, as if no picture were stored turned.
    /// The content size follows it: so gauges are made.
    Rect textureRect() const { return rect_; }
    void setTextureRect(const Rect& rect);

    void setFlipX(bool flipped);
    void setFlipY(bool flipped);
    bool isFlippedX() const { return flipX_; }
    bool isFlippedY() const { return flipY_; }

    void setBlend(Blend blend) { blend_ = blend; }
    Blend blend() const { return blend_; }
    /// None draws it as usual again.
    void setProgram(ShaderProgram* program);
    ShaderProgram* program() const { return program_; }

    /// Alpha of the picture, 0 to 255, at a point in the node's own space; 0 outside.
    uint8_t alphaAt(Vec2 point) const;

    void draw(Renderer& renderer, const Transform& world) override;

    /// For whoever draws this picture in another shape: what to draw it with, where it lies in the node without its
    /// trimmed border, and the way from a point of the node to the texture's 0 to 1.
    Paint paint() const { return {texture_, blend_, program_}; }
    const Rect& pictureBox() const { return box_; }
    const Transform& toTexture() const { return toTexture_; }

private:
    void layOut(Size size, const Rect& box, const Transform& toTexture);
    void mirror(bool x, bool y);

    RefPtr<Texture> texture_;
    RefPtr<SpriteFrame> frame_;
    RefPtr<ShaderProgram> program_;
    Rect rect_;
    Size pictureSize_;
    Rect box_;
    Transform toTexture_;
    Blend blend_;
    bool flipX_ = false;
    bool flipY_ = false;
};

/// A picture whose middle stretches while its borders keep their size.
class NineSlice : public Node {
public:
    /// `middle` is the stretching part in the picture's points from its top left corner; without one, the middle
    /// third each way. The frame of a sheet comes first, then a file; none when there is neither.
    static RefPtr<NineSlice> create(std::string_view picture, Rect middle = {});
    static RefPtr<NineSlice> withFrame(SpriteFrame* frame, Rect middle = {});
    NineSlice();
    ~NineSlice() override;

    bool initWithPicture(std::string_view picture, Rect middle = {});
    bool initWithFrame(SpriteFrame* frame, Rect middle = {});
    void setFrame(SpriteFrame* frame, Rect middle = {});
    SpriteFrame* frame() const { return frame_; }

    Size naturalSize() const;
    void setBlend(Blend blend) { blend_ = blend; }
    void setProgram(ShaderProgram* program);
    ShaderProgram* program() const { return program_; }

    void draw(Renderer& renderer, const Transform& world) override;

private:
    RefPtr<SpriteFrame> frame_;
    RefPtr<ShaderProgram> program_;
    Rect middle_;
    Blend blend_;
};
