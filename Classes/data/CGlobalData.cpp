/*
 * Builds and keeps the one shared game state object. The first call of getInstance creates it, and
 * its constructor makes a record for each member in its list, so these pointers begin non-null.
 * destroyInstance lets go of the object, and the next getInstance starts over with fresh records.
 */
#include "Classes/data/CGlobalData.h"

#include "Classes/data/AccountRecords.h"
#include "Classes/data/BattleLogRecords.h"
#include "Classes/data/BattleResults.h"
#include "Classes/data/CArmyData.h"
#include "Classes/data/CBattleInfo.h"
#include "Classes/data/CEquipItem.h"
#include "Classes/data/CGateData.h"
#include "Classes/data/CHeroData.h"
#include "Classes/data/CMakeItemData.h"
#include "Classes/data/CMatchData.h"
#include "Classes/data/CMissionData.h"
#include "Classes/data/CPostData.h"
#include "Classes/data/CResourceItem.h"
#include "Classes/data/CSecretShopInfo.h"
#include "Classes/data/CStageInfo.h"
#include "Classes/data/CUserPointData.h"
#include "Classes/data/FormationRecords.h"
#include "Classes/data/FriendInfo.h"
#include "Classes/data/GuildRecords.h"
#include "Classes/data/ShopRecords.h"
#include "Classes/village/CObjectManager.h"
#include "Classes/village/CUnitManager.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Menu.h"

static RefPtr<CGlobalData> instance;

CGlobalData* CGlobalData::getInstance() {
    // The pointer is set after the constructor has returned. A record made there must not call
    // getInstance itself, or it would find the pointer still empty and start a second
    // construction.
    if (!instance) instance = new CGlobalData();
    return instance;
}

// Pointers fetched earlier may no longer be valid after this, so callers have to ask getInstance
// again.
void CGlobalData::destroyInstance() { instance = nullptr; }

// Current and saved formations are separate objects, so changing one leaves the other alone.
CGlobalData::CGlobalData()
    : userPoint(new CUserPointData()),
      settingInfo(new CSettingInfo()),
      shield(new CShieldData()),
      newsInfo(new CNewsInfo()),
      friendInfo(new FriendInfo()),
      activeObject(new CActiveObject()),
      productReward(new CProductReward()),
      needBuyPopup(new CPopupData()),
      gateData(new CGateData()),
      heroFormation(new CHeroFormationInfo()),
      summonFormation(new CArmyFormationInfo()),
      savedHeroFormation(new CHeroFormationInfo()),
      savedSummonFormation(new CArmyFormationInfo()),
      stageInfo(new CStageInfo()),
      matchData(new CMatchData()),
      battleInfo(new CBattleInfo()),
      stageRewardInfo(new CStageRewardInfo()),
      battleRecord(new CBattleRecordInfo()),
      secretShop(new CSecretShopInfo()),
      tutorialInfo(new CTutorialInfo()) {}

// Defined here, where the includes make the record types complete.
CGlobalData::~CGlobalData() = default;
