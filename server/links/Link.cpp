#include "server/links/Link.h"

#include "protocol/Frame.h"

#include <array>
#include <utility>

namespace Quarrow::Local {

using namespace std::chrono_literals;

namespace {

/// A message may take seven seconds when the network loses everything for four.
constexpr Ticks longestGreeting = 8s, longestSilence = 30s, longestStandstill = 10s;
/// What a client may send in a second: a few hundred messages or 256 KB. A game that catches up after a long break of
/// its link sends a third of that. Each message counts as so many bytes more.
constexpr std::size_t mostInSecond = 256 << 10, costOfMessage = 1024;
constexpr std::size_t mostWaiting = 256 << 10;
constexpr int systemBuffer = 64 << 10; // otherwise the system would keep megabytes for a client that doesn't read

std::size_t FrameSize(std::string_view header) {
    return VEXA::FrameHeaderSize + VEXA::FramedSize(header);
}

} // namespace

Link::Link(Socket accepted, Ticks now) : socket(std::move(accepted)), heard(now), moved(now), second(now) {
    error_code hasEnded; // the first read tells of it too
    socket.non_blocking(true, hasEnded);
    socket.set_option(tcp::no_delay(true), hasEnded);
    socket.set_option(Socket::send_buffer_size(systemBuffer), hasEnded);
    socket.set_option(Socket::linger(true, 0), hasEnded);
    remotePort = socket.remote_endpoint(hasEnded).port();
}

bool Link::Read(Ticks now, const FrameHandler& handle) {
    std::array<char, 16 << 10> buffer; // a client that sends much waits for the others in between
    error_code failure;
    const std::size_t count = socket.read_some(asio::buffer(buffer, mostToRead), failure);
    if (failure)
        return failure == asio::error::would_block;
    traffic.arrived += std::int64_t(count);
    mostToRead -= count;
    if (!isClosing)
        incoming.append(buffer.data(), count);
    return MaySpend(count, now) && TakeFrames(now, handle) && mostToRead > 0;
}

bool Link::MaySpend(std::size_t cost, Ticks now) {
    if (now - second >= 1s) {
        second = now;
        spentInSecond = 0;
    }
    return (spentInSecond += cost) <= mostInSecond;
}

bool Link::TakeFrames(Ticks now, const FrameHandler& handle) {
    std::string_view rest = incoming;
    while (rest.size() >= VEXA::FrameHeaderSize && rest.size() >= FrameSize(rest)) {
        const std::string_view frame = rest.substr(0, FrameSize(rest));
        if (frame.size() == VEXA::FrameHeaderSize || !MaySpend(costOfMessage, now)
            || !handle(frame.substr(VEXA::FrameHeaderSize)))
            return false;
        heard = now;
        hasSpoken = true;
        rest.remove_prefix(frame.size());
    }
    incoming.erase(0, incoming.size() - rest.size());
    return true;
}

void Link::Queue(std::string_view bytes, Ticks now) {
    if (outgoing.empty())
        moved = now;
    outgoing += bytes;
    traffic.queued += std::int64_t(bytes.size());
}

bool Link::Write(Ticks now) {
    error_code failure;
    const std::size_t count = socket.write_some(asio::buffer(outgoing, mostToWrite), failure);
    if (failure && failure != asio::error::would_block)
        return false;
    if (count > 0)
        moved = now;
    outgoing.erase(0, count);
    mostToWrite -= count;
    return outgoing.size() <= mostWaiting && mostToWrite > 0;
}

void Link::BeginToClose(Ticks now) {
    isClosing = true;
    incoming.clear();
    heard = now;
}

void Link::TellOfEnd() {
    error_code isGone;
    if (isClosing && outgoing.empty())
        socket.shutdown(Socket::shutdown_send, isGone);
}

bool Link::IsOverdue(Ticks now) const {
    const Ticks patience = hasSpoken && !isClosing ? longestSilence : longestGreeting;
    return now - heard > patience || (!outgoing.empty() && now - moved > longestStandstill);
}

} // namespace Quarrow::Local
