/*
 * Checks the pixels and the number of draw calls that come out of batching, blending, ordering,
 * clips, stencils, groups, own commands and shader programs. A test records squares into a
 * `Renderer`; `Drawn` then shows what they look like, and `drawCalls` tells how many calls they
 * need. Clips, stencils and groups are opened and closed in pairs around what they affect.
 * Programs are tried on sprites, whose pixels are compared with values worked out from the shader.
 * The last test replaces the graphics context twice and expects textures and programs to survive
 * it.
 */
#include "engine/draw/Renderer.h"

#include "engine/draw/ShaderProgram.h"
#include "engine/draw/Window.h"
#include "engine/scene/Application.h"
#include "engine/scene/Director.h"
#include "engine/scene/Events.h"
#include "tests/engine/draw/Drawn.h"
#include "tests/support/CaughtLog.h"
#include "tests/support/LostContext.h"
#include "tests/support/TestFolder.h"

#include <SDL.h>

namespace {

// Writes the four corners in the order lower left, lower right, upper left, upper right. The
// texture coordinates point at the middle, which is enough for one-coloured textures, and the
// colour is multiplied with its alpha before it goes into the vertices.
void square(Renderer& renderer, Rect rect, Color4 color, const Paint& paint = {}) {
    Vertex* corner = renderer.quads(paint, 1);
    // Takes no paint, so it refers to the one just given to `quads` and has to be asked
    // afterwards.
    float slot = renderer.textureSlot();
    for (float y : {rect.y, rect.maxY()})
        for (float x : {rect.x, rect.maxX()}) *corner++ = {x, y, 0.5f, 0.5f, multipliedWithAlpha(color), slot};
}

// Finishes a renderer of its own without giving it to the device, since just the number of calls
// matters.
int drawCalls(const std::function<void(Renderer&)>& draw) {
    Renderer renderer;
    draw(renderer);
    return renderer.finish().drawCalls;
}

TEST(Renderer, DrawsUpToEightMixedTexturesAtOnce) {
    std::vector<RefPtr<Texture>> textures;
    for (int i = 0; i < 9; ++i) textures.push_back(plain(Color4(static_cast<uint8_t>(i * 20), 0, 0)));
    auto mixed = [&](int count) {
        // `count` is copied, because the parameter is gone by the time the returned function runs.
        // The textures outlive it and are referred to.
        return [&textures, count](Renderer& renderer) {
            for (int i = 0; i < 40; ++i)
                square(renderer, Rect(static_cast<float>(i), 0, 1, 1), white, {textures[i % count]});
            // Has no texture, and still has to fit into the same call as eight textures.
            square(renderer, {40, 0, 1, 1}, green);
        };
    };
    EXPECT_EQ(drawCalls(mixed(8)), 1);
    EXPECT_GT(drawCalls(mixed(9)), 1);

    for (int count : {1, 2, 3, 5, 8, 9}) {
        Drawn picture(41, 1, mixed(count));
        // The red value names the texture: with three textures, square 7 uses number 7 % 3 = 1 and
        // shows 20. A wrong slot would show the red of another texture.
        for (int i = 0; i < 40; ++i) ASSERT_EQ(picture.at(i, 0), Color4(static_cast<uint8_t>(i % count * 20), 0, 0));
        EXPECT_EQ(picture.at(40, 0), green);
    }
}

TEST(Renderer, OtherBlendingOrProgramsNeedTheirOwnCall) {
    auto program = ShaderProgram::fromFragment("void main() {}");
    const Blend darkening{BlendFactor::DestinationColor, BlendFactor::Zero};
    // The two darkening squares follow each other and share a call, so four squares need 1 + 1 + 1
    // = 3.
    EXPECT_EQ(drawCalls([&](Renderer& renderer) {
                  square(renderer, {0, 0, 1, 1}, red);
                  square(renderer, {0, 0, 1, 1}, red, {nullptr, darkening});
                  square(renderer, {0, 0, 1, 1}, red, {nullptr, darkening});
                  square(renderer, {0, 0, 1, 1}, red, {nullptr, {}, program});
              }),
              3);
}

TEST(Renderer, LightIsAddedWithinTheSameCall) {
    ASSERT_TRUE(GraphicsDevice::ensure());
    auto half = plain(Color4(0, 200, 0, 128));
    auto draw = [&](Renderer& renderer) {
        square(renderer, {0, 0, 30, 10}, Color4(100, 100, 100));
        square(renderer, {10, 0, 20, 10}, Color4(50, 0, 200), {nullptr, Blend::additive()});
        square(renderer, {10, 0, 10, 10}, white, {half, Blend::additive()});
        square(renderer, {20, 0, 10, 10}, white, {half});
    };
    EXPECT_EQ(drawCalls(draw), 1);
    Renderer renderer;
    draw(renderer);
    GraphicsDevice::draw(renderer);
    const Image screen = GraphicsDevice::screenshot();
    // Row `height - 5` lies 4 above the lower edge, within the squares that are 10 high.
    auto at = [&](int x) { return screen.at(x, screen.height - 5); };
    EXPECT_EQ(at(5), Color4(100, 100, 100));
    // Light adds up on the ground of 100: red 100 + 50, green 100 + 200 * 128 / 255, which is
    // about 200, and blue 100 + 200, which stops at 255.
    EXPECT_EQ(at(15), Color4(150, 200, 255));
    // Here the half transparent green covers instead of adding. It leaves 127 / 255 of the 150,
    // 100 and 255 below, which gives 75, 50 and 127, and brings 100 of green itself.
    EXPECT_EQ(at(25), Color4(75, 150, 127));

    // The alpha of a target is part of its picture.
    Drawn target(1, 1, [](Renderer& inTarget) { square(inTarget, {0, 0, 1, 1}, red, {nullptr, Blend::additive()}); });
    // `red` has alpha 255, so on the transparent ground the added light must bring its alpha
    // along.
    EXPECT_EQ(target.at(0, 0), red);
}

TEST(Renderer, MoreQuadsThanOneCallCanHold) {
    constexpr int count = 20000;
    Drawn picture(200, 100, [&](Renderer& renderer) {
        // Asks for all quads at once and gets one run of 80,000 corners, more than a 16-bit index
        // can tell apart.
        Vertex* corner = renderer.quads({}, count);
        for (int i = 0; i < count; ++i) {
            auto x = static_cast<float>(i % 200);
            auto y = static_cast<float>(i / 200);
            // The corners come in the same order as in `square`. The last quad, 19,999, lands at x
            // 199 and y 99 and alone is red, so a lost or misplaced end would show.
            for (auto [right, up] : {std::pair(0, 0), {1, 0}, {0, 1}, {1, 1}})
                *corner++ = {x + right, y + up, 0, 0, i == count - 1 ? red : blue, renderer.textureSlot()};
        }
    });
    EXPECT_EQ(picture.at(0, 0), blue);
    EXPECT_EQ(picture.at(198, 99), blue);
    EXPECT_EQ(picture.at(199, 99), red);
}

TEST(Renderer, HigherGlobalZComesLater) {
    Drawn picture(1, 1, [](Renderer& renderer) {
        // This is one more than the largest 32-bit int. Were the order kept as such a number, it
        // could wrap round and put red at the bottom.
        renderer.setGlobalZ(2147483648.0f);
        square(renderer, {0, 0, 1, 1}, red);
        renderer.setGlobalZ(-1);
        square(renderer, {0, 0, 1, 1}, green);
        renderer.setGlobalZ(0);
        square(renderer, {0, 0, 1, 1}, blue);
    });
    EXPECT_EQ(picture.at(0, 0), red);
}

TEST(Renderer, GlobalZStaysInsideOfItsStencil) {
    Drawn picture(2, 1, [](Renderer& renderer) {
        // What is drawn from here to `beginStenciled` is the shape and does not show. What follows
        // up to `endStencil` shows just where the shape was, here at x 0.
        renderer.beginStencil(1, false);
        square(renderer, {0, 0, 1, 1}, white);
        renderer.beginStenciled();
        // Lifts red above the blue recorded later, but not out of the stencil. If red were sorted
        // among everything, it would come after the green square and cover it at x 1.
        renderer.setGlobalZ(5);
        square(renderer, {0, 0, 2, 1}, red);
        renderer.setGlobalZ(0);
        square(renderer, {0, 0, 2, 1}, blue);
        renderer.endStencil();
        square(renderer, {1, 0, 1, 1}, green);
    });
    EXPECT_EQ(picture.at(0, 0), red);
    EXPECT_EQ(picture.at(1, 0), green);
}

TEST(Renderer, NestedClipsAddUp) {
    Drawn picture(4, 4, [](Renderer& renderer) {
        renderer.beginClip({0, 0, 3, 3});
        // Narrows the first clip instead of replacing it: 0 to 3 and 1 to 4 leave 1 to 3, so
        // pixels 1 and 2 in both directions.
        renderer.beginClip({1, 1, 3, 3});
        square(renderer, {0, 0, 4, 4}, red);
        EXPECT_TRUE(renderer.isSeen({}, {4, 4}));
        // The matrix moves the area to start at x 3.5, beyond the clip's end at 3.
        EXPECT_FALSE(renderer.isSeen({1, 0, 0, 1, 3.5f, 0}, {4, 4}));
        renderer.endClip();
        renderer.endClip();
        // A clip without width hides everything, rather than counting as no clip, so blue appears
        // nowhere.
        renderer.beginClip({0, 0, 0, 4});
        square(renderer, {0, 0, 4, 4}, blue);
        renderer.endClip();
        // Lies outside of the earlier clips, so it shows that all of them have ended.
        square(renderer, {3, 3, 1, 1}, green);
    });
    for (int y = 0; y < 4; ++y)
        for (int x = 0; x < 4; ++x) {
            bool isInBoth = x >= 1 && x < 3 && y >= 1 && y < 3;
            EXPECT_EQ(picture.at(x, y), x == 3 && y == 3 ? green : isInBoth ? red : nothing) << x << ", " << y;
        }
}

TEST(Renderer, StencilsNestAndInvert) {
    // Shows x 1 to 3, of that all but 2, and from there on a hole is cut no more.
    Drawn picture(5, 1, [](Renderer& renderer) {
        renderer.beginStencil(1, false);
        square(renderer, {1, 0, 3, 1}, white);
        renderer.beginStenciled();
        // With true the shape becomes a hole: the content shows everywhere in the outer stencil
        // but at x 2.
        renderer.beginStencil(1, true);
        square(renderer, {2, 0, 1, 1}, white);
        renderer.beginStenciled();
        square(renderer, {0, 0, 5, 1}, red);
        renderer.endStencil();
        // The inner stencil has ended but the outer one still holds, so of x 3 and 4 just 3 turns
        // blue.
        square(renderer, {3, 0, 2, 1}, blue);
        renderer.endStencil();
        square(renderer, {4, 0, 1, 1}, green);
    });
    EXPECT_EQ(picture.at(0, 0), nothing);
    EXPECT_EQ(picture.at(1, 0), red);
    EXPECT_EQ(picture.at(2, 0), nothing);
    EXPECT_EQ(picture.at(3, 0), blue);
    EXPECT_EQ(picture.at(4, 0), green);
}

TEST(Renderer, AStencilMayBeClippedByAStencil) {
    Drawn picture(3, 1, [](Renderer& renderer) {
        renderer.beginStencil(1, false);
        // Begins while the shape of the outer stencil is still being drawn. The wide white square
        // is cut to x 1 by it, and that remainder is the outer shape.
        renderer.beginStencil(1, false);
        square(renderer, {1, 0, 1, 1}, white);
        renderer.beginStenciled();
        square(renderer, {0, 0, 3, 1}, white);
        renderer.endStencil();
        renderer.beginStenciled();
        square(renderer, {0, 0, 3, 1}, red);
        renderer.endStencil();
    });
    EXPECT_EQ(picture.at(0, 0), nothing);
    EXPECT_EQ(picture.at(1, 0), red);
    EXPECT_EQ(picture.at(2, 0), nothing);
}

TEST(Renderer, StencilsCountAlphaAboveTheThreshold) {
    // An alpha of 100 is about 0.39, so it counts above 0 but not above 0.5. No alpha can be above
    // 1, so a threshold of 1 makes the whole shape count, even where it is transparent.
    for (float threshold : {0.0f, 0.5f, 1.0f}) {
        Drawn picture(3, 1, [&](Renderer& renderer) {
            renderer.beginStencil(threshold, false);
            square(renderer, {0, 0, 1, 1}, nothing);
            square(renderer, {1, 0, 1, 1}, Color4(255, 255, 255, 100));
            square(renderer, {2, 0, 1, 1}, white);
            renderer.beginStenciled();
            square(renderer, {0, 0, 3, 1}, red);
            renderer.endStencil();
        });
        EXPECT_EQ(picture.at(0, 0), threshold == 1 ? red : nothing);
        EXPECT_EQ(picture.at(1, 0), threshold == 0.5f ? nothing : red);
        EXPECT_EQ(picture.at(2, 0), red);
    }
}

TEST(Renderer, AGroupFadesAsOnePicture) {
    Drawn picture(2, 2, [](Renderer& renderer) {
        square(renderer, {0, 0, 2, 2}, Color4(0, 0, 0));
        // Fades the finished group and not its squares. Faded one by one, blue over red would
        // leave about 64 of red at (0, 0), instead of (0, 0, 128).
        renderer.beginGroup(128);
        square(renderer, {0, 0, 2, 1}, red);
        square(renderer, {0, 0, 1, 1}, blue);  // no red may shine through
        renderer.endGroup();
    });
    EXPECT_EQ(picture.at(0, 0), Color4(0, 0, 128));
    EXPECT_EQ(picture.at(1, 0), Color4(128, 0, 0));
    EXPECT_EQ(picture.at(0, 1), Color4(0, 0, 0));
}

TEST(Renderer, OwnCommandsRunInTheirPlace) {
    std::vector<Color4> seen;
    auto look = [&] { seen.push_back(GraphicsDevice::readPixel(0, 0)); };
    Drawn picture(2, 1, [&](Renderer& renderer) {
        square(renderer, {0, 0, 1, 1}, red);
        // What was recorded before a command must have been drawn when it runs, so the first look
        // finds red and the one at the end blue.
        renderer.command(look);
        renderer.command([] {
            // The matrix moves the triangle one to the right, so it covers pixel 1 and leaves
            // pixel 0 alone. The command sets program, texture and blending itself, and the blue
            // square after it must still come out right.
            GraphicsDevice::use(nullptr, {1, 0, 0, 1, 1, 0});
            GraphicsDevice::bind(plain(green));
            GraphicsDevice::setBlend(Blend::normal());
            const Vertex corners[] = {{0, 0, 0, 0, white, 0}, {2, 0, 1, 0, white, 0}, {0, 2, 0, 1, white, 0}};
            GraphicsDevice::drawTriangles(corners);
        });
        square(renderer, {0, 0, 1, 1}, blue);
        renderer.command(look);
    });
    EXPECT_EQ(seen, (std::vector<Color4>{red, blue}));
    EXPECT_EQ(picture.at(1, 0), green);
}

// ---- Programs

constexpr std::string_view grey = R"(
precision mediump float;
varying vec4 v_color;
varying vec2 v_texCoord;
uniform sampler2D u_texture;
uniform float u_brightness;
uniform int u_steps;
uniform float u_weights[3];
void main() {
    vec4 color = v_color * texture2D(u_texture, v_texCoord);
    float light = dot(color.rgb, vec3(1.0)) / 3.0 + u_brightness * u_weights[2] * float(u_steps);
    gl_FragColor = vec4(vec3(light), color.a);
}
)";

// The values are kept by the program and not by the sprites, so setting them once changes both.
TEST(ShaderProgram, ColoursEveryNodeThatUsesItAlike) {
    auto program = ShaderProgram::fromFragment(grey);
    auto texture = plain(red);
    auto sprites = Node::create();
    for (float x : {0, 4}) {
        auto sprite = spriteAt(texture, {x, 0});
        sprite->setProgram(program);
        sprites->addChild(sprite);
    }
    Drawn plainGrey(8, 4, sprites);
    // Red alone gives a light of 1 / 3, and 255 / 3 = 85. The values not set yet count as 0 and
    // add nothing.
    EXPECT_EQ(plainGrey.at(1, 1), Color4(85, 85, 85));

    EXPECT_EQ(program->get("u_brightness"), 0);
    program->set("u_brightness", 0.1f);
    program->set("u_steps", 2);
    program->set("u_weights", std::vector<float>{0, 0, 1});
    // The shader has no such value. Setting it must do no harm to the others.
    program->set("u_unknown", 1.0f, 2.0f);
    EXPECT_EQ(program->get("u_brightness"), 0.1f);
    Drawn brighter(8, 4, sprites);
    // The light is now 1 / 3 + 0.1 * 1 * 2 = 0.533, and 0.533 * 255 = 136.
    EXPECT_EQ(brighter.at(1, 1), Color4(136, 136, 136));
    EXPECT_EQ(brighter.at(5, 1), Color4(136, 136, 136));

    sprites->children()[0]->setVisible(false);
    // A null program brings back the usual drawing, so the second sprite, from x 4 on, is red
    // again.
    static_cast<Sprite*>(sprites->children()[1].get())->setProgram(nullptr);
    EXPECT_EQ(Drawn(8, 4, sprites).at(5, 1), red);
}

TEST(ShaderProgram, MayMoveCornersToo) {
    TestFolder folder;
    folder.write("flap.vsh", R"(
        attribute vec4 a_position;
        attribute vec2 a_texCoord;
        uniform mat4 u_matrix;
        uniform vec2 u_wind;
        varying vec2 v_texCoord;
        void main() {
            gl_Position = u_matrix * (a_position + vec4(u_wind, 0.0, 0.0));
            v_texCoord = a_texCoord;
        })");
    folder.write("flap.fsh", R"(
        precision mediump float;
        varying vec2 v_texCoord;
        uniform sampler2D u_texture;
        void main() { gl_FragColor = texture2D(u_texture, v_texCoord).bgra; })");
    auto program = ShaderProgram::fromFiles(folder / "flap.vsh", folder / "flap.fsh");
    // The shader adds this to each corner before the matrix, so the 2 by 2 sprite moves from (1,
    // 0) to (4, 1). Pixels (3, 1) and (4, 0) lie just beside it and stay empty.
    program->set("u_wind", 3.0f, 1.0f);
    auto sprite = spriteAt(plain(red, 2, 2), {1, 0});
    sprite->setProgram(program);
    Drawn picture(8, 4, sprite);
    // The fragment shader swaps red and blue, so a red texture that comes out blue proves that
    // both files are in use.
    EXPECT_EQ(picture.at(4, 1), blue);
    EXPECT_EQ(picture.at(3, 1), nothing);
    EXPECT_EQ(picture.at(4, 0), nothing);
}

TEST(ShaderProgram, ABrokenOneLeavesItsNodesDrawing) {
    CaughtLog log;
    auto sprite = spriteAt(plain(red), {0, 0});
    // The text cannot be compiled. The sprite keeps the program, which says that it does not work,
    // and is drawn in its usual colours.
    sprite->setProgram(ShaderProgram::fromFragment("this is no program"));
    EXPECT_EQ(Drawn(4, 4, sprite).at(1, 1), red);
    EXPECT_FALSE(sprite->program()->works());
    sprite->setProgram(ShaderProgram::named("missing.fsh"));
    EXPECT_EQ(Drawn(4, 4, sprite).at(1, 1), red);
}

TEST(GraphicsDevice, MakesEverythingAgainForANewContext) {
    auto program = ShaderProgram::fromFragment(grey);
    auto sprite = spriteAt(plain(red), {0, 0});
    auto other = spriteAt(plain(blue), {4, 0});
    other->setProgram(program);
    sprite->addChild(other);
    auto last = spriteAt(plain(green), {0, 0});
    auto expectBothPictures = [&] {
        Drawn picture(8, 4, sprite);
        EXPECT_EQ(picture.at(1, 1), red);
        EXPECT_EQ(picture.at(5, 1), Color4(85, 85, 85));
    };
    // Draws this texture in the first context, so that it can be let go at the end, two contexts
    // later.
    EXPECT_EQ(Drawn(4, 4, last).at(1, 1), green);
    expectBothPictures();

    int heard = 0;
    // The listener refers to a local count, so it is removed by its handle before the test ends.
    Events::Handle handle = Events::listen(Events::rendererRecreated, unowned([&] { ++heard; }));
    // Opening the device again makes a new context. The pictures must come out the same without
    // the test loading anything anew.
    ASSERT_TRUE(GraphicsDevice::open({.width = 640, .height = 360, .window = false}));
    EXPECT_EQ(heard, 1);
    expectBothPictures();

    // A phone replaces it while the game is away, and says so after the return.
    struct Game : Application {
        explicit Game(const int& contexts) : contexts(contexts) {}
        bool launched() override { return true; }
        void returnedToForeground() override { EXPECT_EQ(contexts, 2) << "it may draw or let go of pictures now"; }
        // A reference, so that the game sees the count at the moment of its return and not the one
        // at its start.
        const int& contexts;
    } game(heard);
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
    GameLoop loop(game);
    ASSERT_TRUE(loop.start());
    auto happen = [&](std::initializer_list<Uint32> types) {
        // All events are queued before a single turn, so the loop meets them together.
        for (Uint32 type : types) {
            SDL_Event event{};
            event.type = type;
            SDL_PushEvent(&event);
        }
        loop.turn();
    };
    happen({SDL_APP_WILLENTERBACKGROUND});
    ASSERT_TRUE(replaceGraphicsContext());
    // The reset stands behind the return in the queue, yet the game may hear of its return only
    // after everything was made again. `returnedToForeground` checks this by expecting a count of
    // 2.
    happen({SDL_APP_DIDENTERFOREGROUND, SDL_RENDER_DEVICE_RESET});
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    Events::remove(handle);
    EXPECT_EQ(heard, 2);
    expectBothPictures();
    // Lets go of a texture that was first made in a context now gone. The pictures that remain
    // must not suffer from it.
    last = nullptr;
    expectBothPictures();

    // Design points are stretched to the screen.
    auto scene = Node::create();
    // The screen shows design points at half their size, so the sprite's corner at (640, 360)
    // falls on (320, 180) and it fills the upper right quarter. The pixels checked below lie close
    // to either side of that corner.
    scene->addChild(spriteAt(plain(green, 640, 360), {640, 360}));
    Director::runScene(scene);
    Director::step(0);
    Director::step(0);
    Image screen = GraphicsDevice::screenshot();
    ASSERT_EQ(screen.width, 640);
    EXPECT_EQ(screen.at(639, 0), green);
    EXPECT_EQ(screen.at(321, 178), green);
    EXPECT_EQ(screen.at(318, 178), Color4(0, 0, 0));
    EXPECT_EQ(screen.at(321, 181), Color4(0, 0, 0));
    // The Director is shared with other tests, so the scene and the drawing settings must not stay
    // behind.
    Director::setDrawing({});
    Director::reset();
}

}  // namespace
