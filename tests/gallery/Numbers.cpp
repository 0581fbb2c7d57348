// The components of the page "Numbers".
#include "protocol/config.h"
#include "runtime/controls/Button.h"
#include "runtime/core/Time.h"
#include "tests/gallery/People.h"
#include "ui/playing/CountDownController.h"
#include "ui/playing/UICountdownView.h"
#include "ui/video/GridVideoTitleItem.h"
#include "ui/widgets/CurrencyLabel.h"
#include "ui/widgets/DataBinding.h"
#include "ui/widgets/UIAnimatedCounter.h"
#include "ui/widgets/WaitSpinner.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;
using namespace Vexa;

/// Adds points to the counter on its object again and again.
class Jackpot : public Component {
    void OnEnable() override { StartRoutine(Grow()); }

    Routine Grow() {
        const Ref<UIAnimatedCounter> counter = Object().GetComponent<UIAnimatedCounter>();
        for (int points = 204'500;;) {
            // The new total is worked out from the old one, then stored, and the old one is kept
            // as the start of the animation. From 980,000 a gain of 50,000 wraps to 30,000, so the
            // counter can also run downwards.
            const int before = std::exchange(points, (points + Random::Range(120, 98'000)) % 1'000'000);
            counter->PlayCounterAnimation(before, points, 1.6f);
            // Twice the 1.6 given to the animation, so that each total stands still for a while
            // before the next.
            co_await Seconds(3.2);
        }
    }
};

/// Lets players wait in one view and counts down to their game in another, round after round.
class Rounds : public Component {
public:
    static void Fields(FieldList& f) { f("view", &Rounds::view)("start", &Rounds::start)("call", &Rounds::call); }

private:
    void OnEnable() override { StartRoutine(Play()); }

    // A round takes 7.5 seconds: one of waiting, five of countdown, and one and a half of play.
    Routine Play() {
        constexpr int seconds = 5;
        while (true) {
            // Clears the "Go!" that the round before has left.
            call->SetContent("");
            view->SetMainLabel("Waiting for the others");
            co_await Seconds(1);
            // Takes the moment at which the countdown ends, not its length. The callback writes
            // the call when that moment comes.
            start->ShowCountDown(Time::UnscaledNow() + seconds, [this] { call->SetContent("Go!"); });
            // Shows 4, 3, 2 and 1 for a second each. With the second of "Get ready" that makes
            // five, so this view reaches the start together with the countdown.
            for (int left = seconds - 1; left > 0; --left) {
                view->SetCooldownLabel(left);
                co_await Seconds(1);
            }
            view->SetMainLabel("Get ready");
            co_await Seconds(1);
            view->SetMainLabel("Everybody is playing");
            co_await Seconds(1.5);
        }
    }

    Ref<UICountdownView> view;
    Ref<CountDownController> start;
    Ref<Text> call;
};

/// Shows its amounts in the currency label on its object. An amount of 0 is left out.
class Price : public Component {
public:
    static void Fields(FieldList& f) { f("amounts", &Price::amounts); }

private:
    void OnStart() override {
        // Lives only until this method returns, while the labels get its address, so they may use
        // it during Setup only.
        const Config::Currency currency;
        for (int i = 0; i < int(amounts.size()); ++i)
            Object().GetComponent<CurrencyLabel>()->Setup(i, &currency, amounts[std::size_t(i)], true);
    }

    std::vector<int> amounts;
};

/// Fills the card on its object with one player after the other.
class Introduction : public Component {
public:
    static void Fields(FieldList& f) { f.Operation("Next", &Introduction::Next); }

private:
    void OnStart() override { Next(); }

    void Next() {
        using namespace DataBinding;
        const auto record = [](int number) {
            // The wins are 3 plus the remainder of seven times the number by 40, so they lie
            // between 3 and 42. Player 6 has 42, which leaves 2, and so 5 wins.
            return Value{.properties = {{"Picture", {number}},
                                        {"Name", {People::NameOf(number)}},
                                        {"Town", {People::TownOf(number)}},
                                        {"Wins", {3 + number * 7 % 40}}}};
        };
        Value data = record(player);
        // The rival is a whole record inside the player's own, four numbers further on: player 0
        // meets player 4.
        data.properties.push_back({"Rival", record(player + 4)});
        // A picture is stored as the number of its player, not as text to show, so it needs a
        // binder that looks up the sprite.
        const Binder showPicture = [](SceneObject& object, const Value& value) {
            object.GetComponent<Image>()->SetSprite(People::PictureOf(std::stoi(value.plain.ToString(""))));
        };
        // Binds the nested record to the first child with a graph of its own. It holds a copy of
        // showPicture, because the rival has a picture too.
        const Binder showRival = [showPicture](SceneObject& object, const Value& rival) {
            ConfigureGraph(object.Child(0), rival, BindText, {"Rival", {{{"Picture"}, showPicture}}});
        };
        ConfigureGraph(Object(), data, BindText, {"Card", {{{"Picture"}, showPicture}, {{"Rival"}, showRival}}});
        // Moves on only after the card is filled, so the first call shows player 0 and the next
        // one player 1.
        ++player;
    }

    int player = 0;
};

/// Names the titles below it, and marks the one that was pressed last.
class Programme : public Component {
public:
    static void Fields(FieldList& f) { f("titles", &Programme::titles); }

private:
    void OnStart() override {
        // Titles go to the items in the order in which these are found. There must be at least as
        // many titles as items, or at() throws; further titles are not used.
        items = Object().GetComponentsInChildren<GridVideoTitleItem>();
        for (std::size_t i = 0; i < items.size(); ++i) {
            items[i]->SetTitle(titles.at(i));
            items[i]->Object().GetComponent<Button>()->OnClick.Add(this, [this, i] { Choose(i); });
        }
        Choose(0);
    }
    // Sets every item, not just the new one, so the mark of the last choice goes away without
    // being remembered.
    void Choose(std::size_t chosen) {
        for (std::size_t i = 0; i < items.size(); ++i)
            items[i]->SetTitleActive(i == chosen);
    }

    std::vector<std::string> titles;
    std::vector<Ref<GridVideoTitleItem>> items;
};

/// Has the overlay wait for something slow.
class SlowLoad : public Component {
public:
    static void Fields(FieldList& f) { f("spinner", &SlowLoad::spinner).Operation("Load", &SlowLoad::Load); }

private:
    void OnEnable() override { Load(); }

    // Can be called while an earlier load still waits. Its requests are cleared and its routine
    // stopped first, since a stopped routine no longer gets to finish its own requests.
    void Load() {
        spinner->ClearAll();
        StopRoutines();
        StartRoutine(Wait());
    }
    Routine Wait() {
        const auto valley = spinner->RequestSpinner(0.3f, "Building the valley");
        co_await Seconds(3);
        // The second request joins the first after three seconds, and both are open for three
        // more. They are finished together at the end.
        const auto sun = spinner->RequestSpinner(0, "Waking the sun");
        co_await Seconds(3);
        spinner->FinishRequest(valley);
        spinner->FinishRequest(sun);
    }

    Ref<WaitSpinner> spinner;
};

const Registered<Jackpot, Rounds, Price, Introduction, Programme, SlowLoad> registeredNumbers;

} // namespace
} // namespace Quarrow::Gallery
