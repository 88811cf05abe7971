/*
 * Reads a skeleton's values and the text of its atlas into the content that SkeletonPose plays
 * from. readSkeleton() goes through atlas, bones, slots, skins, shown pictures and animations in
 * this order, because the later steps turn names into indexes of lists that earlier ones have
 * filled. An error doesn't stop the reading by itself: fail() keeps the first message, and the
 * code checks for one before it goes on to steps that depend on the result. That message is what
 * readSkeleton() returns, empty when all went well; after a failure the content may be partly
 * filled.
 */
#include "engine/data/Format.h"
#include "engine/data/RealNumbers.h"
#include "engine/skeleton/SkeletonContent.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

namespace {

using Content = SkeletonData::Content;
using Property = Content::Timeline::Property;

/// Reads one pair of files. The first thing that is wrong stays in `problem`.
struct Reader {
    explicit Reader(Content& content) : content(content) {}

    Content& content;
    std::unordered_map<std::string, RefPtr<SpriteFrame>> atlas;
    std::string problem;

    // Only the first message counts, as later ones may just follow from it. The caller goes on
    // unless it returns by itself.
    template <class... Args>
    void fail(std::string_view pattern, const Args&... args) {
        if (problem.empty()) problem = formatted(pattern, args...);
    }

    // A missing value gives the fallback without complaint. A wrong one is noted as the problem,
    // but its result is still returned, so callers needn't stop at once.
    float number(const Value& value, float otherwise = 0) {
        if (value.isNone()) return otherwise;
        float result = value.toFloat();
        if (!value.isNumber() || !std::isfinite(result)) fail("there is a value that is no number");
        return result;
    }
    Vec2 point(const Value& value, Vec2 otherwise = {}) {
        if (value.isNone()) return otherwise;
        // A single number stands for both: a scale of 2 means {2, 2}.
        if (value.isNumber()) return {number(value), number(value)};
        return {number(value[0]), number(value[1])};
    }
    /// Of full colour or opacity.
    static float part(float of255) { return std::clamp(of255 / 255, 0.0f, 1.0f); }
    /// Files give degrees clockwise, as nodes do.
    float turn(const Value& value) { return -radians(number(value)); }

    // A texture line holds for the frames after it, until the next one. A frame's line has x, y,
    // width, height and then a name that may contain blanks: "0 0 64 32 left arm" gives the part
    // {0, 0, 64, 32} and the name "left arm".
    void readAtlas(std::string_view text) {
        RefPtr<Texture> texture;
        while (!text.empty()) {
            std::string_view line = text.substr(0, text.find('\n'));
            // Counts the line before a carriage return is cut off below. The last line may have no
            // line break, hence the minimum.
            text.remove_prefix(std::min(line.size() + 1, text.size()));
            if (line.ends_with('\r')) line.remove_suffix(1);
            if (line.empty()) continue;
            if (line.starts_with("texture ")) {
                texture = Pictures::texture(line.substr(8));
                continue;
            }
            std::string_view name = line;
            // Braces make the calls run from left to right, which matters because each one takes
            // its number off the front of the line.
            Rect part{takeNumber(name), takeNumber(name), takeNumber(name), takeNumber(name)};
            skipBlanks(name);
            bool fits = part.x >= 0 && part.y >= 0 && part.width > 0 && part.height > 0;
            if (texture) fits &= part.maxX() <= texture->size().width && part.maxY() <= texture->size().height;
            if (name.empty() || !fits) return fail("the atlas has a wrong line: %s", line);
            atlas[std::string(name)] = make<SpriteFrame>(texture, part);
        }
    }
    static void skipBlanks(std::string_view& line) {
        line.remove_prefix(std::min(line.find_first_not_of(" \t"), line.size()));
    }
    /// -1 when the line doesn't begin with one.
    static float takeNumber(std::string_view& line) {
        skipBlanks(line);
        float number = -1;
        const char* end = readReal(line, number).ptr;
        line.remove_prefix(static_cast<size_t>(end - line.data()));
        return std::isfinite(number) ? number : -1;
    }

    void readBones(const Value& bones) {
        for (const Value& from : bones.items()) {
            Content::Bone bone;
            bone.name = from["name"].text();
            const std::string& parent = from["parent"].text();
            // Searches only the bones read so far, so a parent stands before its children and no
            // bone can hang on itself. SkeletonPose::placeBones() needs that order.
            for (size_t i = 0; i < content.bones.size() && !parent.empty(); ++i)
                if (content.bones[i].name == parent) bone.parent = static_cast<int>(i);
            if (!parent.empty() && bone.parent == Content::none)
                fail("bone \"%s\" hangs on \"%s\", which doesn't stand before it", bone.name, parent);
            bone.joint = {point(from["at"]) * content.scale, turn(from["turn"]), point(from["scale"], {1, 1})};
            content.bones.push_back(std::move(bone));
        }
        if (content.bones.empty()) fail("there are no bones");
    }

    int boneNamed(const std::string& name) {
        for (size_t i = 0; i < content.bones.size(); ++i)
            if (content.bones[i].name == name) return static_cast<int>(i);
        fail("there is no bone \"%s\"", name);
        // Still a usable index after a failure, since nothing gets this far unless readBones() has
        // found at least one bone.
        return 0;
    }
    int slotNamed(const std::string& name) {
        int slot = content.slot(name);
        if (slot == Content::none) fail("there is no slot \"%s\"", name);
        // There may be no slots at all, so after a failure even 0 needn't exist. Callers check for
        // a problem before they use the result.
        return std::max(slot, 0);
    }
    int lookNamed(int slot, const std::string& name) {
        // No name is a choice, to show nothing, and not an error.
        if (name.empty()) return Content::none;
        int look = content.look(slot, name);
        if (look == Content::none) fail("slot \"%s\" has no picture \"%s\"", content.slots[slot].name, name);
        return look;
    }

    void readSlots(const Value& slots) {
        for (const Value& from : slots.items()) {
            Content::Slot slot;
            slot.name = from["name"].text();
            slot.bone = boneNamed(from["bone"].text());
            if (const Value* color = from.find("color"))
                slot.tint = {part(number((*color)[0])), part(number((*color)[1])), part(number((*color)[2])), 1};
            // Comes after the colour, which sets the whole tint with an opacity of 1. A missing
            // value counts as 255, which becomes 1.
            slot.tint.a = part(number(from["opacity"], 255));
            slot.additive = from["additive"].toBool();
            content.slots.push_back(std::move(slot));
        }
    }

    /// The pictures of one skin, or those that all skins have.
    void readPictures(const Value& slots, std::vector<int>& pictures) {
        for (const auto& [slotName, looks] : slots.entries()) {
            int slot = slotNamed(slotName);
            if (!problem.empty()) return;
            for (const auto& [name, from] : looks.entries()) {
                // A look is a slot and a name, numbered once for all skins; a skin only says which
                // picture belongs to that number. A name that an earlier skin has used therefore
                // keeps its number.
                int look = content.look(slot, name);
                if (look == Content::none) {
                    look = static_cast<int>(content.looks.size());
                    content.looks.push_back({slot, name});
                }
                auto frame = atlas.find(from.has("picture") ? from["picture"].text() : name);
                if (frame == atlas.end()) return fail("the atlas has no picture for \"%s\"", name);

                Content::Placement placement{point(from["at"]), turn(from["turn"]), point(from["scale"], {1, 1}),
                                             point(from["anchor"], {0.5f, 0.5f})};
                // Looks may have been added since this list was last sized. The places in between
                // stay without a picture until one is read for them.
                pictures.resize(content.looks.size(), Content::none);
                pictures[look] = static_cast<int>(content.pictures.size());
                content.pictures.emplace_back(*frame->second, placement, content.scale);
            }
        }
    }

    void readSkins(const Value& common, const Value& skins) {
        std::vector<int> shared;
        readPictures(common, shared);
        for (const auto& [name, slots] : skins.entries()) {
            // Each skin starts as a copy of the shared pictures and may replace some: from {0, 1},
            // a skin with picture 5 for look 1 ends as {0, 5}.
            content.skins.push_back({name, shared});
            readPictures(slots, content.skins.back().pictures);
        }
        // A pose starts with skin 0, so there has to be one.
        if (content.skins.empty()) content.skins.push_back({"", shared});
        // Skins read early don't have places for the looks that later ones added, yet a pose uses
        // a look of any skin as an index here.
        for (auto& skin : content.skins) skin.pictures.resize(content.looks.size(), Content::none);
    }

    void readShownPictures(const Value& slots) {
        for (size_t i = 0; i < content.slots.size(); ++i) {
            auto& slot = content.slots[i];
            const Value* shows = slots[static_cast<int>(i)].find("shows");
            // Without an entry of its own choice, a slot shows the picture that has the slot's
            // name, and it is fine if there is none. A name that is given has to exist.
            slot.look =
                shows ? lookNamed(static_cast<int>(i), shows->text()) : content.look(static_cast<int>(i), slot.name);
        }
    }

    Content::Curve curve(const Value& name) {
        constexpr std::pair<std::string_view, Content::Curve> curves[] = {{"", Content::Curve::Linear},
                                                                          {"smooth", Content::Curve::Smooth},
                                                                          {"step", Content::Curve::Step},
                                                                          {"in", Content::Curve::In},
                                                                          {"out", Content::Curve::Out}};
        for (const auto& [word, curve] : curves)
            if (word == name.text()) return curve;
        fail("there is no curve \"%s\"", name.text());
        return Content::Curve::Linear;
    }

    void readTimeline(const Value& keys, Property property, int target, Content::Animation& animation) {
        if (keys.isNone()) return;
        // SkeletonPose::applyTimeline() reads the first key without asking, so an empty list can't
        // be let in.
        if (!keys.isList() || keys.empty()) return fail("there is a list of keys without any");
        Content::Timeline timeline{property, target, static_cast<int>(animation.keys.size()), keys.size()};
        // A key is its time, its values and then the name of its curve: a place key [0.5, 10, 20,
        // "smooth"] has two values and its curve at index 3.
        int values = property == Property::Color                                  ? 3
                     : property == Property::Place || property == Property::Scale ? 2
                                                                                  : 1;
        for (const Value& from : keys.items()) {
            Content::Key key{number(from[0])};
            if (property == Property::Shows) {
                key.value[0] = static_cast<float>(lookNamed(target, from[1].text()));
            } else {
                for (int i = 0; i < values; ++i) key.value[i] = number(from[i + 1]);
                key.curve = curve(from[values + 1]);
            }
            switch (property) {
                case Property::Place:
                    key.value[0] *= content.scale;
                    key.value[1] *= content.scale;
                    break;
                case Property::Turn:
                    key.value[0] = -radians(key.value[0]);
                    break;
                case Property::Color:
                case Property::Opacity:
                    for (float& value : key.value) value = part(value);
                    break;
                default:
                    break;
            }
            // All timelines of an animation share one list of keys, so what stands before a
            // timeline's first key belongs to another one, and its time doesn't count.
            bool first = static_cast<int>(animation.keys.size()) == timeline.firstKey;
            if (key.time < 0 || (!first && key.time <= animation.keys.back().time))
                return fail("keys are out of order");
            // Only now is the distance from the key before known. Times strictly rise within a
            // timeline, so it isn't 0: keys at 1 and 3 give 0.5 per second.
            if (!first) animation.keys.back().perSecond = 1 / (key.time - animation.keys.back().time);
            animation.length = std::max(animation.length, key.time);
            animation.keys.push_back(key);
        }
        animation.timelines.push_back(timeline);
    }

    void readAnimation(const Value& from, Content::Animation& animation) {
        for (const auto& [name, properties] : from["bones"].entries()) {
            int bone = boneNamed(name);
            readTimeline(properties["at"], Property::Place, bone, animation);
            readTimeline(properties["turn"], Property::Turn, bone, animation);
            readTimeline(properties["scale"], Property::Scale, bone, animation);
        }
        for (const auto& [name, properties] : from["slots"].entries()) {
            int slot = slotNamed(name);
            if (!problem.empty()) return;
            readTimeline(properties["shows"], Property::Shows, slot, animation);
            readTimeline(properties["color"], Property::Color, slot, animation);
            readTimeline(properties["opacity"], Property::Opacity, slot, animation);
        }
        for (const Value& event : from["events"].items()) {
            float time = number(event[0]);
            // Unlike keys, events may share a time; SkeletonPose::advanceTrack() tells them one
            // after another in this order.
            if (time < 0 || (!animation.events.empty() && time < animation.events.back().time))
                fail("events are out of order");
            animation.length = std::max(animation.length, time);
            animation.events.push_back({time, event[1].text(), event[2].toInt(), event[3].toFloat()});
        }
        // A length beyond the last key makes the animation rest there: keys up to 1 and a length
        // of 1.5 hold the last pose for half a second.
        float length = number(from["length"], animation.length);
        if (length < animation.length) fail("it is shorter than its keys and events");
        animation.length = length;
    }
};

}  // namespace

std::string readSkeleton(SkeletonData::Content& content, const Value& skeleton, std::string_view atlas) {
    Reader reader(content);
    reader.readAtlas(atlas);
    reader.readBones(skeleton["bones"]);
    if (reader.problem.empty()) reader.readSlots(skeleton["slots"]);
    if (reader.problem.empty()) reader.readSkins(skeleton["pictures"], skeleton["skins"]);
    if (reader.problem.empty()) reader.readShownPictures(skeleton["slots"]);
    for (const auto& [name, from] : skeleton["animations"].entries()) {
        if (!reader.problem.empty()) break;
        auto& animation = content.animations[name];
        animation.name = name;
        reader.readAnimation(from, animation);
        // Set directly, because fail() would keep the message that lacks the animation's name.
        if (!reader.problem.empty()) reader.problem = formatted("animation \"%s\": %s", name, reader.problem);
    }
    return reader.problem;
}
