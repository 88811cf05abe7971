/*
 * Runs the emblem editor: a preview, three grids of parts and a confirm button. A tap goes to the
 * grid of the open tab, which turns it into a slot; the matching id goes to the preview, and the
 * preview's change callbacks move the markers in the grids. So the markers follow the preview
 * whoever sets it, even for parts that it adds by itself. Confirming hands the ids to
 * `resultCallback`, for a change only after the server has been asked to save them.
 */
#include "Classes/Components/Guild/emblem/GuildEmblemLayer.h"

#include "Classes/Components/Guild/emblem/CGuildEmblemPartsTableView.h"
#include "Classes/Components/Guild/emblem/GuildEmblemNode.h"
#include "Classes/Components/Guild/home/Membership.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/scene/Director.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

#include <cmath>

using namespace GuildLayer;
using namespace Office;

namespace {

// Ties a tab to the preview's setter and change callback for the same kind, so that one index
// serves the tab, the grid and the emblem. Both are pointers to members and need an emblem to be
// used on.
struct Kind {
    std::string_view tab;
    void (GuildEmblemNode::*set)(int id);
    Callback<void(int id)> GuildEmblemNode::*changed;
};
/// In the order of `PartsType`.
constexpr Kind kinds[] = {
    {"FrameTab", &GuildEmblemNode::setEmblemFrameID, &GuildEmblemNode::frameChanged},
    {"BackgroundTab", &GuildEmblemNode::setEmblemBgID, &GuildEmblemNode::backgroundChanged},
    {"MarkTab", &GuildEmblemNode::setEmblemMarkID, &GuildEmblemNode::markChanged},
};
// `grids_` has room for three, so a further kind needs a larger array as well.
constexpr int kindCount = std::size(kinds);

// The farthest that a finger may move, as |x| + |y|, and still choose a part: 3 and 2 pass, 4 and
// 3 don't. The grids get the same value as their reach.
constexpr float longestTap = 5;

struct TabLook {
    std::string_view picture;
    Color4 color;
    float fontSize;
};
constexpr TabLook openTab{"ui_wr_tab_btn01_bg.png", {255, 245, 233}, 36};
constexpr TabLook closedTab{"ui_wr_tab_btn02_bg.png", {51, 39, 23}, 30};

}  // namespace

RefPtr<GuildEmblemLayer> GuildEmblemLayer::create() { return makeWith<GuildEmblemLayer>(&GuildEmblemLayer::init); }
GuildEmblemLayer::GuildEmblemLayer() = default;
GuildEmblemLayer::~GuildEmblemLayer() = default;

bool GuildEmblemLayer::init() {
    root_ = Layouts::load("GuildEmblemLayer");
    if (!root_ || !initWithDim(0)) return false;
    addChild(root_);
    confirmButton_ = Layouts::part<Button>(root_, "ButtonMakeEmblem");
    confirmButton_->setClickHandler({this, &GuildEmblemLayer::didTouchConfirmButton});
    // Connects the change callbacks while `grids_` is still empty. That works only because no part
    // is set before the loop below has made the grids that `didChangePart` uses.
    drawEmblem();
    for (int kind = 0; kind < kindCount; ++kind) {
        grids_[kind] = CGuildEmblemPartsTableView::create(static_cast<CGuildEmblemPartsTableView::PartsType>(kind));
        grids_[kind]->tableView()->setTapReach(longestTap);
        addChild(grids_[kind]);
        bindButton(root_, kinds[kind].tab, {this, [this, kind] { showTab(kind); }});
    }
    // Has to follow the loop, since it shows or hides each of the grids.
    showTab(0);
    backKey().pushPopup(this, BackCode::GuildPopup);
    return true;
}

void GuildEmblemLayer::drawEmblem() {
    emblem_ = GuildEmblemNode::create();
    Layouts::part<Node>(root_, "EmblemNode")->addChild(emblem_);
    for (int kind = 0; kind < kindCount; ++kind)
        emblem_.get()->*kinds[kind].changed = {this, [this, kind](int id) { didChangePart(kind, id); }};
}

// Doubles as the switch of the confirm button in a change. Called before the editor runs, it turns
// the button off; `didChangePart` calls it again with the same state once the editor runs, and
// that turns it on. Founding leaves the button as the layout has it.
void GuildEmblemLayer::setViewState(EViewState state) {
    viewState_ = state;
    if (state != EViewState::Change) return;
    // The guild's own emblem is set before the editor shows, and there is nothing to save until a part changes.
    setButtonActive(confirmButton_, isRunning());
    Layouts::part<Sprite>(confirmButton_, "SpriteMakeEmblem")->setFrame(GetPicture("09_a_emblem_BG_btn_txt02.png"));
}

// Marks the slots too, through the preview's callbacks. A `notSet` from a founding screen without
// an emblem is passed over and marks nothing.
void GuildEmblemLayer::setEmblemWithData(int frame, int background, int mark) {
    emblem_->setEmblemWithData(frame, background, mark);
}

// ---- Choosing

void GuildEmblemLayer::showTab(int kind) {
    currentTab_ = kind;
    for (int each = 0; each < kindCount; ++each) {
        grids_[each]->setVisible(each == kind);
        const TabLook& look = each == kind ? openTab : closedTab;
        auto* tab = Layouts::part<Button>(root_, kinds[each].tab);
        tab->setNormalPicture(look.picture);
        Label* title = Layouts::part<TextWidget>(tab, "TitleText")->label();
        title->setTextColor(look.color);
        title->setFontSize(look.fontSize);
    }
}

void GuildEmblemLayer::onTouchEnded(Touch& touch) {
    Vec2 moved = touch.position() - touch.start();
    if (std::abs(moved.x) + std::abs(moved.y) > longestTap) return;
    if (std::optional<int> slot = grids_[currentTab_]->slotAt(touch.position())) selectSlot(*slot);
}

// A locked slot only plays the refusing sound. Otherwise slot 4 sets part 5, and the marker moves
// when the setter calls back. Choosing the part that is set already plays the button sound but
// calls nothing back.
void GuildEmblemLayer::selectSlot(int slot) {
    bool isUnlocked = grids_[currentTab_]->isUnlocked(slot);
    if (isUnlocked) std::invoke(kinds[currentTab_].set, *emblem_, slot + 1);
    game().PlayEffect(isUnlocked ? Effect::Button : Effect::Refused);
}

// Runs once for each part that really changes: a first mark on an empty emblem comes here for the
// frame, the background and then the mark.
void GuildEmblemLayer::didChangePart(int kind, int id) {
    if (isRunning()) setViewState(viewState_);
    Layouts::part<Node>(root_, "EmblemGuide")->setVisible(false);
    grids_[kind]->selectSlot(id - 1);
}

// ---- Confirming

void GuildEmblemLayer::didTouchConfirmButton() {
    game().PlayEffect(Effect::Button);
    viewState_ == EViewState::Change ? updateEmblemStateToServer() : finish();
}

void GuildEmblemLayer::updateEmblemStateToServer() {
    EmblemParts parts = emblem_->parts();
    // Keeps its own copy of the parts, so the guild's record gets the ids that were sent even if
    // the preview changes meanwhile. The guild is looked up when this runs, not when it is made.
    auto book = [parts] {
        CGuildData* guild = game().GetPlayerGuildData();
        if (!guild) return;
        guild->emblemFrame = parts.frame;
        guild->emblemBackground = parts.background;
        guild->emblemMark = parts.mark;
    };
    askForChange(unowned(book), {this, &GuildEmblemLayer::finish})->requestUpdateGuildEmblem(game().m_hGuildID, parts);
}

// Closing is put off, so the editor and its preview are still there while `resultCallback` runs.
// The founding screen takes a frame of `notSet` as nothing chosen.
void GuildEmblemLayer::finish() {
    Director::runLater(this, &GuildEmblemLayer::close);
    resultCallback(emblem_->frameId(), emblem_->backgroundId(), emblem_->markId());
}
