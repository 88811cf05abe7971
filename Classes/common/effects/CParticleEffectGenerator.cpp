/*
 * Assembles fires and explosions from particle files. Each public function makes an empty node and
 * burns one or more systems on it; some are subclasses that recompute alpha, size or scale from
 * the elapsed time before drawing. A system whose file can't be loaded is skipped, so the caller
 * still gets a node.
 */
#include "Classes/common/effects/CParticleEffectGenerator.h"

#include "engine/draw/Particles.h"

namespace {

// ---- Fires that change as a whole while they burn

class CParticleChaoticFlare : public Particles {
public:
    bool init() {
        if (!initFromFile("chaoticFlare.plist")) return false;
        setScale(1, 2);
        startSize.variance = 0.5f;
        endSize.variance = 1.2f;
        return true;
    }
};

/// Lights up for half a second and is gone.
class CParticleImplodingFlare : public Particles {
public:
    bool init() {
        setScale(1, 0.5f);
        return initFromFile("implodingFlare.plist");
    }

private:
    void beforeDrawing(Particle& particle) override {
        // Rises in a straight line: 0.5 after a quarter of a second, nearly 1 just before half a
        // second. From then on the value is 0 or less.
        particle.color[3] = elapsed() < 0.5f ? 2 * elapsed() : 1 - 2 * elapsed();
    }
};

class CParticleStarGlow : public Particles {
public:
    bool init() { return initFromFile("starGlow.plist"); }

private:
    void beforeDrawing(Particle& particle) override {
        // Overwrites the size of each particle, so all are equally large, growing from 0.8 to 1.4
        // times the start size. After 0.6 seconds the size is no longer touched here.
        if (elapsed() <= 0.6f) particle.size = (elapsed() + 0.8f) * startSize.value;
    }
};

/// Spreads along the ground, shoots out to both sides and thins away.
class CParticleFlatGlow : public Particles {
public:
    bool init() { return initFromFile("flatGlow.plist"); }

private:
    void beforeDrawing(Particle&) override {
        // Scales the whole system, not the single particle. The width grows to 5.2 at 0.8 seconds,
        // then jumps to about 106 and races on; the height falls from 0.16 after 0.6 seconds to 0
        // at one second.
        setScale(elapsed() <= 0.8f ? 6.5f * elapsed() : 200 * elapsed() - 54,
                 elapsed() <= 0.6f ? 0.2f : 0.4f - 0.4f * elapsed());
    }
};

// ---- Putting them together

/// Fires whose file is missing are left out.
void burn(Node* node, Particles* fire) {
    if (!fire) return;
    fire->removesItself = true;
    node->addChild(fire, 1);
}

template <class Fire>
RefPtr<Fire> lit() {
    return makeWith<Fire>(&Fire::init);
}

}  // namespace

RefPtr<Node> CParticleEffectGenerator::getFlareEffectEmitter() {
    auto node = Node::create();
    burn(node, Particles::fromFile("burningFlare.plist"));
    return node;
}

RefPtr<Node> CParticleEffectGenerator::getBigBangEffectEmitter() {
    auto node = Node::create();
    burn(node, Particles::fromFile("circleGlow.plist"));
    auto stars = lit<CParticleStarGlow>();
    // `burn` accepts none, but this access needs the check. With 300 the stars grow from 240 to
    // 420.
    if (stars) stars->startSize.value = 300;
    burn(node, stars);
    burn(node, lit<CParticleFlatGlow>());
    burn(node, Particles::fromFile("implodingGlow.plist"));
    return node;
}

RefPtr<Node> CParticleEffectGenerator::getChaoticFlareEffectEmitter() {
    auto node = Node::create();
    burn(node, lit<CParticleChaoticFlare>());
    return node;
}

RefPtr<Node> CParticleEffectGenerator::getBurstFlareEffectEmitter() {
    auto node = Node::create();
    burn(node, lit<CParticleImplodingFlare>());
    burn(node, Particles::fromFile("burstFlare.plist"));
    return node;
}
