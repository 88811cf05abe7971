/*
 * Builds numbers and short texts from one picture a character, working from the last character to
 * the left. _putStrImg and _putImgNumBase leave this to drawCharacters, which hangs all pictures
 * on one base node and advances by the width of each. _putImgNumSize puts them straight on the
 * parent at a fixed step.
 */
#include "Classes/common/drawing/PictureNumbers.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/GameNumbers.h"
#include "engine/base/Random.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"

#include <ranges>

namespace {

/// On an invisible node that has the place, from the last character to the first. Answers the width.
int drawCharacters(Node* parent, int x, int y, Align align, std::string_view text, std::string_view prefix, int tag,
                   float scale, int spacing, Color3 tint, float rise) {
    constexpr int spaceWidth = 3;
    if (!parent || text.empty()) return 0;
    Sprite* base = drawSprite(parent, "_numback.png", {.x = x, .y = y, .z = frontZ, .scale = scale, .tag = tag});
    base->setOpacity(0);

    int pen = 0, width = 0;
    for (char character : text | std::views::reverse) {
        if (character == ' ') {
            // A space moves the pen but isn't counted in the width that is answered.
            pen -= spaceWidth;
            continue;
        }
        RefPtr<Sprite> picture = Sprite::fromFrame(formatted("%s%c.png", prefix, character));
        // A missing picture takes no room, so its neighbours close up.
        if (!picture) continue;
        picture->setAnchor({align == Align::Left ? 0.0f : 1.0f, 0.5f});
        picture->setPosition(static_cast<float>(pen), rise);
        picture->setScale(scale);
        picture->setColor(tint);
        base->addChild(picture, tag);
        int advance = static_cast<int>(picture->width()) + spacing;
        width += advance;
        pen -= advance;
    }
    int shift = align == Align::Left ? width : align == Align::Center ? width / 2 : 0;
    base->setPosition(base->position() + Vec2{static_cast<float>(shift), 0});
    return width;
}

std::string digitsOf(int64_t number, Commas commas) {
    return commas == Commas::Yes ? CommaNumber(number) : std::to_string(number);
}

}  // namespace

int _putStrImg(Node* parent, int x, int y, Align align, std::string_view text, std::string_view prefix, int tag,
               float scale, int spacing, Color3 tint) {
    return drawCharacters(parent, x, y, align, text, prefix, tag, scale, spacing, tint, 0);
}

void _putImgNumBase(Node* parent, int x, int y, Align align, int64_t number, std::string_view prefix, float scale,
                    int spacing, int tag, Color3 tint, Commas commas) {
    // The final 1 lifts the digits a point above the base's place; _putStrImg passes 0.
    if (number >= 0)
        drawCharacters(parent, x, y, align, digitsOf(number, commas), prefix, tag, scale, spacing, tint, 1);
}

void _putImgNumSize(Node* parent, int x, int y, Align align, int64_t number, std::string_view prefix, int digitWidth,
                    int z, Color3 tint, Commas commas, DigitSize size) {
    if (!parent || number < 0) return;
    auto digits = static_cast<int>(std::to_string(number).size());
    Vec2 place = placeOn(parent, x, y);
    // Commas take room too, but don't count here: the number stands a little further left.
    if (align == Align::Left) place.x += static_cast<float>(digits * digitWidth);
    // The half width is a whole number: three digits of 15 shift by 21, not 22.5.
    if (align == Align::Center) place.x += static_cast<float>(digits * (digitWidth / 2));
    // Counted down before each character, and a comma uses up a number as well: "1,234" aligned
    // left with z 10 gives the 4 a 13, the comma 10 and the 1 a 9.
    int order = align == Align::Right ? z : z + digits;
    for (char character : digitsOf(number, commas) | std::views::reverse) {
        --order;
        if (RefPtr<Sprite> picture = Sprite::fromFrame(formatted("%s%c.png", prefix, character))) {
            picture->setPosition(place);
            picture->setColor(tint);
            if (size == DigitSize::Varied && character != ',')
                picture->setScale(0.9f + 0.1f * static_cast<float>(Random::below(5)));
            parent->addChild(picture, order, order);
        }
        // The step is taken even when a picture is missing, which leaves a gap, and it ignores the
        // varied scale.
        place.x -= static_cast<float>(digitWidth);
    }
}
