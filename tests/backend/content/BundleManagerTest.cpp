// Asset requests, their caches and loaders, and the consent that a view with a large download needs.
#include "backend/content/BundleManager.h"

#include "app/core/VexaException.h"
#include "app/views/UIManager.h"
#include "app/views/loading/FakeBundleAssetLoader.h"
#include "app/views/loading/TemplateAssetLoader.h"
#include "app/views/loading/ViewAssets.h"
#include "app/views/popups/UIBasicPopupController.h"
#include "app/views/popups/UIDLCConsentPopupController.h"
#include "runtime/canvas/Image.h"
#include "runtime/device/Preferences.h"
#include "tests/support/game/GameTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Vexa;
using Lines = std::vector<std::string>;
using Symbol = Config::TemplateSymbolType;

// Checks the BundleManager in a game that has reached its home screen, first its shared requests,
// caches, purges and loaders, then the question that the player must answer before a large
// download. For the questions, a popup names the asset it needs, and the tests see whether its
// view comes at once, after an answer or not at all. Answers are given by pressing the labels on
// the screen, and their traces are read from the stored preferences. Time passes only when a test
// plays frames, so each step is followed by some.
constexpr int megabyte = 1 << 20;

// The model carries the asset id that the popup asks for and a reference to the fixture's counter,
// so it must not outlive the fixture.
struct NeedyModel : UIModel {
    NeedyModel(std::string needs, int& refusals)
        : UIModel(ViewModelID::UIBasicPopupView), needs(std::move(needs)), refusals(refusals) {}
    std::string needs;
    int& refusals;
};

// Borrows the view of the basic popup and adds a need of its own. GoBack only counts, which lets a
// test see how often a refusal sent the popup back.
class Needy : public UIController<UIBasicPopupView, NeedyModel> {
    ViewAssets GetRequestedAssets() override { return {{Model()->needs}}; }
    void GoBack() override { ++Model()->refusals; }
};

template <class Call>
std::string FailureOf(Call call) {
    try {
        call();
    } catch (const VexaException& failure) {
        return failure.what();
    }
    return "";
}

class Bundles : public GameTest {
protected:
    /// The bundles "small", "large" and "packed" hold one template of their name each. The threshold is 1 MB.
    Bundles() {
        server.ChangeConfig([](Config::Data& data) {
            // All three assets use the same template path, so they differ only in the bundle that
            // must be there first.
            const auto add = [&](std::string id, std::string path, int size, std::vector<std::string> needs) {
                data.androidBundles[id] = {id, path, 7, needs, size};
                data.assets[id] = {id, id, "kit/Badge", Config::AssetType::Prefab};
            };
            add("small", "small.bin", megabyte, {});
            // Half a megabyte by itself, but it needs "small" too: 0.5 + 1 = 1.5 MB, which is
            // above the threshold as long as "small" is missing.
            add("large", "large.bin", megabyte / 2, {"small"});
            // Far above the threshold in size, yet it must not lead to a question, because a
            // bundle with such a path comes with the game.
            add("packed", "prebundle-inbox-3697582947.bin", 9 * megabyte, {});
            data.assetCaches["pictures"].cacheDepth = 2;
            data.androidDownloadSettings->ongoingThresholdBytes = megabyte;
            data.androidDownloadSettings->totalDownloadBytes = 20 * megabyte;
            data.androidDownloadSettings->initialBody->value = "First {0} of {1}";
            data.androidDownloadSettings->ongoingBody->value = "Again {0} of {1}";
        });
        StartAtHome();
    }

    static BundleManager& Manager() { return BundleManager::Instance(); }
    static auto Picture(std::string name, Config::AssetType type = Config::AssetType::ImageSmall) {
        return Manager().GetAsset<Sprite>("shared", "ui/" + name, type);
    }

    // Plays a second after asking, so that on return either the view or the question is on the
    // screen. The reference turns empty when the popup is dropped.
    Ref<Needy> Ask(std::string needs) {
        const auto popup = App().UIManager()->ShowPopup<Needy>(std::make_shared<NeedyModel>(needs, refusals));
        Play(1);
        return popup;
    }
    void Answer(std::string_view label) {
        Press(label);
        Play(1);
    }
    // Exactly one text must match, so a question that is shown twice fails as well.
    bool Says(const std::string& text) const { return std::ranges::count(Texts(), text) == 1; }
    static std::pair<int, int> Stored() {
        // The default of -1 tells a key that was never written from a stored 0.
        return {Preferences::GetInt(BundleManager::InitialDialogShownKey, -1),
                Preferences::GetInt(BundleManager::AutomaticDownloadKey, -1)};
    }

    int refusals = 0;
    const Lines home{"UIGameSelectionView"}, withPopup{"UIGameSelectionView", "UIBasicPopupView"};
};

TEST_F(Bundles, RequestsAreSharedAndTheLastFewStayInTheirCache) {
    const auto bar = Picture("bar"), cup = Picture("cup"), disc = Picture("disc"), missing = Picture("missing"),
               uncached = Picture("fade", Config::AssetType::Unique), early = Picture("card");
    EXPECT_EQ(Picture("bar"), bar);
    EXPECT_FALSE(bar->Done());
    // Given up before the first frame, so this picture must never load.
    early->Release(true);
    Frames(2);
    EXPECT_TRUE(bar->Asset() && missing->Done() && !missing->Asset());
    EXPECT_FALSE(early->Asset());

    // bar was asked for twice and needs two releases. It is the first to lose its last holder, so
    // the depth of 2 leaves room for cup and disc only.
    for (const auto& request : {bar, bar, cup, disc, uncached})
        request->Release(true);
    Frame();
    EXPECT_FALSE(bar->Asset() || uncached->Asset());
    EXPECT_TRUE(cup->Asset() && disc->Asset());

    EXPECT_EQ(Picture("cup"), cup);
    Manager().ConfigChanged();
    Frame();
    // cup was taken out of the cache again before the change and keeps its holder; disc was merely
    // cached and goes.
    EXPECT_EQ(cup->ReferenceCount(), 1);
    EXPECT_FALSE(disc->Asset());
    EXPECT_THROW(Manager().GetAsset<Sprite>("unknown", "ui/bar", {}), VexaException);
}

TEST_F(Bundles, APurgeUnloadsWhatNobodyHoldsBeforeAnythingElseLoads) {
    // A picture made for this test alone, so that nothing else in the game can keep its sprite
    // loaded.
    resources.Write("sprites/ui/dot.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="4" height="4"/>)");
    const auto dot = Picture("dot"), bar = Picture("bar");
    Frames(2);
    const std::weak_ptr<Sprite> sprite = dot->Asset();
    dot->Release(true);
    // Asked for before the purge, unlike "disc" below. Unloading has to wait for this one to
    // finish, and "disc" has to wait for the unloading.
    const auto running = Picture("cup");
    Frame();
    ASSERT_FALSE(sprite.expired());

    Manager().PurgeCache();
    const auto waiting = Picture("disc");
    // True until the observer says otherwise, so that a call that never comes fails the test too.
    bool loadedEarly = true;
    Manager().UnloadUnusedAssetObservers.Add([&] { loadedEarly = waiting->Done() || !running->Done(); });
    const RoutineHandle unloading = Manager().StartRoutine(Manager().WaitForUnloadUnusedAssets());
    PlayUntil([&] { return !unloading.IsRunning() && waiting->Done(); }, 1);
    EXPECT_FALSE(loadedEarly);
    EXPECT_TRUE(sprite.expired());
    // bar was held all along, so its sprite must not have been replaced by a second copy.
    EXPECT_EQ(Resources::Load<Sprite>("ui/bar"), bar->Asset());
}

TEST_F(Bundles, ALoaderGivesWhatItQueuedAndLetsGoOfIt) {
    const auto watched = Manager().GetAsset<SceneObject>("small", "kit/Badge", Config::AssetType::Prefab);
    {
        TemplateAssetLoader loader(Lines{"", "small"}, {{Symbol::Prefab, "small"}, {Symbol::Sprite, "avatars/fox"}});
        Manager().StartRoutine(loader.WaitForLoad());
        EXPECT_FALSE(loader.Done());
        Frames(3);
        EXPECT_TRUE(loader.Done());
        // The second reference belongs to the loader and must be gone after the inner scope, when
        // the count is 1 again.
        EXPECT_EQ(watched->ReferenceCount(), 2);
        EXPECT_EQ(loader.GetAssetById<SceneObject>("small"), Resources::LoadTemplate("kit/Badge"));
        EXPECT_TRUE(loader.GetAsset<Sprite>("avatars/fox"));
        EXPECT_FALSE(loader.GetAssetById<Sprite>(""));
        // Each way to fail has its own message. In the last case the asset is there but is no
        // sprite, and the message names its path, "kit/Badge", instead of its id.
        for (const auto& [id, failure] : std::vector<std::pair<VEXA::Text, std::string>>{
                 {VEXA::absent, "null asset id"},
                 {"nothing", "asset missing: nothing"},
                 {"avatars/owl", "Asset request not added with AddSync:avatars/owl"},
                 {"small", "ContentLoader failed for kit/Badge"}})
            EXPECT_EQ(FailureOf([&, id = id] { loader.GetAssetById<Sprite>(id); }), failure);
    }
    // An unsupported symbol already fails in the constructor. The count below shows that no
    // reference to "small" stays behind.
    EXPECT_EQ(FailureOf([] { TemplateAssetLoader("small", {{Symbol::Store, "small"}}); }),
              "Unsupported TemplateSymbol type in Prefetch: Store");
    EXPECT_EQ(watched->ReferenceCount(), 1);

    FakeBundleAssetLoader builtIn;
    EXPECT_TRUE(builtIn.GetAssetById<UIBasicPopupView>("UIBasicPopupView"));
    EXPECT_FALSE(builtIn.GetAsset<SceneObject>("UIBasicPopupView"));
}

TEST_F(Bundles, NobodyIsAskedUpToTheThresholdOrForWhatIsThere) {
    // The order matters. "small" has exactly 1 MB, which is not above the threshold, and once it
    // is there "large" lacks only its own 0.5 MB. Asked for first, "large" would need 1.5 MB and
    // bring the question.
    for (const char* needs : {"packed", "small", "large"})
        EXPECT_TRUE(Ask(needs)->View()) << needs;
    // An asset that the configuration doesn't know fails while the popup is being shown, not later
    // during the wait.
    EXPECT_THROW(Ask("nothing"), VexaException);
    EXPECT_EQ(Stored(), std::pair(0, 0));
}

TEST_F(Bundles, AcceptingWithTheSwitchOnEndsTheQuestions) {
    const Ref<Needy> popup = Ask("large");
    EXPECT_TRUE(Says("First 1.5MB of 20.0MB"));
    // The controller exists while the question is open, but it has no view and doesn't count as
    // active.
    EXPECT_FALSE(popup->View() || App().UIManager()->IsPopupActive<Needy>());
    Answer("Download");
    EXPECT_EQ(Views(), withPopup);
    EXPECT_TRUE(popup->TemplateAssetLoader()->GetAssetById<SceneObject>("large"));
    // The first number says that the initial question was shown, the second that downloads may run
    // without asking.
    EXPECT_EQ(Stored(), std::pair(1, 1));

    App().UIManager()->ClosePopup(popup);
    Play(1);
    // Even after a purge, the same popup comes without another question, because the choice was
    // stored.
    Manager().PurgeCache();
    Frame();
    EXPECT_TRUE(Ask("large")->View());
}

TEST_F(Bundles, AcceptingWithTheSwitchOffBringsTheSecondQuestion) {
    Ask("large");
    // Turns the switch off before accepting. The consent then holds for no download at all yet,
    // and the second question follows at once.
    finger.Tap(Scene::FindComponent<UIDLCConsentPopupView>()->Object().GetComponentInChildren<Toggle>());
    Answer("Download");
    EXPECT_TRUE(Says("Again 1.5MB of 20.0MB"));
    EXPECT_TRUE(App().UIManager()->IsAlertActive<UIDLCConsentPopupController>());
    Answer("Download");
    EXPECT_EQ(Views(), withPopup);
    EXPECT_EQ(Stored(), std::pair(1, 0));
}

TEST_F(Bundles, ARefusalDropsTheViewAndHoldsBundlesBackUntilTheNextAccept) {
    // A refusal also counts as having seen the initial question, so the second round goes straight
    // to the other text.
    for (const char* question : {"First 1.5MB of 20.0MB", "Again 1.5MB of 20.0MB"}) {
        const Ref<Needy> popup = Ask("large");
        EXPECT_TRUE(Says(question));
        Answer("Not now");
        // The manager has let go of the refused popup, so the reference is empty.
        EXPECT_FALSE(popup);
        EXPECT_EQ(Views(), home);
        EXPECT_EQ(Stored(), std::pair(1, 0));
    }
    EXPECT_EQ(refusals, 2);

    // After a refusal even a request that belongs to no view gets no bundle.
    const auto picture = Picture("bar");
    Play(1);
    EXPECT_FALSE(picture->Done());
    // At 1 MB this view needs no question, and letting it through also sets the waiting picture
    // free.
    EXPECT_TRUE(Ask("small")->View());
    EXPECT_TRUE(picture->Done());
}

TEST_F(Bundles, AViewThatIsClosedWhileThePlayerThinksNeverComes) {
    // The popup is closed while its question is still open. Accepting afterwards must not bring it
    // back.
    App().UIManager()->ClosePopup(Ask("large"));
    Answer("Download");
    EXPECT_EQ(Views(), home);
}

using ContentChoices = GameTest;

TEST_F(ContentChoices, NeedAProfileAndBothKeys) {
    // Without a started game there is no profile yet, and the choice can't be read.
    EXPECT_THROW(BundleManager::Instance().AutomaticDownload(), VexaException);
    Preferences::SetInt(BundleManager::AutomaticDownloadKey, 1);
    StartAtHome();
    // One key alone is not enough: the 1 written before the start is ignored because the key of
    // the initial question was missing.
    EXPECT_FALSE(BundleManager::Instance().AutomaticDownload());

    // Both keys exist now. A 2 counts as on as well, and the choices must be read again before the
    // new value shows.
    Preferences::SetInt(BundleManager::AutomaticDownloadKey, 2);
    BundleManager::Instance().ReadContentChoices();
    EXPECT_TRUE(BundleManager::Instance().AutomaticDownload());
}

TEST_F(ContentChoices, SizesAreComparedExactly) {
    // A unit is left only when its limit is exceeded. 1073741824 is exactly 1024 MB and stays in
    // MB, while one byte more makes it GB. Likewise 126976 is 124 × 1024 and stays in KB, and the
    // next byte turns it into 0.1MB.
    for (const auto& [bytes, text] : {std::pair(1073741825, "1.0GB"), std::pair(1073741824, "1,024.0MB"),
                                      std::pair(126977, "0.1MB"), std::pair(126976, "124.0KB")})
        EXPECT_EQ(BundleManager::FormatSizeString(bytes), text);
}

} // namespace
} // namespace Quarrow::Testing
