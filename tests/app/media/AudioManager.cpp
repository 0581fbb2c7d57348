/*
 * Plays music and sounds through AudioManager and compares the names of the clips that were really
 * started. Music has one source of its own, while sounds take turns on a fixed set of sources.
 * TakeSounds hands over the names since it was last used, so a request that had no effect shows up
 * as a missing name. The last test runs the whole game, since the switches depend on the player's
 * profile.
 */
#include "app/media/AudioManager.h"

#include "protocol/profile.h"
#include "runtime/scene/Resources.h"
#include "tests/support/game/GameTest.h"

namespace Quarrow::Vexa {
namespace {

using Texts = std::vector<std::string>;

struct AudioManagerTest : Testing::StageTest {
    AudioManagerTest() { audio->Initialize({}); }
    AudioSource& Source(const std::string& name) const {
        return *audio->Object().Find(name)->GetComponent<AudioSource>();
    }

    const Ref<AudioManager> audio = AppManager::CreateManager<AudioManager>();
};

TEST_F(AudioManagerTest, MusicGoesOnAtANewVolumeUnlessItIsForcedOrHasEnded) {
    // The fourth argument forces a start from the beginning. Without it the same clip plays on and
    // just takes the new volume, where 7 is cut to 1. The last two calls name no music and must
    // leave both clip and volume alone.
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
    // This clip didn't loop and is over by now, so the same request starts it again without being
    // forced.
    audio->PlayMusic("dusk", true, 1, false);
    EXPECT_EQ(TakeSounds(), (Texts{"valley", "dusk", "dusk"}));
    audio->StopMusic();
    EXPECT_FALSE(Source("Music").IsPlaying());
}

TEST_F(AudioManagerTest, ASoundIsCutOffWhenAllSourcesHaveHadTheirTurn) {
    constexpr std::size_t sources = 24;
    for (std::size_t i = 0; i < sources; ++i) {
        audio->PlaySound("win", 1);
        audio->PlaySound("valley", 1); // no sound: it takes nobody's turn
    }
    // The 25th sound comes back to the first of the 24 sources and replaces its clip, while the
    // second source keeps its own.
    audio->PlaySound("tick", 0.25f);
    EXPECT_EQ(TakeSounds().size(), sources + 1);
    EXPECT_EQ(Source("AudioSourceObject_0").clip->Name(), "tick");
    EXPECT_EQ(Source("AudioSourceObject_0").volume, 0.25f);
    EXPECT_EQ(Source("AudioSourceObject_1").clip->Name(), "win");
    EXPECT_TRUE(Source("AudioSourceObject_7").IsPlaying());

    audio->PlayMusic("valley", true, 1, false);
    audio->StopAllSFX();
    // Stopping the sounds must spare the music, so the group decides which source may still be
    // playing.
    for (const Ref<AudioSource>& source : audio->Object().GetComponentsInChildren<AudioSource>())
        EXPECT_EQ(source->IsPlaying(), source->group == AudioGroup::Music);
}

TEST_F(AudioManagerTest, AThemesClipsArePlayableUntilAnotherThemeIsUsed) {
    // The reference that Load returns is counted as well, so a count of 2 is the level of a clip
    // that nobody else keeps.
    const auto isLoaded = [](const char* name) { return Resources::Load<AudioClip>(name).use_count() > 2; };
    audio->UseThemeClips("base/tune", {"base/move", "base/lock", ""});
    audio->PlayMusic("base/tune", true, 1, true);
    audio->PlaySound("base/lock");
    audio->PlaySound("press");
    EXPECT_EQ(TakeSounds(), (Texts{"base/tune", "base/lock", "press"}));
    EXPECT_TRUE(isLoaded("base/tune") && isLoaded("base/lock"));

    // A name without a clip makes the whole call fail, and the earlier theme stays in use:
    // "base/move" still plays after it.
    EXPECT_THROW(audio->UseThemeClips("", {"base/mvoe"}), Exception);
    audio->PlaySound("base/move");
    // The sound gets time to run out before the change of theme, after which its clip must no
    // longer be held.
    Frame(1);
    audio->UseThemeClips("", {"base/hold"});
    audio->PlaySound("base/lock");
    EXPECT_EQ(TakeSounds(), Texts{"base/move"});
    EXPECT_FALSE(isLoaded("base/lock") || isLoaded("base/move"));
    EXPECT_TRUE(isLoaded("base/hold") && isLoaded("press"));
}

TEST_F(AudioManagerTest, TheKitsControlsSoundUnderTheSoundSwitch) {
    // The three controls are set apart vertically so that a tap meets just one of them. The
    // disabled button must stay silent.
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
    // The level of the sounds applies to this group, so the controls fall silent together with the
    // other sounds.
    EXPECT_EQ(Source("AudioSourceObject_0").group, AudioGroup::Sounds);
}

TEST_F(AudioManagerTest, EveryIdOfTheTemplatePlays) {
    const Markup ids = Resources::ReadMarkup("Managers/AudioManager.xml")->children.at(0).children.at(0);
    // The count guards the loop below, which would pass without checking anything if the markup
    // held no ids.
    EXPECT_EQ(ids.attributes.size(), 22u);
    for (const auto& [name, id] : ids.attributes) {
        // The prefix tells music from sounds, since a clip asked for as the wrong kind doesn't
        // play. Forcing the music makes each id start anew.
        name.starts_with("bgm") ? audio->PlayMusic(id, true, 1, true) : audio->PlaySound(id);
        EXPECT_EQ(TakeSounds(), Texts{id}) << name;
    }
    audio->PlaySound(audio->SoundTestAudio());
    audio->PlaySound(audio->Constants().zentideRoundBreakCountdownGo);
    EXPECT_EQ(TakeSounds(), (Texts{"rotate", "ready-go"}));
}

using AudioSwitchesTest = Testing::GameTest;

TEST_F(AudioSwitchesTest, WhatWasOffBeforeARestartCanBeSwitchedOnAfterIt) {
    const auto levels = [] { return std::pair(AudioMixer::Level("musicVolume"), AudioMixer::Level("soundsVolume")); };
    StartAtHome();
    App().Audio()->SetMusicActive(false);
    // A level of -80 is silence and 0 is full volume. One switch must not move the other's level.
    EXPECT_EQ(levels(), std::pair(-80.0f, 0.0f));
    App().Audio()->SetSoundsActive(false);

    server.EditPlayer([](Profile::Player& player) { player.playerPreferences->enabledSound = false; });
    App().RestartApp();
    Frame();
    PlayUntilShown("UIGameSelectionView");
    // The levels follow the player's profile after the restart: the music, switched off in the run
    // before, is back at 0, and the sounds start silent.
    EXPECT_EQ(levels(), std::pair(0.0f, -80.0f));
    App().Audio()->SetSoundsActive(true);
    EXPECT_EQ(levels(), std::pair(0.0f, 0.0f));
}

} // namespace
} // namespace Quarrow::Vexa
