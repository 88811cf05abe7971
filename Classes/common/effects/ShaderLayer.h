#pragma once

#include "engine/scene/Layer.h"

#include <string_view>

class Sprite;

/// Shows all its children as one picture, through a program of its own. The layer's own place and visibility don't
/// count.
class ShaderLayer : public Layer {
public:
    static RefPtr<ShaderLayer> create(std::string_view fragmentFile, std::string_view vertexFile);
    ShaderLayer();
    ~ShaderLayer() override;
    virtual bool initWithShader(std::string_view fragmentFile, std::string_view vertexFile);

    void visit(Renderer& renderer, const Transform& parent, bool moved) override;

private:
    RefPtr<Sprite> picture_;
};
