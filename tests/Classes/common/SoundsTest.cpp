#include "Classes/common/sound/CSoundManager.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "engine/services/Audio.h"
#include "tests/support/game/GameFiles.h"

#include <gtest/gtest.h>

/// Without any sound files: what is missing tells what was asked for.
class SoundsTest : public testing::Test {
protected:
    SoundsTest() {
        sounds.musicOn = sounds.effectsOn = true;
        sounds.removeAllPreLoadSound();
    }
    ~SoundsTest() override {
        sounds.removeAllPreLoadSound();
        forgetMissingResources();
        Audio::shutDown();
    }

    template <class Request>
    static std::string asked(Request request) {
        forgetMissingResources();
        request();
        std::string all;
        for (const std::string& missing : missingResources())
            all += (all.empty() ? "" : " ") + missing.substr(missing.find(' ') + 1);
        return all;
    }
    std::string music(int number, int civil) {
        return asked([&] { sounds.PlayBGM(static_cast<Music>(number), civil); });
    }
    std::string effect(int number, SoundUse use = SoundUse::Play) {
        return asked([&] { sounds.PlayEffect(number, use); });
    }
    std::string voice(int number, Language language) {
        CLocalizable::getInstance()->setLanguage(language);
        return asked([&] { sounds.PlayVocEff(number); });
    }

    GameFiles files;
    CSoundManager& sounds = *CSoundManager::getInstance();
};

TEST_F(SoundsTest, LaterAgesHaveMusicOfTheirCivilisation) {
    EXPECT_EQ(music(1, 0), "bgm_prologue.mp3");
    EXPECT_EQ(music(10, 2), "bgm_europe_3age.mp3");
    EXPECT_EQ(music(11, 3), "bgm_america_4age.mp3");
    EXPECT_EQ(music(10, 0), "");
    EXPECT_EQ(music(22, 1), "bgm_siege_battle.mp3");
    EXPECT_EQ(music(23, 1), "");
    sounds.PlayBGM(Music::Title, 1);
    sounds.musicOn = false;
    EXPECT_EQ(music(1, 1), "");
    EXPECT_EQ(sounds.currentMusic(), Music::Title);
}

TEST_F(SoundsTest, EffectsAreFoundByNumber) {
    EXPECT_EQ(effect(1), "Effect_1.ogg");
    EXPECT_EQ(effect(63), "Effect_31.ogg");
    EXPECT_EQ(effect(223), "Effect_574.ogg");
    for (int silent : {-1, 0, 49, 160, 203, 224}) EXPECT_EQ(effect(silent), "") << silent;
    EXPECT_EQ(effect(69, SoundUse::Preload), "Effect_501.ogg Effect_502.ogg Effect_503.ogg");
    EXPECT_EQ(effect(70, SoundUse::Preload), "Effect_504.ogg Effect_505.ogg Effect_506.ogg");
    EXPECT_EQ(effect(71, SoundUse::Preload), "") << "the same ones, loaded already";
    EXPECT_EQ(effect(71, SoundUse::Release), "");
    EXPECT_EQ(effect(71, SoundUse::Preload), "Effect_504.ogg Effect_505.ogg Effect_506.ogg");
    EXPECT_EQ(effect(70).substr(0, 9), "Effect_50");

    EXPECT_EQ(asked([&] { sounds.PlayEffectEvent(2046); }), "Effect_mys_46.ogg");
    EXPECT_EQ(asked([&] { sounds.PlayEffectEvent(2047); }), "");
    sounds.effectsOn = false;
    EXPECT_EQ(effect(1), "");
}

TEST_F(SoundsTest, NotEveryVoiceSpeaksEveryLanguage) {
    struct {
        int voice;
        const char* korean;
        const char* chinese;
        const char* english;
    } cases[] = {
        {1, "voice_h01_01.ogg", "voice_h01_01.ogg", ""},
        {58, "voice_h09_04.ogg", "voice_h09_04.ogg", ""},
        {355, "voice_h06_10.ogg", "", "voice_h06_10.ogg"},
        {356, "voice_h07_10.ogg", "", ""},
        {512, "voice_n512_04.ogg", "voice_n512_04.ogg", ""},
        {601, "voice_n501_05.ogg", "voice_n501_05.ogg", ""},
        {1011, "voice_n512_08.ogg", "", ""},
        {10, "", "", ""},
    };
    for (const auto& line : cases) {
        EXPECT_EQ(voice(line.voice, Language::Korean), line.korean) << line.voice;
        EXPECT_EQ(voice(line.voice, Language::SimplifiedChinese), line.chinese) << line.voice;
        EXPECT_EQ(voice(line.voice, Language::English), line.english) << line.voice;
    }
}
