/*
 * Polls one channel over HTTP in a routine and passes each line of a reply to the callbacks.
 * Listen sends a request, waits for it and gives it to TakeReply, which moves the cursor on and
 * sends the lines through TakeLine. Any callback may stop, restart or destroy the service, so code
 * that runs on after one first checks that the service exists and that stops is unchanged.
 */
#include "realtime/channel/ChannelService.h"

#include "app/core/AppManager.h"
#include "app/core/CoroutineManager.h"
#include "backend/Constants.h"
#include "backend/ProgressWatch.h"
#include "protocol/NumberIn.h"
#include "runtime/core/Time.h"
#include "runtime/core/Words.h"

#include <ranges>

namespace Quarrow::Vexa {

namespace {

/// Takes a copy, which outlives the service if the callback destroys that.
template <class... Arguments>
void Call(std::function<void(Arguments...)> callback, std::type_identity_t<Arguments>... arguments) {
    if (callback)
        callback(arguments...);
}

} // namespace

// Starts afresh, so neither the pause after a failure nor a Reconnected status carries over from
// the earlier channel. Reconnect keeps the cursor and hasFailed instead.
void ChannelService::Subscribe(const std::string& name) {
    Stop();
    channel = name;
    cursor = 0;
    hasFailed = false;
    listening = App().CoroutineManager()->Play(Listen());
}

void ChannelService::Unsubscribe(const std::string& name) {
    if (name == channel)
        Stop();
}

void ChannelService::Reconnect() {
    Stop();
    listening = App().CoroutineManager()->Play(Listen());
}

void ChannelService::Stop() {
    // Tells a Listen or TakeReply that is still running beneath a callback that it is out of date.
    ++stops;
    std::exchange(listening, {}).Stop();
    if (const auto running = std::exchange(request, std::nullopt))
        running->Abort();
}

Routine ChannelService::Listen() {
    if (hasFailed)
        co_await RealSeconds(period);
    const Ref self(this);
    const int own = stops;
    std::optional<ChannelStatus> failure;
    while (!failure) {
        const double start = Time::UnscaledNow();
        const WebRequest asked = WebRequest::Get(Constants::ChannelUrl() + channel + "/" + std::to_string(cursor),
                                                 {{"Subscribe-Key", subscribeKey}, {"Authorization", authKey}});
        request = asked;
        ProgressWatch watch(mostSilence);
        co_await Until([&] { return asked.IsDone() || watch.HasStalled(asked.Progress()); });
        // A request that stalls for mostSilence seconds counts as timed out, and the Stop below
        // aborts it.
        failure = asked.IsDone() ? TakeReply(asked) : ChannelStatus::TimedOut;
        // The order matters: stops can't be read once the service is gone.
        if (!self || stops != own)
            co_return;
        // The period counts from the start of the request. A reply after 0.3 seconds leaves 0.7 to
        // wait, and one after 1.5 seconds leaves nothing.
        if (!failure)
            co_await Until([&] { return Time::UnscaledNow() - start >= period; });
    }
    // Stopping and noting the failure come before the callback, because it may call Reconnect,
    // whose new routine must not be stopped here and must see hasFailed to pause first.
    Stop();
    hasFailed = true;
    Call(OnStatus, *failure);
}

std::optional<ChannelStatus> ChannelService::TakeReply(const WebRequest& reply) {
    const std::vector<std::string_view> lines = Split(reply.Body(), "\r\n");
    const auto next = lines.empty() ? std::nullopt : VEXA::NumberIn<std::int64_t>(lines.front());
    if (!reply.Error().empty() || !next) {
        // A 404 is final, while a 503, or a 200 whose first line is no number, counts as a
        // disconnect that may be retried.
        const bool isRefused = reply.Status() >= 400 && reply.Status() < 500;
        return isRefused ? ChannelStatus::ReconnectionAttemptsExhausted : ChannelStatus::UnexpectedDisconnect;
    }
    // Set before any callback runs, since a Subscribe made in one resets the cursor to 0, which
    // must stand.
    cursor = *next;
    const Ref self(this);
    // A callback that subscribes elsewhere changes channel while it still holds a reference to the
    // name it was given, hence the copy.
    const std::string from = channel;
    const int own = stops;
    if (std::exchange(hasFailed, false))
        Call(OnStatus, ChannelStatus::Reconnected);
    for (const std::string_view line : lines | std::views::drop(1)) {
        if (!self || stops != own)
            break;
        TakeLine(from, line);
    }
    return std::nullopt;
}

void ChannelService::TakeLine(const std::string& from, std::string_view line) const {
    const std::size_t space = line.find(' ');
    // A line without a space is a message. "join 12" gives 12 readers and the event "join"; if no
    // number follows the space, the line is dropped.
    if (space == std::string_view::npos)
        return Call(OnMessage, from, std::string(line));
    if (const auto readers = VEXA::NumberIn<std::int32_t>(line.substr(space + 1)))
        Call(OnPresence, from, *readers, std::string(line.substr(0, space)));
}

} // namespace Quarrow::Vexa
