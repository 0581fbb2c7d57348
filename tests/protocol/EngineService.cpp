// The replay service end to end, its client and its processor joined by buffers in memory.
#include "protocol/EngineService.h"

#include "engine/driver/Script.h"

#include <gtest/gtest.h>
#include <thrift/TApplicationException.h>
#include <thrift/protocol/TCompactProtocol.h>
#include <thrift/transport/TBufferTransports.h>

#include <fstream>
#include <iostream>
#include <sstream>

namespace VEXA::SessionManager::EngineService {
namespace {

namespace Engine = Quarrow::Vexa::Engine;
namespace Thrift = apache::thrift::protocol;
using apache::thrift::TApplicationException;
using apache::thrift::transport::TMemoryBuffer;
using apache::thrift::transport::TTransportException;
using Protocol::RealTime::DravixEventType;
using Thrift::TCompactProtocol;

/// Calls its listener for every message that is sent.
class Wire : public TMemoryBuffer {
public:
    // Does nothing until a test or a Connection sets it; an empty std::function would throw when
    // called.
    std::function<void()> onSent = [] {};
    void flush() override { onSent(); }
};

/// A client whose calls the processor answers at once.
class Connection {
public:
    explicit Connection(std::shared_ptr<ISync> handler) : processor(std::move(handler)) {
        // The processor runs inside the client's flush, so the reply is in its buffer before the
        // client starts to read it. An exception that leaves the processor comes out of the
        // client's call for the same reason. The listener holds this, so a Connection has to stay
        // where it was made.
        calls->onSent = [this] { EXPECT_TRUE(Serve()); };
    }
    bool Serve() { return processor.Process(callsIn, repliesOut); }

    // Both buffers have to be declared before the protocols and the client, because members are
    // initialized in this order and those below use them.
    std::shared_ptr<Wire> calls = std::make_shared<Wire>();
    std::shared_ptr<TMemoryBuffer> replies = std::make_shared<TMemoryBuffer>();
    TCompactProtocol callsIn{calls}, repliesOut{replies};
    Processor processor;
    // The client takes its input first, so it reads the replies and writes the calls, the reverse
    // of the processor above.
    Client client{std::make_shared<TCompactProtocol>(replies), std::make_shared<TCompactProtocol>(calls)};
};

// Puts a message into a buffer by hand, with a name, number and content that needn't belong
// together. Nothing is flushed, so a Wire doesn't call its listener and the test has to call Serve
// itself.
template <class Record>
void WriteMessage(const std::shared_ptr<TMemoryBuffer>& buffer, const std::string& name, std::int32_t sequenceId,
                  const Record& content, Thrift::TMessageType type = Thrift::T_CALL) {
    TCompactProtocol out(buffer);
    out.writeMessageBegin(name, type, sequenceId);
    content.Write(out);
    out.writeMessageEnd();
}

/// Takes what is written to the standard error stream.
struct ErrorLog {
    ErrorLog() : console(std::cerr.rdbuf(text.rdbuf())) {}
    // Without this, the error stream would go on writing to a buffer that is gone.
    ~ErrorLog() { std::cerr.rdbuf(console); }
    // Has to stay ahead of console, whose initializer already hands out this stream's buffer.
    std::ostringstream text;
    std::streambuf* console;
};

/// Runs something that has to throw, and gives what it threw.
template <class Exception>
Exception Caught(const std::function<void()>& run) {
    // An exception of another type isn't caught here and fails the test that called.
    try {
        run();
    } catch (const Exception& exception) {
        return exception;
    }
    // Reached only when run came back normally, and outside the try block, so it can't be caught
    // as the expected exception.
    throw std::logic_error("nothing was thrown");
}

// Replay

std::optional<Engine::DravixEventType> ToEngineInput(DravixEventType type) {
    // Tries the engine's inputs 1, 2, 4 and so on up to 128 and compares their names with that of
    // the protocol's type. The two enumerations are joined by name alone, so their numbers may
    // differ. A type without a namesake gives nullopt.
    for (int bit = 0; bit < 8; ++bit)
        if (const auto input = static_cast<Engine::DravixEventType>(1 << bit); Engine::ToString(input) == NameOf(type))
            return input;
    return std::nullopt;
}

// Keeps one engine for each client id, and all of them share the same constant rules. SetupSession
// has to come first: the other calls that name a client look it up with at(), which throws for an
// unknown id.
class ReplayHandler : public ISync {
public:
    explicit ReplayHandler(Engine::DravixData rules)
        : rules(std::make_shared<const Engine::DravixData>(std::move(rules))) {}

    void SetupSession(const Text& clientId, const Text&, const Text&, std::int32_t gameSeed) override {
        // Find gives a pointer to the stored shared_ptr, or null, hence the two stars below. The
        // engine already there stays as it is, and its state travels with the exception.
        if (const auto engine = engines.Find(clientId)) {
            AlreadyRegisteredClientException exception;
            exception.clientId = clientId;
            exception.engineState = StateOf(**engine);
            throw exception;
        }
        // The texts for configuration and rules are ignored; the engine gets the rules that the
        // handler was made with.
        engines[clientId] =
            std::make_shared<Engine::DravixEngine>(rules, gameSeed, Engine::DravixEngineOptions::SafeMode);
    }
    std::optional<EngineState> ApplyMove(const Text& clientId, const List<PlayerAction>& actions) override {
        for (const PlayerAction& action : actions) {
            // Brings the engine to the action's step before the input is applied. The steps should
            // ascend, as an engine can't go back: at step 10, an action for step 7 takes effect at
            // step 10. A type that the engine doesn't know still moves it forward.
            AdvanceToStep(clientId, action.step.value());
            if (const auto input = ToEngineInput(action.dravixEventType.value()))
                engines.at(clientId)->ApplyEvent(*input);
        }
        return GetEngineState(clientId);
    }
    std::optional<EngineState> AdvanceToStep(const Text& clientId, std::int32_t step) override {
        Engine::DravixEngine& engine = *engines.at(clientId);
        // A finished game stops early, so the returned step can be lower than the one asked for. A
        // step that has already passed changes nothing.
        while (engine.Step() < step && !engine.IsGameOver())
            engine.AdvanceStep();
        return StateOf(engine);
    }
    std::optional<EngineState> GetEngineState(const Text& clientId) override { return StateOf(*engines.at(clientId)); }
    List<std::string> GetClientIds() override {
        List<std::string> ids;
        for (const auto& [id, engine] : engines)
            ids.push_back(id);
        return ids;
    }
    List<EngineState> GetClientStates() override {
        List<EngineState> states;
        for (const auto& [id, engine] : engines)
            states.push_back(StateOf(*engine));
        return states;
    }
    std::optional<EngineServiceState> GetStatus() override {
        // Engines are never removed, so those whose game is over count too.
        const auto count = static_cast<std::int32_t>(engines.size());
        return EngineServiceState(ServiceStatus::Ready, count, count, 0);
    }

private:
    // Fills three fields and leaves the rest unset, which is why the replay test expects no gate.
    static EngineState StateOf(const Engine::DravixEngine& engine) {
        EngineState state;
        state.step = engine.Step();
        state.score = engine.CurrentScore();
        state.gameOver = engine.IsGameOver();
        return state;
    }

    std::shared_ptr<const Engine::DravixData> rules;
    OrderedMap<std::string, std::shared_ptr<Engine::DravixEngine>> engines;
};

/// The script's inputs as the player's link would bring them, with a sign of life after each.
List<PlayerAction> ActionsOf(const Engine::Script& script) {
    List<PlayerAction> actions;
    for (const Engine::Script::Input& input : script.inputs) {
        if (const auto type = ValueOf<DravixEventType>(Engine::ToString(input.type))) // the others do nothing
            actions.push_back({{}, input.step, type});
        // Added for each input, even one the protocol has no type for, so the replay still reaches
        // that input's step. Three inputs, one of them without a type, make five actions.
        actions.push_back({{}, input.step, DravixEventType::DoNothing});
    }
    return actions;
}

TEST(EngineService, ReplaysARecordedGame) {
    std::ifstream text(GAMES "/TSpins.txt");
    const Engine::Script script = Engine::Script::Read(text);
    Engine::DravixEngine played(std::make_shared<const Engine::DravixData>(script.rules), script.seed,
                                Engine::DravixEngineOptions::SafeMode);
    // Plays the script directly on an engine, as the measure for the game that goes through the
    // service.
    script.Play(played);

    Connection connection(std::make_shared<ReplayHandler>(script.rules));
    Client& client = connection.client;
    // This client gets no moves. Its state has to remain at step 0 while the other one plays,
    // which shows that the engines are separate.
    client.SetupSession("idle", "config", "rules", script.seed);
    client.SetupSession("ada", "config", "rules", script.seed);
    const List<PlayerAction> actions = ActionsOf(script);
    // Splitting the actions shows that a second call continues the game where the first one left
    // it.
    const auto middle = actions.begin() + 500;
    EXPECT_EQ(client.ApplyMove("ada", {actions.begin(), middle})->step, (middle - 1)->step);
    client.ApplyMove("ada", {middle, actions.end()});

    // The actions end with the last input, so the steps after it have to be run before the two
    // scores can be compared.
    const auto state = client.AdvanceToStep("ada", script.steps);
    EXPECT_EQ(state->step, script.steps);
    EXPECT_EQ(state->score, played.CurrentScore());
    // Keeps the comparison above from passing with two games in which little happened.
    EXPECT_GT(state->score, 40000);
    EXPECT_EQ(state->gameOver, false);
    EXPECT_EQ(state->gate, std::nullopt);

    EXPECT_EQ(client.GetEngineState("ada")->score, state->score);
    EXPECT_EQ(client.GetClientIds(), (std::vector<std::string>{"idle", "ada"}));
    EXPECT_EQ(client.GetClientStates().at(0).step, 0);
    EXPECT_EQ(client.GetClientStates().at(1).score, state->score);
    EXPECT_EQ(client.GetStatus()->runningEngines, 2);
}

TEST(EngineService, RefusesASecondEngineForAClient) {
    Connection connection(std::make_shared<ReplayHandler>(Engine::DravixData::CreateDefault()));
    connection.client.SetupSession("ada", "config", "rules", 42);
    connection.client.AdvanceToStep("ada", 7);

    const auto exception =
        Caught<AlreadyRegisteredClientException>([&] { connection.client.SetupSession("ada", "config", "rules", 43); });
    EXPECT_EQ(exception.clientId, "ada");
    // A new engine would be at step 0, so the 7 shows that the state is that of the first one.
    EXPECT_EQ(exception.engineState.value().step, 7);
}

// Messages

/// Notes what it is given and has no results.
class EmptyHandler : public ISync {
public:
    // Runs at the end of SetupSession only, and lets a test throw from within the handler.
    std::function<void()> onCall = [] {};
    Text clientId{absent};
    List<PlayerAction> actions{absent};
    // Tells a handler that wasn't called from one that was given 0.
    std::int32_t number = -1;

    void SetupSession(const Text& client, const Text&, const Text&, std::int32_t gameSeed) override {
        clientId = client;
        number = gameSeed;
        onCall();
    }
    std::optional<EngineState> ApplyMove(const Text& client, const List<PlayerAction>& moves) override {
        clientId = client;
        actions = moves;
        return {};
    }
    std::optional<EngineState> AdvanceToStep(const Text&, std::int32_t step) override {
        number = step;
        return {};
    }
    std::optional<EngineState> GetEngineState(const Text&) override { return {}; }
    // Absent and not merely empty, so that the client finds no result in the reply.
    List<std::string> GetClientIds() override { return absent; }
    List<EngineState> GetClientStates() override { return absent; }
    std::optional<EngineServiceState> GetStatus() override { return {}; }
};

class EngineServiceMessages : public testing::Test {
protected:
    // The test keeps its own hold on the handler, to see what arrived and to set onCall. Each test
    // gets a new one.
    std::shared_ptr<EmptyHandler> handler = std::make_shared<EmptyHandler>();
    Connection connection{handler};
    Client& client = connection.client;
};

TEST_F(EngineServiceMessages, AMissingResultIsAnError) {
    // SetupSession isn't among them, as it returns nothing that could be missing.
    const std::pair<std::string, std::function<void()>> calls[] = {
        {"ApplyMove", [&] { client.ApplyMove("ada", {}); }},
        {"AdvanceToStep", [&] { client.AdvanceToStep("ada", 1); }},
        {"GetEngineState", [&] { client.GetEngineState("ada"); }},
        {"GetClientIds", [&] { client.GetClientIds(); }},
        {"GetClientStates", [&] { client.GetClientStates(); }},
        {"GetStatus", [&] { client.GetStatus(); }},
    };
    for (const auto& [name, call] : calls) {
        const auto error = Caught<TApplicationException>(call);
        EXPECT_EQ(error.getType(), TApplicationException::MISSING_RESULT);
        EXPECT_EQ(error.what(), name + " failed: unknown result");
    }
}

TEST_F(EngineServiceMessages, AbsentArgumentsArriveAsSuch) {
    // The call throws because the handler gives no result, but by then the arguments have arrived.
    // Empty ones have to arrive as empty, not as absent.
    EXPECT_THROW(client.ApplyMove("", {}), TApplicationException);
    EXPECT_FALSE(handler->clientId.IsAbsent());
    EXPECT_FALSE(handler->actions.IsAbsent());
    EXPECT_THROW(client.ApplyMove(absent, absent), TApplicationException);
    EXPECT_TRUE(handler->clientId.IsAbsent());
    EXPECT_TRUE(handler->actions.IsAbsent());

    for (const char* name : {"SetupSession", "AdvanceToStep"}) {
        // Set back each time, so that the 0 below must come from the call.
        handler->number = -1;
        // The arguments of GetStatus hold no number, so the handler has to be given 0 for the seed
        // or the step that is missing.
        WriteMessage(connection.calls, name, 0, GetStatus_args());
        EXPECT_TRUE(connection.Serve());
        EXPECT_EQ(handler->number, 0) << name;
    }
}

TEST_F(EngineServiceMessages, OnlyErrorsOfTransportsPassTheProcessor) {
    const std::function<void()> failures[] = {
        [] { throw std::runtime_error("no engine left"); },
        [] { throw std::ios_base::failure("no engine left"); },
        [] { throw TApplicationException("no engine left"); },
    };
    for (const auto& failure : failures) {
        // A new log for each failure, so that the lines of the one before aren't counted again.
        const ErrorLog log;
        handler->onCall = failure;
        const auto error = Caught<TApplicationException>([&] { client.SetupSession("ada", "config", "rules", 1); });
        EXPECT_EQ(error.getType(), TApplicationException::INTERNAL_ERROR);
        // The client learns only this fixed text; what the handler threw goes to the error stream.
        EXPECT_STREQ(error.what(), " Internal error.");
        const std::string lines = log.text.str();
        // Compares the beginning only, since the standard library may append words of its own to
        // the text of an ios_base::failure.
        EXPECT_TRUE(lines.starts_with("Error occurred in processor:\nno engine left")) << lines;
        EXPECT_EQ(std::count(lines.begin(), lines.end(), '\n'), 2) << lines;
    }

    // A transport exception is passed on by the processor. As that runs inside the client's flush,
    // the exception reaches the caller itself and not by way of a reply.
    handler->onCall = [] { throw TTransportException("cut off"); };
    EXPECT_THROW(client.SetupSession("ada", "config", "rules", 1), TTransportException);
}

TEST_F(EngineServiceMessages, AFailingStreamEndsTheConnection) {
    class BrokenStream : public TMemoryBuffer {
        void flush() override { throw std::ios_base::failure("disk full"); }
    };
    TCompactProtocol out(std::make_shared<BrokenStream>());
    // Replaces the listener of Connection, which expects true. When a reply can't be flushed,
    // Process has to return false and not throw.
    connection.calls->onSent = [&] { EXPECT_FALSE(connection.processor.Process(connection.callsIn, out)); };
    // Sends without receiving, since no reply arrives in the client's buffer.
    client.send_GetStatus();
}

TEST_F(EngineServiceMessages, AnUnknownNameIsAnsweredUnderThatName) {
    const SetupSession_args arguments{{}, "ada", "config", "rules", 5};
    // The name differs only in the case of its first letter, which is enough to make it unknown.
    // Both messages lie in the buffer before the first is served, so the arguments of the unknown
    // call have to be skipped to their end, or the second message couldn't be read.
    WriteMessage(connection.calls, "setupSession", 77, arguments);
    WriteMessage(connection.calls, "SetupSession", 78, arguments);
    EXPECT_TRUE(connection.Serve());
    // The handler wasn't called for the first message; the 5 below comes from the second.
    EXPECT_EQ(handler->number, -1);
    EXPECT_TRUE(connection.Serve());
    EXPECT_EQ(handler->number, 5);

    TCompactProtocol in(connection.replies);
    std::string name;
    apache::thrift::protocol::TMessageType type;
    std::int32_t sequenceId;
    in.readMessageBegin(name, type, sequenceId);
    TApplicationException error;
    // Takes the content of the first reply out of the buffer, so that the next message begins
    // where reading goes on.
    error.read(&in);
    EXPECT_EQ(std::tie(name, type, sequenceId), std::make_tuple("setupSession", Thrift::T_EXCEPTION, 77));
    EXPECT_EQ(error.getType(), TApplicationException::UNKNOWN_METHOD);
    EXPECT_STREQ(error.what(), "Invalid method name: 'setupSession'");

    in.readMessageBegin(name, type, sequenceId);
    EXPECT_EQ(std::tie(name, type, sequenceId), std::make_tuple("SetupSession", Thrift::T_REPLY, 78));
}

TEST_F(EngineServiceMessages, TheNextReplyIsTakenWhateverItIsCalled) {
    ApplyMove_result result;
    result.Success.emplace().score = 300;
    // Laid directly into the replies, without a call. Neither the other method's name nor the
    // number 5 keeps the client from taking it as the answer to ApplyMove.
    WriteMessage(connection.replies, "GetStatus", 5, result, Thrift::T_REPLY);
    EXPECT_EQ(client.recv_ApplyMove()->score, 300);
}

TEST_F(EngineServiceMessages, TheClientClosesBothWaysOnce) {
    struct Transport : TMemoryBuffer {
        int closed = 0;
        void close() override { ++closed; }
    };
    const auto in = std::make_shared<Transport>(), out = std::make_shared<Transport>();
    Client disposed(std::make_shared<TCompactProtocol>(in), std::make_shared<TCompactProtocol>(out));
    disposed.Dispose();
    // The second call must not reach the transports again, so each count stays at 1.
    disposed.Dispose();
    EXPECT_EQ(in->closed, 1);
    EXPECT_EQ(out->closed, 1);
}

} // namespace
} // namespace VEXA::SessionManager::EngineService
