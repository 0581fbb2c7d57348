// Stands between the network and the server proper: notes the requests, and lets the faults strike. For any thread.
#pragma once

#include "server/Fault.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <vector>

namespace Quarrow::Local {

class Switchboard {
public:
    /// The reply that `serve` gives, unless a fault has it otherwise. Doesn't return while the reply is held.
    Reply Pass(const Request& request, const std::function<Reply(const Request&)>& serve);

    void Inject(Fault fault, Target target);
    void ClearFaults();

    void Release();
    /// While it is closed, replies are cut off in place of being held, also those that are held now.
    void SetClosed(bool closed);
    int HeldReplies() const;
    bool Holds(const Request& request) const;

    /// Begins anew, and keeps that many of the latest.
    void Record(std::size_t most);
    std::vector<Request> Requests(const std::string& path) const;

private:
    struct Rule {
        Fault fault;
        Target target;
    };
    struct Held {
        enum class Fate { Open, Sent, CutOff };
        const Request& request;
        Fate fate = Fate::Open;
    };

    void Note(const Request& request);
    Fault TakeFault(const Request& request);
    Held::Fate Hold(const Request& request);
    void Decide(Held::Fate fate);

    mutable std::mutex mutex;
    std::condition_variable decided;
    std::vector<Rule> rules;
    std::vector<Held*> held;
    bool isClosed = false;
    std::deque<Request> record;
    std::size_t mostRecorded = 0;
};

} // namespace Quarrow::Local
