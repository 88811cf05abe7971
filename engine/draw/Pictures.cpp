/*
 * Holds the loaded pictures in one shared state: sheets in load order, the frame each name means
 * now, and textures by file name. Adding a sheet loads its textures, checks each rectangle, turns
 * to other copies when something is damaged, and only then publishes the names; removing it hands
 * names back to the sheets that remain. Looking up a frame or texture asks for it to be unpacked
 * ahead, which reading a sheet does not. Background loads decode on a worker, while the state is
 * changed on the engine thread.
 */
#include "engine/draw/Pictures.h"

#include "engine/base/Background.h"
#include "engine/base/Log.h"
#include "engine/data/Documents.h"
#include "engine/draw/GraphicsDevice.h"
#include "engine/draw/Unpacking.h"
#include "engine/scene/Director.h"
#include "engine/services/Files.h"

#include <algorithm>
#include <deque>
#include <map>
#include <set>
#include <unordered_map>

namespace Pictures {

namespace {

/// Screens look up hundreds of names when they open.
struct NameHash {
    using is_transparent = void;
    // Together with is_transparent and std::equal_to<> this lets find take a string_view without
    // building a string.
    size_t operator()(std::string_view name) const { return std::hash<std::string_view>()(name); }
};
using Frames = std::unordered_map<std::string, RefPtr<SpriteFrame>, NameHash, std::equal_to<>>;

struct Sheet {
    std::string name;
    std::set<std::string> textures;
    // Kept beside the common map, so that a name another sheet took over can be given back when
    // that one goes.
    Frames frames;
};

/// A picture that is being read in the background.
struct Load {
    std::string file;
    Callback<void(Texture*)> loaded;
    // Says that the wait is over, not that it went well: a failed load is done too and delivers
    // none.
    bool done = false;
};

struct State {
    std::vector<Sheet> sheets;  // in the order they were loaded
    Frames frames;              // what each name means now
    std::map<std::string, RefPtr<Texture>, std::less<>> textures;
    // Names whose removal is asked for but not yet decided; loadedTexture takes a name out again.
    std::set<std::string, std::less<>> removedIfUnused;
    // The queue owns the loads and the worker's answer holds only a weak pointer, so emptying the
    // queue cancels them.
    std::deque<std::shared_ptr<Load>> loads;
};

/// Never destroyed: pictures may outlive the statics of the program.
State& state() {
    static auto& state = *new State();
    return state;
}

auto findSheet(std::string_view name) { return std::ranges::find(state().sheets, name, &Sheet::name); }

/// Without unpacking it: most textures of a sheet are not shown soon, and many never.
Texture* keptTexture(std::string_view file) {
    if (Texture* texture = loadedTexture(file)) return texture;
    RefPtr<Texture> texture = Texture::fromFile(file);
    // The map's reference keeps the returned pointer valid after the local one is gone. A failure
    // isn't remembered, so the next call tries again.
    if (texture) state().textures.emplace(file, texture);
    return texture;
}

std::string textureName(std::string_view sheet, const Value& list, const Value& frame) {
    if (const std::string& own = frame["texture"].text(); !own.empty()) return own;
    if (const std::string& common = list["metadata"]["textureFileName"].text(); !common.empty()) return common;
    // "ui/menu.plist" gives "ui/menu.png"; a name without a dot is kept whole and gets the ending.
    return std::string(sheet.substr(0, sheet.rfind('.'))) + ".png";
}

std::set<std::string> textureNames(std::string_view sheet, const Value& list) {
    std::set<std::string> names;
    // Neighbouring entries mostly share a texture, so comparing with the last name saves a search.
    // Inserting into a set leaves its iterators valid.
    auto last = names.end();
    for (const auto& [name, frame] : list["frames"].entries())
        if (std::string file = textureName(sheet, list, frame); last == names.end() || *last != file)
            last = names.insert(std::move(file)).first;
    return names;
}

/// None when the entry makes no sense.
RefPtr<SpriteFrame> readFrame(const std::string& name, const Value& entry, Texture* texture) {
    Rect rect(entry["x"].toFloat(), entry["y"].toFloat(), entry["width"].toFloat(), entry["height"].toFloat());
    bool turned = entry["turned"].toBool();
    // The entry gives the size as shown; a turned picture of 40 by 20 takes up 20 by 40 in the
    // texture, and that is what must fit.
    Rect stored(rect.origin(), turned ? Size{rect.height, rect.width} : rect.size());
    Size size = texture->size();
    bool inside = rect.width > 0 && rect.height > 0 && stored.x >= 0 && stored.y >= 0 && stored.maxX() <= size.width &&
                  stored.maxY() <= size.height;
    // One that sticks out even partly is refused, not cut; addSheet notices by the count.
    if (!inside) return nullptr;
    Size full =
        entry.has("fullWidth") ? Size{entry["fullWidth"].toFloat(), entry["fullHeight"].toFloat()} : rect.size();
    return make<SpriteFrame>(name, texture, rect, turned, Vec2{entry["offsetX"].toFloat(), entry["offsetY"].toFloat()},
                             full);
}

/// With the pictures that lie inside of their textures; with none when a texture can't be read.
Sheet readSheet(std::string_view name, const Value& list) {
    Sheet sheet{std::string(name), textureNames(name, list), {}};
    // Loads every texture before a frame is made and stops at the first failure. The empty result
    // sends addSheet to another copy.
    if (!std::ranges::all_of(sheet.textures, keptTexture)) return sheet;
    Texture* texture = nullptr;  // mostly that of the picture before
    for (const auto& [frameName, entry] : list["frames"].entries()) {
        if (std::string file = textureName(name, list, entry); !texture || texture->file() != file)
            texture = keptTexture(file);
        if (RefPtr<SpriteFrame> frame = readFrame(frameName, entry, texture)) sheet.frames[frameName] = frame;
    }
    return sheet;
}

/// Lets a damaged sheet leave its place to another copy. False when there is none.
bool fallBack(std::string_view sheet, Value& list) {
    bool hasOther = Files::fallBack(sheet);
    // The caller's list is replaced too, so the texture names below come from the new copy.
    if (hasOther) list = readPropertyList(Files::read(sheet), sheet);
    // A list fits only the textures that came with it. They may also have come without one.
    for (const std::string& file : textureNames(sheet, list)) {
        if (!Files::fallBack(file)) continue;
        // The damaged texture may be loaded already; without this the next readSheet would get it
        // again.
        removeTexture(file);
        hasOther = true;
    }
    return hasOther;
}

/// Hands over what is ready, in the order it was asked for.
void deliverLoads() {
    // Stops at the first unfinished load. If the second of two is ready first it waits, and both
    // are handed over when the first is done.
    while (!state().loads.empty() && state().loads.front()->done) {
        std::shared_ptr<Load> load = state().loads.front();
        // Leaves the queue before its callback runs, which may itself ask for a load or cancel the
        // rest.
        state().loads.pop_front();
        load->loaded(loadedTexture(load->file));
    }
}

}  // namespace

// ---- Sheets

bool addSheet(std::string_view name) {
    if (hasSheet(name)) return true;
    Value list = readPropertyList(Files::read(name), name);
    Sheet sheet = readSheet(name, list);
    // Whole means that each entry of the list became a frame; an empty list never counts as whole.
    // The loop goes on until that holds or no other copy is left.
    auto isWhole = [&] { return !sheet.frames.empty() && std::ssize(sheet.frames) == list["frames"].size(); };
    while (!isWhole() && fallBack(name, list)) sheet = readSheet(name, list);
    if (list["frames"].empty())
        reportMissing("sheet", name);
    else if (!isWhole())
        logLine("%s: %d pictures lie in no texture", name, list["frames"].size() - std::ssize(sheet.frames));
    // A sheet with some usable frames is kept after the line in the log; only one with none is
    // refused.
    if (sheet.frames.empty()) return false;

    // Overwrites equal names, which makes the latest sheet win. Must come before the next line
    // moves the frames away.
    for (const auto& [frameName, frame] : sheet.frames) state().frames[frameName] = frame;
    state().sheets.push_back(std::move(sheet));
    return true;
}

void removeSheet(std::string_view name, bool withTexture) {
    auto found = findSheet(name);
    if (found == state().sheets.end()) return;
    Sheet removed = std::move(*found);
    state().sheets.erase(found);
    for (const auto& [frameName, frame] : removed.frames) {
        auto present = state().frames.find(frameName);
        // The name may mean another sheet's frame by now, or one from addFrame; such an entry is
        // left as it is.
        if (present == state().frames.end() || present->second != frame) continue;
        state().frames.erase(present);
        // Runs to the end on purpose: with the name in sheets A and B, loaded in that order, B is
        // written last and wins, as it would have on loading.
        for (const Sheet& sheet : state().sheets) {
            auto other = sheet.frames.find(frameName);
            if (other != sheet.frames.end()) state().frames[frameName] = other->second;
        }
    }
    if (withTexture) std::ranges::for_each(removed.textures, removeTexture);
}

bool hasSheet(std::string_view sheet) { return findSheet(sheet) != state().sheets.end(); }

SpriteFrame* frame(std::string_view name) {
    auto found = state().frames.find(name);
    if (found == state().frames.end()) return nullptr;
    GraphicsDevice::unpackAhead(*found->second->texture());
    return found->second;
}

RefPtr<SpriteFrame> picture(std::string_view name) {
    if (SpriteFrame* known = frame(name)) return known;
    Texture* whole = texture(name);
    // A new frame for the whole file at each call; it has no name and isn't kept in the state.
    return whole ? make<SpriteFrame>(whole, Rect({}, whole->size())) : nullptr;
}

// Belongs to no sheet, so the name it may hide doesn't come back by removing a sheet.
void addFrame(SpriteFrame* frame) { state().frames[frame->name()] = frame; }

// ---- Textures

Texture* texture(std::string_view file) {
    Texture* texture = keptTexture(file);
    if (texture) GraphicsDevice::unpackAhead(*texture);
    return texture;
}

Texture* loadedTexture(std::string_view file) {
    auto wanted = state().removedIfUnused.find(file);
    // A lookup alone withdraws a pending removal. keptTexture, texture and loadLater come through
    // here, so whoever gets a texture again also keeps it.
    if (wanted != state().removedIfUnused.end()) state().removedIfUnused.erase(wanted);
    auto found = state().textures.find(file);
    return found == state().textures.end() ? nullptr : found->second.get();
}

void addTexture(std::string_view name, Texture* texture) { state().textures[std::string(name)] = texture; }

void loadLater(std::string_view file, Callback<void(Texture*)> loaded) {
    auto load = std::make_shared<Load>(std::string(file), std::move(loaded));
    state().loads.push_back(load);
    // Even a texture that is there goes through the queue, so that its callback can't overtake
    // earlier ones or run inside this call.
    if (loadedTexture(file)) {
        load->done = true;
        return Director::runLater(deliverLoads);
    }
    // The worker gets a path and a place for the pixels; the callback stays on this thread.
    auto image = std::make_shared<Image>();
    std::weak_ptr<Load> asked = load;
    Background::run([path = Files::resolve(file), image] { *image = Image::decode(Files::read(path)); },
                    [asked, image] {
                        std::shared_ptr<Load> present = asked.lock();
                        if (!present) return;
                        present->done = true;
                        // The file may have been loaded directly while the worker was busy; that
                        // texture stays and the decoded pixels are dropped.
                        if (!loadedTexture(present->file))
                            if (RefPtr<Texture> texture = Texture::fromFile(present->file, std::move(*image)))
                                addTexture(present->file, texture);
                        deliverLoads();
                    });
}

// Reads under way still finish, but their answer finds its load gone and does nothing; the
// callbacks are never called.
void cancelLoading() { state().loads.clear(); }

void removeTexture(std::string_view file) {
    auto found = state().textures.find(file);
    if (found != state().textures.end()) state().textures.erase(found);
}

void removeTextureIfUnused(std::string_view file) {
    if (!state().textures.contains(file)) return;
    state().removedIfUnused.emplace(file);
    auto decide = [name = std::string(file)] {
        // Nothing to erase means that the texture was looked up since, or that an earlier request
        // has decided already.
        if (state().removedIfUnused.erase(name) == 0) return;
        auto found = state().textures.find(name);
        if (found == state().textures.end()) return;
        if (found->second->isShared())
            logLine("%s is still shown and stays loaded", name);
        else
            state().textures.erase(found);
    };
    // Between two frames, the first releases what was removed.
    Director::runLater(unowned([decide] { Director::runLater(unowned(decide)); }));
}

// Gives up only the references held here; nodes that hold a frame or texture keep theirs.
void removeEverything() {
    state().sheets.clear();
    state().frames.clear();
    state().textures.clear();
    state().removedIfUnused.clear();
    cancelLoading();
}

Size fileSize(std::string_view file) {
    // Searches the map directly instead of through loadedTexture, so that asking for a size
    // doesn't withdraw a pending removal.
    auto found = state().textures.find(file);
    if (found != state().textures.end()) return found->second->size();
    Size size = measurePicture(Files::HeldFile(file));
    if (size == Size()) reportMissing("picture", file);
    return size;
}

std::string summary() {
    std::string lines;
    int64_t total = 0;
    for (const auto& [name, texture] : state().textures) {
        // Counts four bytes a pixel: 1024 by 512 makes 2048 KB. The 64-bit first factor keeps the
        // product from overflowing an int.
        int64_t bytes = int64_t{4} * texture->pixelWidth() * texture->pixelHeight();
        total += bytes;
        lines += formatted("%s: %d x %d, %d KB\n", name, texture->pixelWidth(), texture->pixelHeight(), bytes / 1024);
    }
    // Divides the sum of the bytes, so it can be a little more than the rounded lines add up to.
    return lines + formatted("%d textures, %d KB", static_cast<int>(state().textures.size()), total / 1024);
}

}  // namespace Pictures
