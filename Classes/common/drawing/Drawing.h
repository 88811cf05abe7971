#pragma once

#include "Classes/common/drawing/Place.h"
#include "Classes/common/drawing/TextStyle.h"

#include <string_view>

class EffSprite;
class NineSlice;
class RenderTarget;
class RichText;
class Sprite;
class SpriteFrame;
class TextWidget;

// The drawing kit: pictures and texts in one call each. Every function makes a node, places it on its parent and
// answers it, for whoever wants to adjust it.
//
//     constexpr TextStyle heading{.size = 24, .outline = {77, 65, 31}, .kerning = 4};
//
//     Sprite* plate = drawSprite(screen, "ui_popup_c.png", {.x = MidX, .y = 500, .z = 1});
//     _putStr(plate, center, 30, "Gold", heading);
//
// There is always a node, so nobody needs a guard: for a missing picture an empty one, and without a parent one that is
// seen nowhere.

// ---- Pictures
// The frame of a sheet comes first, then a file, which is remembered to be unloaded with the others.

Sprite* drawSprite(Node* parent, std::string_view picture, const Place& place = {});
/// Places a node that is there already.
void drawSprite(Node* parent, Node* node, const Place& place = {});
/// One whose look can be changed later: grey, bright.
EffSprite* drawEffSprite(Node* parent, std::string_view picture, const Place& place = {});
/// The same without a parent.
RefPtr<EffSprite> GetSprite(std::string_view picture);
/// The picture alone, for whatever shows one; none when it is missing.
RefPtr<SpriteFrame> GetPicture(std::string_view picture);
/// Shows what is put on it only within the picture's outline: where its alpha is above this part of the full, or with 1
/// in its whole rectangle. Its origin is the picture's middle.
Node* drawWindow(Node* parent, std::string_view picture, const Place& place = {}, float alphaThreshold = 0.5f);
/// A panel of any size; a side of 0 is as long as the picture's. Only the middle part of the picture stretches: see
/// `NineSlice`.
NineSlice* drawPanel(Node* parent, std::string_view picture, Rect middle, Size size, Vec2 position, int z = 0,
                     int tag = Node::noTag);
inline constexpr Color3 tanBox{196, 171, 118};
/// A plain one with round corners, in any colour.
Node* drawPlainBox(Node* parent, Size size, Vec2 position, Color3 color = tanBox, int z = 0);
/// Drawn at once into a target that has begun, and nowhere else. None when the picture is missing.
RefPtr<Sprite> drawSpriteTex(RenderTarget* target, std::string_view picture, float x, float y, float scale = 1,
                             Vec2 anchor = Anchor::middle);

// ---- Texts
// A text's tag is its z as well. It stands in the middle of its height. Each has the outline of its style, if any;
// those called "Shadow" have a black one otherwise.

/// One line in the language's own font.
Label* _putStr(Node* parent, Coordinate x, Coordinate y, std::string_view text, const TextStyle& style, int tag = 0);
Label* _putStrShadow(Node* parent, Coordinate x, Coordinate y, std::string_view text, const TextStyle& style,
                     int tag = 0);
/// Here `center` counts only as both x and y.
Label* _putStrGlow(Node* parent, Coordinate x, Coordinate y, std::string_view text, const TextStyle& style, Color4 glow,
                   int tag = 0);
/// Made smaller as a whole when it is wider than allowed; 0 allows any width.
Label* _putTextScale(Node* parent, Coordinate x, Coordinate y, std::string_view text, const TextStyle& style,
                     float maxWidth, int tag = 0);

/// Wrapped in a box, which is 10 points narrower for languages with long words.
Label* _putText(Node* parent, Coordinate x, Coordinate y, std::string_view text, const TextStyle& style,
                const TextBox& box, int tag = 0);
Label* _putTextShadow(Node* parent, Coordinate x, Coordinate y, std::string_view text, const TextStyle& style,
                      const TextBox& box, int tag = 0);
/// The same for every language.
Label* _putStrRect(Node* parent, Coordinate x, Coordinate y, std::string_view text, const TextStyle& style,
                   const TextBox& box, int tag = 0);
/// With colours and sizes inside the text, and no outline. Here `center` is a place like any other.
RichText* _putStrRich(Node* parent, Coordinate x, Coordinate y, std::string_view text, const TextStyle& style,
                      const TextBox& box, int tag = 0);

/// In the system's font, for names that players typed. Its letters keep their own distance.
Label* _putStrFont(Node* parent, Coordinate x, Coordinate y, std::string_view text, const TextStyle& style,
                   int tag = 0);
Label* _putStrFontShadow(Node* parent, Coordinate x, Coordinate y, std::string_view text, const TextStyle& style,
                         int tag = 0);

/// Makes a text smaller as a whole when it is wider than this.
void scaleToFont(Label* label, float maxWidth);
/// Wraps a layout's text in a box when it is wider, with its lines closer together.
void scaleToUIText(TextWidget* text, Size box, float lineStep);
