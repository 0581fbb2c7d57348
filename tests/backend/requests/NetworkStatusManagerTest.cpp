// Retry tickets, and when the player is asked for them.
#include "backend/requests/NetworkStatusManager.h"

#include "tests/support/StageTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Vexa;

// Asks the one NetworkStatusManager for retry tickets, lets seconds pass in frames and checks when
// CanRetry turns true. Requests are gathered until the next frame, which raises a popup for them
// or, with nobody to ask, grants them. The popups are kept as their confirm actions, and a test
// calls one to play the part of the player.
class RetryTicketTest : public StageTest {
protected:
    void SetUp() override { Frame(); }
    void Subscribe() {
        status.OnPresentErrorPopup.Add([this](Action confirm) { popups.push_back(std::move(confirm)); });
    }
    auto Ticket() { return status.RequestRetryTicket(3); }

    NetworkStatusManager& status = NetworkStatusManager::Instance();
    std::vector<Action> popups;
};

TEST_F(RetryTicketTest, OnePopupServesAllThatWaitAndThoseOfTheNextSixSeconds) {
    Subscribe();
    const auto first = Ticket(), second = Ticket();
    Frame();
    const auto late = Ticket();
    Frame(100);
    ASSERT_EQ(popups.size(), 1u);
    EXPECT_TRUE(status.IsDisconnected() && status.HasPendingErrors());
    EXPECT_FALSE(first->CanRetry() || second->CanRetry() || late->CanRetry());

    popups[0]();
    EXPECT_TRUE(first->CanRetry() && second->CanRetry() && late->CanRetry());
    // Five seconds after the confirmation a ticket is still granted at once; two more make seven,
    // past the six, and the next frame asks again.
    Frame(5);
    EXPECT_TRUE(Ticket()->CanRetry());
    EXPECT_FALSE(status.IsDisconnected() || status.HasPendingErrors());
    Frame(2);
    EXPECT_FALSE(Ticket()->CanRetry());
    Frame();
    EXPECT_EQ(popups.size(), 2u);
}

TEST_F(RetryTicketTest, AsLongAsTheNetworkFailsThePlayerIsAskedLessAndLessOften) {
    Subscribe();
    const auto secondsUntilAsked = [this] {
        const std::size_t before = popups.size();
        int seconds = 0;
        for (; popups.size() == before; ++seconds) {
            // Within the window the ticket is granted at once; the first one after it brings the
            // popup that ends the loop.
            Ticket();
            Frame(1);
        }
        popups.back()();
        return seconds;
    };
    secondsUntilAsked();
    // The window doubles with each confirmation until it is held at 60, where 96 would follow 48.
    for (const int seconds : {6, 12, 24, 48, 60, 60})
        EXPECT_NEAR(secondsUntilAsked(), seconds, 2);
    // An answer also cuts short the 60 seconds that the last confirmation opened, and the next
    // confirmation starts again at 6.
    status.NoteAnswer();
    EXPECT_NEAR(secondsUntilAsked(), 6, 2);
    EXPECT_NEAR(secondsUntilAsked(), 6, 2);
}

TEST_F(RetryTicketTest, WithNobodyToAskTheyAreGrantedInTheNextFrame) {
    const auto ticket = Ticket();
    EXPECT_FALSE(ticket->CanRetry());
    Frame();
    EXPECT_TRUE(ticket->CanRetry() && Ticket()->CanRetry());
}

TEST_F(RetryTicketTest, NobodyIsAskedDuringAGame) {
    Subscribe();
    const Ref<SceneObject> screen = SceneObject::Create("Game");
    status.BeginGame(screen);
    const auto during = Ticket();
    Frame();
    EXPECT_TRUE(during->CanRetry() && popups.empty());

    // Outlasts the six seconds in which the grant during the game could still cover a new ticket.
    Frame(7);
    screen->SetActive(false);
    const auto after = Ticket();
    Frame();
    EXPECT_FALSE(after->CanRetry());
    EXPECT_EQ(popups.size(), 1u);
}

TEST_F(RetryTicketTest, AClearedOneNeedsNoPopup) {
    Subscribe();
    const auto ticket = Ticket();
    status.ClearTicket(ticket);
    Frame();
    EXPECT_TRUE(ticket->CanRetry() && popups.empty());
}

TEST_F(RetryTicketTest, ARestartReleasesThoseThatWaitAndAsksAnew) {
    Subscribe();
    const auto ticket = Ticket();
    Frame();
    status.ResetForRestart();
    EXPECT_TRUE(ticket->CanRetry());
    // Unlike a confirmation, the restart opens no window in which new tickets are granted.
    EXPECT_FALSE(Ticket()->CanRetry());
    Frames(3);
    EXPECT_EQ(popups.size(), 2u);
}

} // namespace
} // namespace Quarrow::Testing
