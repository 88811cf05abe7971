/*
 * Draws an emblem from three ids and sees to it that a chosen part can be seen. A setter stores a
 * new id, fills in the parts that it can't do without, swaps the pictures and then reports the id
 * through its callback. The background and the mark sit in a clipping node whose stencil follows
 * the frame, while the frame's own picture stays outside it.
 */
#include "Classes/Components/Guild/emblem/GuildEmblemNode.h"

#include "Classes/common/Singleton.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/requests/Choices.h"
#include "engine/data/Format.h"
#include "engine/draw/Clipping.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"

namespace {

// Lives in a singleton and not in an emblem, so the level stays until it is set again.
struct EmblemEditing {
    int guildLevel = 1;
};

/// False when the id changes nothing.
bool take(int& part, int id) { return id >= 1 && std::exchange(part, id) != id; }

Sprite* drawEmpty(Node* parent, int z) {
    auto sprite = Sprite::create();
    drawSprite(parent, sprite, {.x = 0, .y = 0, .z = z});
    return sprite;
}

}  // namespace

RefPtr<GuildEmblemNode> GuildEmblemNode::create() { return make<GuildEmblemNode>(); }

RefPtr<GuildEmblemNode> GuildEmblemNode::create(int frame, int background, int mark) {
    auto emblem = create();
    emblem->setEmblemWithData(frame, background, mark);
    return emblem;
}

GuildEmblemNode::GuildEmblemNode() : field_(ClippingNode::create()) {
    for (std::string_view part : {"Frame", "Mark", "Mask"}) addPlistCache(formatted("UI_GuildEmblem_%s.plist", part));
    // Lets the stencil cut by the shape in its picture and not by its whole rectangle.
    field_->setAlphaThreshold(0.5f);
    addChild(field_);
    // The z orders leave 0 to the colour layer, which is added later and has to lie under both.
    pattern_ = drawEmpty(field_, 1);
    mark_ = drawEmpty(field_, 2);
    frame_ = drawEmpty(this, 0);
}

GuildEmblemNode::~GuildEmblemNode() = default;

void GuildEmblemNode::setEmblemFrameID(int id) {
    if (!take(frameId_, id)) return;
    setStencil(id);
    frame_->setFrame(GetPicture(formatted("09_a_emblem_fr%02d", id)));
    frameChanged(id);
}

void GuildEmblemNode::setEmblemBgID(int id) {
    if (!take(backgroundId_, id)) return;
    // `take` has stored the id by now, so the defaults don't replace it: background 3 on an empty
    // emblem brings frame 1 and stays 3. This must come before the colour, which is measured by
    // the frame's stencil.
    setDefaultEmblem(Mark::Without);
    Background background = backgroundOf(id);
    setEmblemColor(background.color);
    setPattern(background.pattern);
    backgroundChanged(id);
}

void GuildEmblemNode::setEmblemMarkID(int id) {
    if (!take(markId_, id)) return;
    setDefaultEmblem(Mark::With);
    mark_->setFrame(GetPicture(formatted("09_a_emblem_mark_a%02d.png", id)));
    markChanged(id);
}

// Can't clear a part, as ids below 1 are skipped. On an empty emblem, (-1, -1, 4) gives frame 1,
// background 1 and mark 4, while three times -1 leaves it empty.
void GuildEmblemNode::setEmblemWithData(int frame, int background, int mark) {
    setEmblemFrameID(frame);
    setEmblemBgID(background);
    setEmblemMarkID(mark);
}

void GuildEmblemNode::setDefaultEmblem(Mark mark) {
    if (frameId_ == notSet) setEmblemFrameID(1);
    if (backgroundId_ == notSet) setEmblemBgID(1);
    if (mark == Mark::With && markId_ == notSet) setEmblemMarkID(1);
}

EmblemParts GuildEmblemNode::parts() const { return {.background = backgroundId_, .frame = frameId_, .mark = markId_}; }

GuildEmblemNode::Background GuildEmblemNode::backgroundOf(int id) {
    const Value& row = tables().getGuildEmblemData()["EmblemBGId"][formatted("id_%02d", id)];
    // Keeps only eight bits, so the table's values must lie within 0 to 255; 256 would become 0.
    auto channel = [&row](std::string_view key) { return static_cast<uint8_t>(row[key].toInt()); };
    return {{channel("ColorR"), channel("ColorG"), channel("ColorB")}, row["FileName"].text()};
}

void GuildEmblemNode::setStencil(int frame) {
    field_->setStencil(drawSprite(nullptr, formatted("09_a_emblem_a_bg%02d", frame), {.x = 0, .y = 0}));
}

// The first call makes the layer, and later ones only recolour it. Moving it back by half its size
// centres it on the node: 100 by 80 goes to (-50, -40).
void GuildEmblemNode::setEmblemColor(Color3 color) {
    if (!color_) {
        Size size = field_->stencil()->contentSize();
        color_ = ColorLayer::create(white, size);
        color_->setPosition(size.middle() * -1);
        field_->addChild(color_);
    }
    color_->setColor(color);
}

// No picture means a plain colour. The sprite is then hidden, since it would go on showing the
// last pattern.
void GuildEmblemNode::setPattern(std::string_view picture) {
    pattern_->setVisible(!picture.empty());
    if (!picture.empty()) pattern_->setFrame(GetPicture(picture));
}

int GuildEmblemNode::getTempGuildLevel() { return Singleton<EmblemEditing>::get()->guildLevel; }
void GuildEmblemNode::setTempGuildLevel(int level) { Singleton<EmblemEditing>::get()->guildLevel = level; }
