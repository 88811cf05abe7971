#include "Classes/Components/Guild/skills/CSkillBuyAlertLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/Components/Guild/skills/GuildSkills.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using namespace Office;

namespace GuildLayer {

CSkillBuyAlertLayer* CSkillBuyAlertLayer::show(int skillType, int level) {
    auto alert = makeWith<CSkillBuyAlertLayer>(&CSkillBuyAlertLayer::initWithSkill, skillType, level);
    alert->showOnOffice();
    return alert;
}

bool CSkillBuyAlertLayer::initWithSkill(int skillType, int level) {
    if (!initWithLayout("SkillBuyAlertLayer")) return false;
    addFrame("SkillBuyAlertBackgroundLayer", localizable("GuildShop_004"));
    Node* root = getRootNode();
    bindButton(root, "CashButton", {this, [this] { answer(cashCallback); }});
    bindButton(root, "ScoreButton", {this, [this] { answer(scoreCallback); }});
    Layouts::part<TextWidget>(root, "ContentText")->setText(skillBonusText(skillType, level));
    Layouts::part<Sprite>(root, "IconSprite")->setFrame(GetPicture(skillIcon(skillType)));
    showPrices(skillType);
    return true;
}

void CSkillBuyAlertLayer::showPrices(int skillType) {
    Node* root = getRootNode();
    auto [cash, score] = CGuildDataManager::getInstance()->getGuildSkillNeedPrice(skillType);
    auto* cashText = Layouts::part<TextWidget>(root, "CashPriceText");
    showPrice(cashText, cash);
    if (cash < 1 || game().GetCash() < cash) cashText->label()->setTextColor({255, 0, 0});

    const CGuildData* guild = game().GetPlayerGuildData();
    showPrice(Layouts::part<TextWidget>(root, "ScorePriceText"), score);
    setButtonActive(Layouts::part<Button>(root, "ScoreButton"), score >= 1 && guild && guild->score >= score);
}

void CSkillBuyAlertLayer::answer(const Callback<void()>& callback) {
    close();
    callback();
}

}  // namespace GuildLayer
