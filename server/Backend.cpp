/*
 * Turns a client's request into an encoded reply. Serve picks the endpoint by its path, has the
 * headers checked and makes an error reply of what is thrown further down. ServeCall finds the
 * account by the session, except at sign-in, runs the endpoint and sends the profile's changes
 * along with its answer. The answers to a player's latest calls stay in memory, so that a call
 * sent twice takes effect once. Nothing here locks: calls to Serve must come one at a time, as
 * LocalServer sees to with its mutex.
 */
#include "server/Backend.h"

#include "config/BuildNumber.h"
#include "config/DateTimes.h"
#include "protocol/NumberIn.h"

#include <iostream>

namespace Quarrow::Local {

using VEXA::Encoding;

namespace {

constexpr std::size_t mostCallBytes = 32 << 10, mostHeaderBytes = 64, mostRemembered = 32;

Refusal BadHeader(const std::string& name) {
    return {ErrorReason::Unknown, "The header " + name + " is missing or wrong"};
}

std::int64_t NumberHeader(const Request& request, const std::string& name) {
    if (const auto number = VEXA::NumberIn<std::int64_t>(request.Header(name)))
        return *number;
    throw BadHeader(name);
}

// Throws at the first header that fails. The bound on the length also limits what AnswerOnce
// stores, since it keeps the RequestID.
void CheckHeaders(const Request& request) {
    for (const char* name : {"RequestID", "Client-Version", "Client-Build", "Client-Platform", "X-VORN-LANG"})
        if (const std::string value = request.Header(name); value.empty() || value.size() > mostHeaderBytes)
            throw BadHeader(name);
    // RecordIn dereferences the encoding of the Content-Type without a test of its own and relies
    // on this one.
    for (const char* name : {"Content-Type", "Accept"})
        if (!EncodingOf(request.Header(name)))
            throw BadHeader(name);
    NumberHeader(request, "X-VORN-RETRY");
}

/// Such a game may lack what the server's templates name, or play a match otherwise than its replay.
bool IsOtherVersion(const Request& request) {
    // The two are compared as text, so a leading zero already makes another build.
    return request.Header("Client-Build") != std::to_string(Config::BuildNumber());
}

Protocol::Error OtherVersion() {
    Protocol::Error error(ErrorReason::ErrorPopup, "The game is of another build");
    error.errorPopup.emplace(Config::otherVersionTitle, Config::otherVersionMessage,
                             std::vector{Protocol::ErrorButton("Quit", Protocol::ErrorButtonAction::Reset)});
    return error;
}

std::shared_ptr<void> RecordIn(const Request& request, const VEXA::RecordType& type) {
    if (request.body.size() > mostCallBytes)
        throw Refusal{ErrorReason::Unknown, "The body is too long"};
    const std::shared_ptr<void> record = type.make();
    try {
        VEXA::Decode(*EncodingOf(request.Header("Content-Type")), request.body, {{type, record.get()}}, mostCallBytes);
    } catch (const std::exception&) { // whose text might quote a secret
        throw Refusal{ErrorReason::Unknown, std::string("The body is no ") + type.name};
    }
    return record;
}

Endpoint::Answer AnswerTo(const Endpoint& endpoint, Call& call, const Request& request) {
    // The decoded record lives only until this statement ends, so an answer must not point into
    // it.
    return endpoint.answer(call, RecordIn(request, *endpoint.requestType).get());
}

} // namespace

Backend::Backend(World& world, Matchmaker& matchmaker, Cups& cups, bool hasDebugCalls)
    : world(world), matchmaker(matchmaker), cups(cups) {
    for (const auto group : {SignInCalls, PlayerCalls, InboxCalls, SoloCalls, LeaderboardCalls, MatchCalls, DebugCalls})
        if (hasDebugCalls || group != DebugCalls)
            std::ranges::move(group(), std::back_inserter(endpoints));
}

Reply Backend::Serve(const Request& request) {
    // Chosen outside the try block because the error replies need it too, even if Accept is
    // missing or wrong.
    const Encoding encoding = EncodingOf(request.Header("Accept")).value_or(Encoding::Tiny);
    try {
        const auto endpoint = std::ranges::find(endpoints, request.path, &Endpoint::path);
        if (endpoint == endpoints.end() || request.method != "POST")
            throw Refusal{ErrorReason::Unknown, "There is no such call"};
        CheckHeaders(request);
        return ServeCall(*endpoint, request, encoding);
    } catch (const Refusal& refusal) {
        return ErrorReply({refusal.reason, refusal.details}, encoding);
    } catch (const std::exception& error) {
        // The text of an unexpected failure goes only to the error stream. The client gets a
        // general message and a reason of its own, Recoverable.
        std::cerr << "The server failed at " << request.path << ": " << error.what() << "\n";
        return ErrorReply({ErrorReason::Recoverable, "The server failed"}, encoding);
    }
}

Reply Backend::ServeCall(const Endpoint& endpoint, const Request& request, Encoding replyEncoding) {
    Call call{world, matchmaker, cups};
    Endpoint::Answer answer;
    Profile::Player changes;
    if (endpoint.access == Endpoint::Access::SignIn) {
        // Tested before the endpoint runs, so a game of another build is turned away without being
        // signed in.
        if (IsOtherVersion(request))
            return ErrorReply(OtherVersion(), replyEncoding);
        answer = AnswerTo(endpoint, call, request); // not remembered: it holds a token
        changes = call.Player();
    } else {
        call.account = &Caller(request);
        // Both numbers are read before the call is executed, so that a wrong header refuses it
        // while it has had no effect.
        const std::int64_t revision = NumberHeader(request, "X-VORN-PROFILE-REVISION");
        NumberHeader(request, "X-VORN-CONFIG-VERSION");
        answer = AnswerOnce(endpoint, call, request);
        // Taken after the call, so it includes what the call itself has changed. It is also worked
        // out anew for a remembered answer, so a client that missed the first reply still gets
        // what has changed since its revision.
        changes = world.accounts.ChangesSince(*call.account, revision);
    }
    for (Profile::InboxMessage& message : changes.inboxMessages)
        world.configuration.PointHere(message.body); // stored, it would name the port of an earlier start
    return {200, SuccessHeaders(replyEncoding),
            VEXA::Encode(replyEncoding, {{*answer.type, answer.record.get()}, {Profile::Player::Type, &changes}})};
}

const Account& Backend::Caller(const Request& request) const {
    constexpr std::string_view scheme = "Bearer ";
    const std::string credentials = request.Header("Authorization");
    if (credentials.starts_with(scheme))
        if (const Account* account =
                world.accounts.Find(world.sessions.OwnerOf(credentials.substr(scheme.size()), world.clock())))
            return *account;
    throw Refusal{ErrorReason::RenewSessionToken, "The session is unknown or has expired"};
}

// A repeat has the same player, path and RequestID; the bodies aren't compared.
Endpoint::Answer Backend::AnswerOnce(const Endpoint& endpoint, Call& call, const Request& request) {
    std::deque<Answered>& latest = answered[call.account->GamerId()];
    const std::string requestId = request.Header("RequestID");
    for (const Answered& earlier : latest)
        if (earlier.requestId == requestId && earlier.path == request.path)
            return earlier.answer;

    // If AnswerTo throws, nothing is stored, and the same request is executed when it comes again.
    // The 33rd answer pushes out the oldest, and a repeat of that call would then be executed
    // anew.
    latest.push_back({request.path, requestId, AnswerTo(endpoint, call, request)});
    if (latest.size() > mostRemembered)
        latest.pop_front();
    return latest.back().answer;
}

Headers Backend::SuccessHeaders(Encoding encoding) const {
    Headers headers{{"Content-Type", ContentTypeOf(encoding)},
                    {"X-VORN-SUCCESS", "1"},
                    {"X-VORN-CURRENT-CONFIG-URL", world.configuration.Url()},
                    {"X-VORN-CURRENT-CONFIG-VERSION", std::to_string(world.configuration.Version())},
                    {"X-VORN-CURRENT-TIME", std::to_string(Config::FromDateTime(world.Now()).epochSeconds)}};
    if (world.timeTravel.load().count() != 0)
        headers["X-VORN-GLOBAL-TIME-TRAVEL"] = "1";
    return headers;
}

} // namespace Quarrow::Local
