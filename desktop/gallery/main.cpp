/*
 * Builds one scene for each page, out of a coloured background, a title and the node that the
 * page's own function makes. Both ways of running share `sceneOf`: the window wraps it with two
 * arrows and a cross-fade, while the export steps it by a fixed frame time and then takes a
 * screenshot. Search folders, deployment and painted pictures are prepared before either way opens
 * its device. The exit code is 0 only when the chosen way reports success.
 */
#include "desktop/gallery/Pages.h"
#include "desktop/gallery/PaintedPictures.h"
#include "engine/base/Log.h"
#include "engine/draw/GraphicsDevice.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Window.h"
#include "engine/scene/Application.h"
#include "engine/scene/Director.h"
#include "engine/services/Files.h"
#include "engine/services/Settings.h"
#include "engine/text/Label.h"
#include "engine/ui/Widgets.h"

/// Shows what screens are made of, a page for each family of nodes:
///
///     gallery                 in a window; the arrows turn the pages
///     gallery --out FOLDER    saves every page as a picture, without a window; fails if anything is missing

const std::vector<Page>& allPages() {
    // Made at the first call and kept, so references to a page stay valid while the program runs.
    // The third value is how many seconds `savePages` lets a page play before its picture is
    // taken.
    static const std::vector<Page> pages{
        {"Pictures and gauges", picturesPage},
        {"Clipping", clippingPage},
        {"Effects", effectsPage, 1.5f},
        {"Texts", textPage},
        {"Rich texts and edit boxes", richTextPage},
        {"Widgets and menus", widgetsPage},
        {"Lists", listsPage},
        {"Layouts", layoutPage, 2},
        {"Figures", skeletonPage, 0.7f},
        {"The game's pop-ups", popupPage},
        {"The game's alerts", alertPage},
        {"A screen's own pop-up, with a list", ownPopupPage},
        {"The game's gauges, numbers and figures", gaugePage},
        {"The game's cards and icons", cardsPage},
        {"The game's prices", pricesPage},
        {"Something is missing", shortagePage},
        {"A store is full", overflowPage},
        {"Gauges of points, tabs and select boxes", controlsPage},
        {"Rewards", rewardsPage, 0.25f},
        {"The game's effects", cardEffectsPage, 2},
        {"A map to drag", scrollControllerPage},
    };
    return pages;
}

void addCaption(Node* page, const char* text, Vec2 position) {
    auto caption = Label::create(text, "", 16);
    caption->setPosition(position);
    caption->setTextColor({190, 205, 220});
    page->addChild(caption);
}

static RefPtr<Scene> sceneOf(const Page& page) {
    auto scene = Scene::create();
    scene->addChild(ColorLayer::create({58, 74, 92}));
    auto title = Label::create(page.name, "", 30);
    title->setPosition(640, 690);
    title->setTextColor({255, 226, 150});
    // Order 1 keeps the title above the page's node, which is added after it.
    scene->addChild(title, 1);
    scene->addChild(page.make());
    return scene;
}

static bool savePages(const std::string& folder) {
    if (!GraphicsDevice::open({.window = false}) || !Files::createFolder(folder)) return false;
    for (const Page& page : allPages()) {
        Director::replaceScene(sceneOf(page));
        // The test comes before the step and includes the end, so even a page of 0 seconds gets
        // one frame; one of 0.25 seconds gets about 16.
        for (float time = 0; time <= page.seconds; time += 1 / 60.0f) Director::step(1 / 60.0f);
        std::string file = formatted("%s/%s.png", folder, page.name);
        if (!Files::write(file, GraphicsDevice::screenshot().encodePng())) return false;
        logLine("%s", file);
    }
    // Asked only after the last page, so a missing resource fails the run but still leaves all the
    // pictures to look at.
    return missingResources().empty();
}

class Gallery : public Application {
public:
    bool launched() override {
        turnTo(0);
        return true;
    }

private:
    void turnTo(size_t page) {
        auto scene = sceneOf(allPages()[page]);
        // Adding the size first keeps the unsigned number from wrapping below zero: with 21 pages,
        // page 0 gives 20, and on page 20 the other arrow gives 21, which the click handler's
        // remainder turns into 0.
        addArrow(scene, "<", 60, page + allPages().size() - 1);
        addArrow(scene, ">", 1220, page + 1);
        Director::replaceScene(scene, Transition::crossFade(0.3f));
    }

    void addArrow(Scene* scene, std::string_view text, float x, size_t page) {
        auto arrow = Button::create("button.png");
        arrow->setMiddle({16, 16, 16, 16});
        arrow->setContentSize({70, 50});
        arrow->setTitle(text);
        arrow->setPosition(x, 690);
        // The handler keeps a plain `this`, so the gallery has to outlive the run of the window.
        arrow->setClickHandler(unowned([this, page] { turnTo(page % allPages().size()); }));
        scene->addChild(arrow, 1);
    }
};

int main(int argc, char** argv) {
    for (const char* folder : {GALLERY_FILES, PACK_FOLDER "/app", PACK_FOLDER "/packs"}) Files::addSearchFolder(folder);
    Deployment::load();
    paintPictures();
    std::vector<std::string> arguments(argv + 1, argv + argc);
    bool done = false;
    if (arguments.empty()) {
        Gallery gallery;
        done = GraphicsDevice::open({.title = "Gallery"}) && Window::run(gallery);
    } else if (arguments.size() == 2 && arguments[0] == "--out") {
        done = savePages(arguments[1]);
    } else {
        // `done` is still false here, so wrong arguments end with exit code 1.
        logLine("gallery [--out FOLDER]");
    }
    Director::reset();
    return done ? 0 : 1;
}
