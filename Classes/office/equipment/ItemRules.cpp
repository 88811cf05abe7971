/*
 * Decides which items fit a hero or an army, what they are worth, how they may be improved and in
 * which order they are listed. sortEquipItems reorders the game's equipItems in place; listedItems
 * then filters them without changing the order, so the sort has to run before it. What is let
 * through depends on the purpose in ItemListState and on the army, if one is given.
 */
#include "Classes/office/equipment/ItemRules.h"

#include "Classes/Components/Menu/SortNodes.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/equipment/ItemListState.h"
#include "Classes/office/kelMorOfficeLayer.h"

#include <algorithm>
#include <tuple>

namespace Office {

namespace {

constexpr int firstAccessoryType = 6, highestGrade = 5, transcendences = 5, gradeOfFirstWeaponRank = 3;

bool isFull(const CEquipItem& item) { return item.level >= item.maxLevel; }

bool isOffered(const CEquipItem& item, const ItemListState& list, const CArmyData* army) {
    using enum ItemSelectState;
    const CEquipItem* target = list.selectedItem;
    if (item.isWorn() || (item.locked && list.itemSelectState != None)) return false;
    // Checked before the unique army items below, as that test would refuse them while a purpose
    // is set. The material has to be another copy with the same itemId.
    if (list.itemSelectState == Transcendence) return target && &item != target && item.itemId == target->itemId;
    if (item.uniqueArmyId > 0) return list.itemSelectState == None && army && item.uniqueArmyId == army->armyId;
    if (list.itemSelectState == LevelUp) return &item != target;
    if (list.itemSelectState == RankUp) return target && &item != target && item.grade == target->grade && isFull(item);
    if (list.itemSelectState == WeaponBase)
        return isFull(item) && item.grade == gradeOfFirstWeaponRank + list.weaponRank;
    return true;
}

}  // namespace

// ---- Wearing

WornItems heroEquipSlots(int heroId) {
    // wearerSlot counts from 1 and the array from 0; numbers outside of it are passed over. A
    // heroId of 0 or less gives empty slots.
    WornItems worn{};
    for (CEquipItem* item : game().equipItems)
        if (heroId > 0 && item->wearerHeroId == heroId && item->wearerSlot >= 1 && item->wearerSlot <= std::ssize(worn))
            worn[item->wearerSlot - 1] = item;
    return worn;
}

WornItems wornItemsOf(const CArmyData& army) {
    WornItems worn{};
    std::ranges::transform(army.wornItems, worn.begin(), &WeakPtr<CEquipItem>::get);
    return worn;
}

bool isAccessory(const CEquipItem& item) { return item.itemType >= firstAccessoryType; }

bool suitsHero(const CEquipItem& item, int heroId) {
    if (item.uniqueArmyId != 0) return false;
    if (isAccessory(item)) return true;
    if (heroId < 1) return false;
    const Value& types = tables().getHeroData(heroId)["EquipType"];
    return item.itemType == types["WeaponType"].toInt() || item.itemType == types["ArmorType"].toInt();
}

bool suitsArmy(const CEquipItem& item, const CArmyData& army) {
    // The two types lie mirrored: soldierType 2 takes item types 1 and 4, soldierType 1 takes 0
    // and 5. Accessories, from type 6 on, go with any soldierType, but the grade limit holds for
    // them too.
    bool isOfItsClass = item.itemType == army.soldierType - 1 || item.itemType == firstAccessoryType - army.soldierType;
    return (isOfItsClass || isAccessory(item)) && item.grade <= army.grade;
}

bool canArmyWear(const CEquipItem& item, const CArmyData& army) {
    bool isForAnother = item.uniqueArmyId > 0 && item.uniqueArmyId != army.armyId;
    return suitsArmy(item, army) && !isForAnother && !isHeroWeapon(item);
}

bool isHeroWeapon(const CEquipItem& item) {
    for (const auto& [hero, civilisations] : tables().getCustomizeWeaponData().entries())
        for (int civil = Civil::Asia; civil <= Civil::America; ++civil)
            for (const Value& weapon : civilisations[Civil::keyOf(civil)].items())
                if (weapon["ID"].toInt() == item.itemId) return true;
    return false;
}

int valueFor(const CArmyData* army, const CEquipItem& item) {
    if (!army) return item.value();
    float attackInterval = game().GetArmyInfo(army->armyId, army->grade, army->level).attSpeed;
    return valueForArmy(item, armyClassOfCard(army->grade), attackInterval);
}

int valueForArmy(const CEquipItem& item, ArmyClass wearer, float attackInterval) {
    int value = item.value();
    // Both steps drop the fraction: 101 with an interval of 1.5 becomes 151, and a factor of 2
    // then makes 302, not 303.
    if (item.location == ItemKind::Weapon) value = static_cast<int>(static_cast<float>(value) * attackInterval);
    return static_cast<int>(static_cast<float>(value) * tables().getArmyEquipPlusValue(wearer, item.location));
}

int uniqueEffectOf(const CEquipItem& item) {
    int base = game().getItemUniqueArmyValue(item.itemId);
    // Multiplied before dividing, as integers lose the fraction: a base of 12 at three levels
    // above the maximum gives 12 + 36 / 5 = 19. Five levels above double the base.
    return base + base * std::max(item.level - item.maxLevel, 0) / 5;
}

// ---- Improving

bool isTranscendence(const CEquipItem& item) { return item.uniqueArmyId > 0 && isFull(item); }

bool canLevelUp(const CEquipItem& item) {
    // Unique army items go five levels past the maximum: with a maxLevel of 30 the last step is
    // from 34 to 35.
    return item.level < item.maxLevel + (item.uniqueArmyId > 0 ? transcendences : 0);
}

bool canRankUp(const CEquipItem& item) { return isFull(item) && item.grade < highestGrade && !item.isWorn(); }

int getItemLevelUpPer(const CEquipItem* item, const CEquipItem* material) {
    constexpr int byGap[] = {100, 50, 25, 10, 5, 1};
    if (!item || !material) return 0;
    // The gap is how far the material's grade lies below: 5 against 3 gives 25 percent. A better
    // material counts as no gap and gives 100, and gaps of five or more give 1.
    return byGap[std::clamp<int>(item->grade - material->grade, 0, std::size(byGap) - 1)];
}

// ---- Lists

void sortEquipItems(int filterType, int sortValue) {
    enum { Newest, Grade, Level };
    // Half of the value is the key and the remainder the direction: 3 means by grade, ascending.
    int key = sortValue / 2;
    int64_t direction = sortValue % 2 ? 1 : -1;
    bool groups = filterType != AbstractionSortNode::SORT_BASIC_TYPE;

    // Locked ones lead. Then comes the chosen type, the types after it, and those before it.
    auto placeOf = [=](const CEquipItem& item) {
        int64_t first = key == Newest ? item.itemKey : key == Grade ? item.grade : item.level;
        int second = key == Grade ? item.level : item.grade;
        // Compared from left to right, with false before true. Among items with the same lock,
        // filter type 3 gives types 3, 4, 5 and then 0, 1, 2. The second key descends in either
        // direction, and itemId and itemKey settle what is still equal.
        return std::tuple(!item.locked, groups && item.itemType < filterType, groups ? item.itemType : 0,
                          direction * first, -second, item.itemId, item.itemKey);
    };
    game().equipItems.sort([&](const CEquipItem& a, const CEquipItem& b) { return placeOf(a) < placeOf(b); });
}

std::vector<RefPtr<CEquipItem>> listedItems(int kind, const ItemListState& list, const CArmyData* army) {
    std::vector<RefPtr<CEquipItem>> listed;
    for (CEquipItem* item : game().equipItems)
        if (item->location == kind && isOffered(*item, list, army)) listed.push_back(item);
    return listed;
}

}  // namespace Office
