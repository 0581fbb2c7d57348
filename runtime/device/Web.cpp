/*
 * Runs web transfers on one background thread through curl's multi interface. The main thread
 * keeps a list of transfers and hands each well-formed one to the Courier, whose thread wraps it
 * in an Exchange and drives it. That thread writes progress and reply into the transfer's `live`
 * part and sets `ended` last. BeginFrame then carries them over to `seen`, the part that the game
 * reads, and drops what is done.
 */
#include "runtime/device/Web.h"

#include "runtime/device/Url.h"
#include "runtime/device/WebTransfer.h"

#include <curl/curl.h>

#include <algorithm>
#include <list>
#include <mutex>
#include <thread>
#include <utility>

namespace Quarrow::Runtime {

namespace {

constexpr long longestSilence = 120; // seconds
constexpr long mostRedirects = 8;

/// Where the length is unknown, it comes ever closer to 1.
double Share(curl_off_t moved, curl_off_t length) {
    // With nothing moved this gives 0, and after 64 KiB of an unknown length 65536 / 131072 = 0.5.
    // A length smaller than what has moved counts as unknown, so the share never exceeds 1.
    constexpr curl_off_t guessedRest = 64 << 10;
    return double(moved) / double(length >= moved && length > 0 ? length : moved + guessedRest);
}

/// What would make one header into two, or reach anything but a web server.
bool IsMalformed(const WebCall& call) {
    // The explicit length keeps the zero character in the set, where a plain literal would end
    // before it.
    const std::string_view breaks("\r\n\0", 3);
    return !IsWebUrl(call.url) || std::ranges::any_of(call.headers, [&](const auto& header) {
        return (header.first + header.second).find_first_of(breaks) != std::string::npos;
    });
}

/// Those that the user names, and this machine.
std::string HostsWithoutProxy() {
    const char* named = std::getenv("no_proxy") ? std::getenv("no_proxy") : std::getenv("NO_PROXY");
    const std::string hosts = named ? named : "";
    return hosts == "*" ? hosts : "localhost,127.0.0.0/8,::1," + hosts;
}

/// One transfer in the hands of the library.
class Exchange {
public:
    // Curl keeps pointers to this object for its callbacks, so an exchange must never move. The
    // handle joins the others last, when all its options are set.
    Exchange(CURLM* multi, std::shared_ptr<WebTransfer> started, const std::string& hostsWithoutProxy)
        : multi(multi), transfer(std::move(started)) {
        Set(CURLOPT_URL, transfer->call.url.c_str());
        Set(CURLOPT_NOPROXY, hostsWithoutProxy.c_str());
        SetLimits();
        SetContent();
        SetCallbacks();
        curl_multi_add_handle(multi, easy);
    }
    Exchange(const Exchange&) = delete;
    // The handle leaves the multi handle before it is freed, and the header lines go last because
    // the handle refers to them. For a transfer that is still running, this cuts the connection.
    ~Exchange() {
        curl_multi_remove_handle(multi, easy);
        curl_easy_cleanup(easy);
        curl_slist_free_all(headerLines);
    }

    bool Is(const CURL* handle) const { return handle == easy; }
    bool IsOver() const { return transfer->aborted || transfer->live.ended; }

    // The reply must be complete before `ended` is set, because the main thread reads it without a
    // lock as soon as it sees the flag.
    void End(CURLcode result) {
        transfer->live.reply = result == CURLE_OK ? TakeReply() : WebReply{.error = TextOf(result)};
        transfer->live.ended = true;
    }

private:
    template <class Value>
    void Set(CURLoption option, Value value) {
        curl_easy_setopt(easy, option, value);
    }

    void SetLimits() {
        const bool secure = curl_strnequal(transfer->call.url.c_str(), "https:", 6);
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_REDIR_PROTOCOLS_STR, secure ? "https" : "http,https");
        Set(CURLOPT_FOLLOWLOCATION, 1L);
        Set(CURLOPT_MAXREDIRS, mostRedirects);
        // This refuses a reply whose announced length is too large. OnBytes counts what really
        // arrives, for replies that announce none.
        Set(CURLOPT_MAXFILESIZE_LARGE, curl_off_t(transfer->call.mostReplyBytes));
        Set(CURLOPT_CONNECTTIMEOUT, longestSilence);
        // Less than one byte per second for the whole of the time counts as silence, so a slow
        // transfer may take as long as it needs.
        Set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        Set(CURLOPT_LOW_SPEED_TIME, longestSilence);
        // Without this, curl may use signals for time-outs, which doesn't suit a program with
        // several threads.
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_QUICK_EXIT, 1L); // hanging up doesn't wait for a name lookup
    }

    void SetContent() {
        WebHeaders headers = transfer->call.headers;
        if (const auto& content = transfer->call.body) {
            // The size is given because a body may contain zero characters. Curl doesn't copy the
            // body, so it relies on the constant call that `transfer` keeps alive. An empty body
            // still makes a POST.
            Set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(content->size()));
            Set(CURLOPT_POSTFIELDS, content->data());
            // This does nothing if the caller has set a content type, in whatever case it is
            // written.
            headers.emplace("Content-Type", "application/octet-stream");
        }
        headerLines = curl_slist_append(headerLines, "Expect:"); // sends a long body without asking first
        // Curl leaves out a header written as "Name:" with nothing after it, and sends an empty
        // one for "Name;".
        for (const auto& [name, value] : headers)
            headerLines = curl_slist_append(headerLines, (value.empty() ? name + ";" : name + ": " + value).c_str());
        Set(CURLOPT_HTTPHEADER, headerLines);
    }

    void SetCallbacks() {
        Set(CURLOPT_WRITEFUNCTION, &Exchange::OnBytes);
        Set(CURLOPT_WRITEDATA, this);
        Set(CURLOPT_XFERINFOFUNCTION, &Exchange::OnProgress);
        Set(CURLOPT_XFERINFODATA, this);
        Set(CURLOPT_NOPROGRESS, 0L);
    }

    static std::size_t OnBytes(char* bytes, std::size_t, std::size_t count, void* exchange) {
        Exchange& self = *static_cast<Exchange*>(exchange);
        // The body never grows beyond the limit, so the subtraction can't wrap around. With a
        // limit of 10 and 8 bytes held, 3 more are refused. Taking fewer bytes than offered makes
        // curl end the transfer with CURLE_WRITE_ERROR, which TextOf reports as a reply that is
        // too long.
        if (count > self.transfer->call.mostReplyBytes - self.body.size())
            return 0;
        self.body.append(bytes, count);
        return count;
    }

    static int OnProgress(void* exchange, curl_off_t toReceive, curl_off_t received, curl_off_t toSend,
                          curl_off_t sent) {
        auto& live = static_cast<Exchange*>(exchange)->transfer->live;
        live.upload = Share(sent, toSend);
        live.download = Share(received, toReceive);
        // Any other value would make curl abort the transfer.
        return 0;
    }

    static std::string TextOf(CURLcode result) {
        const bool tooLong = result == CURLE_WRITE_ERROR || result == CURLE_FILESIZE_EXCEEDED;
        return tooLong ? "The reply is too long" : curl_easy_strerror(result);
    }

    // Moves the body out, so it can be called only once. An error status fills in the error but
    // keeps the headers and body.
    WebReply TakeReply() {
        long status = 0;
        curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
        WebReply reply{int(status), {}, std::move(body), status >= 400 ? "HTTP " + std::to_string(status) : ""};
        // The -1 selects the last response, so headers of redirects before it don't get in. Two
        // headers with the values "a" and "b" become "a, b".
        for (curl_header* header = nullptr; (header = curl_easy_nextheader(easy, CURLH_HEADER, -1, header));)
            if (const auto [entry, isNew] = reply.headers.emplace(header->name, header->value); !isNew)
                entry->second += std::string(", ") + header->value;
        return reply;
    }

    CURLM* const multi;
    CURL* const easy = curl_easy_init();
    const std::shared_ptr<WebTransfer> transfer;
    curl_slist* headerLines = nullptr;
    std::string body;
};

} // namespace

// Owns the thread and the multi handle. Other threads reach it only through Add, which fills a
// list under the mutex, and Wake. The exchanges live on the thread itself.
class Web::Courier {
public:
    // The thread starts last, since Run uses the multi handle at once.
    Courier() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi = curl_multi_init();
        thread = std::jthread([this](std::stop_token stop) { Run(stop); });
    }

    // The wake-up ends a sleep that could last a minute. Run destroys its exchanges as it returns,
    // so after the join no handle is left in the multi handle when that is freed.
    ~Courier() {
        thread.request_stop();
        Wake();
        thread.join();
        curl_multi_cleanup(multi);
        curl_global_cleanup();
    }

    void Add(std::shared_ptr<WebTransfer> transfer) {
        const std::lock_guard lock(mutex);
        added.push_back(std::move(transfer));
        Wake();
    }

    // Works from any thread. If the other thread isn't asleep yet, its next poll returns at once,
    // so no wake-up is lost.
    void Wake() { curl_multi_wakeup(multi); }

private:
    void Run(std::stop_token stop) {
        constexpr int longestSleep = 60'000; // milliseconds
        std::list<Exchange> exchanges;
        while (!stop.stop_requested()) {
            for (std::shared_ptr<WebTransfer>& transfer : TakeAdded())
                exchanges.emplace_back(multi, std::move(transfer), hostsWithoutProxy);
            Advance(exchanges);
            // Exchanges go only after Advance has read all messages, because removing a handle
            // invalidates its message. Aborted ones are dropped here too.
            exchanges.remove_if([](const Exchange& exchange) { return exchange.IsOver(); });
            // Returns early when a connection has something to do, when one of curl's own timers
            // is due, or after Wake.
            curl_multi_poll(multi, nullptr, 0, longestSleep, nullptr);
        }
    }

    void Advance(std::list<Exchange>& exchanges) {
        int count = 0;
        curl_multi_perform(multi, &count);
        while (const CURLMsg* message = curl_multi_info_read(multi, &count))
            for (Exchange& exchange : exchanges)
                if (exchange.Is(message->easy_handle))
                    exchange.End(message->data.result);
    }

    // Empties the list under the lock, so that the exchanges are set up without holding up Add.
    std::vector<std::shared_ptr<WebTransfer>> TakeAdded() {
        const std::lock_guard lock(mutex);
        return std::exchange(added, {});
    }

    const std::string hostsWithoutProxy = HostsWithoutProxy();
    CURLM* multi = nullptr;
    std::mutex mutex;
    std::vector<std::shared_ptr<WebTransfer>> added;
    std::jthread thread;
};

Web::Web() = default;

Web::~Web() = default;

void Web::Start(std::shared_ptr<WebTransfer> transfer) {
    // Even a malformed call goes into the list, so that its error reaches the game through
    // BeginFrame like any other.
    transfers.push_back(transfer);
    if (IsMalformed(transfer->call)) {
        transfer->live.reply.error = "The address or a header is malformed";
        transfer->live.ended = true;
        return;
    }
    if (!courier)
        courier = std::make_unique<Courier>();
    courier->Add(std::move(transfer));
}

std::vector<const WebCall*> Web::InFlight() const {
    std::vector<const WebCall*> calls;
    for (const auto& transfer : transfers)
        if (!transfer->live.ended && !transfer->aborted)
            calls.push_back(&transfer->call);
    return calls;
}

bool Web::IsUploading() const {
    return std::ranges::any_of(transfers, [](const auto& transfer) {
        const bool hasBody = transfer->call.body && !transfer->call.body->empty();
        // Share gives exactly 1 once the whole of a body of known length has been sent.
        return hasBody && transfer->live.upload < 1 && !transfer->live.ended && !transfer->aborted;
    });
}

void Web::BeginFrame() {
    // Aborted transfers come first, because Abort has already filled in what the game sees and a
    // late reply mustn't replace it. Abort itself wakes nobody, so the connection is cut only
    // after this wake-up.
    for (const auto& transfer : transfers)
        if (transfer->aborted) {
            if (courier)
                courier->Wake();
        } else if (transfer->live.ended) {
            transfer->Finish(std::move(transfer->live.reply));
        } else {
            transfer->seen.upload = transfer->live.upload;
            transfer->seen.download = transfer->live.download;
        }
    // Handles that the game still holds keep their transfers alive.
    std::erase_if(transfers, [](const auto& transfer) { return transfer->seen.done; });
}

} // namespace Quarrow::Runtime
