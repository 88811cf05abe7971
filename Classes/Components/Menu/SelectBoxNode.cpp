/*
 * Shows the chosen option's picture on a button that opens and closes a list of options. Touching
 * an option closes the list; if it wasn't the chosen one, select moves the lit look and the
 * thumbnail's picture to it, and its key is reported. While the list is open, an extra touch
 * listener closes it on a touch elsewhere. showListBox and hideListBox add and remove that
 * listener together with the list's visibility.
 */
#include "Classes/Components/Menu/SelectBoxNode.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/data/Format.h"

constexpr std::string_view plainOption = "00_common_list_btn_unselect.png";
constexpr std::string_view litOption = "00_common_list_btn_select.png";

// Changes only the frame of the normal image, so the option keeps its look while nobody presses
// it. Null stands for no option.
static void setLook(const MenuItemSprite* option, std::string_view picture) {
    if (option) static_cast<Sprite*>(option->normalImage())->setFrame(GetPicture(picture));
}

RefPtr<SelectBoxNode> SelectBoxNode::createWithButtonList(const Options& options, int selectedKey, Arrows arrows,
                                                          std::string_view name) {
    return makeWith<SelectBoxNode>(&SelectBoxNode::initWithButtonList, options, selectedKey, arrows, name);
}

bool SelectBoxNode::initWithButtonList(const Options& options, int selectedKey, Arrows arrows, std::string_view name) {
    addPlistCache("GuildLayer_Texture_01.plist");
    arrows_ = arrows;
    // The thumbnail comes before the list, which takes its place and the names of its options from
    // it and puts the chosen picture on it. The drawing also reads arrows_, so that is set earlier
    // still.
    drawThumbnail(name);
    drawArrow(thumbnail_, selectedKey);
    drawListBox(options, selectedKey);
    return true;
}

void SelectBoxNode::drawThumbnail(std::string_view name) {
    constexpr std::string_view picture = "ui_list_btn_bg.png";
    RefPtr<EffSprite> pressed = GetSprite(picture);
    pressed->setColor({115, 115, 115});
    thumbnail_ =
        MenuItemSprite::create(GetSprite(picture), pressed, nullptr, {this, &SelectBoxNode::didTouchThumbnailButton});
    thumbnail_->setName(name);
    thumbnail_->setPosition(thumbnail_->contentSize().middle());
    addChild(Menu::create({thumbnail_}), 1);
    setContentSize(thumbnail_->contentSize());
}

void SelectBoxNode::drawListBox(const Options& options, int selectedKey) {
    constexpr float rowHeight = 44;
    // Three options make a height of 147, with the rows at 113, 69 and 25.
    Size size{144, rowHeight * static_cast<float>(options.size()) + 15};
    listBox_ = drawPanel(this, "00_common_list_btn_back.png", {}, size, {width() / 2, 12});
    listBox_->setAnchor(Anchor::top);
    listBox_->setVisible(false);
    setTouchEnabled(true);
    drawPanel(listBox_, "00_common_list_btn_back_line.png", {}, {size.width, size.height + 5},
              {size.width / 2, size.height}, 1)
        ->setAnchor(Anchor::top);

    auto menu = Menu::create();
    listBox_->addChild(menu);
    for (const auto& [key, picture] : options) {
        int row = static_cast<int>(options_.size());
        MenuItemSprite* button = options_.emplace_back(optionButton(key, picture));
        button->setPosition(button->width() / 2, size.height - 34 - rowHeight * static_cast<float>(row));
        drawArrow(button, row);
        menu->addChild(button);
        // With noKey the thumbnail shows the picture but no option counts as chosen, so touching
        // that option later is still a change.
        if (key == selectedKey) select(key == noKey ? nullptr : button, picture);
    }
}

RefPtr<MenuItemSprite> SelectBoxNode::optionButton(int key, const std::string& picture) {
    auto button = MenuItemSprite::create(GetSprite(plainOption), GetSprite(litOption), GetSprite(litOption));
    // The callback holds a plain pointer, as a counted one would have the button keep itself
    // alive. The picture is copied, since the options belong to the caller.
    button->setCallback(
        {this, [this, pressed = button.get(), key, picture] { didTouchOption(pressed, key, picture); }});
    button->setName(formatted("%s_%d", thumbnail_->name(), key));
    drawOptionPicture(button, picture);
    return button;
}

Node* SelectBoxNode::drawOptionPicture(Node* button, std::string_view picture) const {
    return drawSprite(button, picture, {.x = arrows_ == Arrows::Yes ? whole(button->width() / 2 - 5) : center});
}

// Odd numbers get the arrow upside down, so it alternates from row to row in the list.
void SelectBoxNode::drawArrow(Node* button, int number) const {
    if (arrows_ == Arrows::No) return;
    drawSprite(button, "Images/GuildLayer/GuildMainLayer/09_a_list_arrow.png",
               {.name = "Arrow", .x = whole(button->width() - 17.5f)})
        ->setFlipY(number % 2 != 0);
}

void SelectBoxNode::select(MenuItemSprite* button, std::string_view picture) {
    if (thumbnailPicture_) thumbnailPicture_->removeFromParent();
    thumbnailPicture_ = drawOptionPicture(thumbnail_, picture);
    setLook(selected_, plainOption);
    selected_ = button;
    setLook(selected_, litOption);
}

void SelectBoxNode::didTouchThumbnailButton() {
    game().PlayEffect(Effect::Button);
    if (listBox_->isVisible())
        hideListBox();
    else
        showListBox();
}

void SelectBoxNode::didTouchOption(MenuItemSprite* button, int key, std::string_view picture) {
    hideListBox();
    if (button == selected_) return;
    select(button, picture);
    // Comes last, so the callback finds the list closed and the new option chosen.
    changeCallback(key);
}

void SelectBoxNode::showListBox() {
    // The listener doubles as the sign that the list is open. A second one would take its place in
    // the field, and the first could no longer be removed.
    if (options_.empty() || outsideTouches_) return;
    outsideTouches_ = addTouchListener();
    outsideTouches_->kind = TouchListener::Kind::First;
    outsideTouches_->began = {this, &SelectBoxNode::hideOnTouchOutside};
    listBox_->setVisible(true);
}

void SelectBoxNode::hideListBox() {
    if (outsideTouches_) removeTouchListener(std::exchange(outsideTouches_, nullptr));
    listBox_->setVisible(false);
}

// Spares the thumbnail, whose own button closes the list: if it were closed here already,
// didTouchThumbnailButton would open it again. Answering false leaves the touch to others, so the
// same touch can still press something else.
bool SelectBoxNode::hideOnTouchOutside(const Touch& touch) {
    if (!thumbnail_->containsWorld(touch.position()) && !listBox_->containsWorld(touch.position())) hideListBox();
    return false;
}

/// The open list lets no touch through between its options.
bool SelectBoxNode::onTouchBegan(Touch& touch) {
    return listBox_->isVisible() && listBox_->containsWorld(touch.position());
}

// Takes the listener away with the scene, and the node comes back with its list closed.
void SelectBoxNode::onExit() {
    Layer::onExit();
    hideListBox();
}

// Locking doesn't close an open list; its options just can't be chosen.
void SelectBoxNode::setEnabledButtons(bool enabled) {
    setThumbnailButtonEnabled(enabled);
    for (MenuItem* button : options_) button->setEnabled(enabled);
}
