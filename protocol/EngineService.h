// The service that replays clients' games: what a handler offers, a client that calls it from elsewhere, and a
// processor that serves it to such clients.
#pragma once

#include "protocol/sessionmanager.h"

#include <thrift/TProcessor.h>

#include <functional>
#include <map>
#include <memory>

namespace VEXA::SessionManager::EngineService {

/// Implemented by the server that holds the engines, one for each client. What a caller has left out arrives as absent
/// or 0; a result may be absent as well, which its caller sees as an error.
class ISync {
public:
    virtual ~ISync() = default;

    /// Throws an AlreadyRegisteredClientException when the client has an engine.
    virtual void SetupSession(const Text& clientId, const Text& configFilename, const Text& dravixDataId,
                              std::int32_t gameSeed) = 0;
    virtual std::optional<EngineState> ApplyMove(const Text& clientId, const List<PlayerAction>& actions) = 0;
    virtual std::optional<EngineState> AdvanceToStep(const Text& clientId, std::int32_t step) = 0;
    virtual std::optional<EngineState> GetEngineState(const Text& clientId) = 0;
    virtual List<std::string> GetClientIds() = 0;
    virtual List<EngineState> GetClientStates() = 0;
    virtual std::optional<EngineServiceState> GetStatus() = 0;
};

/// The service as its callers see it.
class Iface : public ISync {};

/// Calls a processor. Replies are told apart by their order alone, so one call has to end before the next begins.
///
/// Every operation throws a TApplicationException when the processor answers with an error or without a result, and
/// what the protocols and transports throw.
class Client : public Iface {
public:
    using Protocol = std::shared_ptr<apache::thrift::protocol::TProtocol>;

    explicit Client(const Protocol& both) : Client(both, both) {}
    Client(Protocol input, Protocol output) : input(std::move(input)), output(std::move(output)) {}

    const Protocol& InputProtocol() const { return input; }
    const Protocol& OutputProtocol() const { return output; }
    /// Closes both ways to the processor.
    void Dispose();

    void SetupSession(const Text& clientId, const Text& configFilename, const Text& dravixDataId,
                      std::int32_t gameSeed) override;
    std::optional<EngineState> ApplyMove(const Text& clientId, const List<PlayerAction>& actions) override;
    std::optional<EngineState> AdvanceToStep(const Text& clientId, std::int32_t step) override;
    std::optional<EngineState> GetEngineState(const Text& clientId) override;
    List<std::string> GetClientIds() override;
    List<EngineState> GetClientStates() override;
    std::optional<EngineServiceState> GetStatus() override;

    // The two halves of each operation.

    void send_SetupSession(const Text& clientId, const Text& configFilename, const Text& dravixDataId,
                           std::int32_t gameSeed);
    void recv_SetupSession();
    void send_ApplyMove(const Text& clientId, const List<PlayerAction>& actions);
    std::optional<EngineState> recv_ApplyMove();
    void send_AdvanceToStep(const Text& clientId, std::int32_t step);
    std::optional<EngineState> recv_AdvanceToStep();
    void send_GetEngineState(const Text& clientId);
    std::optional<EngineState> recv_GetEngineState();
    void send_GetClientIds();
    List<std::string> recv_GetClientIds();
    void send_GetClientStates();
    List<EngineState> recv_GetClientStates();
    void send_GetStatus();
    std::optional<EngineServiceState> recv_GetStatus();

private:
    Protocol input;
    Protocol output;
    bool isDisposed = false;
};

/// Serves a handler's operations. It may serve several connections at once if the handler bears it.
class Processor : public apache::thrift::TProcessor {
public:
    using Protocol = apache::thrift::protocol::TProtocol;

    explicit Processor(const std::shared_ptr<ISync>& handler);

    /// Answers one message, also when its operation is unknown or fails. Gives false when the stream below has failed;
    /// other errors of protocols and transports are thrown.
    bool Process(Protocol& in, Protocol& out) const;

    using TProcessor::process;
    bool process(std::shared_ptr<Protocol> in, std::shared_ptr<Protocol> out, void*) override {
        return Process(*in, *out);
    }

private:
    using ProcessFunction = std::function<void(std::int32_t sequenceId, Protocol& in, Protocol& out)>;

    template <class Arguments, class Result, class Call>
    void Add(Call call);

    std::map<std::string, ProcessFunction> operations;
};

} // namespace VEXA::SessionManager::EngineService
