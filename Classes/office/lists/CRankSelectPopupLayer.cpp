/*
 * Lets the player pick a civilisation and a soldier type for a card and shows what the picks cost.
 * Both kinds run through the same code on a Choice, which keeps the picked index together with the
 * buttons, picture and flash that show it. Set-up binds the widgets to the two choices; after that
 * a tap changes the index in select, and updateState redraws prices, buttons and pictures from it.
 * The result leaves only through okCallback, when OK is pressed.
 */
#include "Classes/office/lists/CRankSelectPopupLayer.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Widgets.h"

#include <cctype>

namespace RankSelectLayer {

namespace {

constexpr int noChoice = -1;

/// Just above the picture.
RefPtr<Skeleton> addAnimation(std::string_view figure, Node* picture) {
    auto animation = Skeleton::create(figure);
    animation->setPosition(picture->position());
    // Without a parent the animation stays unattached, and only the returned reference holds it.
    if (picture->parent()) picture->parent()->addChild(animation, picture->zOrder() + 1);
    return animation;
}

std::string buttonPicture(std::string name, bool isOn) {
    // Button pictures start in lower case, while the large picture takes the name as it stands:
    // Asia gives asia_button_on.png here, but Asia.png in updateState.
    name[0] = static_cast<char>(std::tolower(name[0]));
    return formatted("Images/RankSelectLayer/%s_button_%s.png", name, isOn ? "on" : "off");
}

}  // namespace

RefPtr<CRankSelectPopupLayer> CRankSelectPopupLayer::create(int targetRank, int civil, int soldierType) {
    return makeWith<CRankSelectPopupLayer>(&CRankSelectPopupLayer::initWithRank, targetRank, civil, soldierType);
}

CRankSelectPopupLayer::CRankSelectPopupLayer() = default;
CRankSelectPopupLayer::~CRankSelectPopupLayer() = default;

bool CRankSelectPopupLayer::initWithRank(int targetRank, int civil, int soldierType) {
    if (!initWithLayout("RankSelectPopupLayer")) return false;
    targetRank_ = targetRank;
    civil_.selected = civil;
    civil_.names = {"Asia", "Europe", "America"};
    type_.selected = soldierType;
    type_.names = {"warrior", "archer", "magic"};

    drawCard();
    // setUp walks through the names, and updateState needs the buttons and sprites that setUp
    // finds, so the order of names, setUp and updateState must stay.
    setUp(civil_, "Civil", "termsup_02_civilization");
    setUp(type_, "Type", "termsup_02_type");
    part<Button>("OKButton")->setClickHandler({this, &CRankSelectPopupLayer::didTouchOKButton});
    updateState();
    return true;
}

void CRankSelectPopupLayer::drawCard() {
    constexpr int firstRankWithName = 3;
    auto show = [this](std::string_view name, std::string_view pictures) {
        Sprite* sprite = part<Sprite>(name);
        // The grade fills in the number: 3 gives ui_card_frame_03.png.
        sprite->setFrame(GetPicture(formatted(pictures, targetRank_)));
        return sprite;
    };
    addAnimation("termsup_02_slot_base", show("CardFrameSprite", "ui_card_frame_%02d.png"))->play(0, "animation", true);
    show("RankSprite", "ui_unit_big_rank_%02d.png");
    if (targetRank_ >= firstRankWithName) show("CardNameSprite", "ui_card_name_%02d.png")->setVisible(true);
}

void CRankSelectPopupLayer::setUp(Choice& choice, std::string_view kind, std::string_view figure) {
    for (int i = 0; i < std::ssize(choice.names); ++i) {
        // Widget names count from 1 but indexes from 0, so CivilSelectButton_01 picks index 0.
        Button* button = part<Button>(formatted("%sSelectButton_%02d", kind, i + 1));
        // The handler keeps a reference to the Choice, which must therefore live as long as the
        // popup, as its members do.
        button->setClickHandler({this, [this, &choice, i] { select(choice, i); }});
        choice.buttons.push_back(button);
    }
    choice.sprite = part<Sprite>(formatted("%sSprite", kind));
    choice.animation = addAnimation(figure, choice.sprite);
    choice.animation->setVisible(false);
    choice.animation->setEndListener({this, [&choice] { choice.animation->setVisible(false); }});
}

/// The chosen one again takes the choice back. A new picture appears half way through its flash.
void CRankSelectPopupLayer::select(Choice& choice, int index) {
    game().PlayEffect(Effect::Button);
    choice.selected = choice.selected == index ? noChoice : index;
    // An action left from the last tap would show the picture later, even though the choice may
    // have been taken back by then.
    choice.sprite->stopAllActions();
    choice.animation->clearTracks();
    choice.animation->setVisible(choice.selected != noChoice);
    if (choice.selected != noChoice) {
        choice.animation->play(0, "animation", false);
        // Must start before updateState, which hides the picture as long as an action runs on it.
        // The frame is changed while it is hidden, and act::show then reveals it.
        choice.sprite->run(act::sequence({act::wait(choice.animation->playingLength() / 2), act::show()}));
    }
    updateState();
}

void CRankSelectPopupLayer::updateState() {
    // A kind without a choice goes to the price table as -1.
    auto [forCivil, forType] = tables().getArmyRankSelectPrice(targetRank_, civil_.selected, type_.selected);
    for (auto [text, price] :
         {std::pair{"CivilPriceText", forCivil}, {"TypePriceText", forType}, {"TotalPriceText", forCivil + forType}})
        showNumber(this, text, price);

    for (Choice* choice : {&civil_, &type_}) {
        // On opening no action is running, so a choice made earlier appears at once, without the
        // flash.
        choice->sprite->setVisible(choice->selected != noChoice && !choice->sprite->isActing());
        for (int i = 0; i < std::ssize(choice->names); ++i) {
            std::string face = buttonPicture(std::string(choice->names[i]), i == choice->selected);
            choice->buttons[i]->setPictures(face, face, face);
            if (i == choice->selected)
                choice->sprite->setFrame(GetPicture(formatted("Images/RankSelectLayer/%s.png", choice->names[i])));
        }
    }
}

void CRankSelectPopupLayer::didTouchOKButton() {
    game().PlayEffect(Effect::Button);
    // Runs before the popup closes, and gets -1 for a kind that was left open.
    okCallback(civil_.selected, type_.selected);
    close();
}

}  // namespace RankSelectLayer
