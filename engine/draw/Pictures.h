#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include "engine/draw/Texture.h"

#include <string>
#include <string_view>
#include <vector>

/// One picture of a sheet: the part of a texture, and how it was trimmed.
class SpriteFrame : public Ref {
public:
    SpriteFrame(RefPtr<Texture> texture, Rect rect);
    SpriteFrame(std::string_view name, RefPtr<Texture> texture, Rect rect, bool turned, Vec2 offset, Size fullSize);
    ~SpriteFrame() override;

    const std::string& name() const { return name_; }
    Texture* texture() const { return texture_; }
    /// In the texture's pixels from its top left corner; width and height as the picture is shown.
    Rect rect() const { return rect_; }
    /// Stored a quarter turn clockwise.
    bool isTurned() const { return turned_; }
    /// From the middle of the untrimmed picture to the middle of what was kept, y up.
    Vec2 offset() const { return offset_; }
    /// Before trimming.
    Size fullSize() const { return fullSize_; }

    /// Where the kept part lies in the untrimmed picture, from its lower left corner, y up.
    Rect keptPart() const;
    /// From a point of the untrimmed picture, likewise, to the texture's 0 to 1: for nodes that write their own
    /// corners.
    Transform toTexture() const;
    /// The same for any part of a texture of this size, given like `rect`, from the part's own lower left corner.
    static Transform toTexture(Size texture, const Rect& rect, bool turned);

private:
    std::string name_;
    RefPtr<Texture> texture_;
    Rect rect_;
    bool turned_ = false;
    Vec2 offset_;
    Size fullSize_;
};

/// The pictures that are loaded: sheets with their frames, and textures by file name. Frames of all sheets share one
/// name space; of equal names the sheet loaded last wins.
namespace Pictures {

/// Loads a sheet's property list; again is harmless. False, and one line in the log, when it can't be read.
///
/// Its "frames" are a map by name: "x", "y", "width" and "height" say where a picture lies in the texture, in pixels
/// from the top left corner and as it is shown. If it was trimmed, "fullWidth" and "fullHeight" give its size before,
/// and "offsetX" and "offsetY" the way from the middle of the whole to the middle of the kept part, y up. "turned" is
/// true when it lies there a quarter turn clockwise. Its texture is the file that its own "texture" names, else
/// "textureFileName" in "metadata", else the one called like the sheet with ".png".
bool addSheet(std::string_view sheet);
/// Forgets a sheet's frames, its textures too if asked. What is on screen stays drawable, and names that other sheets
/// have as well now mean theirs.
void removeSheet(std::string_view sheet, bool withTexture = false);
bool hasSheet(std::string_view sheet);

/// None when no loaded sheet has it, which is not reported: callers load the sheet then, or look for a file.
SpriteFrame* frame(std::string_view name);
/// A picture wherever it is: the frame of a sheet first, then a file; none when there is neither.
RefPtr<SpriteFrame> picture(std::string_view name);
void addFrame(SpriteFrame* frame);

/// The texture of a file, loaded now if it isn't yet; none when missing.
Texture* texture(std::string_view file);
/// Only if it is loaded already.
Texture* loadedTexture(std::string_view file);
/// Keeps a texture under a name of its own.
void addTexture(std::string_view name, Texture* texture);
/// Loads a picture on a worker thread; callbacks come on the engine thread in the order asked, with none when it is
/// missing.
void loadLater(std::string_view file, Callback<void(Texture*)> loaded);
void cancelLoading();

void removeTexture(std::string_view file);
/// Only when nobody else holds it, which is decided when the frame ends: callers remove the nodes that show it and
/// ask in the same call. Loading or looking it up before then keeps it.
void removeTextureIfUnused(std::string_view file);
void removeEverything();

/// Size of a picture file, without loading it; 0 by 0 when missing.
Size fileSize(std::string_view file);
/// One line a texture with its size, and their sum.
std::string summary();

}  // namespace Pictures
