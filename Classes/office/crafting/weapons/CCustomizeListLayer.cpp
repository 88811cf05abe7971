/*
 * Shows the kinds of option in the option table as a scrolling grid of two columns. The layout
 * holds marker nodes, and the distances between them give the width of a column and the height of
 * a row. Office::openCustomizeList puts it over a given pop-up.
 */
#include "Classes/office/crafting/weapons/CCustomizeListLayer.h"

#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/OfficeIds.h"
#include "Classes/office/crafting/CraftingOperations.h"

#include <map>

namespace WeaponLayer {

namespace {

RefPtr<Node> makeRow(const Value& kind) {
    using Layouts::part;
    RefPtr<Node> row = Layouts::load("OptionDetailNode");
    // An empty node still takes its cell, so the list gets no null child and the other rows keep
    // their places.
    if (!row) return Node::create();
    part<ImageView>(row, "IconSprite")->setPicture(iconOfOption(kind));
    showText(row, "TitleText", kind["Title"].toText());
    showText(row, "EffectText", kind["Effect"].toText());
    showText(row, "DescriptionText", kind["Description"].toText());
    return row;
}

}  // namespace

RefPtr<CCustomizeListLayer> CCustomizeListLayer::create() {
    return makeWith<CCustomizeListLayer>(&CCustomizeListLayer::initWithOptions);
}

bool CCustomizeListLayer::initWithOptions() {
    if (!initWithLayout("CustomizeListLayer")) return false;
    // The table's keys are texts; here they sort by number, and two keys with the same number both
    // stay.
    std::multimap<int, Value> kinds;
    for (const auto& [key, kind] : tables().getWeaponOptionData().entries()) kinds.emplace(Value(key).toInt(), kind);

    Vec2 base = part("BaseNode")->position();
    float columnWidth = part("RightNode")->position().x - base.x, rowHeight = base.y - part("BottomNode")->position().y;
    // An odd last option gets a row of its own: 7 kinds give (7 + 1) / 2 = 4 rows.
    float height = rowHeight * static_cast<float>((kinds.size() + 1) / 2);
    auto* list = part<ScrollView>("ScrollView");
    list->setInnerSize({list->width(), height});
    int index = 0;
    for (const auto& [id, kind] : kinds) {
        RefPtr<Node> row = makeRow(kind);
        // Places count down from the full height: index 5 goes to the right column (5 % 2 = 1),
        // two row heights below the top (5 / 2 = 2).
        row->setPosition(columnWidth * static_cast<float>(index % 2),
                         height - rowHeight * static_cast<float>(index / 2));
        list->addChild(row);
        ++index;
    }
    list->jumpToStart();
    return true;
}

}  // namespace WeaponLayer

void Office::openCustomizeList(Node* popup) {
    if (auto list = WeaponLayer::CCustomizeListLayer::create())
        list->show(popup, OfficeZ::Popup, BackCode::CustomisingList);
}
