/*
 * Moves animations along on numbered tracks and turns what they say into a list of pictures to
 * draw. Advancing the time moves only the tracks, tells the listeners and marks the pose as stale.
 * seen(), slotTransform() and box() call refresh(), which starts again from the set-up joints and
 * slots, applies the tracks in the order of their numbers, multiplies each bone with its parent
 * and lists the visible pictures. When no track has an animation, joints and slots stay as they
 * were last left, so code that drops an animation refreshes first.
 */
#include "engine/skeleton/SkeletonPose.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

using Content = SkeletonData::Content;
using Property = Content::Timeline::Property;

constexpr float never = std::numeric_limits<float>::infinity();
/// A loop of no length would have infinitely many rounds: it stands still.
constexpr float shortestRound = 0.001f;
constexpr int mostTracks = 32;

// The part runs from 0 at one key to 1 at the next. Step gives 0 all the way, so the value holds
// until the next key takes over. A quarter of the way, Smooth gives 0.15625, In 0.0625 and Out
// 0.4375.
float shaped(Content::Curve curve, float part) {
    switch (curve) {
        case Content::Curve::Linear:
            return part;
        case Content::Curve::Step:
            return 0;
        case Content::Curve::Smooth:
            return part * part * (3 - 2 * part);
        case Content::Curve::In:
            return part * part;
        case Content::Curve::Out:
            return part * (2 - part);
    }
    return part;
}

float between(float from, float to, float part) { return from + (to - from) * part; }

}  // namespace

// The bones get their size before setToSetupPose(), because that refreshes, and placeBones()
// writes into them by index. The current slots are still empty during that first refresh and are
// filled right after it.
SkeletonPose::SkeletonPose(Content& content) : content_(content) {
    setup_.reserve(content.slots.size());
    for (const auto& slot : content.slots) setup_.push_back({slot.look, slot.tint});
    bones_.resize(content.bones.size());
    seen_.reserve(content.slots.size());
    setToSetupPose();
}

// ---- Playing

SkeletonPose::Track* SkeletonPose::track(int number) {
    if (!expect(number >= 0 && number < mostTracks, "A skeleton was asked for a track that it doesn't have."))
        return nullptr;
    // Growing the list can move the tracks, so a pointer or reference to one may not outlive a
    // call with a higher number.
    if (number >= static_cast<int>(tracks_.size())) tracks_.resize(number + 1);
    return &tracks_[number];
}

void SkeletonPose::begin(Track& track, const Entry& entry) {
    float fadeSeconds = 0;
    for (const auto& mix : content_.mixes)
        if (mix.from == track.now.animation && mix.to == entry.animation) fadeSeconds = mix.seconds;
    if (fadeSeconds > 0) {
        // Must come before the new entry is stored below: the fade starts from the joints as the
        // old animation left them.
        refresh();  // with the fade that it had so far
        track.fadesFrom = joints_;
        track.faded = 0;
    }
    track.fadeSeconds = fadeSeconds;
    track.now = entry;
    track.over = false;
    track.waiting = false;
    track.time = 0;
    track.nextEvent = 0;
    track.keys.assign(entry.animation->timelines.size(), 0);
    ++track.plays;
    stale_ = true;
}

bool SkeletonPose::play(int number, std::string_view name, bool loop) {
    Track* onTrack = track(number);
    if (!onTrack) return false;
    const auto* animation = content_.animation(name);
    if (!animation) {
        clearTrack(number);
        return false;
    }
    onTrack->queue.clear();
    onTrack->speed = 1;
    begin(*onTrack, {animation, loop});
    return true;
}

bool SkeletonPose::queue(int number, std::string_view name, bool loop, float delay) {
    Track* onTrack = track(number);
    const auto* animation = content_.animation(name);
    if (!onTrack || !animation) return false;
    onTrack->queue.push_back({animation, loop, std::max(delay, 0.0f)});
    if (!onTrack->over) return true;
    onTrack->waiting = true;
    // No time passes, but a first entry with a delay of 0 starts right here, and events at its
    // time 0 are told before queue() returns. After play() they wait for the next advance().
    advanceTrack(number, 0);
    return true;
}

void SkeletonPose::clearTrack(int number) {
    Track* onTrack = track(number);
    if (!onTrack) return;
    // The last pose is worked into joints and slots while the track still has its animation. The
    // count of plays survives the reset and goes up, so an advanceTrack() that is in the middle of
    // a listener's call notices.
    refresh();
    unsigned plays = onTrack->plays + 1;
    *onTrack = {};
    onTrack->plays = plays;
}

void SkeletonPose::clearTracks() {
    for (size_t i = 0; i < tracks_.size(); ++i) clearTrack(static_cast<int>(i));
}

const Content::Animation* SkeletonPose::playing(int number) const {
    if (number < 0 || number >= static_cast<int>(tracks_.size()) || tracks_[number].over) return nullptr;
    return tracks_[number].now.animation;
}

void SkeletonPose::setTrackSpeed(int number, float speed) {
    if (Track* onTrack = track(number)) onTrack->speed = std::max(speed, 0.0f);
}

void SkeletonPose::advance(float seconds) {
    for (size_t i = 0; i < tracks_.size(); ++i) advanceTrack(static_cast<int>(i), seconds * tracks_[i].speed);
}

// Cuts the time into steps that each stop at the nearest event, end or queued start. From 0.75 in
// a loop of length 1 with an event at 1, half a second goes 0.25 to the event, 0 to the end and
// 0.25 into the next round, so a round's end loses no time.
void SkeletonPose::advanceTrack(int number, float seconds) {
    // Listeners may change everything, so nothing is held across their calls.
    while (true) {
        Track& track = tracks_[number];
        const auto* animation = track.over ? nullptr : track.now.animation;
        bool loops = track.now.loop;

        float toEvent = never;
        float toEnd = never;
        float toNext = track.waiting && !track.queue.empty() ? track.queue.front().delay : never;
        if (animation) {
            bool silent = loops && animation->silentWhenLooping;
            if (!silent && track.nextEvent < animation->events.size())
                toEvent = std::max(animation->events[track.nextEvent].time - track.time, 0.0f);
            if (!loops || animation->length >= shortestRound) toEnd = std::max(animation->length - track.time, 0.0f);
        }

        float step = std::min({toEvent, toEnd, toNext, seconds});
        seconds -= step;
        if (animation) track.time += step;
        track.faded += step;
        // The fade is compared as it was before this step, so the step that completes it still
        // renews the pose.
        stale_ |= step > 0 && (animation || track.faded - step < track.fadeSeconds);
        if (toNext < never) track.queue.front().delay -= step;

        // A queued start goes before an event or end that is due at the same moment, and those are
        // then not told. The entry is copied, since erasing removes it from the queue.
        if (toNext <= step) {
            Entry next = track.queue.front();
            track.queue.erase(track.queue.begin());
            begin(track, next);
            continue;
        }
        unsigned plays = track.plays;
        if (toEvent <= step) {
            const auto& event = animation->events[track.nextEvent++];
            track.time = event.time;
            if (onEvent) onEvent({number, event.name, event.number, event.real});
        } else if (toEnd <= step) {
            // The state is settled before the call, so a listener may play or queue from it. A
            // loop with a queue keeps playing while the first entry's delay counts down from the
            // end of this round.
            track.time = loops ? 0 : animation->length;
            track.nextEvent = 0;
            track.over = !loops;
            track.waiting = !track.queue.empty();
            if (onEnd) onEnd(number);
        } else {
            return;
        }
        // A listener has begun or cleared something on this track, so the rest of the time, which
        // was meant for the old animation, is dropped. The track is looked up anew because the
        // list may have grown.
        if (tracks_[number].plays != plays) return;
    }
}

// ---- Look

bool SkeletonPose::setSkin(std::string_view skin) {
    auto found = std::ranges::find(content_.skins, skin, &Content::Skin::name);
    // The empty name belongs to the skin that the reader adds when a file has none; it can't be
    // asked for.
    if (found == content_.skins.end() || skin.empty()) return false;
    skin_ = static_cast<int>(found - content_.skins.begin());
    stale_ = true;
    return true;
}

void SkeletonPose::setToSetupPose() {
    joints_.clear();
    for (const auto& bone : content_.bones) joints_.push_back(bone.joint);
    setSlotsToSetupPose();
}

void SkeletonPose::setSlotsToSetupPose() {
    refresh();
    // What has ended no longer holds its last pose.
    for (Track& track : tracks_)
        if (track.over) track.now = {};
    slots_ = setup_;
    stale_ = true;
}

int SkeletonPose::lookOf(int slot, std::string_view name) const {
    // The look of an own picture comes after all looks of the content: with 10 looks, slot 3 has
    // 13, and picture() takes the 10 off again. It is found before a look of the same name.
    if (!ownPictures_.empty() && ownPictures_[slot].name == name) return static_cast<int>(content_.looks.size()) + slot;
    return content_.look(slot, name);
}

const SkeletonPose::Picture* SkeletonPose::picture(int look) const {
    if (look == Content::none) return nullptr;
    int own = look - static_cast<int>(content_.looks.size());
    if (own >= 0) return &ownPictures_[own].picture;
    int index = content_.skins[skin_].pictures[look];
    return index == Content::none ? nullptr : &content_.pictures[index];
}

bool SkeletonPose::setAttachment(std::string_view slotName, std::string_view attachment) {
    int slot = content_.slot(slotName);
    if (slot == Content::none) return false;
    int look = attachment.empty() ? Content::none : lookOf(slot, attachment);
    if (look == Content::none && !attachment.empty()) return false;
    // Both are needed: refresh() copies the set-up over the slots while a track has an animation,
    // but leaves the slots alone when none has.
    setup_[slot].look = slots_[slot].look = look;
    stale_ = true;
    return true;
}

void SkeletonPose::setPicture(int slot, std::string_view name, const SpriteFrame& frame) {
    // It lies as the slot's own picture does, so a sword of any length is held by its grip.
    const Picture* usual = picture(content_.slots[slot].look);
    if (ownPictures_.empty()) ownPictures_.resize(content_.slots.size());
    ownPictures_[slot] = {std::string(name),
                          Picture(frame, usual ? usual->placement : Content::Placement{}, content_.scale)};
    setup_[slot].look = slots_[slot].look = static_cast<int>(content_.looks.size()) + slot;
    stale_ = true;
}

void SkeletonPose::setOpacity(int slot, std::string_view attachment, float opacity) {
    int look = lookOf(slot, attachment);
    if (look == Content::none) return;
    opacities_.resize(content_.looks.size() + content_.slots.size(), 1.0f);
    opacities_[look] = opacity;
    stale_ = true;
}

// ---- The pose

std::span<const SkeletonPose::Seen> SkeletonPose::seen() {
    refresh();
    return seen_;
}

const Transform& SkeletonPose::slotTransform(int slot) {
    refresh();
    return bones_[content_.slots[slot].bone];
}

Rect SkeletonPose::box() {
    refresh();
    if (!boxStale_) return box_;
    boxStale_ = false;

    float left = never, right = -never, bottom = never, top = -never;
    for (const Seen& seen : seen_) {
        const Transform& bone = bones_[content_.slots[seen.slot].bone];
        for (const auto& corner : seen.picture->corners) {
            Vec2 place = bone.apply(corner.place);
            left = std::min(left, place.x);
            right = std::max(right, place.x);
            bottom = std::min(bottom, place.y);
            top = std::max(top, place.y);
        }
    }
    box_ = {left, bottom, right - left, top - bottom};
    // With nothing seen, the edges are still infinite and the wrong way round. That, or a box
    // without width or height, gives the content's box.
    if (!(right > left && top > bottom)) box_ = content_.box;
    return box_;
}

void SkeletonPose::refresh() {
    if (!stale_) return;
    stale_ = false;
    boxStale_ = true;
    if (std::ranges::any_of(tracks_, [](const Track& track) { return track.now.animation; })) {
        // Starting from the set-up each time keeps offsets from adding up and brings back bones
        // that no timeline moves. Where two tracks set the same property, the higher number has
        // the last word.
        for (size_t i = 0; i < joints_.size(); ++i) joints_[i] = content_.bones[i].joint;
        std::ranges::copy(setup_, slots_.begin());
        for (Track& track : tracks_)
            if (track.now.animation) apply(track);
    }
    placeBones();
    listSeen();
}

void SkeletonPose::apply(Track& track) {
    const auto& animation = *track.now.animation;
    for (size_t i = 0; i < animation.timelines.size(); ++i)
        applyTimeline(animation, animation.timelines[i], track.keys[i], track.time);
    if (track.faded < track.fadeSeconds) fade(track);
}

void SkeletonPose::applyTimeline(const Content::Animation& animation, const Content::Timeline& timeline, int& passed,
                                 float time) {
    const Content::Key* keys = &animation.keys[timeline.firstKey];
    int last = timeline.keyCount - 1;
    // The index is kept between calls, so the search goes on from the last key and begins anew
    // only when time has jumped back. With keys at 0, 1 and 3, time 2 gives index 1 and a linear
    // part of (2 - 1) * 0.5 = 0.5. Before the first key and after the last, that key's value
    // holds.
    if (time < keys[passed].time) passed = 0;
    while (passed < last && keys[passed + 1].time <= time) ++passed;

    const Content::Key& key = keys[passed];
    const Content::Key& next = keys[std::min(passed + 1, last)];
    float part = time > key.time ? shaped(key.curve, (time - key.time) * key.perSecond) : 0;
    auto value = [&](int i) { return between(key.value[i], next.value[i], part); };

    int target = timeline.target;
    switch (timeline.property) {
        case Property::Place:
            joints_[target].at = content_.bones[target].joint.at + Vec2{value(0), value(1)};
            break;
        case Property::Turn:
            joints_[target].turn = content_.bones[target].joint.turn + value(0);
            break;
        case Property::Scale:
            joints_[target].scale = {content_.bones[target].joint.scale.x * value(0),
                                     content_.bones[target].joint.scale.y * value(1)};
            break;
        case Property::Shows: {
            // Where a figure has another picture than usual, that one takes part in the animation instead.
            int look = static_cast<int>(key.value[0]);
            bool usual = look != Content::none && look == content_.slots[target].look;
            slots_[target].look = usual ? setup_[target].look : look;
            break;
        }
        case Property::Color:
            slots_[target].tint = {value(0), value(1), value(2), slots_[target].tint.a};
            break;
        case Property::Opacity:
            slots_[target].tint.a = value(0);
            break;
    }
}

void SkeletonPose::fade(Track& track) {
    float part = track.faded / track.fadeSeconds;
    for (size_t i = 0; i < joints_.size(); ++i) {
        const auto& from = track.fadesFrom[i];
        auto& joint = joints_[i];
        joint.at = from.at.lerp(joint.at, part);
        // The remainder picks the shorter way round: from 350 to 10 degrees it is 20, not -340, so
        // halfway is 360.
        joint.turn = from.turn + std::remainder(joint.turn - from.turn, 2 * pi) * part;
        joint.scale = from.scale.lerp(joint.scale, part);
    }
}

void SkeletonPose::placeBones() {
    for (size_t i = 0; i < joints_.size(); ++i) {
        const auto& joint = joints_[i];
        float cosine = std::cos(joint.turn);
        float sine = std::sin(joint.turn);
        // First the turned and scaled x axis, then the y axis, then the place. A quarter turn
        // counter-clockwise with a scale of (2, 1) gives the axes (0, 2) and (-1, 0).
        Transform own{cosine * joint.scale.x, sine * joint.scale.x, -sine * joint.scale.y,
                      cosine * joint.scale.y, joint.at.x,           joint.at.y};
        int parent = content_.bones[i].parent;
        // The parent stands earlier in the list, which readBones() sees to, so its transform
        // already belongs to this pose.
        bones_[i] = parent == Content::none ? own : bones_[parent] * own;
    }
}

void SkeletonPose::listSeen() {
    seen_.clear();
    for (size_t i = 0; i < slots_.size(); ++i) {
        const SlotState& slot = slots_[i];
        const Picture* shown = picture(slot.look);
        if (!shown) continue;
        Content::Tint tint = slot.tint;
        if (!opacities_.empty()) tint.a *= opacities_[slot.look];
        if (tint.a > 0) seen_.push_back({shown, static_cast<int>(i), tint});
    }
}
