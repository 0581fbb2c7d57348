/*
 * Serves the clients' sockets on one thread and passes messages between them and the listener. The
 * thread waits for socket events, whose handlers read links and give decoded messages to the
 * listener. Then it ticks: overdue links go, the listener says what to send, and this is queued
 * and written. Other threads step in through the public functions, which share one mutex with the
 * handlers and the tick. Errors of clients or of the listener are logged, and the server goes on.
 */
#include "server/links/GameServer.h"

#include "base/Exception.h"
#include "base/StandstillWatch.h"
#include "protocol/Encodings.h"
#include "protocol/Frame.h"
#include "server/links/Link.h"
#include "server/links/Links.h"

#include <boost/asio/executor_work_guard.hpp>
#include <sys/resource.h>

#include <algorithm>
#include <iostream>
#include <mutex>
#include <ranges>
#include <set>
#include <thread>

namespace Quarrow::Local {

using VEXA::Encoding;

namespace {

constexpr std::size_t mostLinks = 2'000, mostBodyBytes = 16'384;
// The pause bounds how long a tick waits when nothing arrives, and the group how long handlers may
// run on before one.
constexpr auto longestPause = std::chrono::milliseconds(20), longestGroup = std::chrono::milliseconds(2);
constexpr Ticks sweepPeriod = std::chrono::milliseconds(250), complaintPeriod = std::chrono::seconds(1);

/// The usual limit is lower than what so many links need.
void AllowOpenFiles() {
    // The 500 are for files other than links, which makes 2,500. Just the soft limit is raised, at
    // most to the hard one. If that fails, the server runs with what it has, and Accept copes when
    // files run out.
    constexpr rlim_t needed = mostLinks + 500;
    rlimit limit{};
    if (getrlimit(RLIMIT_NOFILE, &limit) != 0 || limit.rlim_cur >= needed)
        return;
    limit.rlim_cur = std::min(needed, limit.rlim_max);
    setrlimit(RLIMIT_NOFILE, &limit);
}

std::string FrameOf(const RealTime::ServerMessage& message) {
    const std::string body = Encode(Encoding::Compact, message);
    // The limit applies to the body before it is framed: 16,384 bytes pass, one more throws. Queue
    // catches this.
    if (body.size() > mostBodyBytes)
        throw Exception("A message is longer than what clients can receive");
    return VEXA::Framed(body);
}

void Bind(tcp::acceptor& acceptor, const tcp::endpoint& place) {
    acceptor.open(place.protocol());
    acceptor.set_option(tcp::acceptor::reuse_address(true)); // two sockets still can't listen on it
    acceptor.bind(place);
}

} // namespace

/// Whoever calls its functions holds the mutex, except for Run and Stop.
struct GameServer::Parts {
    Parts(std::function<Ticks()> elapsed, ILinkListener& listener) : elapsed(std::move(elapsed)), listener(listener) {}

    void Run() {
        while (!context.stopped()) {
            // The mutex isn't held here, because each handler made by Later locks it by itself,
            // and locking it twice on one thread would hang.
            HandleEvents();
            const std::lock_guard lock(mutex);
            if (ticksAlone)
                Tick();
        }
    }

    /// Waits for an event, and handles those that come with it. Under load, the rest waits until these are answered.
    void HandleEvents() {
        context.run_one_for(longestPause);
        // The time starts after the first event, so waiting for it doesn't use up the group's
        // share.
        const auto end = std::chrono::steady_clock::now() + longestGroup;
        while (std::chrono::steady_clock::now() < end && context.poll_one())
            ;
    }

    void Stop() {
        // Once the thread has been joined, no handler can run any more, so the links can be
        // dropped without the mutex. The listener still hears of each loss.
        context.stop();
        thread.join();
        while (!links.empty())
            Drop(links.begin()->first);
    }

    /// What the sockets' thread is to call by itself.
    template <class Function>
    auto Later(Function function) {
        // The error is ignored, so the function also runs when its wait was cancelled. It must
        // therefore check for itself whether its link or acceptor is still the one it waited for.
        return [this, function](error_code) {
            const std::lock_guard lock(mutex);
            if (isHeldUp)
                heldUp.emplace_back(function);
            else
                function();
        };
    }

    // Links come

    void Listen() {
        // Taking the place from the reservation gives the same port each time, even if the system
        // chose it.
        Bind(acceptor, reservation.local_endpoint());
        // A client may be gone between the wait and the accept. A blocking accept would then hold
        // up the thread and the mutex.
        acceptor.non_blocking(true);
        acceptor.listen();
        AwaitClient();
    }

    void StopListening() {
        acceptor.close();
        // Closing cancels the wait, but its handler still runs. The changed number tells it that
        // it is outdated. Without that, it could start a second wait on an acceptor that has been
        // opened again meanwhile.
        ++closings;
        awaitsClient = false;
    }

    void AwaitClient() {
        awaitsClient = true;
        acceptor.async_wait(tcp::acceptor::wait_read, Later([this, before = closings] {
                                if (before == closings)
                                    Accept();
                            }));
    }

    void Accept() {
        error_code failure;
        Link::Socket socket = acceptor.accept(failure);
        // Without room, the socket closes when it goes out of scope.
        if (!failure && HasRoom())
            Add(std::move(socket));
        if (!failure || failure == asio::error::would_block || failure == asio::error::connection_aborted)
            AwaitClient();
        else
            awaitsClient = false; // too many files are open, so the next sweep tries again
    }

    /// If need be, makes room at the expense of a client that has said nothing yet, or was told to go.
    bool HasRoom() {
        if (links.size() < mostLinks)
            return true;
        const auto idle = std::ranges::find_if(
            links, [](const auto& entry) { return !entry.second.HasSpoken() || entry.second.IsClosing(); });
        if (idle == links.end())
            return false;
        Drop(idle->first);
        return true;
    }

    void Add(Link::Socket socket) {
        // Ids aren't used twice, so a late handler of a dropped link finds nothing instead of
        // somebody else's link.
        const LinkId id{++lastId};
        links.try_emplace(id, std::move(socket), elapsed());
        AwaitBytes(id);
    }

    // Links speak

    void AwaitBytes(LinkId id) {
        // A wait fires once, and Read starts the next one. The link may have been dropped in
        // between, so its id is looked up again.
        links.at(id).GetSocket().async_wait(Link::Socket::wait_read, Later([this, id] {
                                                if (links.contains(id))
                                                    Read(id);
                                            }));
    }

    void Read(LinkId id) {
        if (links.at(id).Read(elapsed(), [&](std::string_view body) { return Receive(id, body); }))
            AwaitBytes(id);
        else
            Drop(id);
    }

    bool Receive(LinkId id, std::string_view body) {
        // While muted, the bytes are still read, but the listener doesn't learn of them.
        if (isMuted)
            return true;
        try {
            // Decoding and handling share the same fate: if either throws, the client is reported
            // as unreadable and the result is false.
            listener.Receive(id, VEXA::Decode<RealTime::ClientMessage>(Encoding::Compact, body));
            return true;
        } catch (const std::exception&) { // whose text may quote the client
            Complain("A client has sent something that the server can't handle");
            return false;
        }
    }

    // Links are spoken to

    void Tick() {
        // This is cleared before the sweep, so that IsQuietWith sees the losses of this tick,
        // those of the sweep included.
        hasLost = false;
        // The sweep comes first, so the listener has heard of lost links before it ticks.
        Sweep();
        // A link that gets several messages in one tick is written to once, after all of them are
        // queued.
        std::set<LinkId> changed;
        for (const Outgoing& out : TakeOutgoing()) {
            Queue(out);
            changed.insert(out.links.begin(), out.links.end());
        }
        std::ranges::for_each(changed, [this](LinkId id) { Write(id); });
    }

    std::vector<Outgoing> TakeOutgoing() {
        try {
            listener.Tick();
            return listener.TakeOutgoing();
        } catch (const std::exception& error) {
            Complain(error.what());
            return {};
        }
    }

    void Queue(const Outgoing& out) {
        std::string frame;
        // The message is encoded once for all its links. If that fails, or if there is no message,
        // the frame stays empty, but the links are still closed where that was asked for.
        try {
            if (out.message && !isMuted)
                frame = FrameOf(*out.message);
        } catch (const std::exception& error) {
            Complain(error.what());
        }
        for (const LinkId id : out.links)
            if (const auto found = links.find(id); found != links.end() && !found->second.IsClosing()) {
                // The last message has to be queued before the link begins to close. From then on
                // the check above keeps further ones out.
                found->second.Queue(frame, elapsed());
                if (out.closes)
                    found->second.BeginToClose(elapsed());
            }
    }

    void Write(LinkId id) {
        const auto found = links.find(id);
        // While held up, messages stay queued, and SetHeldUp writes them afterwards.
        if (found == links.end() || isHeldUp)
            return;
        Link& link = found->second;
        if (!link.Write(elapsed()))
            return Drop(id);
        // The insert succeeds if no wait for this link is pending, so waits don't pile up with
        // every tick. The handler erases the id before it writes, so that a link that is still
        // full can wait again.
        if (link.HasToWrite() && blocked.insert(id).second)
            link.GetSocket().async_wait(Link::Socket::wait_write, Later([this, id] {
                                            blocked.erase(id);
                                            Write(id);
                                        }));
        if (!isMuted)
            link.TellOfEnd();
    }

    // Links go

    void Drop(LinkId id) {
        // The id is a copy, which matters because callers pass the key of the very entry that is
        // erased here. The listener is told afterwards, when the link no longer exists.
        links.erase(id);
        hasLost = true;
        try {
            listener.Lose(id);
        } catch (const std::exception& error) {
            Complain(error.what());
        }
    }

    void Sweep() {
        const Ticks now = elapsed();
        // If the server itself has paused, the clients aren't to blame for the silence. This must
        // come before the check for overdue links, which could otherwise drop them for it. The
        // watch is asked on every tick, also when no sweep is due.
        if (standstill.HasStoodStill(now))
            for (Link& link : links | std::views::values)
                link.ForgetDelays(now);
        if (now < nextSweep || isMuted)
            return;
        nextSweep = now + sweepPeriod;
        // The ids are copied first, because Drop erases from the map.
        for (const LinkId id : Ids())
            if (links.at(id).IsOverdue(now))
                Drop(id);
        // Accepting starts again here after it was given up for want of files.
        if (acceptor.is_open() && !awaitsClient)
            AwaitClient();
    }

    std::vector<LinkId> Ids() const {
        const auto ids = links | std::views::keys;
        return {ids.begin(), ids.end()};
    }

    void Complain(const char* what) {
        const Ticks now = elapsed();
        // Complaints that come within a second of the last printed one are discarded, not saved
        // up.
        if (now < nextComplaint) // a client could fill the disk
            return;
        nextComplaint = now + complaintPeriod;
        std::cerr << "The game server goes on after an error: " << what << "\n";
    }

    // While held up, the two sides can't be expected to agree, so the comparison is skipped.
    bool AgreesWith(const std::map<int, Traffic>& clients) const { return isHeldUp || AreAlike(clients); }

    // Clients are found by their port, and each side's traffic must mirror the other's. If a link
    // has queued 40 and received 12, its client must have queued 12 and received 40. Equal sizes
    // make sure that no client is left over.
    bool AreAlike(const std::map<int, Traffic>& clients) const {
        return links.size() == clients.size() && std::ranges::all_of(links | std::views::values, [&](const Link& link) {
                   const auto client = clients.find(link.RemotePort());
                   const auto [queued, arrived] = link.GetTraffic();
                   return client != clients.end() && client->second == Traffic{arrived, queued}
                          && (isMuted || !link.IsClosing());
               });
    }

    std::mutex mutex; // for everything below, the listener included
    const std::function<Ticks()> elapsed;
    ILinkListener& listener;
    asio::io_context context{1};
    // Without this, the context would stop as soon as no wait is pending, for instance when
    // nothing is listened to and no link is open, and the loop in Run would end.
    const asio::executor_work_guard<asio::io_context::executor_type> work = asio::make_work_guard(context);
    tcp::acceptor reservation{context}; // is bound to the port, and never listens
    tcp::acceptor acceptor{context};
    int closings = 0; // of the acceptor
    bool awaitsClient = false;

    std::map<LinkId, Link> links;
    std::uint64_t lastId = 0;
    std::set<LinkId> blocked; // until there is room for what they have to write
    Ticks nextSweep{}, nextComplaint{};
    StandstillWatch standstill;

    // Only tests make use of these.
    bool ticksAlone = true, hasLost = false, isMuted = false, isHeldUp = false;
    std::vector<std::function<void()>> heldUp; // what the sockets have called for meanwhile

    std::thread thread;
};

GameServer::GameServer(const std::string& address, int port, std::function<Ticks()> elapsed, ILinkListener& listener)
    : parts(std::make_unique<Parts>(std::move(elapsed), listener)) {
    AllowOpenFiles();
    try {
        // The reservation stays bound for the server's whole life, so the port remains its own
        // while it doesn't listen.
        Bind(parts->reservation, {asio::ip::make_address(address), std::uint16_t(port)});
        parts->Listen();
    } catch (const boost::system::system_error& error) {
        throw Exception("The game server can't listen on " + address + ":" + std::to_string(port) + ": "
                        + error.code().message());
    }
    // The thread starts last, so it finds the acceptor ready, and a constructor that throws leaves
    // no thread to join.
    parts->thread = std::thread(&Parts::Run, parts.get());
}

GameServer::~GameServer() {
    parts->Stop();
}

int GameServer::Port() const {
    // The acceptor may be closed, so the reservation is asked. It also knows the port that the
    // system has picked when 0 was given.
    return parts->reservation.local_endpoint().port();
}

void GameServer::SetListening(bool listens) {
    const std::lock_guard lock(parts->mutex);
    // Listening twice would try to open an acceptor that is already open, so a call that changes
    // nothing ends here.
    if (listens == parts->acceptor.is_open())
        return;
    listens ? parts->Listen() : parts->StopListening();
}

void GameServer::CutLinks() {
    const std::lock_guard lock(parts->mutex);
    for (const LinkId id : parts->Ids())
        parts->Drop(id);
}

void GameServer::CutLinksAfter(std::size_t bytes, Direction direction) {
    const std::lock_guard lock(parts->mutex);
    for (Link& link : parts->links | std::views::values)
        direction == Direction::FromClients ? link.CutAfterReading(bytes) : link.CutAfterWriting(bytes);
}

void GameServer::SetMuted(bool isMuted) {
    const std::lock_guard lock(parts->mutex);
    parts->isMuted = isMuted;
    for (const LinkId id : parts->Ids()) {
        // Sweeps don't drop links while muted, so the time that has passed meanwhile must not make
        // them overdue at once afterwards.
        parts->links.at(id).ForgetDelays(parts->elapsed());
        parts->Write(id);
    }
}

void GameServer::SetHeldUp(bool isHeldUp) {
    const std::lock_guard lock(parts->mutex);
    // There is work to do just when the holding up ends. The flag is already cleared by then, so
    // the functions below can write.
    if (std::exchange(parts->isHeldUp, isHeldUp) == isHeldUp || isHeldUp)
        return;
    // The functions run in the order in which the sockets called for them, and then what was
    // queued meanwhile is written.
    for (const auto& function : std::exchange(parts->heldUp, {}))
        function();
    for (const LinkId id : parts->Ids())
        parts->Write(id);
}

void GameServer::SendRaw(const std::string& bytes) {
    const std::lock_guard lock(parts->mutex);
    for (const LinkId id : parts->Ids()) {
        // The bytes go out as they are, without a frame or a check of their length.
        parts->links.at(id).Queue(bytes, parts->elapsed());
        parts->Write(id);
    }
}

bool GameServer::IsQuietWith(const std::map<int, Traffic>& clients) {
    const std::lock_guard lock(parts->mutex);
    // From the first call on, the server's thread stops ticking by itself, and time moves on for
    // the listener just through these calls.
    parts->ticksAlone = false;
    if (!parts->AgreesWith(clients))
        return false;
    // Agreement before the tick shows that nothing is under way, but the listener may still have
    // something to send. The second comparison fails if the tick has queued anything new.
    parts->Tick();
    return !parts->hasLost && !parts->listener.IsBusy() && parts->AgreesWith(clients);
}

} // namespace Quarrow::Local
