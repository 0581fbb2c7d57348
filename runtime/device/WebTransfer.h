// The state of one request, which the main thread and the web's thread share. Only WebRequest and Web use it.
#pragma once

#include "runtime/device/WebRequest.h"

#include <atomic>

namespace Quarrow::Runtime {

struct WebReply {
    int status = 0;
    WebHeaders headers{};
    std::string body{}, error{};
};

struct WebTransfer {
    explicit WebTransfer(WebCall call) : call(std::move(call)) {}

    const WebCall call;

    /// The web's thread writes this.
    struct {
        std::atomic<double> upload = 0, download = 0;
        WebReply reply; // the main thread may read this once `ended` is true
        std::atomic<bool> ended = false;
    } live;
    std::atomic<bool> aborted = false;

    /// What the game sees. The main thread updates it at the start of each frame.
    struct {
        double upload = 0, download = 0;
        WebReply reply;
        bool done = false;
    } seen;

    void Finish(WebReply reply) { seen = {1, 1, std::move(reply), true}; }
};

} // namespace Quarrow::Runtime
