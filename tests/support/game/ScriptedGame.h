// The real application on a stage, with the local server in the same process.
#pragma once

#include "app/core/AppManager.h"
#include "backend/Deployment.h"
#include "runtime/stage/Stage.h"
#include "server/LocalServer.h"
#include "tests/support/Finger.h"

namespace Quarrow::Vexa::Engine {
class DravixEngine;
}

namespace Quarrow::Testing {

/// Nothing runs until Launch, so that a test can prepare the host and the server first.
class ScriptedGame : public Stage {
public:
    /// To start again on the same device with the same server, pass the `home` folder of an earlier game. `bots` are
    /// the most in a battle.
    explicit ScriptedGame(Runtime::Vector2 screenSize = {480, 1038}, std::filesystem::path home = {}, int bots = 99);
    ~ScriptedGame();

    /// Loads the application's scene, and plays one frame. The loading screen is about to appear then, and the
    /// application waits a second before it goes on.
    void Launch();
    /// Launches the application, and plays until its first screen has appeared.
    void Start();
    /// Starts as a player who has this name, wants reminders and has deleted all messages, and so comes straight to the
    /// home screen.
    void StartAtHome(std::string_view name = "Tess");
    /// Starts a solo game from the home screen, going there first if nothing runs yet, and plays the countdown. The
    /// returned engine hasn't made a step yet, and is gone once the game is left.
    Vexa::Engine::DravixEngine& StartSolo();

    /// Plays frames until the condition holds. Throws if that takes more than `mostSeconds`.
    void PlayUntil(const std::function<bool()>& condition, double mostSeconds = 30);
    /// Plays until a view of this name, such as "UIGenericPopupView", has finished showing. Returns the view's object.
    Ref<Runtime::SceneObject> PlayUntilShown(std::string_view view, double mostSeconds = 30);

    /// What a player notices of a lost network.
    enum class Outage {
        /// All connections break, and new ones are refused.
        Refusals,
        /// Nothing passes between the game and its match. It comes afterwards, as the system sends it again.
        LostPackets
    };
    /// Plays for so long without a network, in long frames.
    void PlayThrough(Outage outage, double seconds);

    /// The names of the views in the scene, from back to front, with those that are appearing or disappearing.
    std::vector<std::string> Views() const;
    /// The texts that can be seen on the foremost view.
    std::vector<std::string> Texts() const;
    /// Taps the foremost button that shows this text. Throws if there is none.
    void Press(std::string_view label);

    /// How far the server's clock is ahead of the device's.
    std::atomic<Ticks> serverClockLead{};
    Local::LocalServer server;
    Vexa::Deployment deployment;
    Finger finger{*this};
    Keyboard keyboard{*this};
};

} // namespace Quarrow::Testing
