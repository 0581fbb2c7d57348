// Stands between the network and the server proper. It records the requests and applies the faults. Any thread may call
// it.
#pragma once

#include "server/web/Fault.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <vector>

namespace Quarrow::Local {

class Switchboard {
public:
    /// Returns the reply of `serve`, unless a fault changes it. The call blocks while the reply is held back.
    Reply Pass(const Request& request, const std::function<Reply(const Request&)>& serve);

    void Inject(Fault fault, Target target);
    void ClearFaults();

    void Release();
    /// While the switchboard is closed, replies are cut off instead of being held back, including those that are held
    /// back now.
    void SetClosed(bool closed);
    int HeldReplies() const;
    bool Holds(const Request& request) const;

    /// Starts a new record, which keeps this many of the latest requests.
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
