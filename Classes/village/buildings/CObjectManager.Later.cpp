/*
 * Gives CObjectManager methods placeholder bodies that do nothing except call notBuiltYet. They
 * read no argument and no field, so a call has no effect on the building beyond what notBuiltYet
 * itself does. The bodies don't depend on each other and need no order of calls.
 */
#include "Classes/village/buildings/CObjectManager.h"

#include "Classes/common/Later.h"

void CObjectManager::SetOBJECT_STATUS() { notBuiltYet(); }
// Parameters stay unnamed because no body reads them; a name would only bring warnings about
// unused parameters.
void CObjectManager::SetFlipX(bool) { notBuiltYet(); }
void CObjectManager::SetOpacity(uint8_t) { notBuiltYet(); }
void CObjectManager::SetColor(Color3) { notBuiltYet(); }
void CObjectManager::StopAllActions() { notBuiltYet(); }
void CObjectManager::setAreaZone(Color4, Node*) { notBuiltYet(); }
void CObjectManager::delAreaZone(Node*) { notBuiltYet(); }
// Methods with a result must name its type in angle brackets, since C++ does not deduce a template
// argument from a return statement.
int CObjectManager::getNeedRes() const { return notBuiltYet<int>(); }
bool CObjectManager::isActiveNow() const { return notBuiltYet<bool>(); }
void CObjectManager::StartBuild() { notBuiltYet(); }
void CObjectManager::doUpgrade(int) { notBuiltYet(); }
void CObjectManager::cancelUpgrade() { notBuiltYet(); }
void CObjectManager::doActConstructTimer() { notBuiltYet(); }
void CObjectManager::EndBuild(Completion, int) { notBuiltYet(); }
void CObjectManager::CompleteBuild(Completion) { notBuiltYet(); }
void CObjectManager::doCheckUpgrade() { notBuiltYet(); }
void CObjectManager::goCheckUpgrade() { notBuiltYet(); }
void CObjectManager::CompProductItem() { notBuiltYet(); }
void CObjectManager::StopProduct() { notBuiltYet(); }
void CObjectManager::CompleteEND() { notBuiltYet(); }
int CObjectManager::MoveProduct() { return notBuiltYet<int>(); }
void CObjectManager::SetSaveAni(int) { notBuiltYet(); }
void CObjectManager::doActionSaveing() { notBuiltYet(); }
void CObjectManager::doCheckMYS() { notBuiltYet(); }
void CObjectManager::drawEventTime() { notBuiltYet(); }
void CObjectManager::setOBJ_EVENT_Ready() { notBuiltYet(); }
void CObjectManager::setOBJ_EVENT_ANI() { notBuiltYet(); }
void CObjectManager::doMYSHelped() { notBuiltYet(); }
void CObjectManager::RewardEvent(int) { notBuiltYet(); }
void CObjectManager::EndEventNow() { notBuiltYet(); }
void CObjectManager::CancelEvent(int) { notBuiltYet(); }
