#pragma once

#include "engine/scene/Node.h"

/// Fires and explosions, each a node to be placed where it happens. What burns on it goes by itself; the node stays
/// until it is removed.
namespace CParticleEffectGenerator {

RefPtr<Node> getFlareEffectEmitter();
/// Where a bomb hits.
RefPtr<Node> getBigBangEffectEmitter();
RefPtr<Node> getChaoticFlareEffectEmitter();
RefPtr<Node> getBurstFlareEffectEmitter();

}  // namespace CParticleEffectGenerator
