/*
 * Builds readable log entries for requests, responses and time-outs. Each public writer fills a
 * Trace, which is turned into one text, cut into pieces and logged piece by piece. An entry with
 * an error is logged at error level in all its pieces.
 */
#include "backend/requests/RequestTrace.h"

#include "app/log/L.h"
#include "backend/requests/BackendHeaders.h"
#include "runtime/core/Utf8.h"

namespace Quarrow::Vexa {

namespace {

// The pointers are borrowed, so the profile and the error must outlive the call to Write. Members
// left empty or null are left out of the text.
struct Trace {
    std::string title;
    WebHeaders headers{};
    AnyRecord payload{};
    const Profile::Player* profile = nullptr;
    const Protocol::Error* error = nullptr;
};

// The headers are taken by value, so that erasing the session and cookie entries doesn't touch the
// caller's map.
std::string LinesOf(WebHeaders headers) {
    for (const char* secret : {BackendHeader::Authorization, BackendHeader::Cookie, BackendHeader::SetCookie})
        headers.erase(secret);
    std::string lines;
    for (const auto& [name, value] : headers)
        lines += Format("   {0}: {1}\n", name, value);
    return lines;
}

std::string JsonOf(VEXA::RecordToWrite record) {
    return VEXA::ToFieldNameJson(record.type, record.record, VEXA::FieldNameForm::Pretty);
}

// The try covers the whole function: a standard exception while the text is built becomes the
// logged text, and doesn't disturb the call being traced.
std::string TextOf(const Trace& trace) try {
    std::string text = trace.title + "\n" + LinesOf(trace.headers);
    if (trace.payload)
        text += Format("\nPayload:\n{0}\n", JsonOf(trace.payload.ToWrite()));
    if (trace.profile)
        text += Format("\nProfile:\n{0}\n", JsonOf({Profile::Player::Type, trace.profile}));
    if (trace.error)
        text += Format("\nReason: {0}\nDetails: {1}\n", VEXA::NameOf(trace.error->errorReason),
                       std::string(trace.error->errorDetails));
    return text;
} catch (const std::exception& exception) {
    return Format("Error building trace string: {0}", exception.what());
}

void Write(const Trace& trace) {
    for (const std::string& piece : RequestTrace::Pieces(TextOf(trace)))
        L::Group("ThriftServer", piece, trace.error ? L::LogType::Error : L::LogType::Log);
}

} // namespace

void RequestTrace::WriteRequest(const WebHeaders& headers) const {
    if (IsWritten())
        Write({Format("Request ({0}) {1}", RequestNumber(), request.Url()), headers, request.Request().payload});
}

void RequestTrace::WriteResponse(const WebHeaders& headers, const BackendReply& reply, double seconds) const {
    // Checking first avoids copying headers and building JSON for a text that nobody will write.
    if (!IsWritten())
        return;
    // The time arrives in seconds, so 0.25 is shown as 250ms.
    Trace trace{.title = Format("Response ({0}) [{1:N0}ms] {2}", RequestNumber(), seconds * 1000, request.Url()),
                .headers = headers,
                .error = std::get_if<Protocol::Error>(&reply)};
    // A maintenance notice has no error, so its title says "Success", but it gets neither payload
    // nor profile.
    trace.title.insert(0, trace.error ? "Error " : "Success ");
    if (const auto* success = std::get_if<BackendSuccess>(&reply)) {
        trace.payload = success->payload;
        trace.profile = &success->playerProfile;
    }
    Write(trace);
}

void RequestTrace::WriteTimeout(const Protocol::Error& error) const {
    if (IsWritten())
        Write({.title = Format("Error Response ({0}) {1}", RequestNumber(), request.Url()), .error = &error});
}

std::vector<std::string> RequestTrace::Pieces(std::string_view text) {
    std::vector<std::string> pieces;
    while (!text.empty()) {
        std::string_view piece = FirstBytes(text, traceStringBatch);
        // The piece ends just after its last line break. If a text of 20000 bytes has that break
        // at index 14900, the first piece has 14901 bytes and the next starts there. A break at
        // index 0 is ignored, as it would give a piece with nothing but an empty line.
        if (const std::size_t lineBreak = piece.rfind('\n'); lineBreak != std::string_view::npos && lineBreak > 0)
            piece = piece.substr(0, lineBreak + 1);
        pieces.push_back((pieces.empty() ? "" : "  CONTINUED\n\n") + std::string(piece));
        text.remove_prefix(piece.size());
    }
    return pieces;
}

bool RequestTrace::IsWritten() const {
    return IsTraced() && L::Enabled();
}

std::string RequestTrace::RequestNumber() const {
    // A muted call shows this word in place of its attempt number.
    return request.Request().muteError ? "Mute" : std::to_string(attemptNumber);
}

} // namespace Quarrow::Vexa
