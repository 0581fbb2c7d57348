#include "backend/content/AssetRequest.h"

#include "backend/content/BundleManager.h"

namespace Quarrow::Vexa {

std::string AssetRequestBase::MakeIdentifierKey(const Order& order) {
    return order.bundles.back()->IdentifierKey() + " | " + order.assetPath + " (" + order.kind.type.name() + ")";
}

AssetRequestBase::AssetRequestBase(Order wanted, Ref<BundleManager> bundleManager)
    : order(std::move(wanted)), identifierKey(MakeIdentifierKey(order)), bundleManager(bundleManager) {}

void AssetRequestBase::Release(bool cachePromote) {
    if (--referenceCount != 0 || !bundleManager)
        return;
    if (cachePromote && Done())
        bundleManager->CachePromote(shared_from_this());
    bundleManager->NeedUpdate();
}

bool AssetRequestBase::CanLoad() const {
    return state == State::Waiting && std::ranges::all_of(order.bundles, &BundleRequest::Done);
}

void AssetRequestBase::Destroy() {
    state = State::Done;
    order.bundles.clear();
    value.reset();
}

} // namespace Quarrow::Vexa
