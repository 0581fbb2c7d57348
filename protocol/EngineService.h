// The service that replays clients' games: the interface of a handler, a client that calls it from elsewhere, and a
// processor that serves such clients.
#pragma once

#include "protocol/sessionmanager.h"

#include <thrift/TProcessor.h>

#include <functional>
#include <map>
#include <memory>

namespace VEXA::SessionManager::EngineService {

/// The server that holds the engines, one for each client, implements this. Arguments that a caller has left out arrive
/// as absent or 0. A result may be absent too, which the caller gets as an error.
class ISync {
public:
    virtual ~ISync() = default;

    /// Throws an AlreadyRegisteredClientException when the client has an engine already.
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

/// Calls a processor. Replies are matched to calls only by their order, so a call must end before the next one begins.
///
/// Every operation throws a TApplicationException when the processor answers with an error or without a result.
/// Exceptions of the protocols and transports are passed on.
class Client : public Iface {
public:
    using Protocol = std::shared_ptr<apache::thrift::protocol::TProtocol>;

    explicit Client(const Protocol& both) : Client(both, both) {}
    Client(Protocol input, Protocol output) : input(std::move(input)), output(std::move(output)) {}

    const Protocol& InputProtocol() const { return input; }
    const Protocol& OutputProtocol() const { return output; }
    /// Closes the transports in both directions.
    void Dispose();

    void SetupSession(const Text& clientId, const Text& configFilename, const Text& dravixDataId,
                      std::int32_t gameSeed) override;
    std::optional<EngineState> ApplyMove(const Text& clientId, const List<PlayerAction>& actions) override;
    std::optional<EngineState> AdvanceToStep(const Text& clientId, std::int32_t step) override;
    std::optional<EngineState> GetEngineState(const Text& clientId) override;
    List<std::string> GetClientIds() override;
    List<EngineState> GetClientStates() override;
    std::optional<EngineServiceState> GetStatus() override;

    // The two halves of each operation: one sends the call, the other receives the reply.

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

/// Serves the operations of a handler. It may serve several connections at once if the handler is thread-safe.
class Processor : public apache::thrift::TProcessor {
public:
    using Protocol = apache::thrift::protocol::TProtocol;

    explicit Processor(const std::shared_ptr<ISync>& handler);

    /// Answers one message, even if its operation is unknown or fails. Returns false when the underlying stream has
    /// failed. Other errors of protocols and transports are thrown.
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
