// Carries all web requests, on a thread of its own: neither a name lookup nor a handshake holds up a frame.
#pragma once

#include "runtime/core/Service.h"
#include "runtime/device/WebRequest.h"

#include <vector>

namespace Quarrow::Runtime {

/// The game uses WebRequest. What is still under way at the end is cut off.
class Web : public Service<Web> {
public:
    Web();
    ~Web();

    void Start(std::shared_ptr<WebTransfer> transfer);
    /// The calls whose end hasn't come yet. They hold until the next frame.
    std::vector<const WebCall*> InFlight() const;
    /// One of those isn't yet known to have sent all of its body.
    bool IsUploading() const;
    void BeginFrame();

private:
    class Courier;

    std::vector<std::shared_ptr<WebTransfer>> transfers;
    std::unique_ptr<Courier> courier; // from the first request on
};

} // namespace Quarrow::Runtime
