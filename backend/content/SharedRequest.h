// What a request for a bundle and a request for an asset have in common.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Routine.h"

#include <memory>
#include <string>

namespace Quarrow::Vexa {

class BundleManager;

/// All who want the same thing share one request, which counts its holders. The BundleManager destroys it after the
/// last of them has let it go.
class SharedRequest {
public:
    SharedRequest(std::string identifierKey, Ref<BundleManager> bundleManager)
        : identifierKey(std::move(identifierKey)), bundleManager(bundleManager) {}
    SharedRequest(const SharedRequest&) = delete;

    const std::string& IdentifierKey() const { return identifierKey; }
    bool Done() const { return done; }
    Routine Wait() const {
        co_await Until([this] { return done; });
    }

    int ReferenceCount() const { return referenceCount; }
    void Retain() { ++referenceCount; }

protected:
    ~SharedRequest() = default;

    const std::string identifierKey;
    const Ref<BundleManager> bundleManager; // null if it has been destroyed first
    int referenceCount = 0;
    bool done = false;
};

} // namespace Quarrow::Vexa
