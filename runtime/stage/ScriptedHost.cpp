/*
 * Stands in for a device by writing calls down as lines of text and answering from public fields
 * that a test sets. A request with a reply goes through Record and then Respond, which answers at
 * once or queues the answer until ReleaseAnswers. The fields are read, and the status is changed,
 * only when the answer is given, so a test can still alter both while it is held. Notifications
 * wait in one list until Poll moves the due ones to another.
 */
#include "runtime/stage/ScriptedHost.h"

#include "base/Enumeration.h"

#include <sstream>

namespace Quarrow::Testing {

using namespace Runtime;

ScriptedHost::ScriptedHost(std::filesystem::path home) {
    // The temporary folder is a member, so it lasts as long as the host does.
    if (home.empty())
        home = ownHome.emplace().Path();
    facts.canVibrate = true;
    facts.maker = "Quarrow";
    facts.model = "Stage One";
    facts.system = "Stage System 1";
    facts.systemVersion = "1";
    facts.processor = "Stage Processor";
    facts.graphicsName = "Stage Graphics";
    facts.graphicsVersion = "OpenGL ES 3.0";
    facts.memoryMegabytes = 4096;
    facts.uniqueId = "00000000-0000-4000-8000-000000000001";
    status.location = {.enabledByUser = true, .latitude = -36.85, .longitude = 174.76};
    std::filesystem::create_directories(facts.persistentFolder = home / "persistent");
    std::filesystem::create_directories(facts.cacheFolder = home / "cache");
}

template <class... Parts>
void ScriptedHost::Record(std::string_view name, const Parts&... parts) {
    std::ostringstream line;
    line << name;
    ((line << '|' << parts), ...);
    const std::string call = line.str();
    // Empty arguments at the end vanish, while those in the middle keep their place: a title "A",
    // no text and a picker title "B" give "Share|A||B".
    calls.push_back(call.substr(0, call.find_last_not_of('|') + 1));
}

template <class Answer, class Decide>
void ScriptedHost::Respond(Reply<Answer> reply, Decide decide) {
    // A std::function must be copyable, so the reply sits behind a shared pointer. Sending moves
    // it out, which makes each of these good for one run.
    auto respond = [this, kept = std::make_shared<Reply<Answer>>(std::move(reply)), decide] {
        Send(std::move(*kept), decide());
    };
    if (holdsAnswers)
        held.push_back(std::move(respond));
    else
        respond();
}

void ScriptedHost::ReleaseAnswers() {
    // The list is emptied before the first answer runs. A reply may make a new request, which then
    // waits for the next release instead of growing the list under this loop.
    for (const auto& respond : std::exchange(held, {}))
        respond();
}

bool ScriptedHost::StoreDeviceToken(std::string_view token) {
    Record("StoreDeviceToken");
    // When the token isn't to be kept, the base class is never asked and the caller sees a
    // failure.
    return keepsDeviceToken && Host::StoreDeviceToken(token);
}

void ScriptedHost::DeleteDeviceToken() {
    Record("DeleteDeviceToken");
    Host::DeleteDeviceToken();
}

void ScriptedHost::SignIn(SignInAction action, Reply<std::string> reply) {
    Record(NameOf(action));
    Respond(std::move(reply), [this, action] {
        // Signing out answers with an empty token even if signInToken is set.
        status.gameServices.signedIn = action != SignInAction::SignOut && !signInToken.empty();
        return status.gameServices.signedIn ? signInToken : "";
    });
}

void ScriptedHost::Share(const Sharing& sharing, Reply<ShareResult> reply) {
    Record("Share", sharing.title, sharing.text, sharing.pickerTitle, sharing.link, sharing.file.string());
    Respond(std::move(reply), [this] { return shareResult; });
}

void ScriptedHost::ShowAlert(const Alert& alert, Reply<int> reply) {
    Record("ShowAlert", alert.title, alert.message);
    // The buttons join the line that Record has just added, after its trimming. An alert "Quit"
    // without a message but with "Yes" and "No" becomes "ShowAlert|Quit|Yes|No".
    for (const std::string& button : alert.buttons)
        calls.back() += "|" + button;
    Respond(std::move(reply), [this] { return alertButton; });
}

void ScriptedHost::RequestPermission(PermissionKind kind, Reply<Permission> reply) {
    Record("RequestPermission", NameOf(kind));
    Respond(std::move(reply), [this, kind] {
        Permission& permission = status.PermissionFor(kind);
        // Only an undecided permission takes the scripted answer. Once decided it stays, even if
        // permissionAnswer changes before the next request.
        if (permission == Permission::ShouldAsk)
            permission = permissionAnswer;
        return permission;
    });
}

bool ScriptedHost::OpenInBrowser(const std::string& url) {
    Record("OpenUrl", url);
    return true;
}

void ScriptedHost::OpenSettings(SettingsPage page) {
    Record("OpenSettings", NameOf(page));
}

void ScriptedHost::RegisterChannel(const NotificationChannel& channel) {
    // An unimportant channel adds an empty part, which Record trims.
    Record("RegisterChannel", channel.id, channel.name, channel.description, channel.important ? "important" : "");
}

void ScriptedHost::Schedule(LocalNotification notification) {
    Record("Schedule", notification.title, notification.text);
    scheduled.push_back(std::move(notification));
}

void ScriptedHost::CancelNotifications() {
    Record("CancelNotifications");
    scheduled.clear();
}

void ScriptedHost::StartLocation(float accuracy, float updateDistance) {
    Record("StartLocation", accuracy, updateDistance);
    // A user who has switched location off overrides locationOnStart.
    status.location.state = status.location.enabledByUser ? locationOnStart : LocationService::State::Failed;
}

void ScriptedHost::StopLocation() {
    Record("StopLocation");
    status.location.state = LocationService::State::Stopped;
}

void ScriptedHost::Vibrate(Haptic haptic) {
    Record("Vibrate", NameOf(haptic));
}

void ScriptedHost::KeepAwake(bool awake) {
    Record("KeepAwake", awake ? "true" : "false");
}

void ScriptedHost::Tell(OutsideCall call, std::string_view first, std::string_view second) {
    Record(NameOf(call), first, second);
}

void ScriptedHost::Poll() {
    std::ranges::copy(TakeDue(scheduled), std::back_inserter(shown));
}

} // namespace Quarrow::Testing
