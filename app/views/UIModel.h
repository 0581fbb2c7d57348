// Tells the screen manager which view to show. A view that needs data has a model of its own, derived from this.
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
    /// Puts a background behind the view. It darkens everything below while the view loads, and later it catches the
    /// presses that miss the view.
    bool ShowLoadingBackground;
    /// The view's name in analytics. If it is empty, the view derives one from the name of its class.
    std::string AnalyticsId;
    /// Makes the screen manager show a new screen even if the current one has the same asset id.
    bool ReplacesSameScreen = false;
};

} // namespace Quarrow::Vexa
