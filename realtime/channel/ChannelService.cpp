#include "realtime/channel/ChannelService.h"

#include "app/core/AppManager.h"
#include "app/core/CoroutineManager.h"
#include "backend/Constants.h"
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

void ChannelService::Subscribe(const std::string& name) {
    Stop();
    channel = name;
    cursor = 0;
    failures = 0;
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
    ++stops;
    std::exchange(listening, {}).Stop();
    if (const auto running = std::exchange(request, std::nullopt))
        running->Abort();
}

Routine ChannelService::Listen() {
    if (failures > 0)
        co_await RealSeconds(period);
    const Ref self(this);
    const int own = stops;
    std::optional<ChannelStatus> failure;
    while (!failure) {
        const double start = Time::UnscaledNow();
        const WebRequest asked = WebRequest::Get(Constants::ChannelUrl() + channel + "/" + std::to_string(cursor),
                                                 {{"Subscribe-Key", subscribeKey}, {"Authorization", authKey}});
        request = asked;
        co_await Until([&] { return asked.IsDone() || Time::UnscaledNow() - start > mostSilence; });
        failure = asked.IsDone() ? TakeReply(asked) : ChannelStatus::TimedOut;
        if (!self || stops != own)
            co_return;
        if (!failure)
            co_await Until([&] { return Time::UnscaledNow() - start >= period; });
    }
    Stop();
    Call(OnStatus, ++failures < mostFailures ? *failure : ChannelStatus::ReconnectionAttemptsExhausted);
}

std::optional<ChannelStatus> ChannelService::TakeReply(const WebRequest& reply) {
    const std::vector<std::string_view> lines = Split(reply.Body(), "\r\n");
    const auto next = lines.empty() ? std::nullopt : VEXA::NumberIn<std::int64_t>(lines.front());
    if (!reply.Error().empty() || !next) {
        const bool isRefused = reply.Status() >= 400 && reply.Status() < 500;
        failures = isRefused ? mostFailures : failures;
        return ChannelStatus::UnexpectedDisconnect;
    }
    cursor = *next;
    const Ref self(this);
    const std::string from = channel;
    const int own = stops;
    if (std::exchange(failures, 0) > 0)
        Call(OnStatus, ChannelStatus::Reconnected);
    for (const std::string_view message : lines | std::views::drop(1)) {
        if (!self || stops != own)
            break;
        Call(OnMessage, from, std::string(message));
    }
    return std::nullopt;
}

} // namespace Quarrow::Vexa
