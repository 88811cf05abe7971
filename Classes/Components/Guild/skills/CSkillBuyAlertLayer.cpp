/*
 * Shows a popup with a skill's bonus at the given level and its two prices, and reports which
 * price was chosen. The level goes into the bonus text alone; the prices are asked for by skill
 * type. The alert is already on the office when show() returns it, and the caller then sets the
 * two callbacks.
 */
#include "Classes/Components/Guild/skills/CSkillBuyAlertLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/Components/Guild/skills/GuildSkills.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/kelMorOfficeLayer.h"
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
    // The lambdas read the callbacks at the press, so callbacks set after show() still count.
    bindButton(this, "CashButton", {this, [this] { answer(cashCallback); }});
    bindButton(this, "ScoreButton", {this, [this] { answer(scoreCallback); }});
    showText(this, "ContentText", skillBonusText(skillType, level));
    part<Sprite>("IconSprite")->setFrame(GetPicture(skillIcon(skillType)));
    showPrices(skillType);
    return true;
}

void CSkillBuyAlertLayer::showPrices(int skillType) {
    auto [cash, score] = CGuildDataManager::getInstance()->getGuildSkillNeedPrice(skillType);
    auto* cashText = part<TextWidget>("CashPriceText");
    showPrice(cashText, cash);
    // Too little cash reddens the price but leaves the button active: at a price of 100, a player
    // with 99 can still press it.
    if (cash < 1 || game().GetCash() < cash) cashText->label()->setTextColor({255, 0, 0});

    const CGuildData* guild = game().GetPlayerGuildData();
    showPrice(part<TextWidget>("ScorePriceText"), score);
    // The score button is switched off instead when there is no guild, the price is below 1 or the
    // score falls short.
    setButtonActive(part<Button>("ScoreButton"), score >= 1 && guild && guild->score >= score);
}

void CSkillBuyAlertLayer::answer(const Callback<void()>& callback) {
    close();
    callback();
}

}  // namespace GuildLayer
