#pragma once

#include "Classes/common/drawing/PriceTags.h"
#include "engine/scene/Layer.h"

#include <map>
#include <vector>

class CArmyData;
class CEquipItem;
class CShopLayer;
class EffectShow;
class Record;

/// Presents what the player has drawn, improved or made. Queue what is to be shown, then start exactly one effect:
///
///     EffectScene* effect = EffectScene::push();
///     effect->setEquipData(item);
///     effect->endCallback = {store, [item] { showItemDetail(item); }};
///     effect->drawGachaArmyEffect(1);
///
/// Each effect loads its own pictures, and takes its scene or layer away before it hands back, once.
class EffectScene : public Layer {
public:
    /// In a scene of its own, over the running one.
    static EffectScene* push();
    /// For the two effects that play inside the war office: add it to the office's pop-up first.
    static RefPtr<EffectScene> create();
    EffectScene();
    ~EffectScene() override;

    // ---- What it shows

    void setArmyData(CArmyData* army);
    void setEquipData(CEquipItem* item);

    /// What drawing again, or the second result of a rank-up, costs without a sale. Below 0 it isn't offered.
    int retryPrice = -1;
    Currency retryCostType = Currency::Cash;

    // ---- Draws

    /// Of the queued cards or items, so many; eleven at a time.
    void drawGachaArmyEffect(int count);
    /// Runs at the end, in place of the shop.
    Callback<void()> endCallback;
    /// Gets `openViewArmyInfo`, `openViewItemInfo` or `endGachaEffect` at the end.
    WeakPtr<CShopLayer> shopLayer;
    /// The shop's paid draws, 0 to 3, each have a sale of their own.
    int drawKind = 0;

    // ---- The war office's scenes

    /// The item has its new level already. Ends with `Office::endItemUpgradeEffect`.
    void drawItemUpgradeEffect(bool success, CEquipItem* item, CEquipItem* material);

    /// Queued are the two items and the new one; it ends with `Office::itemRankUpEnd`. Or the first and the second
    /// result of an army's rank-up, then its target and material; it ends with `Office::setArmyCardRankUp`, or with
    /// `Office::setArmyCompound` when the second result has been paid for.
    void drawArmyCompound();
    /// It has been paid for: only the two results are queued.
    bool retryChoiceMode = false;
    enum class Results { One, Both };
    /// Goes on with a rank-up of an earlier login, whose two results are queued.
    void explosionArmyCompound(Results shown);

    /// Ends with `endCallback`, if there is one.
    void drawMakeNoblesEffect(CArmyData* noble);

    // ---- Inside the war office. Both lock the back key, and leave it to the office to free it.

    /// The queued cards fly into the one that gains their experience. Ends with `Office::setArmyCardLvUp`.
    void drawArmyLevelUpEffect();

    struct Cracked {
        RefPtr<Node> picture;  // without a parent
        int targetId = 0;
    };
    enum class CrackKind { Armies = 1, Equipment = 2 };
    /// Cards or items burst, and each sends a star to the slot of what it yields.
    void showCrackEffect(Size slot, const std::vector<Cracked>& cards, const std::map<int, Vec2>& targets,
                         Callback<void()> ended, CrackKind kind);

    void doBackKey();

private:
    friend class EffectShow;

    template <class Show>
    Show* start();
    bool onTouchBegan(Touch& touch) override;
    void showArmyDetail(CArmyData* army);
    void showItemDetail(CEquipItem* item);

    std::vector<RefPtr<Record>> effectData_;
    WeakPtr<EffectShow> show_;
    WeakPtr<Node> detailPopup_;
    bool isPushed_ = false;
};
