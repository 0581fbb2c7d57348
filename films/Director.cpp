/*
 * Runs a film as coroutines beside the game's steps. Play sets the view, builds the board and
 * starts PlayBeats, which goes through the beats and awaits each action in turn. Meanwhile Update
 * advances the engine as time passes, and stops doing so once that routine has ended. The routines
 * don't step the game themselves: they apply moves to the engine and wait until Update has brought
 * it to a phase that allows the next.
 */
#include "films/Director.h"

#include "app/core/AppManager.h"
#include "app/media/AudioManager.h"
#include "app/pools/VexaPoolManager.h"
#include "runtime/core/Time.h"
#include "runtime/drawing/Camera.h"
#include "runtime/motion/AnimationPlayer.h"
#include "runtime/scene/Scene.h"
#include "runtime/text/Text.h"
#include "themes/camera/CameraController.h"
#include "themes/camera/CameraVisualEffects.h"
#include "themes/framework/DravixThemeData.h"

namespace Quarrow::Films {

using namespace Runtime;
using namespace Vexa;

namespace {

/// How long the camera takes to another view.
constexpr float panSeconds = 0.7f;

/// The application object, with no more managers than a board needs.
class FilmApp final : public AppManager {
    void OnCreate() override {
        AppManager::OnCreate();
        poolManager = CreateManager<VexaPoolManager>();
        audioManager = CreateManager<AudioManager>();
        audioManager->Initialize({});
    }
    void LoadInitScene() override {}
};

} // namespace

void Director::Play(std::shared_ptr<const Film> script) {
    film = std::move(script);
    view = film->view;
    ShowView();
    SetUpBoard();
    playing = StartRoutine(PlayBeats());
}

// The application object comes first, because its managers are handed to the board. The performer
// and the ghost come last, because Game() reaches the engine through the board.
void Director::SetUpBoard() {
    Object().AddComponent<FilmApp>();
    const auto rules = std::make_shared<const Engine::DravixData>(film->Rules());
    const Engine::DravixPlayer player(0, film->seed, rules, Engine::DravixEngineOptions::None);
    board = Resources::LoadTemplate("game/DravixHub")->Instantiate()->GetComponent<DravixHub>();
    board->Setup(0, HubComponents::None, player, film->seed, rules,
                 Resources::Require<Theme::DravixThemeData>("themes/base/theme"),
                 Scene::FindComponent<Theme::CameraController>(), App().PoolManager(), App().Audio());
    performer.emplace(Game());
    ghost.emplace(Game(), board->MatrixView(), board->Theme());
}

void Director::Update() {
    if (!IsPlaying())
        return;
    // The fraction of a step is carried over. At 50 steps a second, a frame of 0.03 seconds adds
    // 1.5, so one step runs and 0.5 waits for the next frame.
    for (stepsDue += Time::Delta() * Game().Data().stepGranulation; stepsDue >= 1; --stepsDue)
        Game().AdvanceStep();
}

Routine Director::PlayBeats() {
    co_await PlayFor(film->prologue);
    isOnAir = true;
    for (const Beat& beat : film->beats) {
        if (beat.say)
            Say(*beat.say);
        if (beat.view)
            LookAt(*beat.view);
        for (const Action& action : beat.actions)
            co_await Perform(action);
    }
    if (Game().CurrentScore() != film->score)
        throw Exception("The film ends with the score " + std::to_string(Game().CurrentScore()));
}

Routine Director::Perform(Action action) {
    if (action.move) {
        co_await Until([this] { return CanMove(); });
        Game().ApplyEvent(*action.move);
    }
    if (action.plays)
        co_await PlayFor(action.seconds);
    else
        co_await Seconds(action.move ? film->pace : action.seconds);
}

Routine Director::PlayFor(float seconds) {
    for (const double end = Time::Now() + double(seconds); Time::Now() < end;) {
        if (CanMove())
            performer->Act();
        // The last wait is cut to what is left: with a pace of 0.1, 0.25 seconds are waited as
        // 0.1, 0.1 and 0.05.
        co_await Seconds(std::min(double(film->pace), end - Time::Now()));
    }
}

bool Director::CanMove() const {
    const Engine::DravixPhaseLabel phase = Game().CurrentPhase();
    return phase == Engine::DravixPhaseLabel::Falling || phase == Engine::DravixPhaseLabel::Lock;
}

void Director::Say(const std::string& words) {
    const Ref<SceneObject> caption = Scene::Find("Canvas/Caption");
    if (!words.empty())
        caption->GetComponentInChildren<Text>()->SetContent(words);
    // Here isSaying still tells whether a caption was there before, which decides between "Next"
    // and "In". It has to be updated afterwards.
    caption->GetComponent<AnimationPlayer>()->Play(words.empty() ? "Out" : isSaying ? "Next" : "In");
    isSaying = !words.empty();
}

void Director::LookAt(const Rect& next) {
    // The start is copied, because each step of the tween overwrites view. Halfway from a height
    // of 12 to one of 8, it is 10.
    const auto move = [this, from = view, next](float share) {
        view = {Lerp(from.min, next.min, share), Lerp(from.size, next.size, share)};
        ShowView();
    };
    Tween::Progress(panSeconds, move).Eased(Ease::SineInOut).OwnedBy(*this);
}

void Director::ShowView() const {
    const SceneObject& camera = Camera::Main()->Object();
    camera.GetComponent<VisualEffects::CameraVisualEffects>()->SetRest(Vector3(view.Center(), camera.LocalPosition().z),
                                                                       view.size.y / 2);
}

} // namespace Quarrow::Films
