/*
 * Brings a launched game as far as the village, then offers derived tests cards and items to feed
 * to an effect, a counter for its end callback and searches for nodes by name. The searches look
 * through whichever scene is running when they are called, so they see an effect once it has been
 * pushed. The village pointer is taken before that and keeps naming the scene beneath.
 */
#pragma once

#include "Classes/app/BackManager.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/shop/effects/EffectScene.h"
#include "engine/scene/Director.h"
#include "tests/support/game/PlayedTest.h"

/// An effect over the village, with cards and items that are made up for it.
class ShowTest : public PlayedTest {
protected:
    void SetUp() override {
        launch({.account = "Veteran"});
        ASSERT_TRUE(play("include ToTheVillage.play"));
        village = Director::runningScene();
    }

    static RefPtr<CArmyData> army(int grade, int id = 4) {
        auto card = make<CArmyData>();
        card->initData(id, grade);
        return card;
    }
    static RefPtr<CEquipItem> item(int grade, int level = 0) {
        // A copy, so the new grade and level leave the player's own first piece as it was; the
        // account must own at least one.
        auto piece = make<CEquipItem>(*game().equipItems.front());
        piece->grade = grade;
        piece->level = level;
        return piece;
    }
    Callback<void()> countEnd() {
        return unowned([this] { ++ends; });
    }
    /// With so many army cards queued, of all grades in turn.
    EffectScene* pushWithArmies(int count) {
        EffectScene* effect = EffectScene::push();
        // Grades run from 0 to 5 and start over, so the seventh card has grade 0 again.
        for (int i = 0; i < count; ++i) effect->setArmyData(army(i % 6));
        effect->endCallback = countEnd();
        return effect;
    }
    static std::vector<Node*> all(std::string_view name) {
        std::vector<Node*> found;
        Director::runningScene()->forEach([&](Node& node) {
            if (node.name() == name) found.push_back(&node);
        });
        return found;
    }
    static std::vector<Vec2> placesOf(std::string_view name) {
        std::vector<Vec2> places;
        for (Node* node : all(name)) places.push_back(node->position());
        return places;
    }

    Node* village = nullptr;
    int ends = 0;
};
