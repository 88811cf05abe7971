/*
 * Plays a figure as a scene node and draws it. Loaded content is shared through SkeletonData,
 * while each node owns a SkeletonPose that keeps its tracks and look. Frame time enters through
 * animate and advance, which move the pose and then the holders that carry hung nodes. Drawing
 * walks the seen slots in order and pauses at each holder, so hung nodes appear between the
 * pictures. This needs holders_ sorted by slot; its references are weak, and placeHolders drops
 * the entries whose holder has left.
 */
#include "engine/skeleton/Skeleton.h"

#include "engine/draw/ShaderProgram.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/SkeletonPose.h"

#include <algorithm>
#include <climits>
#include <cmath>

/// Carries what hangs on a slot. The skeleton draws it between its pictures instead of with its other children.
class Skeleton::Holder : public Node {
public:
    explicit Holder(int slot) : slot(slot) {
        setPassesOpacity(true);
        setPassesColor(true);
    }

    // Splits the bone's matrix into position, rotation and scale; a skew is lost. The width is the
    // length of the x axis, and the height is the determinant divided by it, so a mirrored bone
    // gets a negative height. With a = 0, b = 2, c = -3, d = 0 the width is 2, the rotation -90
    // and the height 6 / 2 = 3. A width of 0 would divide by zero, hence the check.
    void follow(const Transform& bone) {
        float width = std::hypot(bone.a, bone.b);
        setPosition({bone.tx, bone.ty});
        setRotation(-degrees(std::atan2(bone.b, bone.a)));
        setScale(width, width > 0 ? (bone.a * bone.d - bone.b * bone.c) / width : 0);
    }
    // Empty, so that a visit among the skeleton's other children draws nothing; the drawing goes
    // through show.
    void visit(Renderer&, const Transform&, bool) override {}
    void show(Renderer& renderer, const Transform& parent) { Node::visit(renderer, parent, true); }

    const int slot;
};

RefPtr<Skeleton> Skeleton::create(std::string_view name, float scale) {
    return withData(SkeletonData::load(name, scale));
}

RefPtr<Skeleton> Skeleton::withData(SkeletonData* data) { return makeWith<Skeleton>(&Skeleton::initWithData, data); }

Skeleton::Skeleton() = default;
// Defined here because the header only declares SkeletonPose, and deleting the pose needs the
// whole type.
Skeleton::~Skeleton() = default;

bool Skeleton::initWithData(SkeletonData* data) {
    if (!data) return false;
    data_ = data;
    // The pose is built from content that data_ owns. data_ is declared before pose_, so it is
    // also destroyed after it.
    pose_ = std::make_unique<SkeletonPose>(data->content());
    setAnimated(true);
    return true;
}

// ---- Playing

bool Skeleton::play(int track, std::string_view animation, bool loop) { return pose_->play(track, animation, loop); }

bool Skeleton::queue(int track, std::string_view animation, bool loop, float delay) {
    return pose_->queue(track, animation, loop, delay);
}

void Skeleton::clearTracks() { pose_->clearTracks(); }

std::string Skeleton::playing(int track) const {
    const auto* animation = pose_->playing(track);
    return animation ? animation->name : "";
}

float Skeleton::playingLength(int track) const {
    const auto* animation = pose_->playing(track);
    return animation ? animation->length : 0;
}

float Skeleton::length(std::string_view animation) const { return data_->length(animation); }

void Skeleton::setMix(std::string_view from, std::string_view to, float seconds) {
    auto& content = data_->content();
    const auto* first = content.animation(from);
    const auto* second = content.animation(to);
    if (!first || !second) return;
    // A mix counts in one direction only, and a new one replaces the old one of the same pair. The
    // stored pointers stay good while animations are added, since a std::map doesn't move its
    // elements.
    std::erase_if(content.mixes, [&](const auto& mix) { return mix.from == first && mix.to == second; });
    content.mixes.push_back({first, second, seconds});
}

void Skeleton::setSpeed(float speed) { speed_ = std::max(speed, 0.0f); }
void Skeleton::setTrackSpeed(int track, float speed) { pose_->setTrackSpeed(track, speed); }

void Skeleton::advance(float seconds) {
    // Negative time counts as none, and setSpeed keeps the speed at 0 or more, so the pose never
    // runs backwards. Frozen is checked in animate alone: a direct call gets through.
    pose_->advance(std::max(seconds, 0.0f) * speed_);
    placeHolders();
}

void Skeleton::animate(float seconds) {
    if (!frozen_) advance(seconds);
}

void Skeleton::removeAfter(float seconds) {
    // The length is in animation time, so it is divided by the speed: 3 seconds at speed 2 are
    // over after 1.5. At speed 0 the wait is 0 instead of a division by zero.
    if (seconds <= 0) seconds = speed_ > 0 ? playingLength() / speed_ : 0;
    run(act::sequence({act::wait(seconds), act::removeSelf()}));
}

void Skeleton::setEventListener(Callback<void(const SkeletonEvent&)> listener) { pose_->onEvent = std::move(listener); }
void Skeleton::setEndListener(Callback<void(int track)> listener) { pose_->onEnd = std::move(listener); }

// ---- Look

bool Skeleton::setSkin(std::string_view skin) { return pose_->setSkin(skin); }
void Skeleton::setToSetupPose() { pose_->setToSetupPose(); }
void Skeleton::setSlotsToSetupPose() { pose_->setSlotsToSetupPose(); }
void Skeleton::applyPose() { placeHolders(); }

bool Skeleton::hasSlot(std::string_view slot) const {
    return data_->content().slot(slot) != SkeletonData::Content::none;
}

bool Skeleton::setAttachment(std::string_view slot, std::string_view attachment) {
    return pose_->setAttachment(slot, attachment);
}

void Skeleton::setSprite(std::string_view slotName, std::string_view picture, std::string_view attachment) {
    int slot = data_->content().slot(slotName);
    if (slot == SkeletonData::Content::none || picture.size() < 5) return;
    if (RefPtr<SpriteFrame> frame = Pictures::picture(picture)) pose_->setPicture(slot, attachment, *frame);
}

void Skeleton::setAttachmentOpacity(std::string_view slotName, std::string_view attachment, uint8_t opacity) {
    int slot = data_->content().slot(slotName);
    if (slot != SkeletonData::Content::none) pose_->setOpacity(slot, attachment, opacity / 255.0f);
}

Rect Skeleton::poseBox() const { return pose_->box(); }
Rect Skeleton::boundingBox() const { return localTransform().apply(poseBox()); }

void Skeleton::setProgram(ShaderProgram* program) { program_ = program; }

// ---- What hangs on slots

void Skeleton::addSprite(std::string_view slot, Sprite* sprite) { hang(slot, sprite); }
void Skeleton::addSkeleton(std::string_view slot, Skeleton* skeleton) { hang(slot, skeleton); }

void Skeleton::hang(std::string_view slotName, Node* node) {
    int slot = data_->content().slot(slotName);
    if (slot == SkeletonData::Content::none || !node) return;
    auto holder = make<Holder>(slot);
    holder->addChild(node);
    addChild(holder);
    // Goes before the first holder of a higher slot, thus behind those of the same slot: nodes on
    // one slot are drawn in the order in which they were hung.
    auto behind = std::ranges::find_if(holders_, [&](Holder* other) { return other && other->slot > slot; });
    holders_.insert(behind, holder);
    // Both calls go over holders_, so the new holder must be in it by now. It must also be a child
    // already, or placeHolders would throw it out again.
    displayedLookChanged();
    placeHolders();
}

void Skeleton::removeFromSlot(std::string_view slotName) {
    int slot = data_->content().slot(slotName);
    // Walks a copy, so that holders_ may change while a holder is removed. An unknown name gives
    // none, which no holder has, as hang refuses it.
    for (Holder* holder : std::vector(holders_))
        if (holder && holder->slot == slot) holder->removeFromParent();
}

void Skeleton::placeHolders() {
    if (holders_.empty()) return;
    // A holder may have been destroyed or taken off the skeleton by other means than
    // removeFromSlot. Its entry stays until this runs.
    std::erase_if(holders_, [&](Holder* holder) { return !holder || holder->parent() != this; });
    for (Holder* holder : holders_) holder->follow(pose_->slotTransform(holder->slot));
}

void Skeleton::displayedLookChanged() {
    // A skeleton that passes its look on does so to these as well.
    for (Holder* holder : holders_) {
        if (!holder) continue;
        // The holder gets the figure's look only where the skeleton doesn't pass it on. Otherwise
        // an opacity of 128 would count twice and leave about 64.
        holder->setOpacity(passesOpacity() ? 255 : displayedOpacity());
        holder->setColor(passesColor() ? Color3() : displayedColor());
    }
}

// ---- Drawing

void Skeleton::draw(Renderer& renderer, const Transform& world) {
    if (displayedOpacity() == 0) return;
    // Has to come before the loop, which uses each holder without asking whether it still exists.
    placeHolders();
    size_t next = 0;
    for (Holder* holder : holders_) {
        // With holders on slots 2 and 5, pictures up to slot 2 come first, then the first holder,
        // slots 3 to 5, the second holder and the rest. A second holder on the same slot finds no
        // pictures left and is drawn right after the first.
        next = drawSlots(renderer, world, next, holder->slot);
        holder->show(renderer, world);
    }
    drawSlots(renderer, world, next, INT_MAX);
}

// Draws seen pictures from index next up to and including lastSlot, and returns the index of the
// first one not handled. It relies on seen() being in slot order.
size_t Skeleton::drawSlots(Renderer& renderer, const Transform& world, size_t next, int lastSlot) {
    const auto& slots = data_->content().slots;
    auto seen = pose_->seen();
    float alpha = displayedOpacity();
    float red = displayedColor().r / 255.0f;
    float green = displayedColor().g / 255.0f;
    float blue = displayedColor().b / 255.0f;

    while (next < seen.size() && seen[next].slot <= lastSlot) {
        // All neighbours of one texture and blending go out together.
        Texture* texture = seen[next].picture->texture;
        bool additive = slots[seen[next].slot].additive;
        size_t end = next + 1;
        // A run also ends at lastSlot, even if the next picture would match, because a holder has
        // to be drawn in between.
        while (end < seen.size() && seen[end].slot <= lastSlot && seen[end].picture->texture == texture &&
               slots[seen[end].slot].additive == additive)
            ++end;
        if (!texture) {
            next = end;
            continue;
        }

        // Asks for one quad per picture of the run. The loop below must fill exactly that many,
        // four corners each.
        Vertex* vertex =
            renderer.quads({texture, additive ? Blend::additive() : blend_, program_}, static_cast<int>(end - next));
        float textureSlot = renderer.textureSlot();
        for (; next < end; ++next) {
            const auto& tint = seen[next].tint;
            // Colours are multiplied by the opacity. Opacity 128 with a tint of a = 0.5 and r =
            // 0.5 on a white figure gives a = 64 and red 32.5, stored as 33. The added 0.5 rounds,
            // since the cast cuts off; tints have to lie within 0 to 1 to fit a byte.
            float a = alpha * tint.a;
            Color4 color(static_cast<uint8_t>(a * red * tint.r + 0.5f), static_cast<uint8_t>(a * green * tint.g + 0.5f),
                         static_cast<uint8_t>(a * blue * tint.b + 0.5f), static_cast<uint8_t>(a + 0.5f));
            Transform bone = world * pose_->slotTransform(seen[next].slot);
            for (const auto& corner : seen[next].picture->corners) {
                Vec2 place = bone.apply(corner.place);
                *vertex++ = {place.x, place.y, corner.u, corner.v, color, textureSlot};
            }
        }
    }
    return next;
}
