/*
 * Gives methods of the office layer bodies that do nothing except call notBuiltYet. Their
 * parameters have no names because nothing reads them.
 */
#include "Classes/office/kelMorOfficeLayer.h"

#include "Classes/common/Later.h"

// C++ allows a method one body in a program, so a line here has to go once the method gets a
// working body elsewhere.
void kelMorOfficeLayer::initBG(OfficeView) { notBuiltYet(); }
void kelMorOfficeLayer::drawBG(Draw) { notBuiltYet(); }
void kelMorOfficeLayer::closeAction() { notBuiltYet(); }
// Has to return something, so the template form names the pointer type; detailEquipLayer does the
// same.
Node* kelMorOfficeLayer::getBGLayer() const { return notBuiltYet<Node*>(); }
void kelMorOfficeLayer::ButtonCB(Node*) { notBuiltYet(); }
void kelMorOfficeLayer::stopSchedule() { notBuiltYet(); }
void kelMorOfficeLayer::openViewArmyMultiBack() { notBuiltYet(); }
void kelMorOfficeLayer::openViewItemMultiDisassemble() { notBuiltYet(); }
void kelMorOfficeLayer::openViewHeroUpgrade(int, bool) { notBuiltYet(); }
void kelMorOfficeLayer::returnToAttackManager() { notBuiltYet(); }
void kelMorOfficeLayer::closeWeaponListLayer() { notBuiltYet(); }
void kelMorOfficeLayer::NoblePopupNO() { notBuiltYet(); }
void kelMorOfficeLayer::closeStageMap(bool) { notBuiltYet(); }
void kelMorOfficeLayer::closeStagePop() { notBuiltYet(); }
void kelMorOfficeLayer::closeGuildArmyEdit() { notBuiltYet(); }
DetailLayer::CEquipLayer* kelMorOfficeLayer::detailEquipLayer() const {
    return notBuiltYet<DetailLayer::CEquipLayer*>();
}
void kelMorOfficeLayer::drawCollection_armyList(Node*, int) { notBuiltYet(); }
void kelMorOfficeLayer::recvNoblessPacket(int) { notBuiltYet(); }
void kelMorOfficeLayer::recvItemUpgrade(bool, int) { notBuiltYet(); }
void kelMorOfficeLayer::openViewResourceItemRewardConfirm(Node*) { notBuiltYet(); }
void kelMorOfficeLayer::setArmyCompound(Compound) { notBuiltYet(); }
