/*
 * Builds the pop-up in which the player accepts two texts. Each content node reads one XML file,
 * draws its title and text into a scroll view and adds a check box below. A touch on the box runs
 * agreeChanged, which the pop-up points at a test of both nodes, and that test decides whether the
 * confirm button can be pressed. For mere reading, the boxes are locked as ticked and the button
 * works from the start.
 */
#include "Classes/app/intro/AgreedPopupLayer.h"

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameText.h"
#include "engine/data/Documents.h"
#include "engine/draw/Sprite.h"
#include "engine/services/Files.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>

static constexpr Color3 gray{175, 175, 175};

// ---- One text

RefPtr<AgreedContentNode> AgreedContentNode::createWithXMLFileName(std::string_view file) {
    return makeWith<AgreedContentNode>(&AgreedContentNode::initWithXMLFileName, file);
}

AgreedContentNode::AgreedContentNode() = default;
AgreedContentNode::~AgreedContentNode() = default;

bool AgreedContentNode::initWithXMLFileName(std::string_view file) {
    setContentSize({552, 417});
    setAnchor({0.5f, 0.5f});

    XmlElement document = readXml(Files::read(file), file);
    std::string title, text;
    for (const XmlElement& element : document.children) {
        const std::string& role = element.attribute("name");
        if (element.text.empty()) continue;
        // One reader serves both files, so either file's role names are accepted. The files write
        // a line break as a backslash and an n, which become a real break here. Of two filled
        // elements with the same role, the later one wins.
        if (role == "agree_title" || role == "agreeperon_title") title = StringReplace(element.text, "\\n", "\n");
        if (role == "agree_cotent" || role == "agreeperon_cotent") text = StringReplace(element.text, "\\n", "\n");
    }
    drawTexts(title, text);
    // The missing box is what keeps an unread text from being accepted: isAgreed answers false
    // without one.
    if (!document.name.empty()) drawCheckBox();
    return true;
}

void AgreedContentNode::drawTexts(std::string_view title, std::string_view text) {
    // The panel takes the upper 366 of 417 units, which leaves 51 below it for the check box.
    Node* box = drawPanel(this, "ui_hero_markcount_box.png", {}, {553, 366}, {0, height()});
    box->setAnchor({0, 1});
    box->setColor({190, 180, 168});
    // 34 less than the panel and raised by 17, so that the text keeps 17 units from its upper and
    // lower edge.
    auto view = ScrollView::create({box->width(), box->height() - 34});
    view->setPosition(0, 17);
    box->addChild(view);

    // The inner height is 70 for a title plus the height of the text. A text 900 high with a title
    // gives 970: the text fills 0 to 900 and the title's middle lies at 944.
    float length = title.empty() ? 0 : 70;
    if (!text.empty()) {
        Label* label = _putStrRect(view, 20, 0, text, {.size = 18, .color = {243, 223, 198}, .align = Align::Left},
                                   {.width = box->width() - 46, .alignV = AlignV::Top});
        label->setAnchor({0, 1});
        label->setPosition(20, label->height());
        length += label->height();
    }
    if (!title.empty())
        _putStr(view, center, static_cast<int>(length) - 26, title, {.size = 34, .color = {213, 180, 25}});
    view->setInnerSize({box->width(), length});
    view->jumpToStart();
}

void AgreedContentNode::drawCheckBox() {
    agreePicture_ = drawSprite(this, "ui_agree_txt.png", {.x = 210, .y = 23, .scale = 1.3f, .anchor = Anchor::left});
    setAgreedTextEnabled(false);

    // The words can be touched as well.
    auto face = [](bool ticked) -> RefPtr<MenuItem> {
        auto look = Node::create();
        look->setContentSize({200, 50});
        Sprite* box = drawSprite(look, "05_b_option_box.png", {.x = 25, .y = 17});
        if (ticked) drawSprite(box, "05_b_option_check.png");
        return MenuItemSprite::create(look);
    };
    // The order of the faces matters: index 1 is the ticked one, and both isAgreed and lockAgreed
    // go by that number.
    checkBox_ = MenuItemToggle::create({face(false), face(true)}, {this, [this] {
                                                                       setAgreedTextEnabled(isAgreed());
                                                                       agreeChanged();
                                                                   }});
    checkBox_->setName("AgreeBox");
    checkBox_->setAnchor({0, 0});
    checkBox_->setPosition(159, 2);
    checkBox_->setScale(1.2f);
    addChild(Menu::create({checkBox_}));
}

void AgreedContentNode::setAgreedTextEnabled(bool enabled) {
    agreePicture_->setColor(enabled ? Color3{255, 255, 255} : gray);
    agreePicture_->setOpacity(enabled ? 255 : 180);
}

bool AgreedContentNode::isAgreed() const { return checkBox_ && checkBox_->index() == 1; }

void AgreedContentNode::lockAgreed() {
    // A node without a document has no box and no words to brighten, so it stays as it is.
    if (!checkBox_) return;
    checkBox_->setIndex(1);
    checkBox_->setEnabled(false);
    setAgreedTextEnabled(true);
}

// ---- The pop-up

RefPtr<AgreedPopupLayer> AgreedPopupLayer::createWithViewType(ViewType type) {
    return makeWith<AgreedPopupLayer>(&AgreedPopupLayer::initWithViewType, type);
}

AgreedPopupLayer::AgreedPopupLayer() = default;
AgreedPopupLayer::~AgreedPopupLayer() = default;

bool AgreedPopupLayer::initWithViewType(ViewType type) {
    if (!initWithSize({1223, 674}, CloseButton::No, Corners::Both)) return false;
    addPlistCache("MercUI.plist");
    _putStr(frameNode(), center, 616, localizable("AgreedPopupLayer_000"), {.size = 60, .color = {241, 219, 195}});

    contents_ = {AgreedContentNode::createWithXMLFileName("string_agreed_use.xml"),
                 AgreedContentNode::createWithXMLFileName("string_agreed_person.xml")};
    // The nodes are 552 wide and placed by their middle, so they reach from 53 to 605 and from 623
    // to 1175 in a frame of 1223.
    contents_[0]->setPosition(329, 348);
    contents_[1]->setPosition(899, 348);
    for (AgreedContentNode* content : contents_) {
        frameNode()->addChild(content);
        // Each change asks both nodes again, so that taking one tick away disables the button too.
        if (type == ViewType::Read)
            content->lockAgreed();
        else
            content->agreeChanged = {
                this,
                [this] { setConfirmButtonEnabled(std::ranges::all_of(contents_, &AgreedContentNode::isAgreed)); }};
    }
    drawConfirmButton();
    setConfirmButtonEnabled(type == ViewType::Read);
    return true;
}

void AgreedPopupLayer::drawConfirmButton() {
    confirmButton_ = SetButton(frameNode(), "ui_btn_common_pop_bg02.png", {this, &AgreedPopupLayer::didConfirm},
                               {.name = "ConfirmButton", .y = 71, .z = frontZ});
    _putStrShadow(confirmButton_, center, center, "확 인", Style::caption);
    confirmButton_->setScale(1.3f);
}

void AgreedPopupLayer::setConfirmButtonEnabled(bool enabled) {
    // Nothing to do until drawConfirmButton has made the button.
    if (!confirmButton_) return;
    confirmButton_->setEnabled(enabled);
    confirmButton_->setColor(enabled ? Color3{255, 255, 255} : gray);
}

void AgreedPopupLayer::didConfirm() {
    // The listener runs before the pop-up closes, while the object that holds the callback is
    // still in place.
    confirmed();
    close();
}
