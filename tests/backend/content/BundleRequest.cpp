// The downloads of bundles: their order, their faults, and the versions of a new configuration.
#include "backend/content/BundleRequest.h"

#include "backend/requests/NetworkStatusManager.h"
#include "runtime/core/Time.h"
#include "tests/backend/content/OfferedBundles.h"
#include "tests/support/game/LoadConfig.h"

namespace Quarrow::Vexa {
namespace {

using namespace Testing;
using Local::Fault;

// Drives real bundle downloads against the test server, which can hold replies back, cut them off
// or answer with errors, and checks when attempts are made, what ends up in the cache folder and
// which version a picture comes from. A test offers its bundles, loads the configuration, asks for
// pictures and then plays time. The helpers play until a picture is done or the retry popup is
// due, and collect the logged errors on the way. The popup isn't answered by a finger: the fixture
// stores its closing action, and the test calls it.
struct BundleDownload : GameTest {
    BundleDownload() {
        server.RecordRequests();
        NetworkStatusManager::Instance().OnPresentErrorPopup.Add([this](Action close) { closePopup = close; });
    }

    /// Plays until the asset is there, and returns the whole seconds that this took. A reply that is held back comes
    /// after the first error.
    template <class Request>
    long SecondsUntilDone(const Request& request) {
        // Real time is used because one test stops the game's clock, and the waits between
        // attempts must go on even then.
        const double start = Time::RealNow();
        const auto isDone = [&] {
            // TakeErrors empties the log as it reads, so the errors are gathered here for the test
            // to look at later.
            for (const std::string& error : TakeErrors()) {
                errors.push_back(error);
                server.Release();
            }
            return request->Done();
        };
        // The limit must stay above the longest wait expected by a test, which is 123 seconds.
        PlayUntil(isDone, 150);
        return std::lround(Time::RealNow() - start);
    }
    /// The whole seconds after which the attempts fail, up to the retry popup.
    std::vector<long> FailuresUntilPopup() {
        const double start = Time::RealNow();
        std::vector<long> times;
        PlayUntil([&] {
            for (const std::string& error : TakeErrors()) {
                // Counted from the call, not from the previous failure: waits of 2 and 4 seconds
                // appear as 0, 2 and 6.
                times.push_back(std::lround(Time::RealNow() - start));
                errors.push_back(error);
            }
            return bool(closePopup);
        });
        return times;
    }
    // The stored action is emptied before it runs, so that a popup that opens during the call
    // isn't wiped out.
    void ConfirmPopup() { std::exchange(closePopup, {})(); }

    Action closePopup;
    Strings errors;
};

TEST_F(BundleDownload, ThreeRunAtATimeAndTheNextStartsWhenOneHasEnded) {
    for (const char* id : {"a", "b", "c"})
        Offer(server, id, BundleOf(id), {}, {Sending(BundleOf(id), Sent::HeldBack)});
    Offer(server, "d", BundleOf("d"));
    Offer(server, "unwanted", BundleOf("unwanted"));
    LoadConfig(*this);
    // "unwanted" stands in the queue ahead of "d" but is released before a place is free. It must
    // be skipped, not downloaded.
    const auto a = Picture("a"), b = Picture("b"), c = Picture("c"), unwanted = Picture("unwanted"), d = Picture("d");
    EXPECT_EQ(Picture("a"), a);
    // Both askers share one picture request, and that request counts as a single holder of the
    // bundle.
    EXPECT_EQ(a->ReferenceCount(), 2);
    EXPECT_EQ(a->BundleRequest()->ReferenceCount(), 1);
    unwanted->Release(true);
    Play(1);
    // Sorted, since the three run side by side and their order says nothing here.
    EXPECT_EQ(Sorted(Downloads(server)), (Strings{"a", "b", "c"}));

    server.Release();
    PlayUntil([&] { return a->BundleRequest()->Done(); });
    Frame();
    EXPECT_EQ(Sorted(Downloads(server)), (Strings{"a", "b", "c", "d"}));
    PlayUntil([&] { return d->Done(); });
    EXPECT_EQ(BundleManager::Instance().BundleRequestCount(), 4);
}

TEST_F(BundleDownload, ABundleWaitsForThoseThatItNeedsAsLongAsSomebodyWantsIt) {
    for (const char* id : {"slow", "slower"})
        Offer(server, id, BundleOf(id), {}, {Sending(BundleOf(id), Sent::HeldBack)});
    Offer(server, "wanted", BundleOf("wanted"), {"slow"});
    Offer(server, "dropped", BundleOf("dropped"), {"slower"});
    LoadConfig(*this);
    const auto dropped = Picture("dropped");
    Play(1);
    // The bundle and what it needs download at the same time. Only being done has to wait for the
    // other one.
    EXPECT_EQ(Sorted(Downloads(server)), (Strings{"dropped", "slower"}));
    EXPECT_FALSE(dropped->BundleRequest()->Done());
    dropped->Release(false);
    Frames(3);
    // Giving up "dropped" takes its request away, although the reply it was waiting for is still
    // held back. One request of the two is left.
    EXPECT_EQ(BundleManager::Instance().BundleRequestCount(), 1);

    const auto wanted = Picture("wanted");
    Play(1);
    EXPECT_FALSE(wanted->BundleRequest()->Done());
    server.Release();
    PlayUntil([&] { return wanted->Done(); });
    EXPECT_TRUE(wanted->Asset());
    wanted->Release(false);
    Frames(3);
    // The last release also frees "slow", which was there only because "wanted" needed it.
    EXPECT_EQ(BundleManager::Instance().BundleRequestCount(), 0);
    EXPECT_FALSE(Resources::Load<Sprite>(AssetBundle::Place("wanted")));
}

TEST_F(BundleDownload, BundlesThatNeedEachOtherDontWaitForEver) {
    Offer(server, "a", BundleOf("a"), {"b"});
    Offer(server, "b", BundleOf("b"), {"a"});
    LoadConfig(*this);
    // Each one is asked for by itself, so that the circle is entered from both sides. Afterwards
    // both requests must be gone, even though they refer to each other.
    for (const char* id : {"a", "b"}) {
        const auto picture = Picture(id);
        PlayUntil([&] { return picture->Done(); });
        picture->Release(false);
        Frames(3);
        EXPECT_EQ(BundleManager::Instance().BundleRequestCount(), 0);
    }
}

TEST_F(BundleDownload, AFaultyOneIsTriedAgain) {
    struct Case {
        const char* id;
        Fault fault;
        long seconds;
        const char* error;
    };
    const std::string noBundle = "req.assetBundle was null (likely causes: bundle corruption, not enough disk space)";
    // The last three fail at once and wait 2 seconds for the next attempt. The first takes 7,
    // since 5 seconds pass before the missing reply counts as a failure.
    const Case cases[] = {{"stall", Sending(BundleOf("stall"), Sent::HeldBack), 7, "'TimeoutError'"},
                          {"cut", Sending(BundleOf("cut"), Sent::CutOff), 2, "'Transferred a partial file'"},
                          {"crc", Sending(BundleOf("crc", 5)), 2, noBundle.c_str()},
                          {"missing", Fault::Status(404), 2, "'HTTP 404'"}};
    for (const Case& each : cases)
        Offer(server, each.id, BundleOf(each.id), {}, {each.fault});
    LoadConfig(*this);
    // Each case adds one error and one kept bundle, so a single counter serves for both.
    int kept = 0;
    for (const Case& each : cases) {
        const auto picture = Picture(each.id);
        EXPECT_EQ(SecondsUntilDone(picture), each.seconds) << each.id;
        // A width of 4 shows that the picture comes from the second, proper reply.
        EXPECT_EQ(picture->Asset()->Size().x, 4);
        ASSERT_EQ(errors.size(), std::size_t(++kept)) << each.id;
        EXPECT_TRUE(errors.back().starts_with("Error (1) downloading asset bundle " + std::string(each.id)));
        EXPECT_NE(errors.back().find(each.error), std::string::npos) << errors.back();
        EXPECT_EQ(KeptBundles(*this), kept) << each.id;
    }
}

TEST_F(BundleDownload, AfterTheSecondBatchItGoesOnWithoutAskingThePlayer) {
    // Twelve failures, so the thirteenth attempt succeeds.
    Offer(server, "a", BundleOf("a"), {}, std::vector(12, Fault::Status(404)));
    LoadConfig(*this);
    // With the game's clock stopped, the retries can only go by real time.
    Time::SetScale(0);
    const auto a = Picture("a");
    EXPECT_EQ(FailuresUntilPopup(), (std::vector<long>{0, 2, 6}));
    EXPECT_TRUE(errors.back().starts_with("Error (3) ")) << errors.back();
    // As long as the popup isn't confirmed, nothing more is tried.
    Play(20);
    EXPECT_FALSE(a->BundleRequest()->IsHeldUp());

    ConfirmPopup();
    PlayUntil([&] { return a->BundleRequest()->IsHeldUp(); });
    // Three attempts before the popup and three after it.
    EXPECT_EQ(Downloads(server).size(), 6u);
    // Seven more waits, each twice the one before, but the last is capped at 60 instead of 64.
    // They add up to 123 seconds and bring the attempts to 6 + 7 = 13.
    EXPECT_EQ(SecondsUntilDone(a), 1 + 2 + 4 + 8 + 16 + 32 + 60);
    EXPECT_FALSE(closePopup);
    EXPECT_EQ(Downloads(server).size(), 13u);
}

TEST_F(BundleDownload, ThePlayerIsNotAskedForOneThatNobodyWantsAnyMore) {
    Offer(server, "a", BundleOf("a"), {}, std::vector(9, Fault::Status(404)));
    LoadConfig(*this);
    const auto a = Picture("a");
    PlayUntil([&] { return !TakeErrors().empty(); });
    a->Release(false);
    Play(20);
    // The first error was already taken above, so this one came after the release. The third,
    // which would bring the popup, never comes.
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_FALSE(closePopup);
    EXPECT_EQ(BundleManager::Instance().BundleRequestCount(), 0);
}

TEST_F(BundleDownload, OneThatComesWithTheGameIsDownloadedIfTheServerHasAnotherVersion) {
    const std::string path = "prebundle-inbox-3697582947.bin";
    // The game's own copy is 4 wide. In the first round the configuration's checksum matches it
    // and nothing is downloaded; in the second it belongs to a version 8 wide, which has to come
    // from the server.
    for (const auto& [width, downloads] : {std::pair(4, 0), {8, 1}}) {
        const std::string bytes = BundleOf("a", width);
        server.ChangeConfig([&](Config::Data& data) { data.androidBundles["a"] = {"a", path, CrcOf(bytes), {}, 1}; });
        server.ClearFaults();
        server.Inject(Sending(bytes), {"/bundles/android/" + path});
        resources.Write("Bundles-Android/" + path, BundleOf("a", 4));
        LoadConfig(*this);
        const auto a = Picture("a");
        // A copy that doesn't match counts as a failed attempt, hence the 2 seconds before the
        // download.
        EXPECT_EQ(SecondsUntilDone(a), 2 * downloads);
        EXPECT_EQ(a->Asset()->Size().x, width);
        // The copy that comes with the game is used where it is and isn't put into the cache
        // folder.
        EXPECT_EQ(KeptBundles(*this), downloads);
        // The old version must be let go before the next round, because a new one waits as long as
        // somebody holds it.
        a->Release(false);
        Frames(3);
    }
}

TEST_F(BundleDownload, AHostileOneIsNeverOpenedOrKept) {
    // The entry's name climbs out of the bundle's folder. The whole bundle is refused for it, with
    // the same retries and popup as any other failure.
    Offer(server, "a", Zip({{"Assets/AssetBundles/../../a.svg", "<svg width=\"4\" height=\"4\"/>"}}));
    LoadConfig(*this);
    const auto a = Picture("a");
    EXPECT_EQ(FailuresUntilPopup(), (std::vector<long>{0, 2, 6}));
    EXPECT_FALSE(a->Done());
    EXPECT_EQ(KeptBundles(*this), 0);
}

TEST_F(BundleDownload, WithoutRoomItIsUsedButNotKept) {
    Offer(server, "a", BundleOf("a"));
    LoadConfig(*this);
    const std::filesystem::path folder = host.facts.cacheFolder / "bundles";
    // A plain file with the folder's name makes it impossible to store anything there.
    WriteFile(folder, "in the way");
    for (const int kept : {0, 1}) {
        const auto a = Picture("a");
        EXPECT_EQ(SecondsUntilDone(a), 0);
        EXPECT_TRUE(a->Asset());
        EXPECT_EQ(KeptBundles(*this), kept);
        a->Release(false);
        Frames(3);
        // Clears the way for the second round, which can then create the folder and keep the
        // bundle.
        std::filesystem::remove_all(folder);
    }
    // The second download is needed because the first round left nothing to read.
    EXPECT_EQ(Downloads(server), (Strings{"a", "a"}));
    EXPECT_EQ(errors, Strings());
}

TEST_F(BundleDownload, ADamagedFileOfTheCacheIsReplaced) {
    Offer(server, "a", BundleOf("a"));
    LoadConfig(*this);
    const auto first = Picture("a");
    PlayUntil([&] { return first->Done(); });
    // Without this release the second request would share the loaded bundle and never read the
    // file.
    first->Release(false);
    Frames(3);

    const std::filesystem::path kept = std::filesystem::directory_iterator(host.facts.cacheFolder / "bundles")->path();
    // A readable bundle, but 5 wide, so only the checksum gives it away.
    WriteFile(kept, BundleOf("a", 5));
    const auto second = Picture("a");
    EXPECT_EQ(SecondsUntilDone(second), 2);
    EXPECT_EQ(second->Asset()->Size().x, 4);
    EXPECT_EQ(errors.size(), 1u);
    // The new file takes the place of the damaged one instead of lying beside it.
    EXPECT_EQ(KeptBundles(*this), 1);
    EXPECT_EQ(Downloads(server), (Strings{"a", "a"}));
}

TEST_F(BundleDownload, ANewVersionWaitsUntilNobodyHoldsTheOldOne) {
    Offer(server, "a", BundleOf("a"), {}, {Sending(BundleOf("a"), Sent::HeldBack)});
    LoadConfig(*this);
    const auto old = Picture("a");
    Play(1);
    server.ClearFaults();
    Offer(server, "a", BundleOf("a", 8));
    LoadConfig(*this);
    const auto current = Picture("a");
    server.Release();
    PlayUntil([&] { return old->Done(); });
    // A configuration that comes during the download doesn't change what the old request was
    // promised.
    EXPECT_EQ(old->Asset()->Size().x, 4);

    // Empties the log first, so that the ten frames account for exactly ten messages, one for
    // each.
    TakeErrors();
    Frames(10);
    EXPECT_EQ(TakeErrors(), Strings(10, "#BundleManager #Bundles blocked; free references to unblock"));
    EXPECT_FALSE(current->Done());
    old->Release(true); // but its cache doesn't keep it now
    PlayUntil([&] { return current->Done(); });
    EXPECT_EQ(current->Asset()->Size().x, 8);
    TakeErrors();
}

TEST(BundleCache, ASecondStartDownloadsNothing) {
    // Lives outside the loop, so both games find the same folder, as after a restart.
    const TemporaryFolder home;
    // The downloads expected in each round: the first game fetches the bundle, the second finds it
    // kept.
    for (const Strings& downloads : {Strings{"a"}, Strings{}}) {
        ScriptedGame game({480, 1038}, home.Path());
        game.server.RecordRequests();
        Offer(game.server, "a", BundleOf("a"));
        LoadConfig(game);
        const auto a = Picture("a");
        game.PlayUntil([&] { return a->Done(); });
        EXPECT_TRUE(a->Asset());
        EXPECT_EQ(Downloads(game.server), downloads);
    }
}

} // namespace
} // namespace Quarrow::Vexa
