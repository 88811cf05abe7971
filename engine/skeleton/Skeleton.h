#pragma once

#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class ShaderProgram;
class Sprite;
class SkeletonPose;

/// Bones, pictures, skins and animations of a figure, shared by all who play it. The format of the files is described
/// in resources/README.md.
class SkeletonData : public Ref {
public:
    /// From "NAME.json" and "NAME.atlas", loaded once. Where they are missing or broken the answer is a stand-in: it
    /// has a size, plays every animation for a default length and sends the event that lands a blow.
    static SkeletonData* load(std::string_view name, float scale = 1);
    static bool exists(std::string_view name);
    /// Forgets it for the next `load`; nodes that play it keep it alive.
    static void forget(std::string_view name);

    bool isStandIn() const;
    const std::string& name() const;
    std::vector<std::string> animations() const;
    std::vector<std::string> skins() const;
    /// Seconds; 0 when there is no such animation.
    float length(std::string_view animation) const;

    struct Content;
    SkeletonData(std::unique_ptr<Content> content);
    ~SkeletonData() override;
    Content& content() const { return *content_; }

private:
    std::unique_ptr<Content> content_;
};

/// What an animation tells while it plays.
struct SkeletonEvent {
    int track = 0;
    std::string name;
    int number = 0;
    float real = 0;
};

/// A figure on the screen. Names that its data doesn't have change nothing: the pose stays, and nothing plays.
class Skeleton : public Node {
public:
    static RefPtr<Skeleton> create(std::string_view name, float scale = 1);
    static RefPtr<Skeleton> withData(SkeletonData* data);
    Skeleton();
    ~Skeleton() override;
    bool initWithData(SkeletonData* data);

    SkeletonData* data() const { return data_; }

    // ---- Playing

    /// From its first frame, in place of what the track played. False when there is no such animation.
    bool play(int track, std::string_view animation, bool loop);
    /// Behind what plays now, after so many seconds more.
    bool queue(int track, std::string_view animation, bool loop, float delay = 0);
    void clearTracks();
    /// "" when nothing plays, also after a single play has ended. Its last pose stays.
    std::string playing(int track = 0) const;
    float playingLength(int track = 0) const;
    float length(std::string_view animation) const;
    /// Cross-fades from one animation to another, for all who share the data.
    void setMix(std::string_view from, std::string_view to, float seconds);
    void setSpeed(float speed);
    float speed() const { return speed_; }
    /// Until the track is told to play something else.
    void setTrackSpeed(int track, float speed);
    /// Keeps the animation from advancing, apart from paused actions.
    void setFrozen(bool frozen) { frozen_ = frozen; }
    bool isFrozen() const { return frozen_; }
    /// Lets so much time pass at once.
    void advance(float seconds);
    /// Removes the node after so many seconds; 0 or less: after the length of what the first track plays.
    void removeAfter(float seconds);

    /// Events come in order, each once a play however long the frame, the last before the end.
    void setEventListener(Callback<void(const SkeletonEvent&)> listener);
    /// A play has ended; a looping one tells each round.
    void setEndListener(Callback<void(int track)> listener);

    // ---- Look

    bool setSkin(std::string_view skin);
    void setToSetupPose();
    void setSlotsToSetupPose();
    void applyPose();
    bool hasSlot(std::string_view slot) const;
    /// Another of its own pictures in a slot; "" empties it.
    bool setAttachment(std::string_view slot, std::string_view attachment);
    /// A picture of a sheet or a file in a slot, in place of the usual one and lying as that does. Nothing happens when
    /// it is missing or its name has less than 5 bytes.
    void setSprite(std::string_view slot, std::string_view picture, std::string_view attachment);
    /// Hangs a node on a slot, which it follows. It is drawn right after the slot's picture, and fades with the figure.
    void addSprite(std::string_view slot, Sprite* sprite);
    void addSkeleton(std::string_view slot, Skeleton* skeleton);
    void removeFromSlot(std::string_view slot);
    void setAttachmentOpacity(std::string_view slot, std::string_view attachment, uint8_t opacity);

    /// Around what is seen in this pose, never 0 by 0.
    Rect boundingBox() const override;
    /// The same in the node's own space.
    Rect poseBox() const;

    void setBlend(Blend blend) { blend_ = blend; }
    void setProgram(ShaderProgram* program);
    ShaderProgram* program() const { return program_; }

    void draw(Renderer& renderer, const Transform& world) override;

protected:
    void animate(float seconds) override;
    void displayedLookChanged() override;

private:
    class Holder;

    void hang(std::string_view slot, Node* node);
    void placeHolders();
    size_t drawSlots(Renderer& renderer, const Transform& world, size_t next, int lastSlot);

    RefPtr<SkeletonData> data_;
    RefPtr<ShaderProgram> program_;
    std::unique_ptr<SkeletonPose> pose_;
    std::vector<WeakPtr<Holder>> holders_;  // by slot
    Blend blend_;
    float speed_ = 1;
    bool frozen_ = false;
};
