// An exchange with a web server, which runs beside the frames and is looked at from them:
//
//     const WebRequest request = WebRequest::Get(url, {{"Accept", "application/json"}});
//     co_await request;
//     if (request.Error().empty())
//         Use(request.Body());
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

namespace Quarrow::Runtime {

struct IgnoringCase {
    bool operator()(const std::string& a, const std::string& b) const;
};
using WebHeaders = std::map<std::string, std::string, IgnoringCase>;

struct WebCall {
    std::string url;
    WebHeaders headers{};
    /// With a body it is a POST, and else a GET.
    std::optional<std::string> body{};
    /// A longer reply is a network error.
    std::size_t mostReplyBytes = 64 << 20;
};

struct WebTransfer;

/// A handle, for the main thread; what it tells changes only at the start of a frame. A request whose handles are all
/// dropped runs to its end unseen. Time-outs are the caller's business, but two minutes of silence are a network error.
///
/// Only http and https are spoken, and certificates are checked. Redirects are followed, but never from https to http,
/// and "Authorization" and "Cookie" don't go along to another host or port.
class WebRequest {
public:
    /// Never throws: what can't be sent ends as a network error.
    static WebRequest Send(WebCall call);
    static WebRequest Get(std::string url, WebHeaders headers = {}) {
        return Send({std::move(url), std::move(headers)});
    }
    static WebRequest Post(std::string url, std::string body, WebHeaders headers = {}) {
        return Send({std::move(url), std::move(headers), std::move(body)});
    }

    const std::string& Url() const;
    bool IsDone() const;
    // From 0 to 1, which they are when it is done. They move with every byte, also when the length is unknown.
    double UploadProgress() const;
    double DownloadProgress() const;
    double Progress() const { return (UploadProgress() + DownloadProgress()) / 2; }

    // These are empty until it is done.
    /// No whole reply came: there are no status, headers or body.
    bool IsNetworkError() const { return !Error().empty() && Status() == 0; }
    /// The reply is there to be read.
    bool IsHttpError() const { return Status() >= 400; }
    /// Set for both kinds of error.
    const std::string& Error() const;
    int Status() const;
    /// The values of a repeated header have ", " between them.
    const WebHeaders& Headers() const;
    std::optional<std::string> Header(const std::string& name) const;
    const std::string& Body() const;

    /// Hangs up, unless it is done. It is done then, with a network error.
    void Abort() const;

private:
    explicit WebRequest(std::shared_ptr<WebTransfer> transfer) : transfer(std::move(transfer)) {}

    std::shared_ptr<WebTransfer> transfer;
};

} // namespace Quarrow::Runtime
