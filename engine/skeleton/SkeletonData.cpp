#include "engine/base/Log.h"
#include "engine/data/Documents.h"
#include "engine/services/Files.h"
#include "engine/skeleton/SkeletonContent.h"
#include "engine/skeleton/SkeletonPose.h"

#include <algorithm>
#include <cmath>

namespace {

using Content = SkeletonData::Content;

// Never deleted, so no skeleton is released during the program's static destruction. The scale is
// part of the key: one name at two scales is loaded twice.
auto& loaded() {
    static auto& all = *new std::map<std::pair<std::string, float>, RefPtr<SkeletonData>>;
    return all;
}

/// The first of the two files that isn't there, or "".
std::string missingFile(std::string_view name) {
    for (const char* ending : {".json", ".atlas"})
        if (std::string file = std::string(name) + ending; !Files::exists(file)) return file;
    return "";
}

std::unique_ptr<Content> newContent(std::string_view name, float scale) {
    auto content = std::make_unique<Content>();
    content->name = name;
    content->scale = scale;
    return content;
}

/// About as large as a soldier, so that units can be aimed at.
std::unique_ptr<Content> standIn(std::string_view name, float scale) {
    auto content = newContent(name, scale);
    content->standIn = true;
    // Bone 0 and one skin exist even here, as slots point to bone 0 by default and content has at
    // least one skin. The skin is nameless, so skins() leaves it out.
    content->bones.emplace_back().name = "root";
    content->skins.push_back({});
    content->box = Rect(-50 * scale, 0, 100 * scale, 150 * scale);
    return content;
}

Content::Animation standInAnimation(std::string_view name) {
    Content::Animation animation;
    animation.name = name;
    animation.length = 1;
    // Blows land by events alone, and a unit keeps its listener while it walks on.
    bool strikes = name.starts_with("attk") || name.starts_with("sk") || name.starts_with("super");
    // A length of 1 puts the blow at 0.5 seconds. Names without these beginnings get no event.
    if (strikes) animation.events.emplace_back().time = animation.length / 2;
    animation.silentWhenLooping = true;
    return animation;
}

std::unique_ptr<Content> readFiles(std::string_view name, float scale) {
    std::string missing = missingFile(name);
    std::string problem = missing.empty() ? "" : formatted("there is no %s", missing);
    if (missing.empty()) {
        auto content = newContent(name, scale);
        std::string stem(name);
        problem =
            readSkeleton(*content, readJson(Files::read(stem + ".json"), stem + ".json"), Files::read(stem + ".atlas"));
        if (problem.empty()) {
            // Measured with a passing pose that has played nothing, once slots and pictures are
            // there.
            content->box = SkeletonPose(*content).box();
            return content;
        }
    }
    reportMissing("skeleton", formatted("%s (%s)", name, problem));
    auto content = standIn(name, scale);
    content->fileMissing = !missing.empty();
    return content;
}

}  // namespace

const Content::Animation* Content::animation(std::string_view animationName) {
    auto found = animations.find(animationName);
    if (found != animations.end()) return &found->second;
    if (!standIn || animationName.empty()) return nullptr;
    // Kept in the map, so asking again gives the same animation. Pointers handed out earlier stay
    // good, since a std::map doesn't move its elements.
    return &animations.emplace(animationName, standInAnimation(animationName)).first->second;
}

// The index is also the slot's place in the drawing order. Of several slots with one name the
// first is found.
int Content::slot(std::string_view slotName) const {
    auto found = std::ranges::find(slots, slotName, &Slot::name);
    return found == slots.end() ? none : static_cast<int>(found - slots.begin());
}

// The name alone isn't enough: two slots may use the same one for different looks.
int Content::look(int slot, std::string_view lookName) const {
    auto found = std::ranges::find_if(looks, [&](const Look& l) { return l.slot == slot && l.name == lookName; });
    return found == looks.end() ? none : static_cast<int>(found - looks.begin());
}

Content::Picture::Picture(const SpriteFrame& frame, const Placement& place, float scale)
    : texture(frame.texture()), placement(place) {
    // The anchor is measured in the full picture but the corners come from the kept part, so a
    // trimmed picture lies where the whole one would. Full size 100 by 80, kept part 60 by 70 at
    // (10, 5) and a centred anchor (50, 40) give x from -40 to 20 and y from -35 to 35, before
    // scale and turn.
    Rect box = frame.keptPart();
    Size full = frame.fullSize();
    Vec2 anchor{full.width * place.anchor.x, full.height * place.anchor.y};
    Transform toTexture = texture ? frame.toTexture() : Transform();
    // The skeleton's scale is folded into the turn, and the offset is multiplied by it separately
    // below. The placement's own scale applies first, along the picture's unturned axes.
    float cosine = std::cos(place.turn) * scale;
    float sine = std::sin(place.turn) * scale;

    for (int i = 0; i < 4; ++i) {
        // Bit 0 of i picks right, bit 1 picks upper, which gives the order that corners promises.
        Vec2 corner{i & 1 ? box.maxX() : box.x, i & 2 ? box.maxY() : box.y};
        Vec2 inTexture = toTexture.apply(corner);
        float x = (corner.x - anchor.x) * place.scale.x;
        float y = (corner.y - anchor.y) * place.scale.y;
        corners[i] = {place.at * scale + Vec2{cosine * x - sine * y, sine * x + cosine * y}, inTexture.x, inTexture.y};
    }
}

SkeletonData::SkeletonData(std::unique_ptr<Content> content) : content_(std::move(content)) {}
SkeletonData::~SkeletonData() = default;

SkeletonData* SkeletonData::load(std::string_view name, float scale) {
    // A reference to the map's entry, which is created empty on first use; assigning to data
    // therefore fills the cache. The returned pointer is owned by the cache, so whoever keeps it
    // needs a RefPtr of their own.
    RefPtr<SkeletonData>& data = loaded()[{std::string(name), scale}];
    // A download may have brought what was missing.
    if (data && data->content_->fileMissing && missingFile(name).empty()) data = nullptr;
    if (!data) data = make<SkeletonData>(readFiles(name, scale));
    return data;
}

bool SkeletonData::exists(std::string_view name) { return Files::exists(std::string(name) + ".json"); }

void SkeletonData::forget(std::string_view name) {
    // Drops the name at every scale.
    std::erase_if(loaded(), [&](const auto& entry) { return entry.first.first == name; });
}

bool SkeletonData::isStandIn() const { return content_->standIn; }
const std::string& SkeletonData::name() const { return content_->name; }

std::vector<std::string> SkeletonData::animations() const {
    std::vector<std::string> names;
    for (const auto& [name, animation] : content_->animations) names.push_back(name);
    return names;
}

std::vector<std::string> SkeletonData::skins() const {
    std::vector<std::string> names;
    for (const auto& skin : content_->skins)
        if (!skin.name.empty()) names.push_back(skin.name);
    return names;
}

float SkeletonData::length(std::string_view animation) const {
    const auto* found = content_->animation(animation);
    return found ? found->length : 0;
}
