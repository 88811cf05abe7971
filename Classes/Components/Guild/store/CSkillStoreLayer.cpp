/*
 * Sells timed skills for guild coins and keeps their goods in step with what is running. A press
 * is checked against the limit of running skills, then sent to the server; bookStoreSkill() starts
 * the skill locally and takes the coins, and the shelf is refreshed. From then on the good shows
 * itself as active and can't be bought again until the skill is gone from the game data.
 */
#include "Classes/Components/Guild/store/CSkillStoreLayer.h"

#include "Classes/Components/Guild/home/Membership.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/OfficeAlerts.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

#include <optional>

using namespace Office;

namespace GuildLayer {

namespace {

int64_t keepingTimeOf(const Value& skill) { return tables().getStoreSkillKeepingTime(skill["ID"].toInt()); }

class CStoreSkillNode : public StoreGood {
public:
    enum class Effect { Increases, Decreases };

    // The effect chooses the sentence around the value, since the table's number is the same kind
    // of integer for both.
    CStoreSkillNode(int number, const Value& skill, Effect effect)
        : StoreGood("StoreSkillNode", skill, formatted("BuyStoreSkill%d", number)) {
        setContentSize(Layouts::part<Node>(root(), "BackgroundImageView")->contentSize());
        text("NameText")->setText(storeText(skill["Name"], "\n"));
        const char* valueKey = effect == Effect::Increases ? "CStoreSkillNode_000" : "CStoreSkillNode_005";
        text("ValueText")->setText(formatted(localizable(valueKey), skill["Value"].toInt()));
        auto* icon = Layouts::part<Sprite>(root(), "IconSprite");
        icon->setFrame(GetPicture(storeSkillIcon(number)));
        icon->setPosition(Layouts::part<Node>(root(), "FrameSprite")->position() + Vec2{0, 2.75f});
    }

    void updateState() override {
        // A running skill is off sale however many coins there are; otherwise the base class
        // decides by the price.
        bool isRunning = game().GetGuildStoreSkillData(entry()["ID"].toInt());
        isRunning ? setForSale(false) : StoreGood::updateState();
        // Updates come several times a second, so texts and pictures are touched only when the
        // state has changed. The button above is set each time, because the coins can change in
        // between.
        if (std::exchange(shownRunning_, isRunning) == isRunning) return;

        text("NameText")->label()->setTextColor(isRunning ? Color4{255, 255, 12} : Color4{255, 255, 212});
        text("TimeText")
            ->setText(isRunning ? localizable("CStoreSkillNode_001") : keepingTimeText(keepingTimeOf(entry())));
        Layouts::part<ImageView>(root(), "BackgroundImageView")
            ->setPicture(storePicture(isRunning ? "guild_store_skill_bg_active.png" : "guild_store_skill_bg.png"));
    }

private:
    TextWidget* text(std::string_view name) const { return Layouts::part<TextWidget>(root(), name); }

    // Empty until the first update. Empty equals neither true nor false, so that update always
    // draws the look; a plain false would leave a skill that isn't running without its time text.
    std::optional<bool> shownRunning_;
};

void bookStoreSkill(const Value& skill) {
    auto running = make<CGuildStoreSkillData>();
    running->skillType = skill["ID"].toInt();
    // The end is reckoned from the game's clock at booking: a keeping time of 3600 seconds ends an
    // hour from then.
    running->expireTime = game().AddGameTimeSec(game().GetGameTime(), static_cast<double>(keepingTimeOf(skill)));
    game().ga_send_event("GUILD", "BUY_SKILL", std::to_string(running->skillType));
    spendGuildCoins(skill);
    game().AddGuildStoreSkillData(running);
}

}  // namespace

CSkillStoreLayer::CSkillStoreLayer() : StoreShelf("SkillStoreLayer", "SkillScrollView") {
    using enum CStoreSkillNode::Effect;
    addPlistCache("GuildLayer_Texture_05.plist");
    int count = tables().getGuildStoreSkillData().size();
    // The last entry in the table is the one that decreases something: of five skills, 1 to 4 get
    // the increasing text and 5 the other. Adding a skill at the end moves that role to it.
    for (int number = 1; number <= count; ++number)
        addGood(make<CStoreSkillNode>(number, tables().getGuildStoreSkillInfo(number),
                                      number < count ? Increases : Decreases),
                {this, &CSkillStoreLayer::didReceiveStoreSkillNodeEvent});
}

void CSkillStoreLayer::didReceiveStoreSkillNodeEvent(const Value& skill) {
    // Draws and skills share one range of shop ids. Draws hold 1 to 5, so skill 1 is sent as 6;
    // another draw would shift this number.
    constexpr int shopIdsOfDraws = 5;
    // At three running skills the player is told of the limit and the server isn't asked.
    if (game().guildStoreSkills.size() >= mostRunning) {
        constexpr std::string_view key = "CSkillStoreLayer_000";
        return tellOnOffice(key)->setMessage(formatted(localizable(key), mostRunning));
    }
    // The booking is bound to no node, but the refresh belongs to this shelf.
    askForChange(unowned([skill] { bookStoreSkill(skill); }), {this, &StoreShelf::updateState})
        ->requestBuyGuildShopItem(shopIdsOfDraws + skill["ID"].toInt());
}

std::string storeSkillIcon(int skillType) { return storePicture(formatted("guild_store_skill%02d.png", skillType)); }

// Fractions are dropped: 5400 seconds give 1 hour, 3599 give 59 minutes and 59 stay seconds.
std::string keepingTimeText(int64_t seconds) {
    constexpr int64_t minute = 60, hour = 60 * minute;
    if (seconds >= hour) return formatted(localizable("CStoreSkillNode_002"), seconds / hour);
    if (seconds >= minute) return formatted(localizable("CStoreSkillNode_003"), seconds / minute);
    return formatted(localizable("CStoreSkillNode_004"), seconds);
}

}  // namespace GuildLayer
