/*
 * Shows one civilisation's exploration and drives it through its steps: choose a hero, wait or
 * pay, collect. The state itself lives in Exploration; the panel reads it in updateViewState and
 * redraws the hero, the text and the button when it differs from the status last drawn. A press
 * goes through onButton, and the end of the lead timer goes straight to complete. Each step
 * changes Exploration first and then calls statusCallback, on which the owner must call
 * updateViewState, since the panel does not redraw itself.
 */
#include "Classes/office/defence/CExploreNode.h"

#include "Classes/Components/Menu/CLeadTimer.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameClockText.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/defence/CExploreChoiceHeroPopupLayer.h"
#include "Classes/office/heroes/HeroFigure.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"

using namespace Office;
using enum Exploration::Status;

namespace {

// In the order of the civilisation numbers, which start at 1: number 2 takes titles[1], the
// European one.
constexpr std::string_view titles[] = {"07_heroexplo_asia_title2.png", "07_heroexplo_eu_title2.png",
                                       "07_heroexplo_ame_title2.png"};
constexpr TextStyle timeStyle{.size = 24, .outline = {51, 44, 31}, .kerning = 4, .align = Align::Left};
constexpr TextStyle lackStyle{.size = 24, .color = {255, 96, 64}, .outline = {51, 36, 6}, .kerning = 4};
constexpr TextStyle priceStyle{
    .size = 30, .color = {255, 244, 227}, .outline = {64, 24, 9}, .kerning = 4, .align = Align::Right};
constexpr TextStyle tooDearStyle{
    .size = 30, .color = {244, 54, 16}, .outline = {32, 32, 32}, .kerning = 4, .align = Align::Right};

}  // namespace

RefPtr<CExploreNode> CExploreNode::createWithCivil(int civil) {
    return makeWith<CExploreNode>(&CExploreNode::initWithCivil, civil);
}

CExploreNode::CExploreNode() = default;
CExploreNode::~CExploreNode() = default;

bool CExploreNode::initWithCivil(int civil) {
    // Refused before anything is drawn, because the number is used as an index into titles.
    if (civil < 1 || civil > std::ssize(titles)) return false;
    civil_ = civil;
    Node* frame = drawPanel(this, "07_heroexplo_herobox2.png", {30, 20, 2, 2}, {0, 455}, {});
    frame->setAnchor(Anchor::bottomLeft);
    // The panel takes the size of its frame here, before height() is used to place the title.
    setContentSize(frame->contentSize());
    drawSprite(this, titles[civil - 1], {.y = height() - 31});

    // The holders are fixed points in the panel. Their contents can be thrown away and drawn anew
    // while their places stay as they are.
    auto holderAt = [this](int y) {
        auto holder = Node::create();
        drawSprite(this, holder, {.y = y});
        return holder;
    };
    heroHolder_ = holderAt(0);
    buttonHolder_ = holderAt(81);
    countdown_ = holderAt(183);
    // The caption ends 18 left of the holder's middle and the time starts at the middle, so a time
    // of changing width grows to the right and does not push the caption.
    _putStr(countdown_, -18, 0, localizable("ActingButtonItem_000"),
            timeStyle.colored({255, 230, 23}).aligned(Align::Right));
    timeLabel_ = _putStr(countdown_, 0, 0, "", timeStyle);

    leadTimer_ = CLeadTimer::createWithLeadTimeSec(Exploration::seconds);
    leadTimer_->tickCallback = {this, &CExploreNode::showTime};
    leadTimer_->finishCallback = {this, &CExploreNode::complete};
    addChild(leadTimer_);
    return true;
}

// ---- Drawing

void CExploreNode::updateViewState() {
    Exploration::Status status = Exploration::statusOf(civil_);
    // The new status is stored and the old one compared in one step. status_ is empty at first and
    // so equals no status, which makes the first call always draw. Later calls with the same
    // status leave the running timer and animation alone.
    if (std::exchange(status_, status) == status) return;
    // The timer gets the recorded start time and not the present one, so a panel opened halfway
    // through an exploration doesn't begin the wait again.
    if (status == Exploring)
        leadTimer_->startTimer(Exploration::recordOf(civil_)->startTime);
    else
        leadTimer_->stopTimer();
    countdown_->setVisible(status == Exploring);
    drawHero();
    drawLayoutWithStatus();
}

void CExploreNode::drawHero() {
    heroHolder_->removeAllChildren();
    // Just these two statuses have a hero to show, and for them the code relies on recordOf
    // returning a record.
    if (status_ != Exploring && status_ != Complete) {
        drawSprite(heroHolder_, "07_heroexplo_questionmark.png", {.y = 303});
        return;
    }
    int heroId = Exploration::recordOf(civil_)->heroKey;
    Skeleton* figure = drawHeroFigure(heroHolder_, heroId, 0, 196, 0);
    if (!figure) return;
    figure->setSkew({});
    setEquipBaseItem(figure, heroId);
    figure->play(0, status_ == Exploring ? "walk" : "victory", true);
}

void CExploreNode::drawLayoutWithStatus() {
    buttonHolder_->removeAllChildren();
    // The text keys count from 1 while the statuses count from 0: status 1 reads CExploreNode_002.
    // The order of the enum is therefore tied to the text table.
    std::string text = localizable(formatted("CExploreNode_%03d", static_cast<int>(*status_) + 1));
    // With nobody to send, the reason stands in the button's place and no button is drawn.
    if (status_ == NoHero || status_ == NoVillager) {
        _putStr(buttonHolder_, 0, 0, text, lackStyle);
        return;
    }
    _putStr(buttonHolder_, 0, 59, text, Style::outlined.colored(status_ == Exploring ? Color4{255, 228, 0} : white));
    drawButton();
}

// The status serves as index into steps and as the button's tag. Ready, Exploring and Complete
// must therefore keep the values 0 to 2 in this order; the statuses without a button never come
// here.
void CExploreNode::drawButton() {
    constexpr std::string_view steps[] = {"Send", "Finish", "Collect"};
    int step = static_cast<int>(*status_);
    Node* button = SetButton(buttonHolder_, status_ == Exploring ? "ui_buy_btn.png" : "ui_buy_btn02.png",
                             {this, &CExploreNode::onButton},
                             {.name = formatted("%sButton%d", steps[step], civil_), .z = OfficeZ::Panel, .tag = step});
    if (status_ == Ready) {
        drawSprite(button, "07_heroexplo_choosebtn.png");
    } else if (status_ == Exploring) {
        drawPrice(button);
    } else {
        drawSprite(button, "07_heroexplo_icon.png", {.x = 44});
        drawSprite(button, "07_heroexplo_getbtn.png", {.x = 135});
    }
}

void CExploreNode::drawPrice(Node* button) {
    int price = instantPrice();
    drawSprite(button, "ui_buy_icon_ruby.png", {.x = 49});
    // The price turns red when the player has less cash than it costs; having exactly enough
    // counts as affordable.
    _putStr(button, button->width() - 24, center, CommaNumber(price),
            game().GetCash() >= price ? priceStyle : tooDearStyle);
}

void CExploreNode::showTime(int secondsLeft) {
    // The timer may tick more often than once a second; the text is set again only when the number
    // differs. The initial -1 lets the first time from 0 up through.
    if (std::exchange(shownSeconds_, secondsLeft) == secondsLeft) return;
    timeLabel_->setText(getTimeToSecString(secondsLeft, ClockText::HoursMinutesSeconds));
}

// A negative time from the timer counts as 0 before it is turned into a price.
int CExploreNode::instantPrice() const { return doTimeToSsen(std::max(leadTimer_->calculateElapsedTime(), 0)); }

// ---- The steps

void CExploreNode::onButton() {
    if (status_ == Ready) return showChoiceHero();
    if (status_ == Exploring) return instantComplete();
    Exploration::collect(civil_);
    statusCallback();
}

void CExploreNode::showChoiceHero() {
    auto choice = CExploreChoiceHeroPopupLayer::create();
    choice->choiceCallback = {this, &CExploreNode::startExplore};
    choice->show(BackCode::Confirmation, SPopupLayer::Entrance::AtOnce);
}

void CExploreNode::startExplore(CHeroData* hero) {
    Exploration::start(civil_, *hero);
    statusCallback();
}

// The price is worked out at the press and that same figure is both checked and charged. If canPay
// refuses, nothing is spent and the exploration goes on; leaveCallback goes with the request for
// the way to the shop.
void CExploreNode::instantComplete() {
    int price = instantPrice();
    if (!game().canPay(Lack::Cash, price, leaveCallback)) return;
    game().UseCash(price, Report::ToServer);
    complete();
}

// The end of the timer and a paid finish both come here, so both lead to the same Complete status,
// with the reward still to be collected.
void CExploreNode::complete() {
    Exploration::complete(civil_);
    statusCallback();
}
