/*
 * Draws its children into a texture as large as the screen, then shows that texture through the
 * given shader program. This happens anew at each visit, so the children can go on moving.
 */
#include "Classes/common/effects/ShaderLayer.h"

#include "engine/draw/ShaderProgram.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Director.h"

RefPtr<ShaderLayer> ShaderLayer::create(std::string_view fragmentFile, std::string_view vertexFile) {
    return makeWith<ShaderLayer>(&ShaderLayer::initWithShader, fragmentFile, vertexFile);
}

ShaderLayer::ShaderLayer() = default;
ShaderLayer::~ShaderLayer() = default;

bool ShaderLayer::initWithShader(std::string_view fragmentFile, std::string_view vertexFile) {
    picture_ = Sprite::withTexture(Texture::target(Director::width, Director::height));
    picture_->setAnchor({0, 0});
    // A render target's rows run from the bottom up, so the picture would stand on its head
    // without this.
    picture_->setFlipY(true);
    picture_->setProgram(ShaderProgram::fromFiles(vertexFile, fragmentFile));
    return true;
}

void ShaderLayer::visit(Renderer& renderer, const Transform& parent, bool moved) {
    // Cleared to transparent first, or the children's previous frame would show through.
    renderer.beginTarget(picture_->texture(), true, {0, 0, 0, 0});
    for (Node* child : children()) child->visit(renderer, parent, moved);
    renderer.endTarget();
    picture_->visit(renderer, parent, moved);
}
