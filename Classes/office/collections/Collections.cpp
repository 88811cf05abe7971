/*
 * Builds the contents of the collections from the game tables: army sets with their rewards, and
 * rows of items by rank. Each record holds just ids and whether the player has owned it, read from
 * the saved bits; sample() makes a full card or item from it when one must be shown. Both list
 * functions first filter the table rows, then sort by keys in which negative numbers turn the
 * order round, and so return lists ready to be drawn.
 */
#include "Classes/office/collections/Collections.h"

#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/office/kelMorOfficeLayer.h"

#include <algorithm>
#include <tuple>
#include <unordered_set>

namespace Office {

void CollectionTypeFilter::toggle(int type) {
    // Switching on is free, but the last shown type cannot be switched off. With only type 0
    // shown, toggle(0) changes nothing and toggle(1) shows both.
    if (!shown[type] || std::ranges::count(shown, true) > 1) shown[type] = !shown[type];
}

// ---- Armies

namespace {

constexpr int sampleLevel = 30, mixedClass = 4;

CollectedArmy collected(const Value& unit) {
    CollectedArmy card{.armyId = unit["ID"].toInt(), .grade = unit["Grade"].toInt()};
    int row = tables().getArmyCollectionRow(card.armyId, card.grade);
    // A card without a collection row counts as not owned; the check also keeps a negative row
    // from being used as an index.
    card.owned = row >= 0 && game().armyCollectionBits.has(tables().getArmyCollectionRows()[row].index);
    return card;
}

_stRewardInfo rewardOf(const Value& row) {
    const Value& gift = row["RewardInfo"];
    int questId = row["QuestID"].toInt();
    return {.firstArmyId = row["Unit"][0]["ID"].toInt(),
            .reward = gift["Reward"].toInt(),
            .rewardSubType = gift["RewardSubType"].toInt(),
            .rewardItemId = gift["RewardItemID"].toInt(),
            .rewardItemRank = gift["RewardItemRank"].toInt(),
            .rewardCount = gift["RewardCount"].toInt(),
            .questId = questId,
            .claimed = game().collectionRewardBits.has(questId)};
}

void append(std::vector<ArmySet>& sets, const Value& units, int count, std::optional<_stRewardInfo> reward) {
    for (int index = 0; index < std::min(units.size(), count); ++index) {
        // A new set begins after every cardsInASet units and gets its first card at once, so no
        // set is ever empty. The exchange hands the reward to the first set only; later ones get
        // none.
        if (index % cardsInASet == 0) sets.push_back({.cards = {}, .reward = std::exchange(reward, std::nullopt)});
        sets.back().cards.push_back(collected(units[index]));
    }
}

}  // namespace

RefPtr<CArmyData> CollectedArmy::sample() const {
    auto card = make<CArmyData>();
    card->initData(armyId, grade, sampleLevel);
    card->maxLevel = game().GetArmyEnchantInfo(armyId, grade, sampleLevel).maxLevel;
    return card;
}

int ArmySet::ownedCount() const { return static_cast<int>(std::ranges::count(cards, true, &CollectedArmy::owned)); }

std::vector<ArmySet> armyCollection(int tab, const CollectionTypeFilter& filter) {
    std::vector<ArmySet> leading, byGrade;
    for (const auto& [key, row] : tables().getCollectionData().entries()) {
        int type = row["SoldierType"].toInt();
        // Only types 1 to 3 obey the filter, at shown[0] to shown[2]. Rows of another type pass
        // whatever is chosen.
        if (row["ActiveCivil"].toInt() != tab || (type >= 1 && type < mixedClass && !filter.shown[type - 1])) continue;
        const Value& units = row["Unit"];
        if (type == mixedClass || tab == nobleCollection)
            append(leading, units, units.size(), rewardOf(row));
        else if (tab == otherCollection && units.size() == 4)
            append(leading, units, units.size(), std::nullopt);
        else
            append(byGrade, units, cardsInASet, rewardOf(row));
    }
    // Highest grade first, then the lower id, or the higher id on the other tab. Grade 5 with id
    // 12 gives (-5, 12) and comes before grade 4 with id 3, which gives (-4, 3).
    std::ranges::stable_sort(byGrade, {}, [tab](const ArmySet& set) {
        const CollectedArmy& first = set.cards.front();
        return std::pair(-first.grade, tab == otherCollection ? -first.armyId : first.armyId);
    });
    std::ranges::move(byGrade, std::back_inserter(leading));
    return leading;
}

// ---- Equipment

namespace {

constexpr size_t itemsInARow = 7;
constexpr int highestRank = 5, firstSpecialItem = 50'000, lastSpecialItem = 59'999;

/// The heroes' own weapons: of the player's civilisation, and of the others.
struct CustomWeapons {
    std::unordered_set<int> own, foreign;
};

CustomWeapons customWeapons() {
    CustomWeapons weapons;
    // Without a civilisation no weapon is own or foreign, so none is held back or moved to the
    // front.
    if (game().civil == 0) return weapons;
    for (const auto& [hero, lists] : tables().getCustomizeWeaponData().entries())
        for (int civil = Civil::Asia; civil <= Civil::America; ++civil)
            for (const Value& weapon : lists[Civil::keyOf(civil)].items())
                (civil == game().civil ? weapons.own : weapons.foreign).insert(weapon["ID"].toInt());
    return weapons;
}

/// Of a key such as "ID_11001".
int numberOf(std::string_view key) {
    // "ID_11001" gives 11001. For a key without digits the minimum turns npos into the length, as
    // substr() would throw beyond the end.
    return Value::wholeNumber(key.substr(std::min(key.find_first_of("0123456789"), key.size()))).toInt();
}

}  // namespace

RefPtr<CEquipItem> CollectedItem::sample() const {
    const Value& row = tables().getItemData(itemId);
    auto item = make<CEquipItem>();
    item->initData(itemId, row["Rank"].toInt(), 0);
    game().SetEquipItemInfo(item);
    // Set after SetEquipItemInfo(), so that these two values stand whatever it writes.
    item->valueRange = row["ValueRange"].toText();
    item->baseValue = 0;
    return item;
}

std::vector<ItemRow> equipmentCollection(int kind, const CollectionTypeFilter& filter) {
    // The order of these names is the order within a rank.
    enum Origin { Custom, Special, Common };
    struct Listed {
        int rank;
        Origin origin;
        int type;
        CollectedItem item;
    };
    CustomWeapons weapons = customWeapons();
    std::vector<Listed> listed;
    for (const auto& [key, row] : tables().getAllItemData().entries()) {
        int id = numberOf(key), type = row["Type"].toInt(), rank = row["Rank"].toInt();
        // Types repeat in threes, so 1 and 4 share a filter button. Negative types must go first,
        // as their remainder would be a negative index.
        if (row["Location"].toInt() != kind || type < 0 || !filter.shown[type % 3]) continue;
        if (rank < 0 || rank > highestRank || weapons.foreign.contains(id)) continue;
        bool isSpecial = id >= firstSpecialItem && id <= lastSpecialItem;
        bool owned = row.has("collect") && game().equipCollectionBits.has(row["collect"].toInt());
        listed.push_back({rank, weapons.own.contains(id) ? Custom : isSpecial ? Special : Common, type, {id, owned}});
    }
    std::ranges::sort(listed, {}, [](const Listed& each) {
        // Rank falls, then the origin decides; types rise for custom and special items but fall
        // for common ones, and the id settles ties.
        return std::tuple(-each.rank, each.origin, each.origin == Common ? -each.type : each.type, each.item.itemId);
    });

    std::vector<ItemRow> rows;
    for (int rank = -1; const Listed& each : listed) {
        // A row ends with its rank or when it is full: 9 items of rank 5 and 2 of rank 4 give rows
        // of 7, 2 and 2. Listed ranks are never -1, so the first item opens a row before
        // rows.back() is read.
        if (std::exchange(rank, each.rank) != each.rank || rows.back().size() == itemsInARow) rows.emplace_back();
        rows.back().push_back(each.item);
    }
    return rows;
}

}  // namespace Office
