/*
 * Puts off a mission's upload by a tenth of a second and restarts the wait with each call.
 */
#include "Classes/data/quests/CMissionData.h"

#include "Classes/net/CWebClient.h"
#include "engine/scene/Director.h"

void CMissionData::updateMission() {
    // A mission that is claimed or finished is no longer sent.
    if (rewardStep >= RewardStep::Claimed) return;
    constexpr const char* upload = "upload";
    Director::unschedule(this, upload);  // the wait begins anew
    // The state is read when the time is up, so the latest progress goes out.
    Director::scheduleOnce(this, upload, 0.1f, {this, [this] { CWebClient::getInstance()->UpdateMission(this); }});
}
