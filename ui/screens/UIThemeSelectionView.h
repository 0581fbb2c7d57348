// The board themes as a grid of tiles.
#pragma once

#include "app/views/UIView.h"

namespace Quarrow::Vexa {

class UIThemeSelectionView : public UIView {
public:
    Event<> OnClickBack;

private:
    void Initialize() override;
};

} // namespace Quarrow::Vexa
