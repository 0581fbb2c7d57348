// A request to a web server. It runs in the background, and routines can wait for it:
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
    /// A call with a body is a POST, and one without is a GET.
    std::optional<std::string> body{};
    /// A longer reply counts as a network error.
    std::size_t mostReplyBytes = 64 << 20;
};

struct WebTransfer;

/// Refers to a request. Only the main thread may use it, and what it tells changes only at the start of a frame, or
/// with Abort. If all handles are dropped, the request still runs to its end. Requests have no time-out, but two
/// minutes of silence count as a network error.
///
/// Only http and https are allowed, and certificates are checked. Redirects are followed, but never from https to http,
/// and the headers "Authorization" and "Cookie" aren't sent to another host or port.
class WebRequest {
public:
    /// Never throws. A call that can't be sent ends with a network error.
    static WebRequest Send(WebCall call);
    static WebRequest Get(std::string url, WebHeaders headers = {}) {
        return Send({std::move(url), std::move(headers)});
    }
    static WebRequest Post(std::string url, std::string body, WebHeaders headers = {}) {
        return Send({std::move(url), std::move(headers), std::move(body)});
    }

    const std::string& Url() const;
    bool IsDone() const;
    // These go from 0 to 1, and are 1 at the end. They rise with every byte, even if the length is unknown.
    double UploadProgress() const;
    double DownloadProgress() const;
    double Progress() const { return (UploadProgress() + DownloadProgress()) / 2; }

    // These are empty until the request is done.
    /// Whether no complete reply came. The status, headers and body are empty then.
    bool IsNetworkError() const { return !Error().empty() && Status() == 0; }
    /// Whether the server replied with an error. Its reply can be read as usual.
    bool IsHttpError() const { return Status() >= 400; }
    /// Describes the error of either kind, and is empty without one.
    const std::string& Error() const;
    int Status() const;
    /// The values of a repeated header are joined with ", ".
    const WebHeaders& Headers() const;
    std::optional<std::string> Header(const std::string& name) const;
    const std::string& Body() const;
    /// The same without a copy, for a job: any thread may read it, for as long as it likes.
    std::shared_ptr<const std::string> SharedBody() const;

    /// Cancels the request, unless it is done. The request is then done at once, with a network error.
    void Abort() const;

private:
    explicit WebRequest(std::shared_ptr<WebTransfer> transfer) : transfer(std::move(transfer)) {}

    std::shared_ptr<WebTransfer> transfer;
};

} // namespace Quarrow::Runtime
