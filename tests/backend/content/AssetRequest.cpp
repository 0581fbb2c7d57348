// Assets of bundles: who shares them, how they are loaded, and which of them stay loaded.
#include "app/core/VexaException.h"
#include "app/views/loading/FakeBundleAssetLoader.h"
#include "app/views/loading/TemplateAssetLoader.h"
#include "app/views/popups/UIBasicPopupController.h"
#include "runtime/core/Log.h"
#include "tests/backend/content/OfferedBundles.h"
#include "tests/support/game/LoadConfig.h"

namespace Quarrow::Vexa {
namespace {

using namespace Testing;
using Symbol = Config::TemplateSymbolType;
using enum Config::AssetType;

// Plays a scripted game against a test server and follows requests for sprites and templates from
// the moment they are made until their assets are let go. The fixture offers its bundles and
// changes the configuration first, then loads it, because a request is looked up in the
// configuration that was loaded last. The tests ask the one shared BundleManager, advance frames
// until the requests are done, release them and look at what is still loaded. Reference counts and
// weak pointers show who holds an asset, and the last test reaches the same requests through a
// loader.
template <class Call>
std::string FailureOf(Call call) {
    try {
        call();
    } catch (const VexaException& failure) {
        // Only a VexaException becomes text here; any other exception passes through and fails the
        // calling test.
        return failure.what();
    }
    return "";
}

struct BundleAssets : GameTest {
    /// Each bundle holds a picture and a template of its own name. Of the pictures, two stay loaded.
    BundleAssets() {
        for (const char* id : {"bar", "cup", "disc", "early", "small"})
            Offer(server, id, BundleOf(id));
        server.ChangeConfig([](Config::Data& data) {
            data.assets["small"] = {"small", "small", "small", Prefab};
            // The third value is the path inside the bundle. "picture" therefore leads to the
            // sprite "bar", while "lost" names a path that its bundle doesn't hold, so that its
            // request ends without an asset.
            data.assets["picture"] = {"picture", "bar", "bar", ImageSmall};
            data.assets["lost"] = {"lost", "bar", "lost", ImageSmall};
            data.assetCaches["pictures"].cacheDepth = 2;
        });
        LoadConfig(*this);
    }

    static BundleManager& Manager() { return BundleManager::Instance(); }
};

TEST_F(BundleAssets, RequestsAreSharedAndTheLastFewStayInTheirCache) {
    // The request for "cup" in the bundle "bar" finds its bundle but no such picture. It must
    // still become done, or whoever waits for it would wait for ever.
    const auto bar = Picture("bar"), cup = Picture("cup"), disc = Picture("disc"), early = Picture("early"),
               uncached = Picture("small", Unique), missing = Manager().GetAsset<Sprite>("bar", "cup", ImageSmall);
    // Asking again gives the same object and adds a reference, which is why the loop further down
    // releases bar twice.
    EXPECT_EQ(Picture("bar"), bar);
    EXPECT_FALSE(bar->Done());
    // Released before it has loaded, so there is nothing for the cache to keep.
    early->Release(true);
    PlayUntil([&] { return uncached->Done() && missing->Done(); });
    EXPECT_TRUE(bar->Asset() && !missing->Asset());
    EXPECT_FALSE(early->Asset());

    // The order decides who stays: bar loses its last reference first, then cup and disc follow.
    // With a depth of 2 the cache keeps cup and disc and drops bar, while the Unique picture isn't
    // kept at all.
    for (const auto& request : {bar, bar, cup, disc, uncached})
        request->Release(true);
    Frame();
    EXPECT_FALSE(bar->Asset() || uncached->Asset());
    EXPECT_TRUE(cup->Asset() && disc->Asset());

    // The cache hands back the same request, which now has a holder again. A new configuration
    // empties the cache, so disc goes, but cup survives with its single reference.
    EXPECT_EQ(Picture("cup"), cup);
    server.ChangeConfig();
    LoadConfig(*this);
    Frame();
    EXPECT_EQ(cup->ReferenceCount(), 1);
    EXPECT_FALSE(disc->Asset());
    EXPECT_THROW(Picture("unknown"), VexaException);
}

TEST_F(BundleAssets, TheManagerTellsWhatItHolds) {
    const auto bar = Picture("bar"), cup = Picture("cup");
    PlayUntil([&] { return bar->Done() && cup->Done(); });
    cup->Release(true);
    Manager().StartRoutine(Manager().ActivePrintState());
    // The text is compared as a whole, so exactly one report may fall into the 2.1 seconds.
    std::string log;
    Log::Current().OnLine.Add([&](const LogLine& line) { log += line.message; });
    Play(2.1);
    const std::string& ofBar = bar->BundleRequest()->IdentifierKey();
    const std::string& ofCup = cup->BundleRequest()->IdentifierKey();
    // Nobody holds cup any more, yet its bundle still counts 1, because the cached picture keeps
    // its bundle. The pictures differ in the same way: C with 0 references for cup, N with 1 for
    // bar.
    EXPECT_EQ(log, "Bundles:\n (D|1) " + ofBar + "\n (D|1) " + ofCup + "\nAssets:\npictures (D C 0) | "
                       + cup->IdentifierKey() + "\npictures (D N 1) | " + bar->IdentifierKey() + "\n");
}

TEST_F(BundleAssets, EightAssetsLoadAtATimeTheLastFirst) {
    std::map<std::string, std::string> files;
    for (char name = 'a'; name <= 't'; ++name)
        files[AssetBundle::Place({&name, 1}) + ".svg"] = "<svg width=\"4\" height=\"4\"/>";
    Offer(server, "many", Zip(files));
    LoadConfig(*this);
    std::vector<std::shared_ptr<AssetRequest<Sprite>>> pictures;
    for (char name = 'a'; name <= 't'; ++name)
        pictures.push_back(Manager().GetAsset<Sprite>("many", {name}, ImageSmall));
    PlayUntil([&] { return pictures.front()->BundleRequest()->Done(); });
    // Twenty pictures wait for one bundle. In the frame in which it is done none is loaded yet,
    // then come m to t, then e to l, and the last frame has just the four from a to d left.
    for (const char* done : {"", "mnopqrst", "efghijklmnopqrst", "abcdefghijklmnopqrst"}) {
        std::string names;
        for (const auto& picture : pictures)
            if (picture->Done())
                names += picture->AssetPath();
        EXPECT_EQ(names, done);
        Frame();
    }
}

TEST_F(BundleAssets, APurgeUnloadsWhatNobodyHoldsBeforeAnythingElseLoads) {
    const auto cup = Picture("cup"), bar = Picture("bar");
    PlayUntil([&] { return bar->Done(); });
    // A weak pointer, so that the test itself doesn't keep the sprite loaded.
    const std::weak_ptr<Sprite> sprite = cup->Asset();
    cup->Release(true);
    Frame();
    ASSERT_FALSE(sprite.expired());

    Manager().PurgeCache();
    // Its bundle is there already, since bar has loaded from it, so only the purge can hold this
    // request back.
    const auto waiting = Manager().GetAsset<SceneObject>("bar", "bar", Prefab);
    // Starts as true, so that the test also fails if the observer is never called.
    bool loadedEarly = true;
    Manager().UnloadUnusedAssetObservers.Add([&] { loadedEarly = waiting->Done(); });
    const RoutineHandle unloading = Manager().StartRoutine(Manager().WaitForUnloadUnusedAssets());
    PlayUntil([&] { return !unloading.IsRunning() && waiting->Done(); }, 1);
    EXPECT_FALSE(loadedEarly);
    EXPECT_TRUE(sprite.expired());
    // The purge spares what is still held: bar has the very sprite that Resources gives.
    EXPECT_EQ(Resources::Load<Sprite>(AssetBundle::Place("bar")), bar->Asset());
}

TEST_F(BundleAssets, ALoaderGivesWhatItQueuedAndLetsGoOfIt) {
    const auto watched = Manager().GetAsset<SceneObject>("small", "small", Prefab);
    {
        TemplateAssetLoader loader(Strings{"", "small"},
                                   {{Symbol::Prefab, "small"}, {Symbol::Sprite, "picture"}, {Symbol::Sprite, "lost"}});
        Manager().StartRoutine(loader.WaitForLoad());
        EXPECT_FALSE(loader.Done());
        PlayUntil([&] { return loader.Done(); });
        // One reference is the test's own and one the loader's. The inner scope ends the loader,
        // after which the count must be back at 1.
        EXPECT_EQ(watched->ReferenceCount(), 2);
        EXPECT_EQ(loader.GetAssetById<SceneObject>("small"), Resources::LoadTemplate(AssetBundle::Place("small")));
        // GetAsset goes by the path, GetAssetById by the id: the sprite queued as "picture" is
        // found here as "bar".
        EXPECT_TRUE(loader.GetAsset<Sprite>("bar"));
        EXPECT_FALSE(loader.GetAssetById<Sprite>(""));
        // The cases part an id that the configuration lacks from one that it has but nobody
        // queued. "small" was loaded as a template, so asking for it as a sprite fails just like
        // "lost", which never had an asset.
        for (const auto& [id, failure] : std::vector<std::pair<VEXA::Text, std::string>>{
                 {VEXA::absent, "null asset id"},
                 {"nothing", "asset missing: nothing"},
                 {"avatars/owl", "Asset request not added with AddSync:avatars/owl"},
                 {"small", "ContentLoader failed for small"},
                 {"lost", "ContentLoader failed for lost"}})
            EXPECT_EQ(FailureOf([&, id = id] { loader.GetAssetById<Sprite>(id); }), failure);
    }
    EXPECT_EQ(FailureOf([] { TemplateAssetLoader("small", {{Symbol::Store, "small"}}); }),
              "Unsupported TemplateSymbol type in Prefetch: Store");
    // This covers both loaders: the one that went out of scope and the one whose constructor
    // threw.
    EXPECT_EQ(watched->ReferenceCount(), 1);

    FakeBundleAssetLoader builtIn;
    EXPECT_TRUE(builtIn.GetAssetById<UIBasicPopupView>("UIBasicPopupView"));
    EXPECT_FALSE(builtIn.GetAsset<SceneObject>("UIBasicPopupView"));
}

} // namespace
} // namespace Quarrow::Vexa
