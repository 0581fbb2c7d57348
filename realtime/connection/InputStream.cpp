/*
 * Moves inputs through three stores: a queue of unsent ones, a list of those taken but not
 * acknowledged, and a working copy of that list for sending again. Taking a batch moves inputs
 * from the first to the second, and Acknowledge removes them there.
 */
#include "realtime/connection/InputStream.h"

#include "app/util/CollectionExtensions.h"
#include "backend/ConfigManager.h"
#include "config/DateTimes.h"
#include "protocol/config.h"
#include "realtime/ClientMessagePayload.h"
#include "runtime/core/Time.h"

namespace Quarrow::Vexa {

using namespace Protocol::RealTime;

namespace {

/// Keeps the newest samples, as many as are configured.
void DismissOldSamples(VEXA::DravixGesture::GestureMetadata& metadata) {
    auto& samples = metadata.samples;
    const std::ptrdiff_t most = ConfigManager::Active().settings->maxGestureSamplesPerDravixEvent;
    // With 50 samples and a limit of 20, the oldest 30 go. With 15 samples the difference is -5,
    // which the clamp turns into 0.
    const std::ptrdiff_t dropped = std::clamp<std::ptrdiff_t>(std::ssize(samples) - most, 0, std::ssize(samples));
    samples.erase(samples.begin(), samples.begin() + dropped);
    metadata.dismissed = std::int32_t(dropped);
}

} // namespace

void InputStream::Add(std::int32_t step, DravixEventType type, std::int16_t battlePosition,
                      std::optional<GestureMetadata> metadata) {
    ClientMessagePayload payload =
        CreateClientMessagePayload(ClientEventType::Play, Config::FromDateTime(Time::DeviceUtc()), &messageIdProvider);
    PlayEventPayload& input = payload.playEventPayload.emplace(step, type, battlePosition);
    if (metadata) {
        DismissOldSamples(*metadata);
        input.gestureMetadata = std::move(metadata);
    }
    if (!diagnosticPayloads.empty())
        payload.diagnosticPayload = std::exchange(diagnosticPayloads, {});
    lastMoveSentOnStep = step;
    clientMessagePayloads.push(std::move(payload));
}

InputStream::Batch InputStream::TakeBatch() {
    Batch batch = DequeuWithMaxToList(clientMessagePayloads, LargestBatch);
    // Kept before the caller sends them, so a failed send loses nothing.
    resendList.insert(resendList.end(), batch.begin(), batch.end());
    return batch;
}

std::int32_t InputStream::Acknowledge(std::int32_t payloadId) {
    const std::int32_t before = ToAcknowledge();
    // This relies on ids that rise along the list. With 5, 6, 7 and 8 waiting, an acknowledgement
    // of 7 leaves 8 and returns 3; a repeated one returns 0.
    while (!resendList.empty() && resendList.front().payloadId <= payloadId)
        resendList.pop_front();
    return before - ToAcknowledge();
}

void InputStream::Resend() {
    // Replaces what an interrupted resend left over, so a second loss starts again from the oldest
    // unacknowledged input.
    workingResendList = std::queue(resendList);
}

InputStream::Batch InputStream::TakeResentBatch() {
    return DequeuWithMaxToList(workingResendList, LargestBatch);
}

} // namespace Quarrow::Vexa
