// The player's inputs on their way to the game server, which replays the game from them: every input has to arrive,
// once and in order, even if the connection is lost in between.
#pragma once

#include "app/Names.h"
#include "protocol/protocol_realtime.h"
#include "realtime/IConnectionMessageIdProvider.h"

#include <queue>

namespace Quarrow::Vexa {

/// Inputs leave in batches. They are kept until the server acknowledges them, and after a loss they are sent again.
class InputStream {
public:
    using Batch = std::vector<Protocol::RealTime::ClientMessagePayload>;
    using DravixEventType = Protocol::RealTime::DravixEventType;
    using GestureMetadata = VEXA::DravixGesture::GestureMetadata;

    static constexpr int LargestBatch = 12;

    /// The provider numbers the inputs, and must outlive the stream.
    explicit InputStream(IConnectionMessageIdProvider& messageIdProvider) : messageIdProvider(messageIdProvider) {}

    /// Adds an input, which takes along the diagnostics that are waiting.
    void Add(std::int32_t step, DravixEventType type, std::int16_t battlePosition,
             std::optional<GestureMetadata> metadata = {});
    void AddDiagnostics(const Protocol::RealTime::DiagnosticPayload& payload) { diagnosticPayloads.push_back(payload); }
    /// The step of the last input, or -1.
    std::int32_t LastMoveStep() const { return lastMoveSentOnStep; }

    /// The next inputs that have never been sent. Empty if there are none.
    Batch TakeBatch();
    /// The server has all inputs up to this one. Returns how many that are.
    std::int32_t Acknowledge(std::int32_t payloadId);
    std::int32_t ToAcknowledge() const { return std::int32_t(resendList.size()); }

    /// Begins to send again what hasn't been acknowledged.
    void Resend();
    std::int32_t ToResend() const { return std::int32_t(workingResendList.size()); }
    Batch TakeResentBatch();

private:
    IConnectionMessageIdProvider& messageIdProvider;
    std::int32_t lastMoveSentOnStep = -1;
    std::vector<Protocol::RealTime::DiagnosticPayload> diagnosticPayloads;
    std::queue<Protocol::RealTime::ClientMessagePayload> clientMessagePayloads, workingResendList;
    std::deque<Protocol::RealTime::ClientMessagePayload> resendList;
};

} // namespace Quarrow::Vexa
