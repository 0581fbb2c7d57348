// A test at home, in a world with a single cup that takes place only once.
#pragma once

#include "config/DateTimes.h"
#include "runtime/text/Text.h"
#include "tests/support/Videos.h"
#include "tests/ui/screens/ScreenTest.h"

namespace Quarrow::Vexa {

class OneCupTest : public ScreenTest {
protected:
    static constexpr const char* home = "UIGameSelectionView";

    /// Monday, and a lobby of 60 s opens on Friday of the week after.
    const Instant opening = clock.Utc() + std::chrono::hours(11 * 24 + 20);

    OneCupTest() { Testing::OpenWebVideosAsStills(); }

    void SetUp() override {
        server.ChangeConfig([&](Config::Data& data) {
            Config::Event& schedule = data.events["quick-cup"];
            schedule.mainStartTime = Config::FromDateTime(opening);
            schedule.mainEndTime = Config::FromDateTime(opening + std::chrono::seconds(185));
            schedule.recapEndTime = Config::FromDateTime(opening + std::chrono::seconds(195));
            schedule.repeatSeconds = 0;
            data.zentideEvents.erase("friday-cup");
            data.zentideNotifications.emplace_back("quick-cup", 300, "Quick Cup", "Five minutes to go");
        });
    }

    /// Jumps to so many seconds before the opening, less the moment that the game takes to notice.
    void GoTo(double secondsBefore) {
        constexpr double moment = 1.2;
        Frame(std::chrono::duration<double>(opening - clock.Utc()).count() - secondsBefore - moment);
        Play(moment);
    }
    void StartAt(double secondsBefore) {
        clock.SetUtc(opening - std::chrono::round<Ticks>(std::chrono::duration<double>(secondsBefore)));
        StartAtHome();
    }

    static Ref<SceneObject> Banner() { return UI().CurrentScreenView()->Object().Find("Cup"); }
    /// The texts on the banner, or none while it is hidden.
    static Words Shown() {
        Words texts;
        for (const Ref<Text>& text : Banner()->GetComponentsInChildren<Text>())
            if (text->IsRunning() && !text->Content().empty())
                texts.push_back(text->Content());
        return texts;
    }
};

} // namespace Quarrow::Vexa
