#include "realtime/transport/TCPClientLibrary.h"

#include "realtime/transport/TCPUtils.h"

namespace Quarrow::Vexa {

using Reason = LibraryDisconnectedReason;

void TCPClientLibrary::Connect(const std::string& hostname, std::int32_t port) {
    client.emplace(hostname, port);
}

void TCPClientLibrary::Send(std::string buffer) {
    if (client)
        client->Send(TCPUtils::WrapMessage(buffer));
}

void TCPClientLibrary::Dispose() {
    isConnected = false;
    client.reset();
}

/// Any event may dispose of the transport.
void TCPClientLibrary::PollEvents() {
    if (client)
        Receive();
    while (client && !receivedMessages.empty()) {
        const std::string message = std::move(receivedMessages.front());
        receivedMessages.pop();
        OnMessageReceivedEvent(message);
    }
    if (client && ending) {
        Dispose();
        OnPeerDisconnect(ending->reason, ending->details);
    }
}

void TCPClientLibrary::Receive() {
    const TcpSocket::State state = client->GetState(); // once this is final, Receive returns all that was left
    if (ending || state == TcpSocket::State::Connecting || state == TcpSocket::State::Unreachable)
        return;
    if (!std::exchange(isConnected, true))
        connectivityTracker.ResetTimestamps();

    receivedBytes += client->Receive();
    CutMessages();
    if (!ending && state != TcpSocket::State::Open)
        ending = {state == TcpSocket::State::Closed       ? Reason::RemoteClosed
                  : state == TcpSocket::State::ReadFailed ? Reason::ReadException
                                                          : Reason::SendException,
                  client->Error()};
    isConnected = !ending;
}

void TCPClientLibrary::CutMessages() {
    std::string_view rest = receivedBytes;
    while (rest.size() >= TCPUtils::HeaderSize) {
        const std::size_t size = TCPUtils::DecodeFrameSize(rest);
        if (size == 0)
            ending = {Reason::RemoteClosed, ""};
        else if (size > bufferSize)
            ending = {Reason::ReadException, "The server has sent a message of " + std::to_string(size) + " bytes"};
        if (ending || rest.size() < TCPUtils::HeaderSize + size)
            break;
        receivedMessages.emplace(rest.substr(TCPUtils::HeaderSize, size));
        rest.remove_prefix(TCPUtils::HeaderSize + size);
        connectivityTracker.ResetTimestamps();
    }
    receivedBytes.erase(0, receivedBytes.size() - rest.size());
}

} // namespace Quarrow::Vexa
