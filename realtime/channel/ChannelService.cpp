#include "realtime/channel/ChannelService.h"

#include "app/core/AppManager.h"
#include "app/core/CoroutineManager.h"
#include "backend/Constants.h"
#include "runtime/core/Time.h"
#include "runtime/core/Words.h"

namespace Quarrow::Vexa {

void ChannelService::Subscribe(const std::string& name) {
    Unsubscribe();
    channel = name;
    cursor = "0";
    failures = 0;
    listening = App().CoroutineManager()->Play(Listen());
}

void ChannelService::Unsubscribe() {
    std::exchange(listening, {}).Stop();
}

void ChannelService::Reconnect() {
    listening = App().CoroutineManager()->Play(Listen());
}

Routine ChannelService::Listen() {
    std::optional<ChannelStatus> failure;
    if (failures > 0)
        co_await RealSeconds(period);
    while (!failure) {
        const double start = Time::UnscaledNow();
        const WebRequest request = WebRequest::Get(Constants::ChannelUrl() + channel + "/" + cursor,
                                                   {{"Subscribe-Key", subscribeKey}, {"Authorization", authKey}});
        co_await Until([&] { return request.IsDone() || Time::UnscaledNow() - start > mostSilence; });
        if (request.IsDone())
            failure = TakeReply(request);
        else
            failure = ChannelStatus::TimedOut;
        request.Abort();
        if (!failure)
            co_await Until([&] { return Time::UnscaledNow() - start >= period; });
    }
    // Whoever hears of this may destroy the service.
    OnStatus(++failures < mostFailures ? *failure : ChannelStatus::ReconnectionAttemptsExhausted);
}

std::optional<ChannelStatus> ChannelService::TakeReply(const WebRequest& request) {
    const std::vector<std::string_view> lines = Split(request.Body(), "\r\n");
    if (!request.Error().empty() || lines.empty()) {
        const bool isRefused = request.Status() >= 400 && request.Status() < 500; // the channel or a key, for good
        failures = isRefused ? mostFailures : failures;
        return ChannelStatus::UnexpectedDisconnect;
    }
    const Ref self(this); // whoever hears of a message may destroy the service
    cursor = lines.front();
    if (std::exchange(failures, 0) > 0)
        OnStatus(ChannelStatus::Reconnected);
    for (std::size_t i = 1; self && i < lines.size(); ++i)
        OnMessage(channel, std::string(lines[i]));
    return std::nullopt;
}

} // namespace Quarrow::Vexa
