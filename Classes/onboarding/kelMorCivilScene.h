#pragma once

#include "engine/scene/Layer.h"

/// The choice of a civilisation, at the end of the first age.
class kelMorCivilScene : public Layer {
public:
    static RefPtr<Scene> createScene();
};
