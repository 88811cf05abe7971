/*
 * Puts an effect layer on the screen, queues records for it and hands control to one `EffectShow`.
 * `push` wraps the layer from `create` in a scene of its own; the caller then queues records and
 * calls an effect method, which has `start` build the show and then sets it going. From then on
 * the layer passes the back key to the show, and asks it which open card a touch has hit to put a
 * detail pop-up on top.
 */
#include "Classes/shop/effects/EffectScene.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/app/CTopmostLayer.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/office/equipment/EquipItemDetailPopupLayer.h"
#include "Classes/shop/effects/CompoundShow.h"
#include "Classes/shop/effects/DetailPopLayer.h"
#include "Classes/shop/effects/DrawShow.h"
#include "Classes/shop/effects/MaterialShows.h"
#include "Classes/shop/effects/NobleShow.h"
#include "Classes/shop/effects/UpgradeShow.h"
#include "engine/scene/Director.h"

EffectScene* EffectScene::push() {
    auto scene = Scene::create();
    auto layer = create();
    // `EffectShow::leave` pops a scene only when this is set. A layer that was made with `create`
    // alone just leaves its parent.
    layer->isPushed_ = true;
    scene->addChild(layer, 0, 0);
    Utility::CTopmostLayer::addTo(scene);
    Director::pushScene(scene);
    return layer;
}

RefPtr<EffectScene> EffectScene::create() {
    auto layer = make<EffectScene>();
    layer->setName("EffectScene");
    layer->setTouchEnabled(true);
    // The lambda holds a plain pointer, since a counted one inside the layer's own listener would
    // keep the layer alive.
    layer->setKeyListener({layer, [effect = layer.get()](Key key) {
                               if (key == Key::Back) effect->doBackKey();
                           }});
    addPlistCache("UI_ResourceItem.plist");
    addPlistCache("EffectLayer_Texture_01.plist");
    return layer;
}

EffectScene::EffectScene() = default;
EffectScene::~EffectScene() = default;

void EffectScene::setArmyData(CArmyData* army) { effectData_.emplace_back(army); }
void EffectScene::setEquipData(CEquipItem* item) { effectData_.emplace_back(item); }

// ---- The effects

template <class Show>
Show* EffectScene::start() {
    auto show = make<Show>();
    show->initWithColor({0, 0, 0, 0});
    // The show must have its parent before its `play` runs, because `EffectShow::scene()` reaches
    // the queue and the terms through it.
    addChild(show, 0, 1);
    show_ = show.get();
    return show;
}

void EffectScene::drawGachaArmyEffect(int count) { start<DrawShow>()->play(count); }

void EffectScene::drawItemUpgradeEffect(bool success, CEquipItem* item, CEquipItem* material) {
    start<UpgradeShow>()->play(success, item, material);
}

void EffectScene::drawArmyCompound() { start<CompoundShow>()->play(); }
void EffectScene::explosionArmyCompound(Results shown) { start<CompoundShow>()->explosionArmyCompound(shown); }
void EffectScene::drawMakeNoblesEffect(CArmyData* noble) { start<NobleShow>()->play(noble); }
void EffectScene::drawArmyLevelUpEffect() { start<LevelUpShow>()->play(); }

void EffectScene::showCrackEffect(Size slot, const std::vector<Cracked>& cards, const std::map<int, Vec2>& targets,
                                  Callback<void()> ended, CrackKind kind) {
    // Set before the start, because `CrackShow::play` ends at once and calls it when there are no
    // cards.
    endCallback = std::move(ended);
    start<CrackShow>()->play(slot, cards, targets, kind);
}

// ---- The player

void EffectScene::doBackKey() {
    if (backKey().aborted) return;
    // An open pop-up takes the key before the show does. The parent is checked because a pop-up
    // that has been closed may still be referenced.
    if (detailPopup_ && detailPopup_->parent()) return detailPopup_->removeFromParent();
    if (show_) show_->doBackKey();
}

bool EffectScene::onTouchBegan(Touch& touch) {
    // No hit gives null, and then both casts fail and nothing opens.
    Record* card = show_ ? show_->openCardAt(touch.position()) : nullptr;
    if (auto* army = dynamic_cast<CArmyData*>(card)) showArmyDetail(army);
    if (auto* item = dynamic_cast<CEquipItem*>(card)) showItemDetail(item);
    return true;
}

void EffectScene::showArmyDetail(CArmyData* army) {
    auto popup = DetailPopLayer::createWithArmy(army);
    addChild(popup, INT_MAX);
    detailPopup_ = popup.get();
}

void EffectScene::showItemDetail(CEquipItem* item) {
    auto popup = EquipItemDetailPopupLayer::create(item, EquipItemDetailPopupLayer::ViewType::OnlyLook);
    if (!popup) return;
    popup->show(this, popupZ, BackCode::None);  // `doBackKey` closes it
    detailPopup_ = popup.get();
}
