// Carries out all web requests on a thread of its own, so that no name lookup or handshake holds up a frame.
#pragma once

#include "runtime/core/Service.h"
#include "runtime/device/WebRequest.h"

#include <vector>

namespace Quarrow::Runtime {

/// The game uses WebRequest instead. Requests that are still running when the game ends are cut off.
class Web : public Service<Web> {
public:
    Web();
    ~Web();

    void Start(std::shared_ptr<WebTransfer> transfer);
    /// The calls that haven't ended yet. The pointers are valid until the next frame.
    std::vector<const WebCall*> InFlight() const;
    /// Whether one of these calls may still be sending its body.
    bool IsUploading() const;
    void BeginFrame();

private:
    class Courier;

    std::vector<std::shared_ptr<WebTransfer>> transfers;
    std::unique_ptr<Courier> courier; // null until the first request
};

} // namespace Quarrow::Runtime
