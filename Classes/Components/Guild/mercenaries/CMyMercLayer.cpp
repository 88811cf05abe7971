/*
 * Holds the player's lending slots and turns touches on them into requests. On entry it draws what
 * is already known and then asks the server; each reply redraws the slots and tells the owner.
 * Lending and taking back change nothing here by themselves: once the server agrees, the slots are
 * loaded anew along the same path.
 */
#include "Classes/Components/Guild/mercenaries/CMyMercLayer.h"

#include "Classes/Components/Guild/mercenaries/CMercListPopupLayer.h"
#include "Classes/Components/Guild/mercenaries/CMercRegisterNode.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/net/CWebClient.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"

namespace GuildLayer {

CMyMercLayer::CMyMercLayer() {
    constexpr float gap = 2;
    auto* list = Layouts::part<ScrollView>(addLayout(this, "MyMercLayer"), "MercScrollView");
    // The slots fill a fixed area, so the list neither takes touches nor has an inner size beyond
    // its own.
    list->setTouchEnabled(false);
    list->setInnerSize(list->contentSize());
    float top = list->height();
    for (int slot = 1; slot <= lendingSlots; ++slot) {
        // The slot's number is captured by value, since the loop's variable is gone when the
        // button is touched.
        auto node = make<CMercRegisterNode>(Callback<void()>{this, [this, slot] { didTouchRegisterButton(slot); }},
                                            Callback<void()>{this, [this, slot] { didTouchUnregisterButton(slot); }});
        // The node hangs from its upper edge, so the next one starts lower by its height and the
        // gap.
        node->setPosition(list->width() / 2, top);
        top -= node->height() + gap;
        list->addChild(node, 0, formatted("MercSlot%d", slot));
        slots_.push_back(node);
    }
}

CMyMercLayer::~CMyMercLayer() = default;

void CMyMercLayer::onEnter() {
    Layer::onEnter();
    // Drawn before the request, so that the known state is on view while the reply is awaited.
    resetState();
    loadArmyRegisterDataFromServer();
}

void CMyMercLayer::resetState() {
    int slot = 0;
    for (CMercRegisterNode* node : slots_) node->resetState(lentInSlot(++slot));
    // Comes after the redrawing, and also on entry, so the summaries follow each change of the
    // slots.
    eventCallback();
}

void CMyMercLayer::loadArmyRegisterDataFromServer() {
    CWebClient::ask(this, [this] {
        resetState();
        loadedCallback();
    })->requestGetGuildRegisterArmyList();
}

void CMyMercLayer::didTouchRegisterButton(int slot) {
    auto lend = [this, slot](CArmyData* army) {
        registerMerc(army, slot, {this, &CMyMercLayer::loadArmyRegisterDataFromServer});
    };
    CMercListPopupLayer::show({this, lend});
}

void CMyMercLayer::didTouchUnregisterButton(int slot) {
    // The record is looked up at the touch, not kept, because a reload may have changed the slot;
    // an empty one sends nothing.
    if (const CArmyRegisterData* lent = lentInSlot(slot))
        unregisterMerc(lent, {this, &CMyMercLayer::loadArmyRegisterDataFromServer});
}

}  // namespace GuildLayer
