// The player's consent, which a view with a large download needs.
#include "app/core/VexaException.h"
#include "app/views/UIManager.h"
#include "app/views/loading/TemplateAssetLoader.h"
#include "app/views/loading/ViewAssets.h"
#include "app/views/popups/UIBasicPopupController.h"
#include "app/views/popups/UIDLCConsentPopupController.h"
#include "runtime/device/Preferences.h"
#include "tests/backend/content/OfferedBundles.h"

namespace Quarrow::Vexa {
namespace {

using namespace Testing;

// Binary megabytes, as in FormatSizeString: 1572864 bytes read as "1.5MB".
constexpr int megabyte = 1 << 20;

struct NeedyModel : UIModel {
    NeedyModel(std::string needs, int& refusals)
        : UIModel(ViewModelID::UIBasicPopupView), needs(std::move(needs)), refusals(refusals) {}
    std::string needs;
    // Refers to the fixture's counter, so a refusal still counts after the popup and its model are
    // gone.
    int& refusals;
};

// A popup that requests the one asset its model names. Its GoBack only counts and closes nothing,
// so when the view is dropped after a refusal, that isn't the work of this override.
class Needy : public UIController<UIBasicPopupView, NeedyModel> {
    ViewAssets GetRequestedAssets() override { return {{Model()->needs}}; }
    void GoBack() override { ++Model()->refusals; }
};

class DownloadConsentTest : public GameTest {
protected:
    /// The threshold is 1 MB. "small" has just that size, "large" and "small" together have 1.5 MB, and "tiny" is tiny.
    DownloadConsentTest() {
        Offer(server, "tiny", BundleOf("tiny"));
        Offer(server, "small", BundleOf("small"));
        Offer(server, "large", BundleOf("large"), {"small"});
        Offer(server, "packed", BundleOf("packed"));
        // The same file name as the path that "packed" gets in the configuration below. The game
        // thus has this bundle already, and its 9 MB need no download.
        resources.Write("Bundles-Android/prebundle-inbox-3697582947.bin", BundleOf("packed"));
        // Has to follow the calls of Offer, which enter the real sizes of these little bundles.
        // The sizes set here are only claimed, so that no test has to move megabytes.
        server.ChangeConfig([](Config::Data& data) {
            for (const char* id : {"tiny", "small", "large", "packed"})
                data.assets[id] = {id, id, id, Config::AssetType::Prefab};
            data.androidBundles["small"].size = megabyte;
            data.androidBundles["large"].size = megabyte / 2;
            data.androidBundles["packed"].size = 9 * megabyte;
            data.androidBundles["packed"].path = "prebundle-inbox-3697582947.bin";
            data.androidDownloadSettings->ongoingThresholdBytes = megabyte;
            data.androidDownloadSettings->totalDownloadBytes = 20 * megabyte;
            // Different first words tell the tests which of the two questions is open.
            data.androidDownloadSettings->initialBody->value = "First {0} of {1}";
            data.androidDownloadSettings->ongoingBody->value = "Again {0} of {1}";
        });
        server.RecordRequests();
        StartAtHome();
    }

    Ref<Needy> Ask(std::string needs) {
        const auto popup = App().UIManager()->ShowPopup<Needy>(std::make_shared<NeedyModel>(needs, refusals));
        Play(1);
        return popup;
    }
    void Answer(std::string_view label) {
        Press(label);
        Play(1);
    }
    bool Says(const std::string& text) const { return std::ranges::count(Texts(), text) == 1; }
    // The default of -1 tells a key that was never written from a stored 0.
    static std::pair<int, int> Stored() {
        return {Preferences::GetInt(DownloadConsent::InitialDialogShownKey, -1),
                Preferences::GetInt(DownloadConsent::AutomaticDownloadKey, -1)};
    }

    int refusals = 0;
    const Strings home{"UIGameSelectionView"}, withPopup{"UIGameSelectionView", "UIBasicPopupView"};
};

// The order matters. "small" is exactly at the threshold and passes, and once it is there, "large"
// lacks only its own 0.5 MB. Asked for first, "large" would come to 1.5 MB and raise the question.
TEST_F(DownloadConsentTest, NobodyIsAskedUpToTheThresholdOrForWhatIsThere) {
    for (const char* needs : {"packed", "small", "large"})
        EXPECT_TRUE(Ask(needs)->View()) << needs;
    EXPECT_THROW(Ask("nothing"), VexaException);
    // Both keys have been written, though nobody was asked.
    EXPECT_EQ(Stored(), std::pair(0, 0));
}

TEST_F(DownloadConsentTest, AcceptingWithTheSwitchOnEndsTheQuestions) {
    const Ref<Needy> popup = Ask("large");
    EXPECT_TRUE(Says("First 1.5MB of 20.0MB"));
    EXPECT_FALSE(popup->View() || App().UIManager()->IsPopupActive<Needy>());
    Answer("Download");
    EXPECT_EQ(Views(), withPopup);
    EXPECT_TRUE(popup->TemplateAssetLoader()->GetAssetById<SceneObject>("large"));
    EXPECT_EQ(Stored(), std::pair(1, 1));

    App().UIManager()->ClosePopup(popup);
    Play(1);
    // Without the purge the bundles would still be there, and the last view would come without a
    // question whatever the switch said.
    BundleManager::Instance().PurgeCache();
    Frame();
    EXPECT_TRUE(Ask("large")->View());
}

TEST_F(DownloadConsentTest, AcceptingWithTheSwitchOffBringsTheSecondQuestion) {
    Ask("large");
    // The switch is on when the question opens, as the test above shows, so one tap turns it off.
    // It has to come before the answer, which stores its state.
    finger.Tap(Scene::FindComponent<UIDLCConsentPopupView>()->Object().GetComponentInChildren<Toggle>());
    Answer("Download");
    // The first accept doesn't start the download yet: with the switch off, the second question
    // follows at once for the same view.
    EXPECT_TRUE(Says("Again 1.5MB of 20.0MB"));
    EXPECT_TRUE(App().UIManager()->IsAlertActive<UIDLCConsentPopupController>());
    Answer("Download");
    EXPECT_EQ(Views(), withPopup);
    EXPECT_EQ(Stored(), std::pair(1, 0));
}

TEST_F(DownloadConsentTest, ARefusalDropsTheViewAndHoldsBundlesBackUntilTheNextAccept) {
    // The first refusal stores that the initial question was shown, so the second round meets the
    // other one.
    for (const char* question : {"First 1.5MB of 20.0MB", "Again 1.5MB of 20.0MB"}) {
        const Ref<Needy> popup = Ask("large");
        EXPECT_TRUE(Says(question));
        Answer("Not now");
        EXPECT_FALSE(popup);
        EXPECT_EQ(Views(), home);
        EXPECT_EQ(Stored(), std::pair(1, 0));
    }
    EXPECT_EQ(refusals, 2);

    // "tiny" is far below the threshold, but after a refusal even such a bundle is held back.
    // "small" then needs no question, which counts as an accept and lets the waiting picture load
    // too.
    const auto picture = Picture("tiny");
    Play(1);
    EXPECT_FALSE(picture->Done());
    EXPECT_TRUE(Ask("small")->View());
    EXPECT_TRUE(picture->Done());
}

TEST_F(DownloadConsentTest, AViewThatNeedsNoQuestionDoesntAnswerTheOpenOne) {
    Ask("large");
    const Ref<Needy> other = Ask("tiny");
    EXPECT_FALSE(other->View());
    // While the question is open, nothing is fetched, not even for the view that would need no
    // consent.
    EXPECT_EQ(Downloads(server), Strings());
    Answer("Not now");
    EXPECT_TRUE(other->View());
    // The refusal concerns "large" and its needed "small"; the other view's bundle is now fetched
    // alone.
    EXPECT_EQ(Downloads(server), Strings{"tiny"});
}

TEST_F(DownloadConsentTest, AViewThatIsClosedWhileThePlayerThinksNeverComes) {
    // The question stays open after its view is closed, so the player can still accept.
    App().UIManager()->ClosePopup(Ask("large"));
    Answer("Download");
    EXPECT_EQ(Views(), home);
}

using ContentChoices = GameTest;

TEST_F(ContentChoices, NeedAProfileAndBothKeys) {
    // No game has been started yet, so there is no profile to read the choice for.
    EXPECT_THROW(BundleManager::Instance().Consent().AutomaticDownload(), VexaException);
    // One key without the other doesn't count: the choice is off after the start.
    Preferences::SetInt(DownloadConsent::AutomaticDownloadKey, 1);
    StartAtHome();
    EXPECT_FALSE(BundleManager::Instance().Consent().AutomaticDownload());

    // A number other than 1 counts as on too, once the choices are read again.
    Preferences::SetInt(DownloadConsent::AutomaticDownloadKey, 2);
    BundleManager::Instance().Consent().ReadContentChoices();
    EXPECT_TRUE(BundleManager::Instance().Consent().AutomaticDownload());
}

TEST_F(ContentChoices, SizesAreComparedExactly) {
    // Each pair straddles a limit by one byte. 1073741824 is 1024 MB and stays in MB, one byte
    // more turns to GB. 126976 is 124 * 1024 and stays in KB, one more gives 0.12 MB, cut to one
    // decimal.
    for (const auto& [bytes, text] : {std::pair(1073741825, "1.0GB"), std::pair(1073741824, "1,024.0MB"),
                                      std::pair(126977, "0.1MB"), std::pair(126976, "124.0KB")})
        EXPECT_EQ(DownloadConsent::FormatSizeString(bytes), text);
}

} // namespace
} // namespace Quarrow::Vexa
