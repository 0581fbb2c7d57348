/*
 * Checks how zip archives become mounted asset bundles and which ones are turned away. Most bytes
 * go through the fixture's Load, which writes them among the game's resources, starts a BundleLoad
 * and lets frames pass; two tests construct an AssetBundle directly and so leave the checksum out.
 * An opened bundle is then mounted, and its assets are asked for through Resources. A refused load
 * still finishes, but with a null bundle, whereas the direct route reports trouble by throwing an
 * Exception.
 */
#include "tests/support/Bundles.h"
#include "runtime/content/BundleLoad.h"
#include "runtime/device/Files.h"
#include "runtime/drawing/Sprite.h"
#include "runtime/scene/Resources.h"
#include "tests/support/StageTest.h"

#include <random>

namespace Quarrow::Runtime {
namespace {

using Testing::CrcOf;
using Testing::Zip;

constexpr char picture[] = R"(<svg width="4" height="8"/>)";

struct BundlesTest : Testing::StageTest {
    // Two frames must be enough for a load to finish, and IsDone is expected of refused bundles as
    // well as accepted ones.
    BundleLoad Load(const std::string& bytes, std::uint32_t crc) {
        resources.Write("Bundles-Android/a.bin", bytes);
        const BundleLoad load = BundleLoad::Start("Bundles-Android/a.bin", crc);
        Frames(2);
        EXPECT_TRUE(load.IsDone());
        return load;
    }
};

TEST_F(BundlesTest, AMountedBundlesAssetsAreFoundUntilItIsUnmounted) {
    const std::string zip = Zip({{"Assets/AssetBundles/inbox/cup.svg", picture},
                                 {"Assets/AssetBundles/Row.xml", R"(<Object name="x"><Object name="Cup"/></Object>)"}});
    const auto bundle = Load(zip, CrcOf(zip)).Bundle();
    ASSERT_TRUE(bundle);
    const std::string cup = AssetBundle::Place("inbox/cup"), row = AssetBundle::Place("Row");
    // The bundle is already open here, yet its assets stay unknown until Mount.
    EXPECT_FALSE(Resources::Load<Sprite>(cup));

    Resources::Mount(bundle);
    const auto sprite = Resources::Load<Sprite>(cup);
    ASSERT_TRUE(sprite);
    EXPECT_EQ(sprite->Size(), Vector2(4, 8));
    const Ref<SceneObject> templateRow = Resources::LoadTemplate(row);
    ASSERT_TRUE(templateRow);

    Resources::Unmount(*bundle);
    Frame();
    EXPECT_FALSE(templateRow);
    EXPECT_FALSE(Resources::Load<Sprite>(cup));
    EXPECT_FALSE(Resources::LoadTemplate(row));
}

TEST_F(BundlesTest, WhatIsNoSoundBundleIsRefused) {
    const std::string sound = Zip({{"Assets/AssetBundles/a.svg", picture}});
    EXPECT_TRUE(Load(sound, CrcOf(sound)).Bundle());
    EXPECT_FALSE(Load(sound, CrcOf(sound) + 1).Bundle());
    // Each of these gets its correct checksum, so the refusal has to come from the content: too
    // short, cut in half, a path outside Assets/AssetBundles, one that climbs out by "..", or a
    // file one byte over the limit.
    for (const std::string& bytes :
         {std::string(), std::string("PK"), sound.substr(0, sound.size() / 2), Zip({{"a.svg", picture}}),
          Zip({{"Assets/AssetBundles/../../a.svg", picture}}),
          Zip({{"Assets/AssetBundles/bomb.svg", std::string(AssetBundle::mostFileBytes + 1, ' ')}})}) {
        const BundleLoad load = Load(bytes, CrcOf(bytes));
        EXPECT_FALSE(load.Bundle()) << bytes.size();
        EXPECT_EQ(load.Error(), "");
    }
}

TEST_F(BundlesTest, ASpoiledArchiveIsRefusedOrStillHasItsFiles) {
    const std::string name = "Assets/AssetBundles/a.svg", content = picture + std::string(500, ' ');
    const std::string sound = Zip({{name, content}, {"Assets/AssetBundles/b.svg", picture}});
    std::mt19937 random(1);
    int opened = 0;
    for (int time = 0; time < 2000; ++time) {
        std::string bytes = sound;
        // Overwrites one to three bytes; the fixed seed makes a failing run repeatable.
        for (std::size_t changes = 1 + random() % 3; changes > 0; --changes)
            bytes[random() % bytes.size()] = char(random());
        // Passing outcomes are an Exception, a file that is no longer found, and the exact
        // content. Altered content fails the test.
        try {
            const AssetBundle bundle(bytes);
            ++opened;
            if (const std::string* found = bundle.Find(name))
                EXPECT_EQ(*found, content);
        } catch (const Exception&) {
        }
    }
    // Without this, the test would pass even if the constructor refused each archive.
    EXPECT_GT(opened, 0);
}

TEST_F(BundlesTest, OnlyTheGamesOwnFilesAreOpened) {
    const Testing::TemporaryFolder elsewhere;
    const std::string zip = Zip({{"Assets/AssetBundles/a.svg", picture}});
    elsewhere.Write("a.bin", zip);
    // The checksum is right, so the folder is the one reason left for refusing.
    const BundleLoad load = BundleLoad::Start(elsewhere.Path() / "a.bin", CrcOf(zip));
    Frames(2);
    EXPECT_TRUE(load.IsDone());
    EXPECT_FALSE(load.Bundle());
}

// The tags balance, so depth is all that is wrong with this template. Mounting accepts it and
// loading it throws.
TEST_F(BundlesTest, ATemplateOfTooManyLevelsIsRefused) {
    std::string xml;
    for (int level = 0; level < 100'000; ++level)
        xml += "<Object>";
    for (int level = 0; level < 100'000; ++level)
        xml += "</Object>";
    Resources::Mount(std::make_shared<AssetBundle>(Zip({{"Assets/AssetBundles/deep.xml", xml}})));
    EXPECT_THROW(Resources::LoadTemplate(AssetBundle::Place("deep")), Exception);
}

} // namespace
} // namespace Quarrow::Runtime
