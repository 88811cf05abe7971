#pragma once

#include "engine/data/Value.h"
#include "engine/draw/Pictures.h"
#include "engine/skeleton/Skeleton.h"

#include <map>
#include <string>
#include <vector>

/// What a skeleton's files say, in the form in which it is played. For the skeleton's own use.
struct SkeletonData::Content {
    static constexpr int none = -1;

    /// How a bone lies in its parent. Angles are radians, counter-clockwise.
    struct Joint {
        Vec2 at;
        float turn = 0;
        Vec2 scale{1, 1};
    };
    struct Bone {
        std::string name;
        int parent = none;  // always an earlier one
        Joint joint;
    };
    struct Tint {
        float r = 1, g = 1, b = 1, a = 1;
    };
    /// A place for one picture. Slots are drawn in their order.
    struct Slot {
        std::string name;
        int bone = 0;
        int look = none;
        Tint tint;
        bool additive = false;
    };
    /// A name under which a slot can show a picture; each skin may have its own for it.
    struct Look {
        int slot = 0;
        std::string name;
    };
    /// How a picture lies on its bone.
    struct Placement {
        Vec2 at;
        float turn = 0;
        Vec2 scale{1, 1};
        Vec2 anchor{0.5f, 0.5f};
    };
    struct Picture {
        struct Corner {
            Vec2 place;
            float u = 0, v = 0;
        };

        Picture() = default;
        Picture(const SpriteFrame& frame, const Placement& placement, float scale);

        RefPtr<Texture> texture;  // none when its file is missing
        Placement placement;
        Corner corners[4];  // lower left, lower right, upper left, upper right
    };
    struct Skin {
        std::string name;
        std::vector<int> pictures;  // by look
    };

    enum class Curve : uint8_t { Linear, Step, Smooth, In, Out };
    struct Key {
        float time = 0;
        float perSecond = 0;  // 1 / the time until the next key
        Curve curve = Curve::Linear;
        float value[3] = {0, 0, 0};
    };
    /// The keys of one property of one bone or slot, by time.
    struct Timeline {
        enum class Property : uint8_t { Place, Turn, Scale, Shows, Color, Opacity } property;
        int target = 0;
        int firstKey = 0;
        int keyCount = 0;
    };
    struct Event {
        float time = 0;
        std::string name;
        int number = 0;
        float real = 0;
    };
    struct Animation {
        std::string name;
        float length = 0;
        std::vector<Timeline> timelines;
        std::vector<Key> keys;
        std::vector<Event> events;
        bool silentWhenLooping = false;
    };
    struct Mix {
        const Animation* from;
        const Animation* to;
        float seconds;
    };

    std::string name;
    float scale = 1;
    bool standIn = false;
    bool fileMissing = false;
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<Look> looks;
    std::vector<Picture> pictures;
    std::vector<Skin> skins;  // at least one
    std::map<std::string, Animation, std::less<>> animations;
    std::vector<Mix> mixes;
    Rect box;  // of the set-up pose

    /// None when there is no such animation. A stand-in has every one.
    const Animation* animation(std::string_view animationName);
    int slot(std::string_view slotName) const;
    int look(int slot, std::string_view lookName) const;
};

/// Fills the content from its two files. Answers what is wrong with them, "" when all is well.
std::string readSkeleton(SkeletonData::Content& content, const Value& skeleton, std::string_view atlas);
