/*
 * Builds the card of a resource item in one of two shapes. Cash and experience are drawn straight
 * on their frame, while crests and essences get an inner frame and a background by grade. The
 * count, the cover and the icon's size can change later through the setters, which keep weak
 * pointers to the nodes concerned.
 */
#include "Classes/office/crafting/workshop/ResourceItemSlotSprite.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/TableIds.h"
#include "engine/data/Format.h"

namespace {

constexpr Rect stretched{62, 43, 2, 2};
constexpr Color4 nameColor{255, 241, 212};
// Its outline has the colour of its bar, which a large icon partly covers.
constexpr TextStyle countStyle{.color = black, .outline = {246, 234, 208}, .kerning = 4, .align = Align::Right};

}  // namespace

RefPtr<ResourceItemSlotSprite> ResourceItemSlotSprite::createWithResourceID(int id, std::optional<int> count,
                                                                            bool lack) {
    return makeWith<ResourceItemSlotSprite>(&ResourceItemSlotSprite::initWithResourceID, id, count, lack);
}

bool ResourceItemSlotSprite::initWithResourceID(int id, std::optional<int> count, bool lack) {
    const Value& row = tables().getResourceData(id);
    bool isCash = id == Resource::Cash;
    int grade = row["grade"].toInt();
    // Set before the frame is chosen, because isCurrency() reads it.
    id_ = id;
    isLacking = lack;
    if (!initWithPicture(isCash         ? "ruby_frame.png"
                         : isCurrency() ? "exp_frame.png"
                                        : formatted("ui_resourceItem_grade0%d_bg.png", grade),
                         stretched))
        return false;

    Node* face = this;
    if (isCurrency()) {
        icon_ = drawSprite(face, isCash ? "ui_buy_icon_ruby.png" : "ui_stage_star.png",
                           {.y = whole(height() / 2 - 4), .scale = isCash ? 1.25f : 0.75f});
    } else {
        // The inner frame becomes the face, so the name and count below are placed on it and not
        // on the background.
        setContentSize({136, 171});
        face = drawSprite(this, "08_item_frame.png");
        drawSprite(face, formatted("ui_resourceItem_grade0%d.png", grade), {.x = 55, .y = 17});
        icon_ = drawSprite(face, row["img"].text(), {.y = whole(face->height() / 2 - 4)});
    }
    int lift = isCurrency() ? 6 : 0;
    std::string name{localizable(id == experienceId ? "kelMorInfoLayer_012" : row["name"].text())};
    // Names of 26 bytes or more are set tighter before they are fitted into the width of 127.
    _putTextScale(face, center, 152 + lift, name, {.size = 18, .color = nameColor, .kerning = name.size() < 26 ? 1 : 2},
                  127);
    // Without a count there is no label, and count() gives 0. A given 0 is shown as "x0".
    if (count) countLabel_ = _putStr(face, 126, 43 + lift, "", countStyle, 1);
    setCount(count.value_or(0));
    return true;
}

bool ResourceItemSlotSprite::isCurrency() const { return id_ == Resource::Cash || id_ == experienceId; }

void ResourceItemSlotSprite::setCount(int count) {
    constexpr float barWidth = 50;
    count_ = count;
    if (!countLabel_) return;
    countLabel_->setText(formatted("x%d", count));
    // Back to full size before fitting, so that a short count isn't left small after a long one.
    countLabel_->setScale(1);
    scaleToFont(countLabel_, barWidth);
}

void ResourceItemSlotSprite::setCoverType(CoverType type) {
    // In the order of CoverType. None has no picture and is tested before the index is used.
    constexpr const char* pictures[] = {"item_compose_black.png", "item_compose_check.png", "item_compose_select.png"};
    if (cover_) cover_->removeFromParent();
    cover_ = type == CoverType::None ? nullptr : drawSprite(this, pictures[static_cast<int>(type)]);
}

void ResourceItemSlotSprite::setScale(float x, float y) {
    NineSlice::setScale(x, y);
    // Counters the card's own shrinking: on a card at 0.5 the icon appears at 0.625 of its
    // picture's size.
    if (x < 1 && icon_) icon_->setScale(1.25f);
}
