/*
 * Gives the game its view of a transfer. Send shares a new transfer between the handle and Web,
 * and the getters read only its `seen` part, so they need no lock against the web's thread.
 */
#include "runtime/device/WebRequest.h"

#include "runtime/device/Web.h"
#include "runtime/device/WebTransfer.h"

#include <strings.h>

namespace Quarrow::Runtime {

// Makes "Accept" and "accept" the same key in a map of headers.
bool IgnoringCase::operator()(const std::string& a, const std::string& b) const {
    return strcasecmp(a.c_str(), b.c_str()) < 0;
}

WebRequest WebRequest::Send(WebCall call) {
    auto transfer = std::make_shared<WebTransfer>(std::move(call));
    Web::Current().Start(transfer);
    return WebRequest(std::move(transfer));
}

const std::string& WebRequest::Url() const {
    return transfer->call.url;
}

bool WebRequest::IsDone() const {
    return transfer->seen.done;
}

double WebRequest::UploadProgress() const {
    return transfer->seen.upload;
}

double WebRequest::DownloadProgress() const {
    return transfer->seen.download;
}

const std::string& WebRequest::Error() const {
    return transfer->seen.reply.error;
}

int WebRequest::Status() const {
    return transfer->seen.reply.status;
}

const WebHeaders& WebRequest::Headers() const {
    return transfer->seen.reply.headers;
}

std::optional<std::string> WebRequest::Header(const std::string& name) const {
    const auto found = Headers().find(name);
    return found == Headers().end() ? std::nullopt : std::optional(found->second);
}

const std::string& WebRequest::Body() const {
    return transfer->seen.reply.body;
}

std::shared_ptr<const std::string> WebRequest::SharedBody() const {
    // The pointer leads to the body but owns the whole transfer. Ask for it only once the request
    // is done, since Finish assigns that string.
    return {transfer, &Body()};
}

void WebRequest::Abort() const {
    // A finished reply stays as it is.
    if (IsDone())
        return;
    transfer->aborted = true;
    transfer->Finish({.error = "The request was aborted"});
}

} // namespace Quarrow::Runtime
