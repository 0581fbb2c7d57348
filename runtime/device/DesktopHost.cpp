/*
 * Serves the game's requests with what a desktop offers: the clipboard, SDL and helper programs.
 * Alerts and notifications are shown by child processes, which Poll checks once a frame without
 * waiting for them. Answers go through Send, so a callback runs at the start of a frame and not
 * inside the request. Permission and location live in the status, and the consent and the name of
 * the timers live in files, because a later run needs them. The destructor closes open alerts and
 * hands the notifications that are still scheduled to systemd.
 */
#include "runtime/device/DesktopHost.h"

#include "runtime/core/Log.h"
#include "runtime/device/Codes.h"
#include "runtime/device/DesktopFacts.h"
#include "runtime/device/Files.h"
#include "runtime/device/Lifecycle.h"
#include "runtime/device/TimeZone.h"
#include "runtime/device/alert/AlertProgram.h"
#include "runtime/scene/Resources.h"
#include "runtime/window/Window.h"
#include "runtime/window/XDesktop.h"

#include <SDL.h>

#include <cstdlib>

namespace Quarrow::Runtime {

namespace {

/// A server can name any number of them, and the game starts a program for each.
constexpr std::size_t mostScheduled = 32;

/// The body of a desktop notification may hold markup, and notify-send reads backslashes in it.
std::string AsPlainBody(std::string_view text) {
    std::string body;
    // The text "a<b" becomes "a&lt;b", and a single backslash becomes two. Going through the text
    // once keeps the ampersands of new escapes from being escaped again.
    for (const char c : text)
        body += c == '<' ? "&lt;" : c == '>' ? "&gt;" : c == '&' ? "&amp;" : c == '\\' ? "\\\\" : std::string(1, c);
    return body;
}

std::vector<std::string> CommandThatShows(const LocalNotification& notification, const std::string& appName) {
    std::vector<std::string> command{"notify-send", "--app-name=" + appName};
    if (!notification.smallIcon.empty())
        command.push_back("--icon=" + notification.smallIcon);
    if (!notification.largeIcon.empty())
        command.push_back("--hint=string:image-path:" + notification.largeIcon);
    const std::string& title = notification.title.empty() ? appName : notification.title;
    // The "--" ends the options, so a title that begins with a dash is still taken as a title.
    command.insert(command.end(), {"--", title, AsPlainBody(notification.text)});
    return command;
}

/// Whether the user has a service manager, whose timers can run commands when the game has ended.
bool HasTimers() {
    const char* folder = std::getenv("XDG_RUNTIME_DIR");
    // The user's systemd instance has its private socket here. Without it, systemd-run couldn't
    // set a timer.
    return folder && std::filesystem::exists(std::filesystem::path(folder) / "systemd/private");
}

/// The graphics driver maps its cache of compiled shaders into memory. The system ends a program that writes there when
/// the disk is full, so then there must be no such cache.
void ProtectFromFullDisk(const std::filesystem::path& caches) {
    constexpr std::uintmax_t enoughBytes = 16 << 20;
    std::error_code error;
    const std::filesystem::space_info space = std::filesystem::space(caches, error);
    // A disk whose free space can't be read is treated like a full one. The driver sees the
    // variable only if it is set before the driver loads its cache.
    if (error || space.available < enoughBytes)
        setenv("MESA_SHADER_CACHE_DISABLE", "true", true);
}

std::int64_t UnixSeconds(Instant time) {
    return std::chrono::floor<std::chrono::seconds>(time).time_since_epoch().count();
}

/// Runs the command only until this time.
std::vector<std::string> CommandUntil(Instant time, const std::vector<std::string>& command) {
    std::vector<std::string> checked{
        "sh", "-c", "[ $(date +%s) -gt " + std::to_string(UnixSeconds(time)) + " ] || exec \"$@\"", "sh"};
    checked.insert(checked.end(), command.begin(), command.end());
    return checked;
}

/// Runs the command through a timer. The timer would take "$" for the beginning of a variable.
std::vector<std::string> CommandForLater(const std::string& timer, Instant time,
                                         const std::vector<std::string>& command) {
    // By default systemd may delay a timer by up to a minute, which could use up the whole time
    // that CommandUntil allows. An accuracy of one second prevents this.
    std::vector<std::string> later{"systemd-run",
                                   "--user",
                                   "--quiet",
                                   "--collect",
                                   "--unit=" + timer,
                                   "--on-calendar=@" + std::to_string(UnixSeconds(time)),
                                   "--timer-property=AccuracySec=1s",
                                   "--"};
    for (const std::string& argument : command) {
        std::string& escaped = later.emplace_back();
        // Doubles each dollar sign, so "$(date +%s)" is passed as "$$(date +%s)", and systemd
        // turns it back into a single one before the shell sees it.
        for (const char c : argument)
            escaped.append(c == '$' ? 2 : 1, c);
    }
    return later;
}

} // namespace

/// The first device that can shake, if there is one.
class DesktopHost::Rumbler {
public:
    Rumbler() : started(SDL_InitSubSystem(SDL_INIT_HAPTIC) == 0) {
        // A device that opens but can't rumble is closed again, and the search goes on with the
        // next index.
        for (int index = 0; started && !device && index < SDL_NumHaptics(); ++index) {
            device.reset(SDL_HapticOpen(index));
            if (device && SDL_HapticRumbleInit(device.get()) != 0)
                device.reset();
        }
    }

    ~Rumbler() {
        // The device must be closed while the haptic subsystem still runs. The member itself would
        // be destroyed only after this body.
        device.reset();
        if (started)
            SDL_QuitSubSystem(SDL_INIT_HAPTIC);
    }

    bool HasDevice() const { return bool(device); }

    void Shake(float strength, Uint32 milliseconds) {
        if (device)
            SDL_HapticRumblePlay(device.get(), strength, milliseconds);
    }

private:
    const bool started;
    std::unique_ptr<SDL_Haptic, void (*)(SDL_Haptic*)> device{nullptr, SDL_HapticClose};
};

DesktopHost::DesktopHost(AppIdentity app) : facts(ReadDesktopFacts()), rumbler(std::make_unique<Rumbler>()) {
    facts.app = std::move(app);
    // The desktop names the game so where it keeps the screen on or plays sounds. Both begin later.
    SDL_SetHint(SDL_HINT_APP_NAME, facts.app.name.c_str());
    // The cache folder ends in the game's own name, so its parent is the user's common cache
    // folder, where Mesa keeps its shaders by default.
    ProtectFromFullDisk(facts.cacheFolder.parent_path());
    facts.canVibrate = rumbler->HasDevice();
    // The existence of a readable file is the consent; its content isn't looked at.
    if (ReadFile(LocationConsent()))
        AllowLocation();
}

DesktopHost::~DesktopHost() {
    // These alerts are closed without an answer. Programs in the launched list, such as a browser,
    // are left running.
    for (OpenAlert& alert : alerts)
        alert.process.Kill();
    Guarded("leaving notifications to the system", [this] { LeaveNotifications(); });
}

DeviceStatus DesktopHost::Status() const {
    DeviceStatus now = status;
    now.location.enabledByUser = CityOfTimeZone().has_value(); // the player may have set another zone meanwhile
    return now;
}

DeviceUsage DesktopHost::Usage() const {
    return ReadDesktopUsage(facts.cacheFolder);
}

void DesktopHost::Share(const Sharing& sharing, Reply<ShareResult> reply) {
    const char* gap = sharing.text.empty() || sharing.link.empty() ? "" : " ";
    // A file takes precedence, and its path is copied in place of the text and link. Otherwise a
    // space separates the two, but only if both are there.
    const std::string text = sharing.file.empty() ? sharing.text + gap + sharing.link : sharing.file.string();
    const bool copied = SDL_SetClipboardText(text.c_str()) == 0;
    Send(std::move(reply), {copied, copied ? "Clipboard" : "There is no clipboard"});
}

void DesktopHost::ShowAlert(const Alert& alert, Reply<int> reply) {
    // The alert program gets the title, the message and then the button labels, in the order that
    // gives the buttons their indices.
    std::vector<std::string> arguments{BesideThisProgram(AlertProgram::name), alert.title, alert.message};
    arguments.insert(arguments.end(), alert.buttons.begin(), alert.buttons.end());
    if (const std::optional<ChildProcess> process = ChildProcess::Start(std::move(arguments)))
        alerts.push_back({*process, int(alert.buttons.size()), std::move(reply)});
    else
        Send(std::move(reply), Alert::dismissed);
}

void DesktopHost::RequestPermission(PermissionKind kind, Reply<Permission> reply) {
    if (status.PermissionFor(kind) == Permission::ShouldAsk) {
        AllowLocation();
        // The permission is already granted here, so the answer below doesn't depend on whether
        // the file can be written.
        Guarded("remembering that the location may be used", [this] { WriteFile(LocationConsent(), "yes\n"); });
    }
    Send(std::move(reply), status.PermissionFor(kind));
}

void DesktopHost::Schedule(LocalNotification notification) {
    // The resources may be gone when the notification is shown.
    for (std::string* icon : {&notification.smallIcon, &notification.largeIcon})
        *icon = Resources::FindFile("sprites/notifications/" + *icon + ".svg").value_or("").string();
    scheduled.push_back(std::move(notification));
    // Beyond 32, the notification that lies furthest in the future is dropped, which may be the
    // one just added.
    if (scheduled.size() > mostScheduled)
        scheduled.erase(std::ranges::max_element(scheduled, {}, &LocalNotification::fireTime));
}

void DesktopHost::CancelNotifications() {
    scheduled.clear();
    if (const std::optional<std::string> timers = ReadFile(NameOfTimers())) {
        // The pattern matches the names that LeaveNotifications gives: the stored beginning, a
        // dash and an index.
        Launch({"systemctl", "--user", "--quiet", "stop", *timers + "-*.timer"});
        std::error_code ignored;
        std::filesystem::remove(NameOfTimers(), ignored);
    }
}

void DesktopHost::LeaveNotifications() const {
    if (scheduled.empty() || !HasTimers())
        return;
    const std::string timers = "vexa-" + NewGuid();
    // The name is stored before the first timer starts. If this throws, no timer has been set that
    // a later run couldn't find and cancel.
    WriteFile(NameOfTimers(), timers);
    for (std::size_t i = 0; i < scheduled.size(); ++i) {
        const Instant time = scheduled[i].fireTime;
        // The timer fires at the planned time, and the shell still shows the notification up to
        // longestDelay afterwards, the same limit that TakeDue applies while the game runs.
        ChildProcess::Start(
            CommandForLater(timers + "-" + std::to_string(i), time,
                            CommandUntil(time + longestDelay, CommandThatShows(scheduled[i], facts.app.name))));
    }
}

// Accuracy and distance have no effect, since the city gives one fixed position. Without a city
// the state is Failed, and the former coordinates stay.
void DesktopHost::StartLocation(float, float) {
    const std::optional<ZoneCity> city = CityOfTimeZone();
    status.location.state = city ? LocationService::State::Running : LocationService::State::Failed;
    if (city) {
        status.location.latitude = city->latitude;
        status.location.longitude = city->longitude;
    }
}

void DesktopHost::Vibrate(Haptic haptic) {
    // A haptic with the value 0 shakes at strength 0.3 for 35 milliseconds, and one with the value
    // 2 at 0.9 for 65.
    const int step = int(haptic) + 1;
    rumbler->Shake(0.3f * float(step), Uint32(20 + 15 * step));
}

void DesktopHost::Poll() {
    // The name is known only once there is a window, so this is tried each frame until it is
    // filled in.
    if (facts.graphicsName.empty() && Window::Exists()) {
        facts.graphicsName = Window::Current().GraphicsName();
        facts.graphicsVersion = Window::Current().GraphicsVersion();
    }
    const bool staysOn = keepsAwake && Lifecycle::IsFocused();
    // The two are equal exactly when the saver is in the wrong state: enabled although the screen
    // should stay on, or disabled although it needn't. Otherwise nothing is called.
    if (staysOn == SDL_IsScreenSaverEnabled())
        staysOn ? SDL_DisableScreenSaver() : XDesktop::EnableScreenSaver();
    // TakeDue also queues OnNotification for these, so the game hears of a notification that the
    // desktop shows.
    for (const LocalNotification& due : TakeDue(scheduled))
        Launch(CommandThatShows(due, facts.app.name));
    AnswerClosedAlerts();
    if (memory.HasRunShort())
        Lifecycle::Report(Lifecycle::Change::LowMemory);
    // Asking for the exit code also lets the system free an ended process, so each one stays in
    // the list until then.
    std::erase_if(launched, [](ChildProcess& process) { return process.ExitCode().has_value(); });
}

bool DesktopHost::Launch(std::vector<std::string> arguments) {
    // The arguments are copied, because the warning below still needs the first one.
    const std::optional<ChildProcess> process = ChildProcess::Start(arguments);
    if (process)
        launched.push_back(*process);
    else
        Log::Warning("Can't start " + arguments.front());
    return process.has_value();
}

void DesktopHost::AnswerClosedAlerts() {
    // The list is emptied first, so that alerts still open can be put back in their old order
    // while this loop runs over the former list.
    for (OpenAlert& alert : std::exchange(alerts, {}))
        if (const std::optional<int> exitCode = alert.process.ExitCode()) {
            // The alert program adds firstButton to the index in its exit code. A result outside
            // the alert's buttons, as after a crash, counts as dismissed.
            const int button = *exitCode - AlertProgram::firstButton;
            Send(std::move(alert.reply), button >= 0 && button < alert.buttonCount ? button : Alert::dismissed);
        } else {
            alerts.push_back(std::move(alert));
        }
}

} // namespace Quarrow::Runtime
