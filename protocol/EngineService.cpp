/*
 * Carries the operations of ISync over a Thrift protocol, for the caller and for the server. A
 * client's operation sends an arguments record and then reads a result record or an error. The
 * Processor fills a map with one function per operation when it is built; Process reads a
 * message's header, finds the function by name and lets it read the arguments, call the handler
 * and reply. Both sides take the operation's name from the record types through OperationOf, which
 * keeps the names in step.
 */
#include "protocol/EngineService.h"

#include "base/Exception.h"
#include "protocol/RecordIO.h"

#include <thrift/TApplicationException.h>
#include <thrift/transport/TTransportException.h>

#include <ios>
#include <iostream>

namespace VEXA::SessionManager::EngineService {

using apache::thrift::TApplicationException;
using apache::thrift::transport::TTransportException;
using Thrift::TProtocol;

namespace {

// What precedes the body of each message. The server repeats the name and the sequence id in its
// answer, while the client looks only at the type.
struct MessageHeader {
    std::string name;
    Thrift::TMessageType type{};
    std::int32_t sequenceId = 0;
};

MessageHeader ReadHeader(TProtocol& in) {
    MessageHeader header;
    in.readMessageBegin(header.name, header.type, header.sequenceId);
    return header;
}

void EndReading(TProtocol& in) {
    in.readMessageEnd();
    in.getTransport()->readEnd();
}

// The flush matters: without it a message could stay in a buffering transport while the other side
// waits for it.
void EndWriting(TProtocol& out) {
    out.writeMessageEnd();
    out.getTransport()->writeEnd();
    out.getTransport()->flush();
}

// Leaves the message open, so the caller must follow with EndWriting.
void WriteError(TProtocol& out, const std::string& name, std::int32_t sequenceId, const TApplicationException& error) {
    out.writeMessageBegin(name, Thrift::T_EXCEPTION, sequenceId);
    error.write(&out);
}

void RefuseUnknown(const MessageHeader& call, TProtocol& in, TProtocol& out) {
    // The arguments must be read past although nobody wants them, so that the next call on this
    // connection starts at its own header.
    RecordReader(in).Skip(Thrift::T_STRUCT);
    EndReading(in);
    WriteError(out, call.name, call.sequenceId,
               {TApplicationException::UNKNOWN_METHOD, "Invalid method name: '" + call.name + "'"});
    EndWriting(out);
}

/// The name of the operation that a record holds the arguments or the result of.
template <class Record>
std::string OperationOf() {
    const std::string name = Record::Type.name;
    // Cuts at the last underscore, so "ApplyMove_args" and "ApplyMove_result" both give
    // "ApplyMove". A name without an underscore stays whole, because rfind then returns npos.
    return name.substr(0, name.rfind('_'));
}

template <class Arguments>
void Send(TProtocol& out, const Arguments& arguments) {
    // The sequence id is 0 in every call, as Receive doesn't compare it with the reply's.
    out.writeMessageBegin(OperationOf<Arguments>(), Thrift::T_CALL, 0);
    arguments.Write(out);
    EndWriting(out);
}

template <class Result>
Result Receive(TProtocol& in) {
    // An error takes the place of the result record, so the type decides what to read. In both
    // cases the message is read to its end before this function returns or throws, which leaves
    // the input at the next reply.
    if (ReadHeader(in).type == Thrift::T_EXCEPTION) {
        TApplicationException error;
        error.read(&in);
        EndReading(in);
        throw error;
    }
    Result result;
    result.Read(in);
    EndReading(in);
    return result;
}

template <class Result>
auto ReceiveValue(TProtocol& in) {
    Result result = Receive<Result>(in);
    // Looking the field up by its name lets one template serve the operations that return an
    // optional and those that return a List.
    if (!Result::Type.Find("Success")->Get(&result))
        throw TApplicationException(TApplicationException::MISSING_RESULT,
                                    OperationOf<Result>() + " failed: unknown result");
    return std::move(result.Success);
}

} // namespace

// The client's side

void Client::Dispose() {
    if (isDisposed)
        return;
    // Set before the transports are closed, so a further call does nothing even if closing throws.
    isDisposed = true;
    input->getTransport()->close();
    output->getTransport()->close();
}

void Client::SetupSession(const Text& clientId, const Text& configFilename, const Text& dravixDataId,
                          std::int32_t gameSeed) {
    send_SetupSession(clientId, configFilename, dravixDataId, gameSeed);
    recv_SetupSession();
}
void Client::send_SetupSession(const Text& clientId, const Text& configFilename, const Text& dravixDataId,
                               std::int32_t gameSeed) {
    // The empty braces initialise the base class of the record. The values after them fill the
    // fields by position, so they must keep the order in which the record declares them.
    Send(*output, SetupSession_args{{}, clientId, configFilename, dravixDataId, gameSeed});
}
void Client::recv_SetupSession() {
    // The exception that the operation declares travels inside an ordinary reply, unlike the
    // errors that Receive throws itself. There is no value to return, so an empty result means
    // success.
    if (const auto result = Receive<SetupSession_result>(*input); result.E)
        throw *result.E;
}

std::optional<EngineState> Client::ApplyMove(const Text& clientId, const List<PlayerAction>& actions) {
    send_ApplyMove(clientId, actions);
    return recv_ApplyMove();
}
void Client::send_ApplyMove(const Text& clientId, const List<PlayerAction>& actions) {
    Send(*output, ApplyMove_args{{}, clientId, actions});
}
std::optional<EngineState> Client::recv_ApplyMove() {
    return ReceiveValue<ApplyMove_result>(*input);
}

std::optional<EngineState> Client::AdvanceToStep(const Text& clientId, std::int32_t step) {
    send_AdvanceToStep(clientId, step);
    return recv_AdvanceToStep();
}
void Client::send_AdvanceToStep(const Text& clientId, std::int32_t step) {
    Send(*output, AdvanceToStep_args{{}, clientId, step});
}
std::optional<EngineState> Client::recv_AdvanceToStep() {
    return ReceiveValue<AdvanceToStep_result>(*input);
}

std::optional<EngineState> Client::GetEngineState(const Text& clientId) {
    send_GetEngineState(clientId);
    return recv_GetEngineState();
}
void Client::send_GetEngineState(const Text& clientId) {
    Send(*output, GetEngineState_args{{}, clientId});
}
std::optional<EngineState> Client::recv_GetEngineState() {
    return ReceiveValue<GetEngineState_result>(*input);
}

List<std::string> Client::GetClientIds() {
    send_GetClientIds();
    return recv_GetClientIds();
}
void Client::send_GetClientIds() {
    Send(*output, GetClientIds_args());
}
List<std::string> Client::recv_GetClientIds() {
    return ReceiveValue<GetClientIds_result>(*input);
}

List<EngineState> Client::GetClientStates() {
    send_GetClientStates();
    return recv_GetClientStates();
}
void Client::send_GetClientStates() {
    Send(*output, GetClientStates_args());
}
List<EngineState> Client::recv_GetClientStates() {
    return ReceiveValue<GetClientStates_result>(*input);
}

std::optional<EngineServiceState> Client::GetStatus() {
    send_GetStatus();
    return recv_GetStatus();
}
void Client::send_GetStatus() {
    Send(*output, GetStatus_args());
}
std::optional<EngineServiceState> Client::recv_GetStatus() {
    return ReceiveValue<GetStatus_result>(*input);
}

// The server's side

Processor::Processor(const std::shared_ptr<ISync>& handler) {
    // Each function holds its own copy of the shared pointer, which keeps the handler alive as
    // long as the processor. An operation that isn't added here is refused as unknown.
    Add<SetupSession_args, SetupSession_result>([handler](const auto& call, auto& result) {
        try {
            handler->SetupSession(call.clientId, call.configFilename, call.dravixDataId, call.gameSeed.value_or(0));
        } catch (const AlreadyRegisteredClientException& exception) {
            // Only this exception reaches the client as itself. Others leave the function and are
            // dealt with in Add.
            result.E = exception;
        }
    });
    Add<ApplyMove_args, ApplyMove_result>([handler](const auto& call, auto& result) {
        result.Success = handler->ApplyMove(call.clientId, call.actions);
    });
    Add<AdvanceToStep_args, AdvanceToStep_result>([handler](const auto& call, auto& result) {
        result.Success = handler->AdvanceToStep(call.clientId, call.step.value_or(0));
    });
    Add<GetEngineState_args, GetEngineState_result>(
        [handler](const auto& call, auto& result) { result.Success = handler->GetEngineState(call.clientId); });
    Add<GetClientIds_args, GetClientIds_result>(
        [handler](const auto&, auto& result) { result.Success = handler->GetClientIds(); });
    Add<GetClientStates_args, GetClientStates_result>(
        [handler](const auto&, auto& result) { result.Success = handler->GetClientStates(); });
    Add<GetStatus_args, GetStatus_result>(
        [handler](const auto&, auto& result) { result.Success = handler->GetStatus(); });
}

template <class Arguments, class Result, class Call>
void Processor::Add(Call call) {
    const std::string name = OperationOf<Arguments>();
    // The function outlives this call, so it captures copies of the name and the callable. A call
    // "ApplyMove" with sequence id 7 is answered under the same name and id.
    operations[name] = [name, call](std::int32_t sequenceId, TProtocol& in, TProtocol& out) {
        Arguments arguments;
        // Reading stands outside the try block, so arguments that can't be read get no error
        // reply; the exception leaves through Process.
        arguments.Read(in);
        EndReading(in);
        try {
            Result result;
            call(arguments, result);
            // The reply begins only after the handler has returned. If the handler throws, nothing
            // has been written yet and the error can take the reply's place.
            out.writeMessageBegin(name, Thrift::T_REPLY, sequenceId);
            result.Write(out);
        } catch (const TTransportException&) {
            // The connection itself may have failed, so no error reply is attempted on it.
            throw;
        } catch (...) {
            // The details go only to the server's log; the caller gets a general text.
            std::cerr << "Error occurred in processor:\n" << Quarrow::CaughtException::Current().message << '\n';
            WriteError(out, name, sequenceId, {TApplicationException::INTERNAL_ERROR, " Internal error."});
        }
        // Ends the reply or the error, whichever was written above.
        EndWriting(out);
    };
}

bool Processor::Process(TProtocol& in, TProtocol& out) const {
    try {
        const MessageHeader call = ReadHeader(in);
        // The map is filled only in the constructor and merely read here, so calls that run at
        // once need no lock for it.
        const auto operation = operations.find(call.name);
        if (operation == operations.end())
            RefuseUnknown(call, in, out);
        else
            operation->second(call.sequenceId, in, out);
        // Also reached after an unknown operation or a handler's failure, because both have been
        // answered and the connection can go on.
        return true;
    } catch (const std::ios_base::failure&) {
        return false;
    }
}

} // namespace VEXA::SessionManager::EngineService
