// Hundreds of games over a network that breaks at any moment.
#include "engine/DravixEvent.h"
#include "tests/realtime/LinkTest.h"

#include <random>

namespace Quarrow::Vexa {
namespace {

// Plays random inputs into the link while the fixture acts as a server that handles messages late,
// in pieces, or not at all. Inputs go into played as they are reported and into accepted as the
// server first sees them, so a correct link leaves both lists equal.
class LossyGames : public LinkTest {
protected:
    struct Input {
        std::int32_t step;
        DravixEventType type;
        bool operator==(const Input&) const = default;
    };

    // The seed fixes each random choice, so a failing game can be repeated from its seed alone.
    // The call has three stages: play with breaks, end the game, then drain what is still waiting.
    void PlayGame(unsigned seed) {
        random.seed(seed);
        played.clear();
        accepted.clear();
        acceptedPayloads = 0;
        // handledMessages is not reset here. With handledWires at 0, PassTime takes the first wire
        // for a new one and starts its count again.
        brokenWires = handledWires = 0;
        networkReturns = 0;
        Connect();

        const int lastFrame = Random(50, 300);
        for (int frame = 0; frame < lastFrame; ++frame) {
            PlaySteps(frame * stepsInFrame);
            if (frame > 10 && Happens(0.03))
                BreakNetwork();
            PassTime();
        }
        gamesEndedDuringLoss += !link->IsConnected();
        EndGame(lastFrame * stepsInFrame);
        // The link gets up to 500 frames, or 50 seconds, to deliver the rest. Breaks stop after
        // frame 100, so the last 400 frames leave it time to catch up.
        for (int frame = 0; frame < 500 && accepted.size() < played.size(); ++frame) {
            if (frame < 100 && Happens(0.1))
                BreakNetwork();
            PassTime();
        }
    }

    std::vector<Input> played, accepted; // without signs of life
    int gamesEndedDuringLoss = 0;

private:
    static constexpr double frameTime = 0.1;
    static constexpr int stepsInFrame = 6;

    int Random(int from, int to) { return std::uniform_int_distribution(from, to)(random); }
    bool Happens(double chance) { return std::bernoulli_distribution(chance)(random); }

    void PlaySteps(int first) {
        for (int step = first; step < first + stepsInFrame; ++step) {
            link->NotifyChangeStep(step);
            // One step can hold several inputs, so the order within a step matters as well as the
            // step number.
            while (Happens(0.08))
                PlayInput(step, 1 << Random(0, 7));
        }
    }
    /// The input that ends a game is reported after the end, and the end may be reported twice.
    void EndGame(int step) {
        link->NotifyGameOver(step, false);
        PlayInput(step, int(Engine::DravixEventType::Hold));
        if (Happens(0.5))
            link->NotifyGameOver(step, false);
    }
    void PlayInput(int step, int engineBit) {
        using enum DravixEventType;
        constexpr DravixEventType typesOnWire[] = {MoveLeft, MoveRight, RotateClockwise, RotateCounterClockwise,
                                                   HardDrop, Hold,      SoftDropStart,   SoftDropEnd};
        link->NotifyPlayerInput({step, Engine::DravixEventType(engineBit)}, {});
        // The engine's type is a single bit, and the number of that bit is the index into
        // typesOnWire: 1 << 3 gives 3, which is RotateCounterClockwise. The order of the table
        // must follow the engine's bits.
        played.push_back({step, typesOnWire[std::countr_zero(unsigned(engineBit))]});
    }

    /// What is on its way is lost. The link is told so, or has to notice the silence.
    void BreakNetwork() {
        // brokenWires holds the number of wires at the last break. Equality means that the current
        // wire is already broken, and a new wire ends that state without a reset.
        if (brokenWires == link->wires.size())
            return;
        brokenWires = link->wires.size();
        // The network stays away for 0 to 4 seconds, in steps of 0.1.
        networkReturns = Time::RealNow() + Random(0, 40) * 0.1;
        CurrentWire().arriving.clear();
        if (Happens(0.5))
            Cut();
    }

    void PassTime() {
        Frame(frameTime);
        if (handledWires != link->wires.size())
            handledMessages = 0;
        // handledMessages is an index into the sent list of one wire, so it has to restart before
        // the new wire count is stored.
        handledWires = link->wires.size();
        if (brokenWires == handledWires || Time::RealNow() < networkReturns)
            return;
        const auto& sent = CurrentWire().sent;
        // The server takes a random part of the backlog: with 5 sent and 2 handled, it handles 0
        // to 3 more. The rest waits for a later frame or is lost with the wire.
        for (int count = Random(0, int(sent.size() - handledMessages)); count > 0; --count)
            Handle(sent[handledMessages++]);
    }

    void Handle(const ClientMessage& message) {
        ASSERT_LE(message.messages.size(), 12u);
        for (const ClientMessagePayload& payload : message.messages)
            if (payload.eventType == ClientEventType::PlayerConnect) {
                LetIn();
                CountDownToGame();
            } else if (payload.eventType == ClientEventType::PlayerReconnect) {
                TakeBack();
            } else if (payload.eventType == ClientEventType::Play && payload.payloadId > acceptedPayloads) {
                // Payloads up to acceptedPayloads were sent again and are skipped. After 4, a
                // repeated 3 or 4 changes nothing, 5 is accepted, and a 6 that comes before 5
                // fails.
                ASSERT_EQ(payload.payloadId, ++acceptedPayloads) << "an input was overtaken";
                const PlayEventPayload& input = *payload.playEventPayload;
                if (input.dravixEventType != DravixEventType::DoNothing)
                    accepted.push_back({input.step, input.dravixEventType});
            }
        // Half of the messages get no acknowledgement, so a later one may have to cover several of
        // them.
        if (Happens(0.5))
            Say(ServerEventType::MessagePayloadAck).messagePayloadAckPayload.emplace(acceptedPayloads);
    }

    std::mt19937 random;
    std::int32_t acceptedPayloads = 0;
    std::size_t brokenWires = 0, handledWires = 0, handledMessages = 0;
    double networkReturns = 0;
};

TEST_F(LossyGames, EveryInputArrivesOnceAndInOrder) {
    for (unsigned seed = 0; seed < 300; ++seed) {
        SCOPED_TRACE(seed);
        PlayGame(seed);
        ASSERT_EQ(accepted, played);

        // Message numbers run on over the wires of one game: if the first wire carried 3 messages,
        // the second must begin with 4.
        std::int32_t messages = 0;
        for (const auto& wire : link->wires)
            for (const ClientMessage& message : wire->sent)
                ASSERT_EQ(message.correlativeId, ++messages);
    }
    // Guards the test itself: without enough games that end while the link is down, the hardest
    // case would go untested.
    EXPECT_GT(gamesEndedDuringLoss, 30);
}

} // namespace
} // namespace Quarrow::Vexa
