// A test of screens, which hears what they report to analytics.
#pragma once

#include "analytics/AnalyticsManager.h"
#include "app/pools/VexaPoolManager.h"
#include "app/views/UIManager.h"
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/core/Screen.h"
#include "runtime/device/Lifecycle.h"
#include "tests/support/game/GameTest.h"

namespace Quarrow::Vexa {

// Tests derive from this to wait for views, to send the app away and back, and to collect
// analytics calls as short lines. Nothing is collected until ListenToAnalytics has been called.
class ScreenTest : public Testing::GameTest {
protected:
    using Words = std::vector<std::string>;

    using Testing::GameTest::GameTest;

    // Compares whole entries, so part of a text doesn't count as found.
    static bool Has(const Words& words, const std::string& word) { return std::ranges::count(words, word) > 0; }
    // Asks the app anew on each call, so a test doesn't hold on to a manager from before a
    // restart.
    static UIManager& UI() { return *App().UIManager(); }

    // Needs a running app. The analytics own the module, which writes into this test's list, and a
    // second call would add a second module and so double the lines.
    void ListenToAnalytics() { App().Analytics()->AddModule(std::make_unique<Listener>(reports)); }
    // The first wait lets the view appear and the second lets the others go, since two views can
    // be up together during a change.
    void PlayUntilOnly(const std::string& view) {
        PlayUntilShown(view);
        PlayUntil([&] { return Views() == Words{view}; });
    }
    void LeaveAndReturn() { GoThrough(Lifecycle::Change::Pause, Lifecycle::Change::Resume); }
    void LoseAndRegainFocus() { GoThrough(Lifecycle::Change::FocusLost, Lifecycle::Change::FocusGained); }

    /// The parts of a playing screen that lie under one of its notices, and "Edge" for one that leaves the screen.
    static Words PartsUnder(const SceneObject& notice) {
        // The notice lies in a holder, and the parts are the siblings of that holder. The holder
        // itself is left out because its own notice would count as a part below it.
        const Rect area = ScreenRect(notice);
        Words parts;
        for (const Ref<SceneObject>& part : notice.Parent()->Parent()->Children())
            if (part != notice.Parent() && part->IsActive() && !ScreenRect(*part).Intersection(area).IsEmpty())
                parts.push_back(part->Name());
        // Cutting the area to the screen changes it only if some of it lies outside. A notice that
        // starts at x = -10 loses those 10 units and so gives "Edge".
        if (area.Intersection({{}, Screen::Size()}) != area)
            parts.push_back("Edge");
        return parts;
    }

    /// Those that don't wait in a pool.
    static int ObjectsInUse() { return Scene::ObjectCount() - ObjectsIn(App().PoolManager()->Object()); }

    // The listener's lines in the order of the calls. It grows until the test clears it.
    Words reports;

private:
    // Plays a frame after each change, so that the app reacts to the first one before the second
    // is reported.
    void GoThrough(Lifecycle::Change first, Lifecycle::Change second) {
        for (const Lifecycle::Change change : {first, second}) {
            Lifecycle::Report(change);
            Frame();
        }
    }
    // Counts the object itself and everything below it, so one with two childless children gives
    // 3. The pool's own object is therefore taken off as well.
    static int ObjectsIn(const SceneObject& object) {
        int count = 1;
        for (int i = 0; i < object.ChildCount(); ++i)
            count += ObjectsIn(object.Child(i));
        return count;
    }

    // Writes one line per call, a fixed word or two followed by the arguments. A call that isn't
    // overridden here leaves no line.
    struct Listener : Analytics::IAnalyticsModule {
        explicit Listener(Words& reports) : reports(reports) {}

        bool IsThirdParty() const override { return false; }
        void SetGamerName(const std::string& name) override { reports.push_back("name " + name); }
        void SendOnBoardingGetNotified() override { reports.push_back("onboarding yes"); }
        void SendOnBoardingClose() override { reports.push_back("onboarding close"); }
        void SendAskNotificationGetNotified() override { reports.push_back("alert yes"); }
        void SendAskNotificationDecideLater() override { reports.push_back("alert later"); }
        void SendTurnOnNotificationEnable() override { reports.push_back("popup enable"); }
        void SendTurnOnNotificationGoToSettings() override { reports.push_back("popup settings"); }
        void SendTurnOnNotificationClose() override { reports.push_back("popup close"); }
        void SendTurnOnNotificationReturnFromSettings() override { reports.push_back("popup return"); }
        void SendAutoUpdateOn(const std::string& source) override { reports.push_back("on " + source); }
        void SendAutoUpdateOff(const std::string& source) override { reports.push_back("off " + source); }
        void SendUpdateAccept(const std::string& requester) override { reports.push_back("accept " + requester); }
        void SendUpdateDecline(const std::string& requester) override { reports.push_back("decline " + requester); }
        // Place and id follow each other with a space between, so SendShare("cup", "7") gives
        // "share cup 7".
        void SendShare(const std::string& place, const std::string& id) override {
            reports.push_back("share " + place + " " + id);
        }
        void SendSoloGameStart(const VantorSeasonAnalyticsInfo& season) override {
            reports.push_back("solo " + season.AnalyticsId());
        }
        void SendZentideWin() override { reports.push_back("cup won"); }
        // The number is written as it comes in, with nothing added to turn a position into a
        // place.
        void SendZentideWinPosition(int position) override { reports.push_back("place " + std::to_string(position)); }
        void SendVantorPreLobbyPopupError(const std::string& details) override {
            reports.push_back("before lobby " + details);
        }
        void SendVantorLobbyPopupError(const std::string& details) override { reports.push_back("lobby " + details); }

        // Refers to the list of the test, which must therefore exist for as long as the module can
        // be called.
        Words& reports;
    };
};

} // namespace Quarrow::Vexa
