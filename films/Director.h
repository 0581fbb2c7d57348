// Plays a film in scenes/Film: the game's own board, with a camera and captions.
//
//     Scene::Load(Director::scene);
//     ... // in the next frame
//     Director& director = *SceneObject::Create("Director")->AddComponent<Director>();
//     director.Play(Resources::Require<Film>("spin"));
#pragma once

#include "engine/ScriptedPlayer.h"
#include "films/Film.h"
#include "game/board/DravixHub.h"
#include "game/input/GhostPiece.h"

namespace Quarrow::Films {

class Director : public Runtime::Component {
public:
    static constexpr std::string_view scene = "scenes/Film";

    /// Can be called once.
    void Play(std::shared_ptr<const Film> film);
    bool IsPlaying() const { return playing.IsRunning(); }
    /// Whether the film has begun, after its prologue.
    bool IsOnAir() const { return isOnAir; }

private:
    void Update() override;

    void SetUpBoard();
    Runtime::Routine PlayBeats();
    Runtime::Routine Perform(Action action);
    Runtime::Routine PlayFor(float seconds);
    bool CanMove() const;
    void Say(const std::string& words);
    void LookAt(const Runtime::Rect& next);
    void ShowView() const;
    Vexa::Engine::DravixEngine& Game() const { return board->Player().Engine(); }

    std::shared_ptr<const Film> film;
    Ref<Vexa::DravixHub> board;
    std::optional<Vexa::GhostPiece> ghost;
    std::optional<Vexa::Engine::ScriptedPlayer> performer;
    bool isSaying = false, isOnAir = false;
    Runtime::Rect view;
    double stepsDue = 0;
    Runtime::RoutineHandle playing;
};

} // namespace Quarrow::Films
