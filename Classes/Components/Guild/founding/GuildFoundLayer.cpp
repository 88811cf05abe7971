/*
 * Takes the player through founding a guild. The form gathers a name, an emblem from the editor
 * and the way of joining; the found button checks them and opens the choice of payment. That
 * choice leads to a single request, after which the price is booked, a notice appears and the
 * guild's data is fetched for the community view. The emblem node on the form holds the chosen ids
 * throughout, both for reopening the editor and for the request.
 */
#include "Classes/Components/Guild/founding/GuildFoundLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/emblem/GuildEmblemLayer.h"
#include "Classes/Components/Guild/emblem/GuildEmblemNode.h"
#include "Classes/Components/Guild/founding/CGuildSetupAlertLayer.h"
#include "Classes/Components/Guild/home/Membership.h"
#include "Classes/Components/Guild/management/TypedWords.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/Result.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using namespace GuildLayer;
using namespace Office;

namespace {

using AlertState = CGuildSetupAlertLayer::EViewState;

// `message` is the key of a text, not the text itself. The alert is returned so that the caller
// can set its callbacks.
CGuildSetupAlertLayer* showAlert(std::string_view message, AlertState state = AlertState::Notice) {
    return CGuildSetupAlertLayer::show(state, localizable("GuildFoundLayer_003"), localizable(message));
}

/// The server has taken the price itself, and its client has stored the guild.
void bookFounding(ECostType costType) {
    // Changes only the player's local role and balance, to match what the server has done.
    // `costType` must be the one that was sent, or the wrong balance would drop.
    auto price = CGuildDataManager::getInstance()->getGuildMakeNeedPrice();
    setPlayerMemberType(CGuildMemberData::EType::Master);
    costType == ECostType::Gold ? game().UseGold(price.gold) : game().UseCash(price.cash);
}

void showRefusal(int result) {
    // A player who is in a guild already can't use this form, so the message comes with a way out
    // of the office. Other results are treated as refusals of the name.
    if (result == Result::InAnotherGuild) return showServerErrorCodeMessage(result, [] { office().pressClose(); });
    showRefusalOfName(result);
}

}  // namespace

RefPtr<GuildFoundLayer> GuildFoundLayer::create() { return makeWith<GuildFoundLayer>(&GuildFoundLayer::init); }
GuildFoundLayer::GuildFoundLayer() = default;
GuildFoundLayer::~GuildFoundLayer() = default;

bool GuildFoundLayer::init() {
    RefPtr<Node> root = Layouts::load("GuildFoundLayer");
    if (!root) return false;
    addHall(this);
    addChild(root);
    bindButton(root, "ButtonMakeEmblem", {this, &GuildFoundLayer::didTouchEmblemButton});
    bindButton(root, "Button_MakeGuild", {this, &GuildFoundLayer::didTouchFoundButton});
    Layouts::part<Button>(root, "Button_Cancel")->setClickHandler([] { office().pressBack(); });
    freeJoinBox_ = Layouts::part<CheckBox>(root, "CheckBox_FreeJoin");
    freeJoinBox_->setClickHandler([] { game().PlayEffect(Effect::Button); });

    nameField_ = Layouts::part<TextField>(root, "TextField_Name");
    EditBox* box = nameField_->box();
    box->setMaxLength(longestGuildName);
    box->setAlign(Align::Center);
    // The hint is a node of its own, not part of the box: it goes when typing begins and comes
    // back only if the field is left empty.
    auto* placeholder = Layouts::part<Node>(root, "Text_PlaceHolder");
    box->began = {placeholder, [placeholder] { placeholder->setVisible(false); }};
    box->ended = {placeholder, [placeholder](EditBox* typed) { placeholder->setVisible(typed->text().empty()); }};

    emblem_ = GuildEmblemNode::create();
    Layouts::part<Node>(root, "EmblemNode")->addChild(emblem_);
    return true;
}

// ---- The emblem

/// A mark brings the other two parts with it.
bool GuildFoundLayer::hasEmblem() const { return emblem_->markId() != GuildEmblemNode::notSet; }

// Sets no view state, so the editor stays at `Founding` and only hands the ids back. The form
// hides after the editor is known to exist, because only `didMakeEmblem` shows it again.
void GuildFoundLayer::didTouchEmblemButton() {
    RefPtr<GuildEmblemLayer> editor = GuildEmblemLayer::create();
    if (!editor) return;
    editor->resultCallback = {this, &GuildFoundLayer::didMakeEmblem};
    editor->setEmblemWithData(emblem_->frameId(), emblem_->backgroundId(), emblem_->markId());
    setVisible(false);
    office().getBGLayer()->addChild(editor, zOrder(), "GuildEmblemLayer");
}

void GuildFoundLayer::didMakeEmblem(int frame, int background, int mark) {
    setVisible(true);
    // The frame alone tells whether anything was chosen, since a background or a mark brings one
    // with it. A choice without a mark is still taken over here, though `hasEmblem` won't let it
    // found a guild.
    if (frame == GuildEmblemNode::notSet) return;
    Layouts::part<Node>(this, "SpriteMakeEmblem")->setVisible(false);
    Layouts::part<Node>(this, "SpriteReplaceEmblem")->setVisible(true);
    Layouts::part<Node>(this, "Sprite_EmblemGuide")->setVisible(false);
    emblem_->setEmblemWithData(frame, background, mark);
}

// ---- Founding

void GuildFoundLayer::didTouchFoundButton() {
    // The first check that fails ends the chain, so a missing emblem is reported before a short
    // name. A name of exactly `shortestGuildName` passes, and when `checkGuildName` says no,
    // nothing further happens here.
    if (!hasEmblem()) {
        showAlert("GuildFoundLayer_001");
    } else if (nameField_->length() < shortestGuildName) {
        showAlert("GuildFoundLayer_000");
    } else if (checkGuildName(nameField_->text())) {
        CGuildSetupAlertLayer* choice = showAlert("GuildFoundLayer_002", AlertState::Payment);
        choice->cashCallback = {this, &GuildFoundLayer::didReceiveCashCallback};
        // Needs no check of the balance, as the alert has blocked the gold button if there is too
        // little.
        choice->goldCallback = {this, [this] { setupGuild(ECostType::Gold); }};
    }
}

void GuildFoundLayer::didReceiveCashCallback() {
    // The alert leaves the cash button usable even for a player with too little, so the balance is
    // checked here before a request goes out.
    if (office().canPay(Lack::Cash, CGuildDataManager::getInstance()->getGuildMakeNeedPrice().cash))
        setupGuild(ECostType::Cash);
}

// Reads the name, the emblem and the check box at the moment of sending. The booking captures only
// `costType` and doesn't need this screen, while the handlers for success and refusal are bound to
// it.
void GuildFoundLayer::setupGuild(ECostType costType) {
    GuildJoinType joinType = freeJoinBox_->isChecked() ? GuildJoinType::Free : GuildJoinType::ByRequest;
    askForChange(unowned([costType] { bookFounding(costType); }), {this, &GuildFoundLayer::didSetUpGuild},
                 {this, showRefusal})
        ->requestSetupGuild(nameField_->text(), emblem_->parts(), joinType, costType);
}

void GuildFoundLayer::didSetUpGuild() {
    CGuildSetupAlertLayer* alert = showAlert("GuildFoundLayer_005");
    // Both ways out of the notice lead on to the guild: it exists by now, and the form has nothing
    // left to do.
    alert->okCallback = alert->closeCallback = {this, &GuildFoundLayer::enterGuild};
}

void GuildFoundLayer::enterGuild() {
    // The view opens from the handler of the request, not beside it, so the guild's data is asked
    // for before the community view is shown.
    requestGuildInfoFromServer({this, [] { office().showView(OfficeView::GuildCommunity); }});
}
