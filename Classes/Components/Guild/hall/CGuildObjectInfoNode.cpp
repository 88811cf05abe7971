/*
 * Keeps the sign above the guild hall in step with the player's data by comparing the two at each
 * update. The name and the skill nodes are made once and reused, while the emblem is replaced when
 * one of its ids changes. The name has to be set first, because the emblem is placed by its width.
 */
#include "Classes/Components/Guild/hall/CGuildObjectInfoNode.h"

#include "Classes/Components/Guild/emblem/GuildEmblemNode.h"
#include "Classes/Components/Guild/hall/CGuildObjectSkillNode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"

static constexpr float nameY = 85, skillY = -80;

RefPtr<CGuildObjectInfoNode> CGuildObjectInfoNode::create() { return make<CGuildObjectInfoNode>(); }

CGuildObjectInfoNode::CGuildObjectInfoNode() {
    name_ = _putStrFontShadow(this, 0, nameY, "", {.size = 30}, 2);
    for (auto& skill : skills_) addChild(skill = CGuildObjectSkillNode::create(), 1);
}

CGuildObjectInfoNode::~CGuildObjectInfoNode() = default;

void CGuildObjectInfoNode::updateState() {
    name_->setText(game().guildName);
    showEmblem(game().GetPlayerGuildData());
    showSkills();
}

/// Another emblem is a new node, which loads its sheets again: the village may have unloaded them meanwhile.
void CGuildObjectInfoNode::showEmblem(const CGuildData* guild) {
    // Having no guild counts as three zeros, so leaving one with emblem 2, 5, 7 is a change and
    // takes the node down.
    auto ids =
        guild ? std::array{guild->emblemFrame, guild->emblemBackground, guild->emblemMark} : std::array<int, 3>{};
    if (std::exchange(emblemIds_, ids) != ids && emblem_) std::exchange(emblem_, nullptr)->removeFromParent();
    if (!guild) return;
    if (!emblem_) {
        emblem_ = GuildEmblemNode::create(guild->emblemFrame, guild->emblemBackground, guild->emblemMark);
        emblem_->setScale(0.3f);
        addChild(emblem_, 0, "HallEmblem");
    }
    // Follows the name's width: 200 puts the emblem at -140.
    emblem_->setPosition(-name_->width() / 2 - 40, nameY);
}

void CGuildObjectInfoNode::showSkills() {
    constexpr float rowWidth = 220, step = 75;
    const auto& bought = game().guildStoreSkills;
    // Two skills start at 110 - 110 - 37.5 and so stand at -37.5 and 37.5; three start near -74.
    // Up to one stays at 0, which also avoids dividing by zero.
    float x = bought.size() < 2 ? 0 : rowWidth / static_cast<float>(bought.size()) - rowWidth / 2 - step / 2;
    for (size_t i = 0; i < skills_.size(); ++i, x += step) {
        // Null empties the places beyond the bought skills.
        skills_[i]->updateState(i < bought.size() ? bought[i].get() : nullptr);
        skills_[i]->setPosition(x, skillY);
    }
}
