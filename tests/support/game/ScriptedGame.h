// The real application on a stage, with the local server in the same process.
#pragma once

#include "app/core/AppManager.h"
#include "backend/Deployment.h"
#include "server/LocalServer.h"
#include "tests/support/Finger.h"
#include "tests/support/Stage.h"

namespace Quarrow::Vexa::Engine {
class DravixEngine;
}

namespace Quarrow::Testing {

/// Nothing runs until Launch, so that a test can prepare the host and the server first.
class ScriptedGame : public Stage {
public:
    /// A game on the `home` folder of an earlier one is the next start on the same device, with the same server.
    explicit ScriptedGame(Runtime::Vector2 screenSize = {480, 1038}, std::filesystem::path home = {});
    ~ScriptedGame();

    /// Plays the frame that loads the scene: the loading screen is on its way, and the start waits its second.
    void Launch();
    /// Launches, and plays until the first screen stands still.
    void Start();
    /// Starts as a player who has this name and wants reminders, and so comes straight to the home screen.
    void StartAtHome(std::string_view name = "Tess");
    /// Starts a solo game from the home screen, going there first if nothing runs yet, and plays the countdown. The
    /// engine has made no step. It is gone when the game is left.
    Vexa::Engine::DravixEngine& StartSolo();

    /// Plays frames until the condition holds. Throws when that takes longer.
    void PlayUntil(const std::function<bool()>& condition, double mostSeconds = 30);
    /// Until a view of this name, such as "UIGenericPopupView", has finished showing. Returns its object.
    Ref<Runtime::SceneObject> PlayUntilShown(std::string_view view, double mostSeconds = 30);

    /// The names of the views in the scene, those on their way in or out too, from the back to the front.
    std::vector<std::string> Views() const;
    /// The texts that can be seen on the foremost view.
    std::vector<std::string> Texts() const;
    /// Taps the foremost button that shows this text. Throws when there is none.
    void Press(std::string_view label);

    /// How far the server's clock is ahead of the device's.
    std::atomic<Ticks> serverClockLead{};
    Local::LocalServer server;
    Vexa::Deployment deployment;
    Finger finger{*this};
    Keyboard keyboard{*this};
};

} // namespace Quarrow::Testing
