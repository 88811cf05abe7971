#include "Classes/data/CGlobalData.h"

#include "Classes/common/Later.h"

void CGlobalData::PushStatus(VillageStatus, InQueue) { notBuiltYet(); }
VillageStatus CGlobalData::popStatus() { return notBuiltYet<VillageStatus>(); }
void CGlobalData::NoticeMessage(std::string_view, NoticePlace) { notBuiltYet(); }
void CGlobalData::removeParentToNode(Node*) { notBuiltYet(); }
void CGlobalData::setNewPost(bool) { notBuiltYet(); }
void CGlobalData::setNewChat(bool) { notBuiltYet(); }
void CGlobalData::showNoticePopup() { notBuiltYet(); }
void CGlobalData::noticePopupAction(std::string_view) { notBuiltYet(); }
void CGlobalData::ga_send_view(std::string_view) const { notBuiltYet(); }
void CGlobalData::ga_send_event(std::string_view, std::string_view, std::string_view) const { notBuiltYet(); }
