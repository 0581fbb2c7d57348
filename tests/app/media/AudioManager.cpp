#include "app/media/AudioManager.h"

#include "app/core/AppManager.h"
#include "runtime/scene/Resources.h"
#include "tests/support/Finger.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Vexa {
namespace {

using Texts = std::vector<std::string>;

struct AudioManagerTest : Testing::StageTest {
    static Ref<AudioManager> MakeManager(bool music, bool sound) {
        const Ref<AudioManager> manager = AppManager::CreateManager<AudioManager>();
        manager->Initialize({{}, music, sound});
        return manager;
    }
    AudioSource& Source(const std::string& name) const {
        return *audio->Object().Find(name)->GetComponent<AudioSource>();
    }
    static std::pair<float, float> Levels() {
        return {AudioMixer::Level("musicVolume"), AudioMixer::Level("soundsVolume")};
    }

    Ref<AudioManager> audio = MakeManager(true, true);
};

TEST_F(AudioManagerTest, MusicGoesOnAtANewVolumeUnlessItIsForcedOrHasEnded) {
    audio->PlayMusic("valley", true, 0.5f, false);
    audio->PlayMusic("valley", true, 7, false);
    audio->PlayMusic("press", true, 0.1f, true);
    audio->PlayMusic("", true, 0.1f, true);
    EXPECT_EQ(TakeSounds(), Texts{"valley"});
    EXPECT_EQ(Source("Music").volume, 1);
    EXPECT_EQ(Source("Music").group, AudioGroup::Music);

    audio->PlayMusic("valley", true, 1, true);
    Frame(100);
    EXPECT_TRUE(Source("Music").IsPlaying());
    audio->PlayMusic("dusk", false, 1, false);
    Frame(100);
    audio->PlayMusic("dusk", true, 1, false);
    EXPECT_EQ(TakeSounds(), (Texts{"valley", "dusk", "dusk"}));
    audio->StopMusic();
    EXPECT_FALSE(Source("Music").IsPlaying());
}

TEST_F(AudioManagerTest, TheNinthSoundCutsOffTheFirst) {
    for (int i = 0; i < 8; ++i) {
        audio->PlaySound("clear4", 1);
        audio->PlaySound("valley", 1); // no sound: it takes nobody's turn
    }
    audio->PlaySound("lock", 0.25f);
    EXPECT_EQ(TakeSounds().size(), 9u);
    EXPECT_EQ(Source("AudioSourceObject_0").clip->Name(), "lock");
    EXPECT_EQ(Source("AudioSourceObject_0").volume, 0.25f);
    EXPECT_EQ(Source("AudioSourceObject_1").clip->Name(), "clear4");
    EXPECT_TRUE(Source("AudioSourceObject_7").IsPlaying());

    audio->PlayMusic("valley", true, 1, false);
    audio->StopAllSFX();
    for (const Ref<AudioSource>& source : audio->Object().GetComponentsInChildren<AudioSource>())
        EXPECT_EQ(source->IsPlaying(), source->group == AudioGroup::Music);
}

TEST_F(AudioManagerTest, WhatWasOffBeforeARestartCanBeSwitchedOnAfterIt) {
    audio->SetMusicActive(false);
    EXPECT_EQ(Levels(), std::pair(-80.0f, 0.0f));
    audio->SetSoundsActive(false);
    audio->Object().Destroy();
    Frame();

    audio = MakeManager(false, false);
    EXPECT_EQ(Levels(), std::pair(-80.0f, -80.0f));
    audio->SetSoundsActive(true);
    EXPECT_EQ(Levels(), std::pair(-80.0f, 0.0f));
    audio->SetMusicActive(true);
    EXPECT_EQ(Levels(), std::pair(0.0f, 0.0f));
}

TEST_F(AudioManagerTest, TheKitsControlsSoundUnderTheSoundSwitch) {
    const Ref<SceneObject> page = Make(R"(<Object><Canvas/>
        <Object name="Play" template="kit/SunButton" at="0 100"/>
        <Object name="Off" template="kit/SunButton"><Button interactable="false"/></Object>
        <Object name="Music" template="kit/Switch" at="0 -100"/></Object>)");
    Frame();
    Testing::Finger finger(*this);
    for (const char* name : {"Play", "Off", "Music"})
        finger.Tap(page->Find(name));
    EXPECT_EQ(TakeSounds(), (Texts{"press", "switch"}));
    EXPECT_EQ(Source("AudioSourceObject_0").clip->Name(), "press");
    EXPECT_EQ(Source("AudioSourceObject_0").group, AudioGroup::Sounds);
}

TEST_F(AudioManagerTest, EveryIdOfTheTemplatePlays) {
    const Markup ids = Resources::ReadMarkup("Managers/AudioManager.xml")->children.at(0).children.at(0);
    EXPECT_EQ(ids.attributes.size(), 22u);
    for (const auto& [name, id] : ids.attributes) {
        name.starts_with("bgm") ? audio->PlayMusic(id, true, 1, true) : audio->PlaySound(id);
        EXPECT_EQ(TakeSounds(), Texts{id}) << name;
    }
    audio->PlaySound(audio->SoundTestAudio());
    audio->PlaySound(audio->Constants().zentideRoundBreakCountdownGo);
    EXPECT_EQ(TakeSounds(), (Texts{"rotate", "go"}));
}

} // namespace
} // namespace Quarrow::Vexa
