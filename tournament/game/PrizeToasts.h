// The toasts above the board for the prizes that the player wins in the middle of a tournament's game.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace VEXA::Config {
struct PrizeDraw;
}

namespace Quarrow::Vexa {

class IAssetLoader;

/// Each toast is made from the template that the configuration names for its prize, as a child of this object.
class PrizeToasts : public Component {
public:
    /// Amounts of money have this number pattern. The loader must hold the templates of the toasts.
    void Setup(std::string pattern, Ref<IAssetLoader> loader);
    /// Shows the toast for a prize. That of a Round prize is held back, and replaces an earlier one that is still held
    /// back. Winner and Top prizes have no toast.
    void Announce(const Config::PrizeDraw& prizeDraw);
    /// Shows the toast that is held back.
    void ShowHeldBack();
    /// Destroys all toasts.
    void Clear();

private:
    /// Plays the animation and the sound of a toast, and then destroys it.
    static void Show(const Ref<SceneObject>& toast);

    std::string currencyFormat;
    Ref<IAssetLoader> assetLoader;
    Ref<SceneObject> heldBack;
};

} // namespace Quarrow::Vexa
