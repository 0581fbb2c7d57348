// Downloads ahead of need, and the room that they must leave.
#include "backend/content/BundlePreemptiveDownloader.h"

#include "app/core/AppManager.h"
#include "app/views/UIManager.h"
#include "app/views/popups/UIDLCConsentPopupController.h"
#include "backend/requests/NetworkStatusManager.h"
#include "runtime/device/Preferences.h"
#include "tests/backend/content/OfferedBundles.h"
#include "tests/support/game/LoadConfig.h"

namespace Quarrow::Vexa {
namespace {

using namespace Testing;
using Local::Fault;

/// The player wants automatic downloads, but of the game's own bundles, none comes ahead of need.
struct PreemptiveDownload : GameTest {
    // The preferences must be written before a test starts the game, which reads them then. With
    // the game's own entries cleared, the recorded downloads contain only what a test offers.
    PreemptiveDownload() {
        Preferences::SetInt(DownloadConsent::InitialDialogShownKey, 1);
        Preferences::SetInt(DownloadConsent::AutomaticDownloadKey, 1);
        server.ChangeConfig([](Config::Data& data) { data.bundles.clear(); });
        server.RecordRequests();
    }

    // Offers the bundle and also lists it with a priority. Neither takes effect until the
    // configuration is loaded, by StartAtHome or LoadConfig.
    void OfferAhead(const std::string& id, int priority, const Strings& needs = {},
                    const std::vector<Fault>& faults = {}) {
        Offer(server, id, BundleOf(id), needs, faults);
        server.ChangeConfig([&](Config::Data& data) { data.bundles[id] = {id, priority, false, false, false}; });
    }
};

TEST_F(PreemptiveDownload, FetchesTheLowestPriorityFirstAndWhatABundleNeedsBeforeIt) {
    OfferAhead("later", 2);
    OfferAhead("base", 3);
    // Priority 0 means that the bundle waits until somebody asks for it, so it must be missing
    // from the downloads.
    OfferAhead("when needed", 0);
    // "first" has the best priority but needs "base", which has the worst. So "base" moves to the
    // front and "later" comes last.
    OfferAhead("first", 1, {"base"});
    StartAtHome();
    PlayUntil([&] { return KeptBundles(*this) == 3; });
    // Further time in which a fourth download would show up.
    Play(5);
    EXPECT_EQ(Downloads(server), (Strings{"base", "first", "later"}));
    EXPECT_EQ(BundleManager::Instance().BundleRequestCount(), 0);
}

TEST_F(PreemptiveDownload, WaitsForGoodConditions) {
    StartAtHome();
    DownloadConsent& consent = BundleManager::Instance().Consent();
    NetworkStatusManager& network = NetworkStatusManager::Instance();
    // Declared outside the pairs, because one action opens the alert and the other has to close
    // the same one.
    Ref<UIDLCConsentPopupController> question;
    // Each pair spoils one condition and mends it again. The first one marks the limit: 2047 free
    // megabytes are too few, 2048 are enough.
    const std::pair<Action, Action> cases[] = {
        {[&] { host.usage.freeCacheMegabytes = 2047; }, [&] { host.usage.freeCacheMegabytes = 2048; }},
        {[&] { consent.SetAutomaticDownload(false); }, [&] { consent.SetAutomaticDownload(true); }},
        {[&] { consent.SetInitialDialogShown(false); }, [&] { consent.SetInitialDialogShown(true); }},
        {[&] { network.RequestRetryTicket(3); }, [&] { network.ClearAllTicketsAndReset(); }},
        {[&] {
             question = App().UIManager()->ShowAlert<UIDLCConsentPopupController>(
                 ViewModelID::UIDLCConsentPopupView, "", "", "", "", "", true, Action(), Action(), nullptr);
         },
         [&] { App().UIManager()->CloseAlert(question); }}};
    Strings downloads;
    for (const auto& [spoil, mend] : cases) {
        const std::string id = std::to_string(downloads.size());
        OfferAhead(id, 1);
        // Spoiled before the configuration is loaded, or the new bundle could start under good
        // conditions.
        spoil();
        LoadConfig(*this);
        Play(3);
        // Three seconds without a download, although 1.5 seconds are enough for it once the
        // condition is mended.
        EXPECT_EQ(Downloads(server), downloads);
        mend();
        Play(1.5);
        downloads.push_back(id);
        EXPECT_EQ(Downloads(server), downloads);
    }
}

TEST_F(PreemptiveDownload, TriesAMissingOneLessAndLessOftenAndGoesOnWithTheOthers) {
    // More failures than the test can use up, so this bundle never arrives.
    OfferAhead("missing", 1, {}, std::vector(60, Fault::Status(404)));
    OfferAhead("other", 2);
    StartAtHome();
    PlayUntil([&] { return KeptBundles(*this) == 1; }, 2);
    EXPECT_EQ(Downloads(server), (Strings{"missing", "other"}));
    for (int second = 0; second < 20; ++second)
        Frame(1);
    // The first two are "missing" and "other". The retries come after 1, 3, 7 and 15 seconds in
    // all; the next wait, of 16 seconds, would end after 31 and lies beyond the 20 played.
    EXPECT_LE(Downloads(server).size(), 2u + 4) << "after 1, 2, 4 and 8 seconds";
}

TEST_F(PreemptiveDownload, ABundleThatIsNeededNowTakesTheRunningDownloadOver) {
    // The reply is held back, so that the download is surely still running when the picture is
    // asked for.
    OfferAhead("a", 1, {}, {Sending(BundleOf("a"), Sent::HeldBack)});
    OfferAhead("b", 2);
    StartAtHome();
    PlayUntil([&] { return server.HeldReplies() == 1; });
    const auto a = Picture("a");
    Play(2);
    server.Release();
    PlayUntil([&] { return a->Done(); });
    EXPECT_TRUE(a->Asset());
    Play(1.5);
    // "a" appears once: the request used the running download instead of starting its own. The
    // downloads ahead of need then go on with "b".
    EXPECT_EQ(Downloads(server), (Strings{"a", "b"}));
}

TEST_F(PreemptiveDownload, ANewConfigurationEndsTheRunningDownload) {
    OfferAhead("a", 1, {}, {Sending(BundleOf("a"), Sent::HeldBack)});
    StartAtHome();
    PlayUntil([&] { return server.HeldReplies() == 1; });
    server.ClearFaults();
    // The new version is 8 wide and the old one 4, so the width tells which one was used.
    Offer(server, "a", BundleOf("a", 8));
    LoadConfig(*this);
    const auto a = Picture("a");
    Play(1);
    // The reply to the old download is let go only now, after the new configuration. It must not
    // end up as the new bundle.
    server.Release();
    PlayUntil([&] { return a->Done(); });
    EXPECT_EQ(a->Asset()->Size().x, 8);
}

TEST_F(PreemptiveDownload, LittleRoomClearsTheCacheWhenAConfigurationComes) {
    Offer(server, "a", BundleOf("a"));
    LoadConfig(*this);
    const auto a = Picture("a");
    PlayUntil([&] { return a->Done(); });
    // Exactly 2048 megabytes keep the bundle and 2047 clear it. The check comes with the
    // configuration, so each round loads a new one.
    for (const auto& [megabytes, kept] : {std::pair(2048, 1), {2047, 0}}) {
        host.usage.freeCacheMegabytes = megabytes;
        server.ChangeConfig();
        LoadConfig(*this);
        EXPECT_EQ(KeptBundles(*this), kept);
    }
}

TEST_F(PreemptiveDownload, ABundleThatNobodyHasLoadedForAWeekGoes) {
    for (const char* id : {"old", "new"})
        Offer(server, id, BundleOf(id));
    LoadConfig(*this);
    const auto old = Picture("old");
    PlayUntil([&] { return old->Done(); });
    // Only one bundle has been kept so far, so the first entry of the folder is the right file.
    const auto file = std::filesystem::directory_iterator(host.facts.cacheFolder / "bundles")->path();
    // 7 × 24 + 1 = 169 hours, one hour more than a week.
    std::filesystem::last_write_time(file,
                                     std::filesystem::file_time_type::clock::now() - std::chrono::hours(7 * 24 + 1));
    const auto fresh = Picture("new");
    PlayUntil([&] { return fresh->Done(); });
    // The old file goes although its picture is still held, and only the new one is left.
    EXPECT_EQ(KeptBundles(*this), 1);
}

} // namespace
} // namespace Quarrow::Vexa
