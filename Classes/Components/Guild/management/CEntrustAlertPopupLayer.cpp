/*
 * Lets the player choose between two ranks for a member, then asks him to confirm the choice.
 * Either button opens a question about its own rank, and only agreeing to it hands the rank to the
 * callback and closes the choice. Nothing is booked or sent here; that is left to whoever called
 * show().
 */
#include "Classes/Components/Guild/management/CEntrustAlertPopupLayer.h"

#include "Classes/Components/Guild/home/GuildAlerts.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/office/OfficeAlerts.h"
#include "engine/text/RichText.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace GuildLayer {

using enum CGuildMemberData::EType;

CEntrustAlertPopupLayer* CEntrustAlertPopupLayer::show(CGuildMemberData* member, Chosen chosen) {
    auto popup = makeWith<CEntrustAlertPopupLayer>(&CEntrustAlertPopupLayer::initWithMember, member);
    popup->eventCallback_ = std::move(chosen);
    popup->showOnOffice(BackCode::GuildEntrust);
    return popup;
}

bool CEntrustAlertPopupLayer::initWithMember(CGuildMemberData* member) {
    if (!initWithLayout("EntrustAlertPopupLayer")) return false;
    member_ = member;
    bindButton(this, "MasterButton", {this, [this] { showAlertPopupLayer(Master, "CEntrustAlertPopupLayer_003"); }});
    bindButton(this, "SubMasterButton",
               {this, [this] { showAlertPopupLayer(SubMaster, "CEntrustAlertPopupLayer_005"); }});
    // Looked up once, when the popup opens. The sub-master button is off when no place is free or
    // the member has that rank already; the master button has neither condition.
    bool hasRoom = CGuildDataManager::getInstance()->getSubMasterCount() < CGuildDataManager::maxSubMasters;
    setButtonActive(Layouts::part<Button>(this, "SubMasterButton"), hasRoom && member->memberType != SubMaster);
    return true;
}

void CEntrustAlertPopupLayer::showAlertPopupLayer(CGuildMemberData::EType type, std::string_view messageKey) {
    auto* alert = Office::askOnOffice("", {this, [this, type] {
                                               eventCallback_(type);
                                               close();
                                           }});
    alert->setTitle(localizable("CEntrustAlertPopupLayer_002"));
    // A nickname may hold characters that look like markup, so it goes in as literal text.
    std::string whom =
        formatted(localizable("CEntrustAlertPopupLayer_001"), RichText::literal(member_->player->nickName));
    addLargeMessage(alert, formatted("%s\n%s", whom, localizable(messageKey)));
}

}  // namespace GuildLayer
