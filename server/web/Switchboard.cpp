/*
 * Takes each request through the record, at most one fault, the handler and, if the fault stalls,
 * a wait. One mutex guards the rules, the record and the held replies, but it isn't locked while a
 * handler or a fault's function runs. A held reply belongs to the thread that waits in Hold, until
 * Release or SetClosed decides its fate.
 */
#include "server/web/Switchboard.h"

#include <algorithm>

namespace Quarrow::Local {

namespace {

bool AimsAt(const Target& target, const Request& request) {
    return target.path.empty() ? request.IsCall() : target.path == request.path;
}

// A retry with the same RequestID but another X-VORN-RETRY counts as a different attempt.
bool IsSameAttempt(const Request& a, const Request& b) {
    return a.path == b.path && a.Header("RequestID") == b.Header("RequestID")
           && a.Header("X-VORN-RETRY") == b.Header("X-VORN-RETRY");
}

} // namespace

Reply Switchboard::Pass(const Request& request, const std::function<Reply(const Request&)>& serve) {
    Note(request);
    const Fault fault = TakeFault(request);
    Reply reply = fault.instead ? *fault.instead : serve(request);
    if (fault.change)
        fault.change(request, reply);
    // The wait comes after the handler, so the request has already taken effect while its reply is
    // held.
    if (fault.stalls && Hold(request) == Held::Fate::CutOff)
        reply.isCutOff = true;
    return reply;
}

void Switchboard::Inject(Fault fault, Target target) {
    const std::lock_guard lock(mutex);
    if (target.times != 0)
        rules.push_back({std::move(fault), std::move(target)});
}

void Switchboard::ClearFaults() {
    const std::lock_guard lock(mutex);
    rules.clear();
}

Fault Switchboard::TakeFault(const Request& request) {
    const std::lock_guard lock(mutex);
    // The rule that was injected first wins. A later one for the same path has its turn when the
    // first is used up or cleared.
    const auto rule = std::ranges::find_if(rules, [&](const Rule& each) { return AimsAt(each.target, request); });
    if (rule == rules.end())
        return {};
    Fault fault = rule->fault;
    // With times = 2, the first match leaves 1 and the second removes the rule. untilCleared is
    // negative and so never counts down.
    if (rule->target.times > 0 && --rule->target.times == 0)
        rules.erase(rule);
    return fault;
}

Switchboard::Held::Fate Switchboard::Hold(const Request& request) {
    std::unique_lock lock(mutex);
    if (isClosed)
        return Held::Fate::CutOff;
    Held reply{request};
    // The pointer to this local stays valid, because the wait ends only after Decide has set the
    // fate and taken the pointer off the list.
    held.push_back(&reply);
    decided.wait(lock, [&] { return reply.fate != Held::Fate::Open; });
    return reply.fate;
}

// The caller must hold the mutex. The list is emptied at once, so HeldReplies can be 0 before the
// waiting threads have woken.
void Switchboard::Decide(Held::Fate fate) {
    for (Held* reply : std::exchange(held, {}))
        reply->fate = fate;
    decided.notify_all();
}

void Switchboard::Release() {
    const std::lock_guard lock(mutex);
    Decide(Held::Fate::Sent);
}

void Switchboard::SetClosed(bool closed) {
    const std::lock_guard lock(mutex);
    isClosed = closed;
    if (closed)
        Decide(Held::Fate::CutOff);
}

int Switchboard::HeldReplies() const {
    const std::lock_guard lock(mutex);
    return int(held.size());
}

bool Switchboard::Holds(const Request& request) const {
    const std::lock_guard lock(mutex);
    return std::ranges::any_of(held, [&](const Held* reply) { return IsSameAttempt(reply->request, request); });
}

void Switchboard::Record(std::size_t most) {
    const std::lock_guard lock(mutex);
    record.clear();
    mostRecorded = most;
}

void Switchboard::Note(const Request& request) {
    const std::lock_guard lock(mutex);
    if (mostRecorded == 0)
        return;
    if (record.size() == mostRecorded)
        record.pop_front();
    record.push_back(request);
}

std::vector<Request> Switchboard::Requests(const std::string& path) const {
    const std::lock_guard lock(mutex);
    std::vector<Request> found;
    std::ranges::copy_if(record, std::back_inserter(found),
                         [&](const Request& request) { return path.empty() || request.path == path; });
    return found;
}

} // namespace Quarrow::Local
