/*
 * Runs the whole game against a local server and plays it as a user would, by waiting for views
 * and tapping buttons. The constructor directs the deployment's addresses to that server and lets
 * both sides share the scripted clock. Launching loads the scene, and the waits then play frames
 * until their condition holds or their time is up. Views and texts are read from the scene at each
 * call, so they show its present state.
 */
#include "tests/support/game/ScriptedGame.h"

#include "app/views/UIManager.h"
#include "config/BuildNumber.h"
#include "game/session/MinigameManager.h"
#include "program/start/VexaAppManager.h"
#include "runtime/controls/Button.h"
#include "runtime/device/TcpSocket.h"
#include "runtime/scene/Resources.h"
#include "runtime/text/Text.h"
#include "server/links/GameServer.h"

#include <ranges>

namespace Quarrow::Testing {

using namespace Vexa;

namespace {

std::vector<std::string> TextsBelow(const SceneObject& object) {
    std::vector<std::string> texts;
    for (const Ref<Text>& text : object.GetComponentsInChildren<Text>())
        if (text->IsRunning() && !text->Content().empty())
            texts.push_back(text->Content());
    return texts;
}

std::vector<Ref<UIView>> ViewsInScene() {
    // Before the launch there is no app manager, and it may not have its UI manager yet. Both
    // count as no views, so waits can poll early.
    const bool hasCanvas = AppManager::Instance() && App().UIManager();
    return hasCanvas ? App().UIManager()->Object().GetComponentsInChildren<UIView>() : std::vector<Ref<UIView>>();
}

std::string Listed(const std::vector<std::string>& words) {
    std::string list;
    for (const std::string& word : words)
        list += " [" + word + "]";
    return list;
}

} // namespace

// The base is built first, so its host and clock are ready for the server's options. The lead
// shifts only the server's date: its elapsed time stays that of the stage's clock.
ScriptedGame::ScriptedGame(Vector2 screenSize, std::filesystem::path home, int bots)
    : Stage(screenSize, std::move(home)),
      server({.folder = host.facts.persistentFolder / "server",
              .content = CONTENT,
              .now = [this] { return serverClockLead.load() + clock.Utc(); },
              .bots = bots,
              .subscribeKey = "vx-ch-test",
              .battleSeed = 7,
              .elapsed = [this] { return clock.Monotonic(); }}) {
    host.facts.app.buildNumber = Config::BuildNumber();
    deployment.serverUrl = server.ServerUrl();
    deployment.collectorUrl = server.CollectorUrl();
    deployment.attributionUrl = server.AttributionUrl();
    deployment.channelUrl = server.ChannelUrl();
    deployment.pubnubSubscriptionKey = server.SubscribeKey();
    deployment.helpDesk.POST_URL = server.HelpDeskUrl();
    // A reply that the server holds back would never come while the clock stands still, so nobody
    // may wait for it.
    isStalled = [this](const WebCall& call) {
        return server.Holds(call.url, {call.headers.begin(), call.headers.end()});
    };
    isWireQuiet = [this] {
        return !TcpSocket::IsAnyConnecting() && server.GameServer().IsQuietWith(TcpSocket::OpenConnections());
    };
}

ScriptedGame::~ScriptedGame() {
    // Members and bases outlive this body, so the scene's objects go while the server and the
    // stage still exist.
    Scene::Current().Clear();
}

void ScriptedGame::Launch() {
    Scene::Load(VexaAppManager::scene);
    Frame();
}

void ScriptedGame::Start() {
    Launch();
    PlayUntil([] { return App().ManagersLoaded(); });
    PlayUntil([] {
        const std::vector<Ref<UIView>> views = ViewsInScene();
        // The count is checked first, so views[0] exists. A second view, or one that isn't active
        // yet, prolongs the wait.
        return views.size() == 1 && views[0]->Object().Name() != "UILoadingView"
               && views[0]->State() == ViewState::Active;
    });
}

void ScriptedGame::StartAtHome(std::string_view name) {
    // Registered before the start, so that it is in place when the game signs in. The name is
    // copied because the caller's text may be gone by the time the server uses it.
    server.EditNewPlayers([name = std::string(name)](Profile::Player& player) {
        player.basicInfo->name = name;
        player.playerPreferences->enabledZTNotifications = true;
        player.inboxMessages.Renew();
    });
    Start();
    // A limit of 0 plays no frame: the home screen must be active already, or this throws.
    PlayUntilShown("UIGameSelectionView", 0);
}

Engine::DravixEngine& ScriptedGame::StartSolo() {
    if (!AppManager::Instance())
        StartAtHome();
    PlayUntilShown("UIGameSelectionView");
    Press("Solo");
    PlayUntil([] { return App().MinigameManager()->IsPlayerPlaying(); });
    return App().MinigameManager()->MainPlayerEngine();
}

void ScriptedGame::PlayUntil(const std::function<bool()>& condition, double mostSeconds) {
    for (double played = 0; !condition(); played += frameTime) {
        // The condition is checked before the time, so a limit of one frame still gets a check
        // after that frame. Taking the errors moves them into the exception's text, and TakeErrors
        // won't return them again.
        if (played >= mostSeconds)
            throw Exception("Waited in vain. Views:" + Listed(Views()) + " Texts:" + Listed(Texts())
                            + " Errors:" + Listed(TakeErrors()));
        Frame();
    }
}

Ref<SceneObject> ScriptedGame::PlayUntilShown(std::string_view name, double mostSeconds) {
    Ref<SceneObject> shown;
    PlayUntil(
        [&] {
            // The search goes on after a match, so the last active view of that name wins.
            for (const Ref<UIView>& view : ViewsInScene())
                if (view->Object().Name() == name && view->State() == ViewState::Active)
                    shown = view->Object();
            return bool(shown);
        },
        mostSeconds);
    return shown;
}

void ScriptedGame::PlayThrough(Outage outage, double seconds) {
    constexpr double frame = 0.1;
    const bool refuses = outage == Outage::Refusals;
    // Refusals stop the listening before the links are cut, so a new attempt finds nobody. The
    // other outage keeps the server listening and holds up the game server instead.
    server.SetListening(!refuses);
    if (refuses)
        server.GameServer().CutLinks();
    server.GameServer().SetHeldUp(!refuses);
    // Frames of 0.1 seconds may overshoot: 0.25 seconds take three.
    for (double played = 0; played < seconds; played += frame)
        Frame(frame);
    server.GameServer().SetHeldUp(false);
    server.SetListening(true);
}

std::vector<std::string> ScriptedGame::Views() const {
    std::vector<std::string> names;
    for (const Ref<UIView>& view : ViewsInScene())
        names.push_back(view->Object().Name());
    return names;
}

std::vector<std::string> ScriptedGame::Texts() const {
    const std::vector<Ref<UIView>> views = ViewsInScene();
    // Only the last view in the scene's order is read, even if others are open.
    return views.empty() ? std::vector<std::string>() : TextsBelow(views.back()->Object());
}

void ScriptedGame::Press(std::string_view label) {
    const std::vector<Ref<Button>> buttons = Scene::FindComponents<Button>();
    // Goes backwards, so of two buttons with the same label the one found last is tapped. The
    // label must equal one whole text below the button.
    for (const Ref<Button>& button : buttons | std::views::reverse)
        if (std::ranges::count(TextsBelow(button->Object()), label))
            return finger.Tap(button);
    throw Exception("No button says \"" + std::string(label) + "\". Texts:" + Listed(Texts()));
}

} // namespace Quarrow::Testing
