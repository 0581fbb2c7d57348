// The components of the page "Device", which use sound, video and the host.
#include "runtime/audio/AudioMixer.h"
#include "runtime/controls/Button.h"
#include "runtime/controls/Slider.h"
#include "runtime/core/Time.h"
#include "runtime/device/Host.h"
#include "runtime/format/Format.h"
#include "runtime/text/Text.h"
#include "runtime/video/VideoPlayer.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;

/// Makes a button for each short clip of the screens.
class SoundShelf : public Component {
public:
    static void Fields(FieldList& f) { f("sample", &SoundShelf::sample); }

private:
    // Takes only files directly in the folder: "sounds/tap.wav" has one slash and is loaded as
    // "tap.wav", while "sounds/a/tap.wav" is left out.
    void OnCreate() override {
        for (const std::string& path : Resources::List("sounds", ".wav"))
            if (std::ranges::count(path, '/') == 1)
                Add(Resources::Require<AudioClip>(path.substr(path.find('/') + 1)));
    }

    void Add(const std::shared_ptr<AudioClip>& clip) {
        SceneObject& copy = *sample->Instantiate(Object());
        copy.SetName(clip->Name());
        copy.GetComponentInChildren<Text>()->SetContent(clip->Name());
        // Each button has a source of its own, so no button changes the clip of another.
        const Ref<AudioSource> source = copy.AddComponent<AudioSource>();
        source->clip = clip;
        copy.GetComponent<Button>()->OnClick.Add(source.Get(), &AudioSource::Play);
    }

    Ref<SceneObject> sample;
};

/// Sets a volume level with a slider, whose left end is "off".
class LevelDemo : public Component {
public:
    static void Fields(FieldList& f) {
        f("parameter", &LevelDemo::parameter)("slider", &LevelDemo::slider)("label", &LevelDemo::label);
    }

private:
    void OnStart() override {
        // Set silently, as the level comes from the mixer. The call of Set at the end then writes
        // the label from the value that the slider really holds.
        slider->SetValueSilently(AudioMixer::Level(parameter));
        slider->OnValueChanged.Add(this, &LevelDemo::Set);
        Set(slider->Value());
    }

    void Set(float decibels) {
        // The lowest position does not mean a quiet level but none: the mixer gets its own value
        // for "off" instead of the slider's decibels.
        const bool isOff = decibels <= slider->Min();
        AudioMixer::SetLevel(parameter, isOff ? AudioMixer::off : decibels);
        label->SetContent(isOff ? "Off" : Format("{0:0} dB", decibels));
    }

    std::string parameter;
    Ref<Slider> slider;
    Ref<Text> label;
};

// Passes a switch on as the message "Play" or "Stop" to its own object, so it needs no reference
// to what plays the music.
class MusicDemo : public Component {
public:
    static void Fields(FieldList& f) { f.Operation("Switch", &MusicDemo::Switch); }

private:
    void Switch(bool on) { Object().Send(on ? "Play" : "Stop"); }
};

// Plays a video whose slider works both ways: Update moves it along with the video, and SeekTo
// moves the video to where the slider is dragged.
class VideoDemo : public Component {
public:
    static void Fields(FieldList& f) {
        f("player", &VideoDemo::player)("slider", &VideoDemo::slider)("label", &VideoDemo::label);
        f.Operation("SeekTo", &VideoDemo::SeekTo);
    }

private:
    void OnStart() override { player->Open("cartoon:clear-four", true); }
    // The slider gives a share from the start: 0.25 of a video of 20000 ms seeks to 5000 ms.
    void SeekTo(float share) { player->Seek(share * player->LengthMs()); }

    void Update() override {
        // The length is a divisor below, so nothing is shown until the video is prepared.
        if (!player->IsPrepared())
            return;
        // Silently, or each frame would count as a drag and seek the video to its own position.
        slider->SetValueSilently(float(player->PositionMs() / player->LengthMs()));
        label->SetContent(
            Format("{0}, {1:0} of {2:0} s", State(), player->PositionMs() / 1000, player->LengthMs() / 1000));
    }

    const char* State() const {
        // Asked first, so the end of the video shows as "Finished" whatever the other two
        // questions would answer.
        if (player->IsFinished())
            return "Finished";
        return player->IsPlaying() ? "Playing" : player->IsPaused() ? "Paused" : "Stopped";
    }

    Ref<VideoPlayer> player;
    Ref<Slider> slider;
    Ref<Text> label;
};

// Tries the services of the host one by one. Those that answer later get a callback, the others
// are reported at once, and all of them write to the same label, where the latest answer replaces
// the one before.
class HostDemo : public Component {
public:
    static void Fields(FieldList& f) {
        f("label", &HostDemo::label).Operation("Ask", &HostDemo::Ask).Operation("Share", &HostDemo::Share);
        f.Operation("Remind", &HostDemo::Remind).Operation("Vibrate", &HostDemo::Vibrate);
        f.Operation("SignIn", &HostDemo::SignIn).Operation("Browse", &HostDemo::Browse);
    }

private:
    void OnStart() override {
        // Listens from the start, so that the reminder that Remind schedules replaces its
        // announcement in the label. The handler ignores the content, so any other notification
        // would show the same line.
        Host::Current().OnNotification.Add(this, [this](const LocalNotification&) { Say("The reminder has come."); });
    }

    void Say(std::string_view answer) { label->SetContent(answer); }

    void Ask() {
        const auto answer = [this](int button) { Say(Format("The alert answered {0}.", button)); };
        Host::Current().ShowAlert({"Vexa", "May we remind you of the next cup?", {"Not now", "Yes"}}, {this, answer});
    }

    void Share() {
        const auto answer = [this](ShareResult result) {
            Say(Format("{0} {1}", result.completed ? "Shared." : "Not shared.", result.info));
        };
        Host::Current().Share({"Vexa", "Play with me!", "Share", "https://vexa.example"}, {this, answer});
    }

    void SignIn() {
        // An empty token means that nobody has signed in. The token itself is not shown.
        const auto answer = [this](std::string token) { Say(token.empty() ? "Nobody signed in." : "Signed in."); };
        Host::Current().SignIn(SignInAction::SignIn, {this, answer});
    }

    void Remind() {
        // The time is absolute, so the three seconds are added to the device's clock.
        Host::Current().Schedule({"Vexa", "The cup begins soon.", Time::DeviceUtc() + std::chrono::seconds(3)});
        Say("A reminder comes in 3 seconds.");
    }

    void Vibrate() {
        Host::Current().Vibrate(Haptic::LightImpact);
        Say("A light impact, if anything can shake.");
    }

    // The line depends on whether the host reports that it could open the address.
    void Browse() { Say(Host::Current().OpenUrl("https://vexa.example") ? "Opened." : "There is no browser."); }

    Ref<Text> label;
};

/// Writes a line for each fact.
class FactShelf : public Component {
public:
    static void Fields(FieldList& f) { f("sample", &FactShelf::sample); }

private:
    void OnStart() override {
        const DeviceFacts& facts = Host::Current().Facts();
        // Read once, so memory, cache and battery keep showing the values from the start of the
        // page.
        const DeviceUsage usage = Host::Current().Usage();
        Add("Game", Format("{0} {1} ({2})", facts.app.name, facts.app.version, facts.app.buildNumber));
        Add("Device", facts.maker + " " + facts.model);
        Add("System", facts.system);
        Add("Processor", facts.processor);
        Add("Graphics", facts.graphicsName);
        Add("Language", facts.language + ", " + facts.locale);
        // Shifting by 20 bits turns bytes into megabytes, the unit of the total beside it:
        // 314572800 bytes become 300.
        Add("Memory", Format("{0:N0} of {1:N0} MB", usage.residentBytes >> 20, facts.memoryMegabytes));
        Add("Free cache", Format("{0:N0} MB", usage.freeCacheMegabytes));
        // A negative charge stands for one that the host cannot tell; otherwise it is a share, and
        // 0.8 shows as 80 percent.
        Add("Battery", usage.battery < 0 ? "Unknown" : Format("{0:P0}", usage.battery));
    }

    // Relies on the sample having children called "Name" and "Value", each with a Text.
    void Add(std::string_view name, std::string_view value) {
        SceneObject& line = *sample->Instantiate(Object());
        line.Find("Name")->GetComponent<Text>()->SetContent(name);
        line.Find("Value")->GetComponent<Text>()->SetContent(value);
    }

    Ref<SceneObject> sample;
};

const Registered<SoundShelf, LevelDemo, MusicDemo, VideoDemo, HostDemo, FactShelf> registeredDeviceDemos;

} // namespace
} // namespace Quarrow::Gallery
