/*
 * Checks the finished resource pack against what the game asks of it by name: skeletons and their
 * animations, sounds, particles and shaders. The fixture points the file search at the pack and
 * empties the record of missing resources, so what is recorded afterwards belongs to the running
 * test. Figures are checked through `lacking`, which lists absent animations, and `blow`, which
 * finds when a strike lands. The army and hero tests take ids and attack names from the pack's own
 * tables, so a new entry there is tested without a change here.
 */
#include "Classes/common/sound/CSoundManager.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/draw/Particles.h"
#include "engine/draw/ShaderProgram.h"
#include "engine/scene/Director.h"
#include "engine/services/Audio.h"
#include "engine/services/Files.h"
#include "engine/services/Settings.h"
#include "engine/skeleton/Skeleton.h"
#include "tests/engine/draw/Drawn.h"
#include "tests/support/EngineTest.h"

#include <filesystem>

namespace fs = std::filesystem;

namespace {

/// Figures, sounds, particles and shaders of the finished pack, as a device has them.
class PackedFiguresTest : public EngineTest {
protected:
    PackedFiguresTest() {
        // PACK_FOLDER must be a string literal, since it is joined to the folder names at compile
        // time. `packs` comes before `app` in the search.
        Files::setSearchFolders({PACK_FOLDER "/packs", PACK_FOLDER "/app"});
        Files::forgetLookups();
        forgetMissingResources();
    }
    ~PackedFiguresTest() override {
        // Search folders and pictures are shared by the whole process, so they are cleared for the
        // tests that follow.
        Files::setSearchFolders({});
        Pictures::removeEverything();
    }

    // `ending` includes the dot, as in ".atlas", because that is how `extension` returns it.
    // Subfolders aren't searched, and a missing folder throws and so fails the test.
    static std::vector<std::string> namesEnding(std::string_view ending) {
        std::vector<std::string> names;
        for (const char* folder : {"/app", "/packs"})
            for (const fs::directory_entry& entry : fs::directory_iterator(std::string(PACK_FOLDER) + folder))
                if (entry.path().extension() == ending) names.push_back(entry.path().stem().string());
        return names;
    }

    /// Which of the animations a skeleton lacks.
    static std::string lacking(const std::string& name, const std::vector<std::string>& animations) {
        SkeletonData* data = SkeletonData::load(name);
        if (data->isStandIn()) return name + " itself";
        std::string missing;
        for (const std::string& animation : animations)
            if (data->length(animation) <= 0) missing += " " + animation;
        // The tests go through hundreds of skeletons, and forgetting each one keeps them from
        // piling up in memory. `data` must not be used after this.
        SkeletonData::forget(name);
        return missing;
    }

    /// When an animation's blow lands, as a part of its length; 0 when it never does.
    static float blow(const std::string& name, const std::string& animation) {
        RefPtr<Skeleton> skeleton = Skeleton::create(name);
        float at = 0, passed = 0;
        // The listener runs inside `advance`, before the loop adds the step to `passed`. The time
        // noted is therefore the start of the step, up to 0.02 early, and a blow within the first
        // step counts as 0, like none at all. Of several hits the last one is kept.
        skeleton->setEventListener({skeleton, [&](const SkeletonEvent& event) {
                                        if (event.name == "hit") at = passed;
                                    }});
        skeleton->play(0, animation, false);
        for (float length = skeleton->length(animation); passed < length; passed += 0.02f) skeleton->advance(0.02f);
        return at / skeleton->length(animation);
    }

    static std::vector<int> armies() {
        Deployment::load();  // has the tables' key
        // Tables that an earlier test loaded are dropped, so that the ones read here come from the
        // pack.
        GameDataManager::destroyInstance();
        GameDataManager::getInstance()->loadTables();
        std::vector<int> ids;
        // The keys have three characters before the number, which `substr(3)` cuts off. `stoi`
        // throws if no number follows.
        for (const auto& [key, army] : tables().getArmyAllData().entries()) ids.push_back(std::stoi(key.substr(3)));
        // Without this, an empty table would let the loops over the armies pass without testing
        // anything.
        EXPECT_GT(ids.size(), 100U);
        return ids;
    }
};

TEST_F(PackedFiguresTest, EverySkeletonLoadsWithItsPictures) {
    int count = 0;
    for (const std::string& name : namesEnding(".atlas")) {
        EXPECT_EQ(lacking(name, {}), "") << name;
        ++count;
    }
    // An empty or misplaced pack would give no names and no errors, so the count has to be checked
    // as well.
    EXPECT_GT(count, 400);
    // `lacking` sees the skeleton only. Pictures that couldn't be found while loading show up in
    // this list.
    EXPECT_EQ(missingResources(), std::vector<std::string>());
}

TEST_F(PackedFiguresTest, ArmiesDoWhateverABattleAsksOfThem) {
    const std::vector<std::string> actions = {"stand", "walk",   "attk",    "damage", "drop", "standup",
                                              "sky",   "change", "defense", "start",  "sk01", "sk02"};
    for (int id : armies()) {
        if ((id >= 2000 && id < 3000) || id >= 5000) continue;  // spirits and obstacles don't march
        const std::string name = formatted("WarUnit%03d", id);
        EXPECT_EQ(lacking(name, actions), "") << name;
        const float landing = blow(name, "attk");
        // The blow must fall in the middle part of the animation. An army that never strikes gives
        // 0 and fails here too.
        EXPECT_TRUE(landing > 0.2f && landing < 0.8f) << name << " strikes at " << landing;
        // Ids 501 to 599 have further skeletons beside their own, one for each of the endings
        // below.
        if (id > 500 && id < 600) {
            EXPECT_EQ(lacking(name + "_noscreen", {"start", "attk", "sk01", "sk02"}), "") << name;
            EXPECT_EQ(lacking(name + "_hit", {"hit"}), "") << name;
            EXPECT_EQ(lacking(name + "_aura", {"aura"}), "") << name;
            EXPECT_EQ(lacking(name + "_talk", {"sk01_talk", "sk02_talk"}), "") << name;
        }
    }
    // A better card looks better.
    EXPECT_EQ(SkeletonData::load("WarUnit006")->skins(),
              (std::vector<std::string>{"01", "02", "03", "04", "05", "06"}));
}

TEST_F(PackedFiguresTest, HeroesKnowTheirBlowsAndHoldWhatThePlayerGivesThem) {
    // Called only for its effect: it loads the tables that `getHeroData` reads from. The ids
    // aren't needed.
    armies();
    for (int id = 1; id <= 9; ++id) {
        const std::string name = formatted("HeroUnit%02d", id);
        std::vector<std::string> actions = {"stand",   "walk",        "drop",       "dead",        "victory",
                                            "sk01",    "sk02",        "super",      "change",      "attk",
                                            "stand02", "stand_super", "walk_super", "super_intro", "super_back"};
        // The names of the blows come from the hero's table, and each needs a second animation
        // ending in `_super`.
        for (const Value& blow : tables().getHeroData(id)["AttackInfo"].items()) {
            actions.push_back(blow["action"].text());
            actions.push_back(blow["action"].text() + "_super");
            // The loop's variable `blow` hides the method of that name, so the method has to be
            // called with its class.
            EXPECT_GT(PackedFiguresTest::blow(name, blow["action"].text()), 0.2f) << name << blow["action"].text();
        }
        EXPECT_EQ(lacking(name, actions), "") << name;
        EXPECT_EQ(lacking(name + "_talk", {"sk01_talk", "sk02_talk", "super_talk"}), "") << name;

        RefPtr<Skeleton> skeleton = Skeleton::create(name);
        EXPECT_TRUE(skeleton->setSkin("04"));
        EXPECT_TRUE(skeleton->hasSlot("_swords"));
        skeleton->setSprite("_swords", "", "");
        skeleton->setAttachment("_swords", "");
        // The width without a sword is measured first. The pose stays the same, so a wider box
        // afterwards can only come from the sword that was put into the slot.
        const float unarmed = skeleton->poseBox().width;
        skeleton->setSprite("_swords", "ID_11001.png", "swords/ID_11001");
        EXPECT_GT(skeleton->poseBox().width, unarmed) << name;
    }
}

/// What the game plays by name, besides fighters.
TEST_F(PackedFiguresTest, ShowsHaveTheAnimationsThatTheirScreensPlay) {
    // `lacking` treats a length of zero like a missing animation, so each one listed must really
    // last some time.
    const std::pair<const char*, std::vector<std::string>> shows[] = {
        {"WarWallAni01", {"stand_a", "stand_b", "damage_a", "damage_b", "drop_a", "drop_b"}},
        {"WarWallAni10", {"stand_a", "stand_b"}},
        {"warObject5001", {"ani", "damage", "damage02", "dead"}},
        {"warObject5003_shield", {"ani"}},
        {"WarObject5007_noscreen", {"shackle"}},
        {"castle_effect03", {"start", "loop", "damage", "damage_loop", "dead"}},
        {"castle_cutin_05", {"cutin"}},
        {"HeroUnit01_totem", {"sk02", "sk02_loop", "sk02_end"}},
        {"HeroUnit03_noscreen", {"sk01", "sk01_r", "sk02", "super_start", "super_loop", "super_end"}},
        {"HeroUnit05_super", {"super_up", "super", "super_effect"}},
        {"HeroUnit06_trap", {"start", "sk02_stand", "dead"}},
        {"effect_debuff_heartdrain", {"effect_debuff_deathheal"}},
        {"worker", {"walk", "walk_back", "run", "run_back", "struggle"}},
        {"npc_aide", {"normal"}},
        {"gold_storage_fill", {"fill"}},
        {"food_storage_fill", {"fill"}},
        {"map00_ani", {"animation"}},
        {"map09_ani", {"animation"}},
        {"skLevelUp", {"bg", "step01", "step01_loop", "step02"}},
        {"castle_evolution", {"castle_evolution"}},
        {"hero_evolution", {"hero_evolution"}},
        {"result_defeat", {"result", "result_loop"}},
        {"intro", {"intro_loop"}},
    };
    for (const auto& [name, animations] : shows) EXPECT_EQ(lacking(name, animations), "") << name;
    for (const char* skin : {"Worker_01_00_01", "Worker_01_00_02", "Worker_03_01_02", "Worker_04_03_01"})
        EXPECT_TRUE(Skeleton::create("worker")->setSkin(skin)) << skin;
}

TEST_F(PackedFiguresTest, TheBirthOfANobleLeadsThroughItsShow) {
    RefPtr<Skeleton> show = Skeleton::create("noblesse_effcet_ver07");
    std::vector<std::string> events;
    show->setEventListener({show, [&](const SkeletonEvent& event) { events.push_back(event.name); }});
    show->play(0, "animation", false);
    // One long step passes all the events at once, and they still have to arrive in the order of
    // their times. Names are compared letter by letter, so a renamed event fails as well as a
    // misplaced one.
    show->advance(60);
    EXPECT_EQ(events, (std::vector<std::string>{"camera_shake", "start_camera_shake", "start_camera_walking",
                                                "end_camera_walking", "disapear", "end_camera_shake", "apear"}));
}

TEST_F(PackedFiguresTest, EveryNumberHasItsSound) {
    // Without a sound device the rest would prove nothing, so the test stops here.
    ASSERT_TRUE(Audio::playEffect("Effect_1.ogg")) << "there is no sound device";
    CSoundManager& sounds = *CSoundManager::getInstance();
    for (int effect = 0; effect < 224; ++effect) sounds.PlayEffect(effect, SoundUse::Preload);
    for (int building = 2001; building <= 2046; ++building) sounds.PlayEffectEvent(building);
    // The voices are requested again after each change of language, so every one of the three must
    // have its own full set or something to fall back on.
    for (Language language : {Language::English, Language::Korean, Language::SimplifiedChinese}) {
        CLocalizable::getInstance()->setLanguage(language);
        for (int voice = 0; voice < 1100; ++voice) sounds.PlayVocEff(voice, 1, SoundUse::Preload);
    }
    for (int music = 1; music <= 22; ++music)
        for (int civil = 1; civil <= 3; ++civil) sounds.PlayBGM(static_cast<Music>(music), civil);
    // Sounds may still be loading when the loops end. The list of missing resources is complete
    // only after everything has settled.
    ASSERT_TRUE(Director::settle(300));
    EXPECT_EQ(missingResources(), std::vector<std::string>());
    // The sounds go before the device that plays them, and dropping the CLocalizable instance
    // keeps the last language from reaching other tests.
    sounds.removeAllPreLoadSound();
    Audio::shutDown();
    CLocalizable::destroyInstance();
}

TEST_F(PackedFiguresTest, ParticlesFly) {
    for (const char* list :
         {"burningFlare",   "burstFlare",         "chaoticFlare",     "implodingFlare",  "circleGlow",
          "starGlow",       "flatGlow",           "implodingGlow",    "blossom_flutter", "blossom_tornado",
          "eff_teleport",   "eff_upgrade",        "eff_ylight",       "eff_skill_frame", "pangpang",
          "particle_gacha", "particle_itemUp",    "particle_itemUp2", "pf_ghost",        "pt_ring",
          "pt_smoke",       "Particle_blueRotate"}) {
        RefPtr<Particles> particles = Particles::fromFile(std::string(list) + ".plist");
        // It must stop here on failure, since the next line would add a null child to the scene.
        ASSERT_TRUE(particles) << list;
        scene->addChild(particles);
        // Emitters start empty and need a few frames before anything is alive.
        frames(8);
        EXPECT_GT(particles->alive(), 0) << list;
    }
    EXPECT_EQ(missingResources(), std::vector<std::string>());
}

TEST_F(PackedFiguresTest, ShadersGiveTheirLooks) {
    RefPtr<Texture> texture = Texture::fromImage(Image::filled(16, 16, {200, 40, 40, 255}), "red");
    auto drawn = [&](ShaderProgram* program) {
        RefPtr<Sprite> sprite = Sprite::withTexture(texture);
        // Anchored at its corner, the sprite covers the whole 16 by 16 target, so the pixel at (8,
        // 8) lies well inside it.
        sprite->setAnchor({0, 0});
        sprite->setProgram(program);
        Color4 color = Drawn(16, 16, sprite).at(8, 8);
        // Asked after drawing, when the program has really been used.
        EXPECT_TRUE(program->works());
        return color;
    };
    const Color4 gray = drawn(ShaderProgram::named("CSGray.fsh"));
    EXPECT_EQ(gray.r, gray.g);

    RefPtr<ShaderProgram> bright = ShaderProgram::fromFiles("gray.vsh", "CSBrightness.fsh");
    // The brightness hasn't been set yet, and the colour must come through unchanged. At 1 the
    // same program turns it white.
    EXPECT_EQ(drawn(bright), Color4(200, 40, 40));
    bright->set("u_brightness", 1.0f);
    EXPECT_EQ(drawn(bright), Color4(255, 255, 255));

    RefPtr<ShaderProgram> blur = ShaderProgram::named("Shaders/Blur.fsh");
    // Blurring a plain colour leaves it as it was if the weights add up to 1: 0.5 for the middle
    // and 0.25 on either side. The tolerance of 2 allows for rounding.
    const float weights[] = {0.5f, 0.25f};
    blur->set("pixelSize", 0.01f, 0.01f);
    blur->set("direction", 1.0f, 0.0f);
    blur->set("radius", 2);
    blur->set("weights", weights);
    EXPECT_NEAR(drawn(blur).r, 200, 2);

    // For these only a visible pixel is asked for, not a certain colour.
    for (const char* fragment : {"CSGlow.fsh", "CSLens.fsh", "CSGrass.fsh"})
        EXPECT_GT(drawn(ShaderProgram::named(fragment)).a, 0) << fragment;
    for (const char* name : {"Blur", "lightningBolt"}) {
        RefPtr<ShaderProgram> program =
            ShaderProgram::fromFiles(std::string(name) + ".vsh", std::string(name) + ".fsh");
        EXPECT_GT(drawn(program).a, 0) << name;
    }
}

}  // namespace
