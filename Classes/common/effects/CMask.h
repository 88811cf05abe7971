#pragma once

#include "engine/draw/Sprite.h"

/// A picture that shows only where another one, the mask, is opaque. The mask is stretched over it.
class CMask : public Sprite {
public:
    /// From two files; none when one of them is missing.
    static RefPtr<CMask> create(std::string_view picture, std::string_view mask);
    CMask();
    ~CMask() override;
    bool initWithMask(std::string_view picture, std::string_view mask);

    void draw(Renderer& renderer, const Transform& world) override;

private:
    void onDrawPrimitives(const Transform& world) const;

    RefPtr<Texture> mask_;
};
