#pragma once

#include "engine/text/Label.h"

#include <cstdint>
#include <string_view>

// Numbers and short texts made of pictures, one a character: with the prefix "_base_num", a 5 is "_base_num5.png" and
// the comma "_base_num,.png". They must be in a loaded sheet; what is missing is left out. Negative numbers are not
// drawn. -1 as x or y is the middle of the parent.

enum class Commas { No, Yes };

/// All characters lie on one node with this tag. Answers the width.
int _putStrImg(Node* parent, int x, int y, Align align, std::string_view text, std::string_view prefix, int tag,
               float scale = 1, int spacing = 0, Color3 tint = {});
/// The same for a number.
void _putImgNumBase(Node* parent, int x, int y, Align align, int64_t number, std::string_view prefix, float scale,
                    int spacing, int tag, Color3 tint = {}, Commas commas = Commas::Yes);

enum class DigitSize { Same, Varied };
/// Each digit is a child of the parent, so that it can move by itself, and all are equally wide. Aligned left or in the
/// middle, the first one has this z and tag and those behind it count up; aligned right, the last one has one less and
/// those before it count down.
void _putImgNumSize(Node* parent, int x, int y, Align align, int64_t number, std::string_view prefix, int digitWidth,
                    int z, Color3 tint = {}, Commas commas = Commas::No, DigitSize size = DigitSize::Same);
