// The transport below the link to a game server. It carries whole messages, one encoded record each, and knows nothing
// of what they say.
#pragma once

#include "app/Names.h"

#include <cstdint>
#include <string>

namespace Quarrow::Vexa {

/// Why a transport is gone.
enum class LibraryDisconnectedReason {
    RemoteClosed,
    SendException,
    ReadException,
    /// The owner of the transport has decided so, for example after a silence.
    Custom
};

/// A transport serves one connection, and a new connection takes a new one. All events are raised by PollEvents, in the
/// order in which they happened, so a listener that subscribes right after Connect misses nothing.
class IConnectionLibrary {
public:
    virtual ~IConnectionLibrary() = default;

    /// The argument is the body of one message.
    Event<const std::string&> OnMessageReceivedEvent;
    Event<const std::string&> OnNetworkReceiveUnconnectedEvent;
    /// A latency that was measured, in milliseconds.
    Event<std::int32_t> OnNetworkLatencyEvent;
    /// An error that doesn't end the connection.
    Event<const std::string&> OnNetworkErrorEvent;
    Event<LibraryDisconnectedReason, const std::string&> OnPeerDisconnect;

    /// Begins to connect, and returns at once.
    virtual void Connect(const std::string& hostname, std::int32_t port) = 0;
    /// Queues the body of one message. This may be called before the connection stands.
    virtual void Send(std::string buffer) = 0;
    /// Closes the connection. No event is raised any more.
    virtual void Dispose() = 0;

    virtual bool IsConnected() const = 0;
    /// How long the owner waits before Dispose, in seconds, so that the last messages still go out.
    virtual float DestroyDelay() const = 0;
    virtual void PollEvents() = 0;
    /// Describes the connection in logs and to analytics.
    virtual std::string AnalyticsDetails() const = 0;
};

} // namespace Quarrow::Vexa
