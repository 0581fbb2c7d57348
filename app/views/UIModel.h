// What is to be shown. A view that needs more than its name has a model of its own, derived from this.
#pragma once

#include "app/views/ViewModelID.h"

#include <string>

namespace Quarrow::Vexa {

class UIModel {
public:
    explicit UIModel(std::string assetId, bool showLoadingBackground = true)
        : AssetId(std::move(assetId)), ShowLoadingBackground(showLoadingBackground) {}
    explicit UIModel(ViewModelID id, bool showLoadingBackground = true)
        : UIModel(AssetIdOf(id), showLoadingBackground) {}
    virtual ~UIModel() = default;

    std::string AssetId;
    /// The background darkens what is below during a slow load, and catches the presses that miss the view after it.
    bool ShowLoadingBackground;
    /// When empty, the view makes one of its class's name.
    std::string AnalyticsId;
    /// The screen is shown anew even where the one of this asset is current.
    bool ReplacesItsLike = false;
};

} // namespace Quarrow::Vexa
