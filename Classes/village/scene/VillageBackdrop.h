#pragma once

#include "engine/scene/Layer.h"

class Landscape;

/// The sky, the hills and the far land behind the village map. They follow it, the slower the farther they are.
class VillageBackdrop : public Layer {
public:
    explicit VillageBackdrop(const Landscape& land);

    void follow(Vec2 mapPosition, float zoom);
    /// While the village burns.
    void darken();
    void brighten();
    /// Takes it off the screen, with its large pictures.
    void unload();

private:
    void drawClouds(const Landscape& land);

    std::string skyPicture_;
    std::string landPicture_;
    WeakPtr<Node> sky_;
    WeakPtr<Node> horizon_;  // with the clouds and the hills
    WeakPtr<Node> hills_;
    WeakPtr<Node> farLand_;
};
