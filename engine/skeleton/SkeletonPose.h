#pragma once

#include "engine/base/Callback.h"
#include "engine/skeleton/SkeletonContent.h"

#include <span>
#include <vector>

/// What one figure plays, and the pose that follows from it. Letting time pass only moves the tracks and tells the
/// listeners; the pose is worked out when somebody looks at it.
class SkeletonPose {
public:
    using Content = SkeletonData::Content;
    using Picture = Content::Picture;

    /// A picture as it is seen in this pose.
    struct Seen {
        const Picture* picture;
        int slot;
        Content::Tint tint;
    };

    explicit SkeletonPose(Content& content);

    // ---- Playing

    bool play(int track, std::string_view animation, bool loop);
    bool queue(int track, std::string_view animation, bool loop, float delay);
    void clearTrack(int track);
    void clearTracks();
    void advance(float seconds);
    /// None when nothing plays.
    const Content::Animation* playing(int track) const;
    void setTrackSpeed(int track, float speed);

    Callback<void(const SkeletonEvent&)> onEvent;
    Callback<void(int track)> onEnd;

    // ---- Look

    bool setSkin(std::string_view skin);
    void setToSetupPose();
    void setSlotsToSetupPose();
    bool setAttachment(std::string_view slot, std::string_view attachment);
    void setPicture(int slot, std::string_view name, const SpriteFrame& frame);
    void setOpacity(int slot, std::string_view attachment, float opacity);

    // ---- The pose

    /// In drawing order.
    std::span<const Seen> seen();
    /// From a slot's bone to the figure's own space.
    const Transform& slotTransform(int slot);
    /// Around what is seen; that of the set-up pose when nothing is.
    Rect box();

private:
    struct Entry {
        const Content::Animation* animation = nullptr;
        bool loop = false;
        float delay = 0;
    };
    struct Track {
        Entry now;
        bool over = true;      // nothing plays; the last pose of `now` stays
        bool waiting = false;  // a play has ended, and the queue's first entry counts down its delay
        float time = 0;
        float speed = 1;
        size_t nextEvent = 0;
        unsigned plays = 0;  // tells that a listener has begun something else
        std::vector<Entry> queue;
        std::vector<int> keys;  // by timeline: the last key that was passed
        float fadeSeconds = 0;
        float faded = 0;
        std::vector<Content::Joint> fadesFrom;
    };
    /// What a slot shows, apart from the animations' changes.
    struct SlotState {
        int look = Content::none;
        Content::Tint tint;
    };
    /// A picture that only this figure has.
    struct OwnPicture {
        std::string name;
        Picture picture;
    };

    Track* track(int number);
    void begin(Track& track, const Entry& entry);
    void advanceTrack(int number, float seconds);

    int lookOf(int slot, std::string_view name) const;
    const Picture* picture(int look) const;
    void refresh();
    void apply(Track& track);
    void applyTimeline(const Content::Animation& animation, const Content::Timeline& timeline, int& passed, float time);
    void fade(Track& track);
    void placeBones();
    void listSeen();

    Content& content_;
    std::vector<Track> tracks_;
    int skin_ = 0;
    std::vector<SlotState> setup_;
    std::vector<OwnPicture> ownPictures_;  // by slot, empty until the first
    std::vector<float> opacities_;         // by look, empty until the first

    bool stale_ = true;
    bool boxStale_ = true;
    std::vector<Content::Joint> joints_;
    std::vector<SlotState> slots_;
    std::vector<Transform> bones_;
    std::vector<Seen> seen_;
    Rect box_;
};
