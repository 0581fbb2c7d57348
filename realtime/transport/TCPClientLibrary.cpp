/*
 * Carries framed messages over a TCP socket and retries until a connection stands. Each poll first
 * takes in the socket's bytes, cuts them into messages and notes a possible end, then raises the
 * messages and last of all the end. Once an end is noted, nothing more is read.
 */
#include "realtime/transport/TCPClientLibrary.h"

#include "app/core/VexaException.h"
#include "app/log/L.h"
#include "app/log/RealtimeConnectionLogUtils.h"
#include "base/Enumeration.h"
#include "realtime/transport/TCPUtils.h"

namespace Quarrow::Vexa {

using Reason = LibraryDisconnectedReason;

namespace {
constexpr std::chrono::seconds timeBetweenAttempts{1};
}

void TCPClientLibrary::Connect(const std::string& ownHostname, std::int32_t ownPort) {
    hostname = ownHostname;
    port = ownPort;
    OpenSocket();
}

void TCPClientLibrary::OpenSocket() {
    latestAttempt = Time::Monotonic();
    // Replaces the socket of a failed attempt together with what was queued in it, which is why
    // the first messages are written again.
    client.emplace(hostname, port);
    for (const std::string& message : firstMessages)
        TCPUtils::Write(message, *client);
}

void TCPClientLibrary::Send(std::string buffer) {
    if (!client)
        return;
    // Written before it is kept: a message too long for a frame throws here, and so never gets
    // into the list that each attempt repeats.
    TCPUtils::Write(buffer, *client);
    if (!isConnected)
        firstMessages.push_back(buffer);
    if (!L::Enabled())
        return;
    const std::string hash = TCPUtils::GetMD5(buffer);
    RealtimeConnectionLogUtils::LogEnqueueDequeueMessagesFromSendCollection("Queues", hash, analyticsDetails);
    RealtimeConnectionLogUtils::LogWriteTime("Write", analyticsDetails, hash, std::int32_t(buffer.size()));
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
        // Taken out of the queue before the event, so the text stays valid and isn't raised again,
        // whatever the listener does.
        const std::string message = std::move(receivedMessages.front());
        receivedMessages.pop();
        OnMessageReceivedEvent(message);
    }
    if (client && ending) {
        // Closing first means that the end is reported once and that listeners find the transport
        // disconnected. The ending itself outlives Dispose.
        Dispose();
        L::Group("TCPLibrary", Format("TCPClientLibrary {0} sending OnPeerDisconnect", NameOf(ending->reason)));
        OnPeerDisconnect(ending->reason, ending->details);
    }
}

void TCPClientLibrary::Receive() {
    const TcpSocket::State state = client->GetState(); // once this is final, Receive returns all that was left
    // The second counts from the start of an attempt: one that fails after 0.2 seconds waits
    // another 0.8, and one that took 5 is repeated at once.
    if (state == TcpSocket::State::Unreachable && Time::Monotonic() - latestAttempt >= timeBetweenAttempts)
        return OpenSocket();
    if (ending || state == TcpSocket::State::Connecting || state == TcpSocket::State::Unreachable)
        return;
    // Only the first pass with a connection gets here with false, so the silence is counted from
    // then and not from the time spent connecting.
    if (!std::exchange(isConnected, true))
        connectivityTracker.ResetTimestamps();

    receivedBytes += client->Receive();
    CutMessages();
    // An end found among the messages takes precedence over the state of the socket.
    if (!ending && state != TcpSocket::State::Open)
        ending = {state == TcpSocket::State::Closed       ? Reason::RemoteClosed
                  : state == TcpSocket::State::ReadFailed ? Reason::ReadException
                                                          : Reason::SendException,
                  client->Error()};
    isConnected = !ending;
}

void TCPClientLibrary::CutMessages() {
    std::string_view rest = receivedBytes;
    try {
        while (const auto message = TCPUtils::Read(rest, bufferSize)) {
            // An empty message is the server's sign that it is closing. Messages cut before it are
            // still delivered.
            if (message->empty()) {
                ending = {Reason::RemoteClosed, ""};
                break;
            }
            receivedMessages.emplace(*message);
            connectivityTracker.ResetTimestamps();
        }
    } catch (const VexaException& failure) {
        ending = {Reason::ReadException, failure.what()};
    }
    // Drops just what was cut: if 30 of 100 bytes belong to an unfinished message, 70 go and the
    // 30 wait for more.
    receivedBytes.erase(0, receivedBytes.size() - rest.size());
}

} // namespace Quarrow::Vexa
