// Views whose bundles the server lacks, or replaces while the game runs.
#include "app/views/UIManager.h"
#include "app/views/loading/ViewAssets.h"
#include "app/views/popups/UIBasicPopupController.h"
#include "runtime/device/Preferences.h"
#include "tests/backend/content/OfferedBundles.h"
#include "tests/support/game/LoadConfig.h"

namespace Quarrow::Vexa {
namespace {

using namespace Testing;

class Picky : public UIController<UIBasicPopupView> {
    ViewAssets GetRequestedAssets() override { return {{"a"}}; }
};

struct ReplacedBundles : GameTest {
    // Both choices are stored before the start, so that no question about downloads comes between
    // a view and its bundle.
    ReplacedBundles() {
        Preferences::SetInt(DownloadConsent::InitialDialogShownKey, 1);
        Preferences::SetInt(DownloadConsent::AutomaticDownloadKey, 1);
        Offer(server, "a", BundleOf("a"));
        server.ChangeConfig([](Config::Data& data) {
            data.bundles.clear();
            data.assets["a"] = {"a", "a", "a", Config::AssetType::Prefab};
        });
        StartAtHome();
    }

    Ref<Picky> Open() {
        const auto popup = App().UIManager()->ShowPopup<Picky>(ViewModelID::UIBasicPopupView);
        Play(1);
        return popup;
    }
    /// The server sends another version from now on. The game learns that only from the next configuration.
    void Replace() {
        // Otherwise the reply with the old bytes would stay in force beside the new one. The width
        // of 8 instead of 4 changes the bytes and so the checksum in the configuration, which
        // makes it another version.
        server.ClearFaults();
        Offer(server, "a", BundleOf("a", 8));
    }

    /// The player is told, and nothing else has changed.
    void ExpectGivenUp(const Strings& views) {
        // Waits for the message, confirms it, and then plays on well past that, so that a view
        // that came late after all would spoil the comparison.
        PlayUntil([&] { return std::ranges::count(Texts(), "Download failed") > 0; });
        Play(1);
        Press("OK");
        Play(7);
        EXPECT_EQ(Views(), views);
    }

    const Strings home{"UIGameSelectionView"}, withPopup{"UIGameSelectionView", "UIBasicPopupView"};
};

TEST_F(ReplacedBundles, AViewDoesntWaitForEverForAnotherOneToClose) {
    // The first popup holds the old version of "a" while the second needs the new one. The second
    // is given up, the first stays, and once it is closed, the new version can be used.
    const Ref<Picky> first = Open();
    Replace();
    LoadConfig(*this);
    const Ref<Picky> second = Open();
    EXPECT_FALSE(second->View());
    ExpectGivenUp(withPopup);
    EXPECT_FALSE(second);
    // Empties the list, so that the next look at it shows whether the given-up view still causes
    // errors.
    TakeErrors();

    Play(1);
    EXPECT_EQ(TakeErrors(), Strings());
    App().UIManager()->ClosePopup(first);
    Play(1);
    EXPECT_TRUE(Open()->View());
    TakeErrors();
}

TEST_F(ReplacedBundles, AViewDoesntWaitForAVersionThatTheServerNoLongerHas) {
    Replace();
    // The game still has the old configuration, so it gets bytes whose checksum isn't the one it
    // expects. Loading the new configuration doesn't rescue this view, only the next one that is
    // opened.
    const Ref<Picky> popup = Open();
    EXPECT_FALSE(popup->View());
    LoadConfig(*this);
    ExpectGivenUp(home);
    EXPECT_FALSE(popup);
    EXPECT_TRUE(Open()->View());
    TakeErrors();
}

TEST_F(ReplacedBundles, AViewDoesntWaitForEverForOneThatTheServerLacks) {
    server.ClearFaults();
    server.Inject(Local::Fault::Status(404), {BundlePath("a")});
    // Waits for the same bundle as the view. Giving up the view must not drop this request: it is
    // done as soon as the server has the bundle.
    const auto kept = Picture("a"); // such as a picture on the home screen
    Open();
    PlayUntilShown("UIGenericPopupView");
    // One retry against the same 404 leads to the final message instead of another round.
    Press("RETRY");
    ExpectGivenUp(home);
    server.ClearFaults();
    server.Inject(Sending(BundleOf("a")), {BundlePath("a")});
    EXPECT_TRUE(Open()->View());
    EXPECT_TRUE(kept->Done());
    TakeErrors();
}

} // namespace
} // namespace Quarrow::Vexa
