#pragma once

#include "engine/base/Geometry.h"
#include "engine/text/Label.h"

#include <string_view>

class EffSprite;
class NineSlice;
class RenderTarget;
class RichText;
class Sprite;
class SpriteFrame;
class TextWidget;

// The drawing kit: pictures and texts in one call each. Every function makes a node, places it on its parent and
// answers it, for whoever wants to adjust it. Places are whole points in the parent's space.
//
//     Sprite* plate = drawSprite(screen, "ui_popup_c.png", 640, 500, 1);
//     _putStr(plate, center, 30, "Gold", 24, white, Align::Center, 5);
//
// What has no parent is not added, so nobody needs to ask whether a picture was there before he puts things on it.

/// As x or y: the middle of the parent, each on its own.
inline constexpr int center = -1;
Vec2 placeOn(const Node* parent, int x, int y);
/// For places that are worked out from sizes.
inline int whole(float points) { return static_cast<int>(points); }

inline constexpr Color4 white{255, 255, 255, 255};

// ---- Pictures
// The frame of a sheet comes first, then a file, which is remembered to be unloaded with the others. When there is
// neither, or no parent, the answer is none.

Sprite* drawSprite(Node* parent, std::string_view picture, int x, int y, int z = 0, float scale = 1, int tag = 0,
                   Vec2 anchor = {0.5f, 0.5f});
/// Places a node that is there already.
void drawSprite(Node* parent, Node* node, int x, int y, int z = 0, float scale = 1, int tag = 0,
                Vec2 anchor = {0.5f, 0.5f});
/// One whose look can be changed later: grey, bright.
EffSprite* drawEffSprite(Node* parent, std::string_view picture, int x, int y, int z = 0, float scale = 1, int tag = 0,
                         Vec2 anchor = {0.5f, 0.5f});
/// The same without a parent.
RefPtr<EffSprite> GetSprite(std::string_view picture);
/// The picture alone, for whatever shows one.
RefPtr<SpriteFrame> GetPicture(std::string_view picture);
/// A panel of any size; a side of 0 is as long as the picture's. Only the middle part of the picture stretches: see
/// `NineSlice`. There is always one, if only an invisible one to put things on.
NineSlice* drawPanel(Node* parent, std::string_view picture, Rect middle, Size size, Vec2 position, int z = 0,
                     int tag = Node::noTag);
/// Drawn at once into a target that has begun, and nowhere else.
RefPtr<Sprite> drawSpriteTex(RenderTarget* target, std::string_view picture, float x, float y, float scale = 1,
                             Vec2 anchor = {0.5f, 0.5f});

// ---- Texts
// A text's tag is its z as well. It stands at its left end, middle or right end as it is aligned, and in the middle of
// its height. All but two are in the language's own font. There is always one: without a parent it is seen nowhere.

Label* _putStr(Node* parent, int x, int y, std::string_view text, int fontSize, Color4 color, Align align, int tag);
/// With an outline. Its letters stand apart by the outline's width on both sides, less `kerning` points.
Label* _putStrShadow(Node* parent, int x, int y, std::string_view text, int fontSize, Color4 color, Color4 outline,
                     int kerning, Align align, int tag, int outlineWidth = 2);
/// Here `center` counts only as both x and y.
Label* _putStrGlow(Node* parent, int x, int y, std::string_view text, int fontSize, Color4 color, Color4 glow,
                   Align align, int tag);
/// Made smaller as a whole when it is wider than allowed; 0 allows any width.
Label* _putTextScale(Node* parent, int x, int y, std::string_view text, int fontSize, Color4 color, Align align,
                     int tag, float maxWidth);

/// Wrapped in a box. Languages with long words get it `shrink` points smaller, and `lift` points higher.
Label* _putText(Node* parent, int x, int y, std::string_view text, int fontSize, Color4 color, Align align, int tag,
                int shrink, Size box, int kerning = 0, int lift = 0);
Label* _putTextShadow(Node* parent, int x, int y, std::string_view text, int fontSize, Color4 color, Color4 outline,
                      int kerning, Align align, int tag, int outlineWidth, int shrink, Size box, int lift = 0);
Label* _putStrRect(Node* parent, int x, int y, std::string_view text, int fontSize, Size box, Color4 color, Align align,
                   int tag, AlignV alignV = AlignV::Center);
/// With colours and sizes inside the text. Here `center` is a place like any other.
RichText* _putStrRich(Node* parent, int x, int y, std::string_view text, int fontSize, Color4 color, Size box,
                      Align align, int tag);

/// In the system's font, for names that players typed.
void _putStrFont(Node* parent, int x, int y, std::string_view text, int fontSize, Color4 color, Align align, int tag);
void _putStrFontShadow(Node* parent, int x, int y, std::string_view text, int fontSize, Color4 color, Color4 outline,
                       Align align, int tag, int outlineWidth = 2);

/// Makes a text smaller as a whole when it is wider than this.
void scaleToFont(Label* label, float maxWidth);
/// Wraps a layout's text in a box when it is wider, with its lines closer together.
void scaleToUIText(TextWidget* text, Size box, float lineStep);
