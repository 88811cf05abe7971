#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/common/Later.h"
#include "Classes/office/OfficeScreen.h"
#include "Classes/office/OfficeTables.h"

void Office::drawArmyList(ArmySelectMode, Selection) { notBuiltYet(); }
void Office::drawArmySlot() { notBuiltYet(); }
void Office::openViewArmyChoiceSlot() { notBuiltYet(); }
void Office::buyArmyInventorySlot() { notBuiltYet(); }
bool Office::checkHighGradeMaterial(Material) { return notBuiltYet<bool>(); }
void Office::showHighGradeMaterialAlert(std::string_view, Node*, int) { notBuiltYet(); }
void Office::openViewArmySell() { notBuiltYet(); }
void Office::setArmyCardSell() { notBuiltYet(); }
void Office::openViewArmyMultiSell() { notBuiltYet(); }
void Office::setArmyCardMultiSell() { notBuiltYet(); }
void Office::openViewArmyMultiBack() { notBuiltYet(); }
void Office::openViewArmyLevelUp() { notBuiltYet(); }
void Office::drawArmyLevelUpEffect(Node*) { notBuiltYet(); }
void Office::setArmyCardLvUp() { notBuiltYet(); }
void Office::openViewArmyRankUp() { notBuiltYet(); }
void Office::drawArmyCompound() { notBuiltYet(); }
void Office::setArmyCompound(Compound) { notBuiltYet(); }
void Office::goArmyCompoundScene(int) { notBuiltYet(); }
void Office::setArmyCardRankUp(CArmyData*) { notBuiltYet(); }
void Office::openViewArmyClassUp() { notBuiltYet(); }
void Office::openNoblePopup() { notBuiltYet(); }
void Office::NoblePopupNO() { notBuiltYet(); }
void Office::ActionOpenNoble() { notBuiltYet(); }
void Office::openViewArmyClassChoice() { notBuiltYet(); }
void Office::recvNoblessPacket(int) { notBuiltYet(); }
void Office::redrawArmyCollection() { notBuiltYet(); }
RefPtr<OfficeScreen> Office::makeArmyManagerView() { return notBuiltYet<RefPtr<OfficeScreen>>(); }
RefPtr<OfficeScreen> Office::makeArmyCollectionView() { return notBuiltYet<RefPtr<OfficeScreen>>(); }
RefPtr<OfficeScreen> Office::makeEquipmentCollectionView() { return notBuiltYet<RefPtr<OfficeScreen>>(); }
