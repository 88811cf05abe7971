/*
 * Draws the two waiting views from plain shapes and labels. The constructors build the parts that
 * stay and keep weak pointers to those that change, since the node tree owns them. `setText` and
 * `show` then clear one shape and draw it anew for the current text or percentage, so until their
 * first call the panel and the filling are empty. Both take their outlines from `roundedBox`.
 */
#include "device/DeviceViews.h"

#include "engine/draw/Shapes.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/text/Label.h"

#include <algorithm>
#include <cmath>

namespace {

const Color4 night{18, 22, 38, 225};
const Color4 gold{255, 205, 92};

// Answers the outline counter-clockwise, from the right end of the upper right corner. Each corner
// gives 9 points, 36 in all, and the straight sides arise between one corner's last point and the
// next one's first.
std::vector<Vec2> roundedBox(const Rect& box, float wantedRadius) {
    constexpr int steps = 8;
    // A little straight side must remain: a border has no direction where two corners meet in a point.
    const float radius = std::min(wantedRadius, std::min(box.width, box.height) / 2 - 0.1f);
    // The order has to match the quarter turns below: corner 0 covers 0 to 90 degrees, corner 1
    // covers 90 to 180, and so on. In another order the outline would cross itself.
    const Vec2 middles[] = {{box.maxX() - radius, box.maxY() - radius},
                            {box.x + radius, box.maxY() - radius},
                            {box.x + radius, box.y + radius},
                            {box.maxX() - radius, box.y + radius}};
    std::vector<Vec2> corners;
    for (int corner = 0; corner < 4; ++corner)
        for (int step = 0; step <= steps; ++step) {
            const float angle = pi / 2 * (static_cast<float>(corner) + static_cast<float>(step) / steps);
            corners.push_back(middles[corner] + Vec2{std::cos(angle), std::sin(angle)} * radius);
        }
    return corners;
}

RefPtr<Shapes> wheel() {
    constexpr int dots = 12;
    auto wheel = Shapes::create();
    for (int i = 0; i < dots; ++i) {
        // The wheel turns clockwise, so its trail fades counter-clockwise.
        const float angle = 2 * pi * static_cast<float>(i) / dots;
        // Falls from 1 at the first dot to 1/12 at the last, so the radius shrinks from 6 to 3.25
        // and the opacity from 255 to 21.
        const float strength = 1 - static_cast<float>(i) / dots;
        wheel->circle(Vec2{std::cos(angle), std::sin(angle)} * 30, 3 + 3 * strength, 20,
                      Color4(gold.rgb(), static_cast<uint8_t>(255 * strength)));
    }
    return wheel;
}

}  // namespace

// ---- Busy indicator

RefPtr<BusyIndicator> BusyIndicator::create() { return make<BusyIndicator>(); }

BusyIndicator::BusyIndicator() {
    setName("BusyIndicator");

    // All parts hang from this one node in the middle, so a single fade serves the whole view. The
    // panel is added first and so lies behind the wheel and the text.
    auto look = Node::create();
    look->setPosition(Director::size.middle());
    look->setPassesOpacity(true);
    addChild(look);

    auto panel = Shapes::create();
    panel->setPassesOpacity(true);
    look->addChild(panel);
    panel_ = panel;

    auto turning = wheel();
    turning->run(act::forever(act::rotateBy(1, 360)));
    look->addChild(turning);

    auto label = Label::create("", "", 24, {}, Align::Center);
    label->setMaxWidth(600);
    label->setAnchor({0.5f, 1});
    // The text hangs by its upper edge and grows downwards. The wheel reaches 36 below the middle,
    // which leaves a gap of 16.
    label->setPosition(0, -52);
    look->addChild(label);
    label_ = label;

    // A quick answer shows no flicker.
    look->setOpacity(0);
    // An indicator that is closed within 0.15 seconds is never seen; one that stays is fully
    // visible after 0.3.
    look->run(act::sequence({act::wait(0.15f), act::fadeIn(0.15f)}));
}

void BusyIndicator::setText(std::string_view text) {
    label_->setText(text);
    const Size size = text.empty() ? Size{} : label_->contentSize();
    const float width = std::max(120.0f, size.width + 64);
    // The panel always reaches 60 above the middle. A text of 200 by 30 makes it 264 wide and 106
    // deep below, which leaves 24 under the text. Without one it is a square of 120.
    const float below = text.empty() ? 60 : size.height + 76;
    panel_->clear();
    panel_->polygon(roundedBox({-width / 2, -below, width, below + 60}, 18), night, 2, Color4(gold.rgb(), 90));
}

// ---- Download bar

namespace {

constexpr Size barSize{860, 34};
constexpr float border = 5;

}  // namespace

RefPtr<DownloadBar> DownloadBar::create() { return make<DownloadBar>(); }

DownloadBar::DownloadBar() {
    setContentSize(barSize);
    setAnchor({0.5f, 0.5f});
    setPosition(Director::width / 2.0f, 64);

    auto track = Shapes::create();
    track->polygon(roundedBox({{0, 0}, barSize}, barSize.height / 2), night, 2, Color4(gold.rgb(), 160));
    addChild(track);

    auto filling = Shapes::create();
    addChild(filling);
    filling_ = filling;

    auto label = Label::create("", "", 20, {}, Align::Center);
    label->setOutline(night, 2);
    label->setAnchor({0.5f, 0.5f});
    label->setPosition(barSize.width / 2, barSize.height / 2);
    addChild(label);
    label_ = label;
}

void DownloadBar::show(std::string_view text, int percent) {
    const bool failed = percent < 0;
    const Color4 color = failed ? Color4(176, 52, 48) : Color4(226, 150, 40);
    // A failure fills the whole bar in red, and more than 100 percent counts as 100.
    const float part = failed ? 1 : static_cast<float>(std::min(percent, 100)) / 100;
    const float height = barSize.height - 2 * border;
    const float width = (barSize.width - 2 * border) * part;

    label_->setText(text);
    filling_->clear();
    // At 0 percent only the track and the text remain, as the old filling has just been cleared.
    if (width <= 0) return;
    // The filling is never narrower than it is high: 1 percent would be 8.5 wide, but is drawn as
    // a dot of 24. The shine, which is 12 narrower, thus keeps a positive width.
    const Rect filled{border, border, std::max(width, height), height};
    filling_->polygon(roundedBox(filled, height / 2), color);
    const Rect shine{filled.x + 6, filled.y + height * 0.55f, filled.width - 12, height * 0.3f};
    filling_->polygon(roundedBox(shine, shine.height / 2), {255, 255, 255, 60});
}
