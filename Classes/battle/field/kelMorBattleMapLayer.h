#pragma once

#include "engine/scene/Layer.h"

#include <string>
#include <vector>

class Sprite;
struct MapLook;

/// The battlefield: a sky, layers that pass by at their own speeds, and the field on which the units stand.
/// The camera is the place of `fieldNode`.
class kelMorBattleMapLayer : public Layer {
public:
    /// The map of the battle record.
    static RefPtr<kelMorBattleMapLayer> create();
    kelMorBattleMapLayer();
    ~kelMorBattleMapLayer() override;
    /// Unloads its sheets.
    void releaseMap();

    /// For a battle record that has no sound width.
    static constexpr int usualWidth = 2560;
    int mapNo = 0;
    int mapWidth = 0;
    float zoom = 0.9f;
    RefPtr<Node> fieldNode;
    RefPtr<Node> frontLayer;
    RefPtr<Node> secondLayer;
    RefPtr<Node> thirdLayer;  // the farthest
    void setMapWidth(int width);

    // ---- Camera

    /// One step towards having this x of the field in the middle: a `slowness`th of the way. Not during a glide.
    void doMoveMap(Vec2 target, int slowness);
    /// Scrolls by a drag.
    void doMoveMapLayer(Vec2 delta);
    /// Glides until `fieldNode` stands there, or at the end of the map.
    void setMapFocus(Vec2 position, float seconds);
    /// Ends a glide.
    void stopMapLayer();
    /// For whoever has moved `fieldNode` himself: lets the other layers follow.
    void setMapLayer();
    /// Two fingers' distance has changed.
    void doZoomMap(float before, float now);

    // ---- Flashes and shakes

    /// A flash that leaves the sky black, until the colour is white again.
    void setBGMapWhite();
    void setBGMapColor(Color3 color);
    void setWaveBG(int strengthX, int strengthY, float seconds) { setAfterWave(strengthX, strengthY, seconds, 0); }
    void setAfterWave(int strengthX, int strengthY, float seconds, float delay);
    void setActBomb(Vec2 point);

private:
    bool initBattleMap();
    void drawSky(const MapLook& look);
    void drawBackLayer(const MapLook& look);
    void drawBattleMap(const MapLook& look);
    /// Pictures side by side, of which the one that has left the screen goes to the other end.
    struct Strip {
        std::vector<RefPtr<Sprite>> pictures;
        float width = 0;
        void follow(float scroll);
    };
    Strip drawStrip(Node* layer, const std::vector<std::string>& pictures, float y, float overlap);
    float clampScroll(float x) const;

    RefPtr<Node> skyCover_;
    Strip front_, ground_, near_, second_;
    float thirdWidth_ = 0;
    std::vector<RefPtr<Sprite>> tintSprites_;
};
