/*
 * Moves a set of particles from birth to death and draws them as quads. In each step the living
 * are moved, the expired dropped, elapsed time turned into births through a fractional debt, and
 * survivors and newborns passed to a hook; drawing then reads what is left. A birth draws random
 * values around the settings and turns start and end values into changes per second. Settings
 * altered later therefore reach only new particles, except gravity, the circling switch, the blend
 * and following the node, which are read as they stand.
 */
#include "engine/draw/Particles.h"

#include "engine/base/Log.h"
#include "engine/data/Documents.h"
#include "engine/services/Files.h"

#include <algorithm>
#include <cmath>

namespace {

// Bounds the living particles whatever `total` asks for; emit clamps to it, and a negative total
// counts as 0.
constexpr int mostParticles = 10000;

// Built at the first call and shared by the systems that have no picture. The reference is never
// given up, so the returned pointer stays valid.
SpriteFrame* softDot() {
    static auto& dot = *new RefPtr<SpriteFrame>;
    if (dot) return dot;
    constexpr int side = 32;
    Image image = Image::filled(side, side, {255, 255, 255, 0});
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            // Takes the pixel's centre and maps the square to -1 to 1: pixel 16 of 32 gives 16.5 /
            // 16 - 1 = 0.03125.
            Vec2 fromMiddle = Vec2{x + 0.5f, y + 0.5f} / (side / 2.0f) - Vec2{1, 1};
            float part = std::max(1 - fromMiddle.length(), 0.0f);
            // Only alpha is written, the colour stays white so that a particle's own colour shows
            // unchanged. The curve is flat at the middle and at the rim, which hides the edge:
            // half way out, part 0.5 gives 0.25 * 2 = 0.5, stored as 127.
            image.pixels[(y * side + x) * 4 + 3] = static_cast<uint8_t>(255 * part * part * (3 - 2 * part));
        }
    auto texture = Texture::fromImage(std::move(image), "particle");
    dot = make<SpriteFrame>(texture, Rect({}, texture->size()));
    return dot;
}

/// A number, or a list of a number and its variance.
Particles::Varied readVaried(const Value& value, Particles::Varied otherwise) {
    if (value.isNone()) return otherwise;
    // A plain number gets no variance, even where the default has one.
    if (!value.isList()) return {value.toFloat(), 0};
    return {value[0].toFloat(), value[1].toFloat()};
}

/// Red, green, blue and alpha, then their four variances.
Particles::VariedColor readColor(const Value& value, const Particles::VariedColor& otherwise) {
    if (value.isNone()) return otherwise;
    Particles::VariedColor color;
    for (int i = 0; i < 4; ++i) {
        color.value[i] = value[i].toFloat();
        color.variance[i] = value[i + 4].toFloat();
    }
    return color;
}

Vec2 readPoint(const Value& value) { return {value[0].toFloat(), value[1].toFloat()}; }

}  // namespace

Particles::Particles() : frame_(softDot()) {
    // Sparks differ from each other, but the game's own random numbers must not depend on what is on the screen.
    static uint32_t systems = 0;
    // The multiplier is odd, so the wrapping product differs for each count until the counter
    // itself wraps. The second system, for example, starts from 1013904242.
    random_ = ++systems * 2654435769u;
}
Particles::~Particles() = default;

RefPtr<Particles> Particles::fromFile(std::string_view file) {
    return makeWith<Particles>(&Particles::initFromFile, file);
}
RefPtr<Particles> Particles::withTotal(int count) { return makeWith<Particles>(&Particles::initWithTotal, count); }

bool Particles::initWithTotal(int count) {
    total = count;
    life = {1, 0.3f};
    angle = {90, 12};
    speed = {90, 30};
    startSize = {50, 10};
    endSize = {10, 5};
    startColor = {{0.9f, 0.4f, 0.12f, 1}, {0.1f, 0.1f, 0, 0}};
    endColor = {{0.5f, 0.05f, 0, 0}, {0, 0, 0, 0}};
    sourceVariance = {20, 5};
    setAnimated(true);
    return true;
}

bool Particles::initFromFile(std::string_view file) {
    if (!Files::exists(file)) {
        reportMissing("particles", file);
        return false;
    }
    return initFromSettings(readPropertyList(Files::read(file), file));
}

bool Particles::initFromSettings(const Value& settings) {
    // Must come before the other settings, because it fills the same fields with the fire's
    // values. Those don't survive as defaults: without a "life" the variance is 0 here, not 0.3.
    if (settings.empty() || !initWithTotal(settings["total"].toInt())) return false;
    // Asks for the key first, so that a missing duration means for ever while a written 0 ends at
    // once without a birth.
    duration = settings.has("duration") ? settings["duration"].toFloat() : -1;
    emissionRate = settings["emissionRate"].toFloat();
    life = readVaried(settings["life"], {1, 0});
    angle = readVaried(settings["angle"], {90, 0});
    speed = readVaried(settings["speed"], {});
    radialPull = readVaried(settings["radialPull"], {});
    tangentialPull = readVaried(settings["tangentialPull"], {});
    startSize = readVaried(settings["startSize"], {32, 0});
    // Falls back to the start value, which must have been read by now. With a variance the two are
    // still drawn separately, so a particle may change its size all the same.
    endSize = readVaried(settings["endSize"], startSize);
    startSpin = readVaried(settings["startSpin"], {});
    endSpin = readVaried(settings["endSpin"], startSpin);
    startColor = readColor(settings["startColor"], {});
    endColor = readColor(settings["endColor"], startColor);
    gravity = readPoint(settings["gravity"]);
    sourceVariance = readPoint(settings["sourceVariance"]);
    circles = settings["circles"].toBool();
    startRadius = readVaried(settings["startRadius"], {});
    endRadius = readVaried(settings["endRadius"], startRadius);
    turning = readVaried(settings["turning"], {});
    followsNode = settings["followsNode"].toBool();
    removesItself = settings["removesItself"].toBool();
    blend = settings["additive"].toBool() ? Blend::additive() : Blend::normal();
    if (const std::string& picture = settings["picture"].text(); !picture.empty()) setFrame(Pictures::picture(picture));
    return true;
}

void Particles::setTexture(Texture* texture) {
    if (texture)
        frame_ = make<SpriteFrame>(texture, Rect({}, texture->size()));
    else
        frame_ = softDot();
}

void Particles::setFrame(SpriteFrame* frame) { frame_ = frame ? frame : softDot(); }

void Particles::stopEmitting() { emitting_ = false; }

// ---- Life

float Particles::varied(const Varied& from) {
    // Each call advances the state, so the order of calls in born decides which value gets which
    // number. Unsigned overflow is the wanted modulo.
    random_ = random_ * 1664525u + 1013904223u;
    // Drops the low bits, the least random ones of such a generator, and keeps 24, which a float
    // holds exactly. The result runs from -1 to just below 1: a state of 2^31 gives 2^23 / 2^23 -
    // 1 = 0, the plain value.
    float part = static_cast<float>(random_ >> 8) / static_cast<float>(1 << 23) - 1;
    return from.value + from.variance * part;
}

void Particles::animate(float seconds) {
    // The old ones move before any are born, so a newborn is first drawn at its starting place
    // with its full life left.
    for (Particle& particle : particles_) move(particle, seconds);
    // Comes before emit, which counts the living: the places of the dead are free in the same
    // frame.
    std::erase_if(particles_, [](const Particle& particle) { return particle.left <= 0; });

    if (emitting_) {
        float end = duration < 0 ? INFINITY : duration;
        // The last frame emits only for the time that is left. With a duration of 1, 0.95 elapsed
        // and a step of 0.1, it emits for 0.05 seconds and then stops.
        emit(std::min(seconds, end - elapsed_));
        elapsed_ = std::min(elapsed_ + seconds, end);
        emitting_ = elapsed_ < end;
    }
    // Runs after emit so that newborns pass through it too. What it changes stays in the particle,
    // and the next move goes on from there.
    for (Particle& particle : particles_) beforeDrawing(particle);
    // Waits until the last particle has died. Stays the last statement, since leaving the parent
    // may release this node.
    if (removesItself && !emitting_ && particles_.empty()) removeFromParent();
}

void Particles::emit(float seconds) {
    // With no rate given, births balance deaths: a total of 100 with a life of 2 seconds makes 50
    // a second. The lower bound keeps the division finite.
    float rate = emissionRate > 0 ? emissionRate : static_cast<float>(total) / std::max(life.value, 0.01f);
    int most = std::clamp(total, 0, mostParticles);
    // Fractions are carried over: 30 a second at 60 frames a second owes 0.5 a frame, one birth in
    // every second frame. The cap keeps a long frame from owing more than the system can hold.
    owed_ = std::min(owed_ + rate * seconds, static_cast<float>(most));
    for (; owed_ >= 1 && alive() < most; --owed_) particles_.push_back(born());
    // While the system is full the debt would pile up and later come out as a burst; at most one
    // birth is kept waiting.
    if (alive() >= most) owed_ = std::min(owed_, 1.0f);
}

Particles::Particle Particles::born() {
    Particle particle;
    // Never 0, because the changes per second below divide by it.
    particle.left = std::max(varied(life), 0.01f);
    float perSecond = 1 / particle.left;
    particle.born = position();
    particle.place = {varied({0, sourceVariance.x}), varied({0, sourceVariance.y})};

    float way = radians(varied(angle));
    if (circles) {
        particle.angle = way;
        particle.turning = radians(varied(turning));
        particle.radius = varied(startRadius);
        particle.radiusChange = (varied(endRadius) - particle.radius) * perSecond;
        // Replaces the scattered starting place: on a circle only angle and radius count.
        particle.place = Vec2{std::cos(way), std::sin(way)} * particle.radius;
    } else {
        particle.speed = Vec2{std::cos(way), std::sin(way)} * varied(speed);
        particle.radialPull = varied(radialPull);
        particle.tangentialPull = varied(tangentialPull);
    }
    particle.size = std::max(varied(startSize), 0.0f);
    // Reaches the end size just as the life runs out: from 50 to 10 in 2 seconds is -20 a second.
    // Clamping the end first makes a negative one count as 0.
    particle.sizeChange = (std::max(varied(endSize), 0.0f) - particle.size) * perSecond;
    particle.spin = radians(varied(startSpin));
    particle.spinChange = (radians(varied(endSpin)) - particle.spin) * perSecond;
    for (int i = 0; i < 4; ++i) {
        auto channel = [&](const VariedColor& color) {
            return std::clamp(varied({color.value[i], color.variance[i]}), 0.0f, 1.0f);
        };
        particle.color[i] = channel(startColor);
        particle.colorChange[i] = (channel(endColor) - particle.color[i]) * perSecond;
    }
    return particle;
}

void Particles::move(Particle& particle, float seconds) const {
    particle.left -= seconds;
    if (circles) {
        particle.angle += particle.turning * seconds;
        particle.radius += particle.radiusChange * seconds;
        particle.place = Vec2{std::cos(particle.angle), std::sin(particle.angle)} * particle.radius;
    } else {
        Vec2 outwards = particle.place.normalized();
        // A quarter turn counter-clockwise, so a positive tangential pull drives particles that
        // way around the source.
        Vec2 sideways{-outwards.y, outwards.x};
        particle.speed += (gravity + outwards * particle.radialPull + sideways * particle.tangentialPull) * seconds;
        // Uses the speed just updated: from rest, a pull of 100 for 0.1 seconds gives speed 10 and
        // a step of 1.
        particle.place += particle.speed * seconds;
    }
    particle.size = std::max(particle.size + particle.sizeChange * seconds, 0.0f);
    particle.spin += particle.spinChange * seconds;
    for (int i = 0; i < 4; ++i) particle.color[i] += particle.colorChange[i] * seconds;
}

// ---- Drawing

void Particles::draw(Renderer& renderer, const Transform& world) {
    if (particles_.empty() || displayedOpacity() == 0) return;

    Size picture = frame_->fullSize();
    Rect box = frame_->keptPart();
    std::pair<Vec2, Vec2> corners[4];  // from the picture's middle, and in the texture
    for (int i = 0; i < 4; ++i) {
        // Bit 0 of i picks the right side and bit 1 the top: lower left, lower right, upper left,
        // upper right.
        Vec2 corner{i & 1 ? box.maxX() : box.x, i & 2 ? box.maxY() : box.y};
        // Measured from the middle of the untrimmed picture, so a trimmed one still spins around
        // its original centre.
        corners[i] = {corner - picture.middle(), frame_->toTexture().apply(corner)};
    }
    // `size` is the picture's longer side, whatever its pixels.
    float unit = 1 / std::max({picture.width, picture.height, 1.0f});
    // The world transform is the parent's times the local one; taking the local one off leaves the
    // parent's, in which `born` was recorded.
    Transform parent = world * localTransform().inverse();
    float tint[] = {displayedColor().r / 255.0f, displayedColor().g / 255.0f, displayedColor().b / 255.0f};

    // Room for one quad a particle; the loop below must write exactly four vertices for each.
    Vertex* vertex = renderer.quads({frame_->texture(), blend, nullptr}, alive());
    float slot = renderer.textureSlot();
    for (const Particle& particle : particles_) {
        float alpha = std::clamp(particle.color[3], 0.0f, 1.0f) * displayedOpacity();
        auto channel = [&](int i) {
            // Colours are multiplied by alpha here: a full channel with tint 0.5 and alpha 128
            // becomes 64. Clamping is needed because move lets colours run past 0 and 1.
            return static_cast<uint8_t>(std::clamp(particle.color[i], 0.0f, 1.0f) * tint[i] * alpha + 0.5f);
        };
        Color4 color(channel(0), channel(1), channel(2), static_cast<uint8_t>(alpha + 0.5f));

        // Undoes the node's own movement since the birth: born at x 100 with the node now at 130,
        // a particle is shifted back by 30.
        Vec2 left = followsNode ? Vec2() : particle.born - position();
        // A difference of two places, not a place, so the parent's translation is left out.
        Vec2 away{parent.a * left.x + parent.c * left.y, parent.b * left.x + parent.d * left.y};
        Vec2 middle = world.apply(particle.place) + away;
        float scale = particle.size * unit;
        float cosine = std::cos(particle.spin) * scale;
        float sine = std::sin(particle.spin) * scale;
        Transform turned = world * Transform{cosine, sine, -sine, cosine, 0, 0};
        for (auto [corner, inTexture] : corners) {
            *vertex++ = {middle.x + turned.a * corner.x + turned.c * corner.y,
                         middle.y + turned.b * corner.x + turned.d * corner.y,
                         inTexture.x,
                         inTexture.y,
                         color,
                         slot};
        }
    }
}
