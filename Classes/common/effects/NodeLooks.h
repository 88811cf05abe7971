#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

#include <string_view>

class Node;
class ShaderProgram;
class Sprite;

// Looks for what is on the screen already: pictures, panels and figures. Other nodes stay as they are. `EffSprite` has
// more of them.

void setGray(Node* node);
void setBright(Node* node);
/// All pictures of a tree grow bright, up to 1 for white, and come back to their usual look.
void flashBright(Node* tree, float riseSeconds, float brightness, float fallSeconds);
void setBlur(Node* node);
void normalSprite(Node* node);
/// Any look; none is the usual one.
void setProgram(Node* node, ShaderProgram* program);
ShaderProgram* programOf(const Node* node);

/// A plain picture that was made grey once and for all; none when it is missing.
RefPtr<Sprite> getGraySprite(std::string_view picture);
/// A picture of a node and everything on it.
RefPtr<Sprite> getRenderSprite(Node* node, int width, int height);
/// A light that pulses, a little larger than the given size.
Sprite* drawGlowEffect(Node* parent, Vec2 position, Size size, Color3 tint, int z);
