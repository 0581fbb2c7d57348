// Runs one game at a time: sets it up, steps its engine against a stopwatch, pauses it and takes it down.
//
//     App().MinigameManager()->StartMinigame(Config::GameMode::Marathon);
#pragma once

#include "app/core/BaseManager.h"
#include "app/time/SystemClock.h"
#include "engine/DravixData.h"
#include "engine/EventCounter.h"
#include "realtime/connection/DiagnosticsStats.h"

namespace VEXA::Config {
enum class GameMode : std::int32_t;
}

namespace Quarrow::Runtime {
class AnimationPlayer;
}

namespace Quarrow::Vexa {

class BaseGameController;
class DravixHub;
class PlayerGridView;
namespace Engine {
class DravixEngine;
}
namespace Theme {
class CameraController;
class DravixThemeSelector;
} // namespace Theme

enum class PlayersMode { SinglePlayer, MultiPlayer };

class MinigameManager : public BaseManager<> {
public:
    /// Raised when the controller has been initialized.
    Event<> OnGameControllerCreated;

    MinigameManager();
    ~MinigameManager() override;
    static void Fields(FieldList& f);
    void Initialize(const ManagerData& settings) override;

    /// Uses the rule set that is configured for a solo game, or that of the match that the player has joined. A game
    /// that is still running ends first, and the playing screen is shown anew. Callers give analytics a new instance id
    /// before: the backend takes one result for each.
    void StartMinigame(Config::GameMode mode);
    /// The id is that of a rule set; an empty one keeps the rules of the last game. If the rules aren't configured or
    /// their mode can't be played, throws and changes nothing: a game that is still running goes on.
    void StartMinigame(const std::string& id);
    static std::shared_ptr<const Engine::DravixData> CreateDravixData(std::string_view id);
    void SetupGameController(Engine::GameMode mode);
    /// Lets go of the controller, which calls this at the end of its own TearDown. To end a game, call that one.
    void TearDown();

    /// The clock stops only in a marathon, which then goes on without making up for anything. In other modes, the
    /// engine makes up for every missed step afterwards.
    void PauseGame();
    void UnPauseGame();
    bool IsPaused() const { return isPaused; }
    /// Whether the engine runs, and the game is neither paused nor over.
    bool IsPlayerPlaying() const;

    /// Shows the banner of a battle's last phase, and returns the seconds that its animation takes.
    float PlayVantorAnimation();
    void HideGoVantor();

    const Ref<Theme::DravixThemeSelector>& ThemeSelector() const { return themeSelector; }
    const Ref<PlayerGridView>& PlayerGrid() const { return playerGrid; }
    const Ref<DravixHub>& DravixHubTemplate() const { return dravixHubTemplate; }
    const Ref<Theme::CameraController>& CameraController() const { return cameraController; }

    // These describe the current game or, between games, the last one.
    const std::string& DravixDataId() const { return dravixDataId; }
    void SetDravixDataId(std::string id) { dravixDataId = std::move(id); }
    const std::shared_ptr<const Engine::DravixData>& DravixData() const { return dravixData; }
    Engine::GameMode GameMode() const { return gameMode; }
    Vexa::PlayersMode PlayersMode() const;
    Engine::EventCounter* EventCounter() const { return eventCounter.get(); }

    /// Null between games.
    Ref<DravixHub> MainPlayerHub() const;
    /// Throws between games.
    Engine::DravixEngine& MainPlayerEngine() const;

    /// Columns, rows, and how many of those are hidden: "10x40-20".
    static std::string GetGridSize();
    void SendSoloCountDownAnalytics() const;
    void SendSoloEnterAnalytics() const;
    void SendSoloPauseAnalytics() const;
    void SendSoloContinueAnalytics() const;
    void SendSoloLevelUpAnalytics() const;
    void SendSoloRowClear(int numLines) const;
    void SendSoloHoldBlockAnalytics(const Engine::Tetromino& tetromino) const;
    void SendSoloBlockOutAnalytics() const;
    void SendSoloPlayAgainAnalytics() const;
    void SendVantorPlayAgainAnalytics() const;
    // These two also clear the game's id and the player's information from analytics.
    void SendSoloEndAnalytics() const;
    void SendSoloQuitAnalytics() const;

private:
    void Update() override;
    void StartMatch(Engine::GameMode mode);
    void Start(const std::string& id, std::shared_ptr<const Engine::DravixData> rules);
    void EngineStartedHandler();
    void EngineStoppedHandler() { gameClock.Reset(); }
    void AppRestartToHomeHandler() { EndGame(); }
    void EndGame();
    void UpdateDiagnostics();
    template <class Record>
    Record Report() const;

    Ref<Theme::DravixThemeSelector> themeSelector;
    Ref<PlayerGridView> playerGrid;
    Ref<DravixHub> dravixHubTemplate;
    Ref<AnimationPlayer> goVantorAnimation;
    Ref<Theme::CameraController> cameraController;

    std::string dravixDataId;
    Engine::GameMode gameMode = Engine::GameMode::Marathon;
    std::unique_ptr<Engine::EventCounter> eventCounter;
    std::shared_ptr<const Engine::DravixData> dravixData;
    double gameTime = 0, nextStepTime = 0;
    SystemClock gameClock;
    float analyticsScreenTime = 0;
    bool isPaused = false;
    DiagnosticsStats diagnosticsStats;
    std::shared_ptr<BaseGameController> gameController; // shared, since it is dropped from inside its own calls
};

} // namespace Quarrow::Vexa
