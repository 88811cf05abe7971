/*
 * Raises the hero in office().heroId by a level. setHeroUpgrade checks the crests and the gold,
 * doHeroUpgrade takes the cost and asks the server, and raise applies the new level and redraws
 * what is open. Each stage works out its own HeroStep from the hero's level at that moment.
 */
#include "Classes/office/heroes/HeroUpgrade.h"

#include "Classes/app/LocalNotifications.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/replies/CardReplies.h"
#include "Classes/office/heroes/HeroFigure.h"
#include "Classes/office/heroes/HeroOperations.h"
#include "Classes/office/kelMorOfficeLayer.h"

namespace Office {

namespace {

// In this tutorial step the level rises on the spot, without a request to the server.
constexpr int upgradeLesson = 519;

void raise(CHeroData& hero, int level) {
    constexpr int levelUpSound = 19;
    game().PlayEffect(levelUpSound);
    hero.level = level;
    hero.updateMaxActingPoints();
    game().updateActing();
    QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::HeroUpgraded, 1);

    // The reply can come after the player has moved on, so only what is still open is drawn again.
    if (office().popup() && office().isOpen()) openViewHeroUpgrade(hero.heroId, Celebrate::Yes);
    if (office().viewId == OfficeView::HeroManager && office().isOpen())
        drawHeroChar(office().getBGLayer(), office().heroId, MidX - 380, MidY - 150, HeroStand::WithInfoMark);
}

void doHeroUpgrade() {
    CHeroData* hero = game().getHeroDataWithHeroId(office().heroId);
    if (!hero) return;
    HeroStep step(*hero);
    // Taken before the reply; a successful one then sets gold and crests to the server's own
    // amounts.
    game().UseResource(step.crestId, step.crestCount);
    game().UseGold(step.expCost);
    // The tutorial's hero is not the server's.
    const CTutorialInfo& tutorial = *game().tutorialInfo;
    if (tutorial.isRunning && tutorial.step == upgradeLesson) return raise(*hero, hero->level + 1);

    CWebClient::ask(hero, [hero](int result, const HeroLevelUpReply& reply) {
        if (result != 0) return GuildLayer::showServerErrorCodeMessage(result, SnsLoginLayer::restartGame);
        game().SetGold(reply.gold);
        game().SetResource(reply.crestsLeft.resourceId, reply.crestsLeft.count);
        raise(*hero, reply.level);
        handleActingNotificationEvent(game().settingInfo->actionPointPush);
    })->ReqCardLevelUP(hero->heroKey, step.crestId);
}

}  // namespace

// The base comes first because it brings crestCount and expCost, and crestId has to be set before
// lacksCrests reads it. A hero at level 5 asks for enchant info 4.
HeroStep::HeroStep(const CHeroData& hero)
    : _HERO_ENCHANT_INFO(game().GetHeroEnchantInfo(hero.level - 1)),
      crestId(getCrestRankToType(game().GetHeroInfo(hero.heroId, hero.level).activeCivil, crestRank)),
      exists(hero.level < maxLevel),
      lacksCrests(game().GetResource(crestId) < crestCount),
      lacksGold(game().GetGold() < expCost) {}

void setHeroUpgrade(Node* sender) {
    const CHeroData* hero = game().getHeroDataWithHeroId(office().heroId);
    if (!hero) return;
    HeroStep step(*hero);
    // Crests are checked first; when they fall short, gold isn't asked about.
    if (office().hasCrests(step.crestId, step.crestCount) && office().canPay(Lack::Gold, step.expCost, doHeroUpgrade))
        return doHeroUpgrade();
    // ButtonCB disabled the item when it was pressed. Without an upgrade it has to work again.
    if (auto* button = dynamic_cast<MenuItem*>(sender)) button->setEnabled(true);
}

}  // namespace Office
