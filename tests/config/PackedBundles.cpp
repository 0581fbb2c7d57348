/*
 * Checks the two steps that bring packed bundles into a configuration. Pack runs the packing
 * program in a temporary folder and reads back the index it writes. DescribeBundles then puts
 * checksums and sizes into a Data and throws if the assets and the packed files don't agree; it is
 * tested on an index made by hand, so it needs no packing.
 */
#include "config/compiler/PackedBundles.h"

#include "base/Exception.h"
#include "runtime/stage/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace VEXA::Config {
namespace {

constexpr char bundlesJson[] = R"({
    "androidBundles": {"one": {"path": "one.bin"}, "two": {"path": "two.bin"}},
    "bundles": {"one": {"androidPrebundle": true}, "two": {"androidPrebundle": false}}
})";

PackedBundles Pack(const Quarrow::Testing::TemporaryFolder& folder, const std::string& additions = "") {
    folder.Write("bundles.json", bundlesJson);
    // The arguments are relative paths, so the shell first goes to the folder. The space at the
    // end parts them from additions, such as two/avatars=elsewhere, which puts the files of
    // elsewhere into the bundle two below avatars.
    const std::string command =
        "cd '" + folder.Path().string() + "' && " PACK " bundles bundles.json out game index.json ";
    EXPECT_EQ(std::system((command + additions).c_str()), 0);
    return ReadPackedBundles(folder.Path() / "index.json");
}

TEST(PackedBundles, HaveTheSameBytesOnEveryMachine) {
    const Quarrow::Testing::TemporaryFolder folder;
    folder.Write("bundles/one/z.svg", "<svg/>");
    folder.Write("bundles/one/templates/Row.xml", "<Object/>");
    folder.Write("bundles/two/b.svg", "<svg/>");
    folder.Write("elsewhere/owl.svg", "<svg/>");
    const PackedBundles packed = Pack(folder, "two/avatars=elsewhere");
    // A fixed number, so that a change to the packed bytes shows.
    EXPECT_EQ(packed.at("one").crc, 2558765931);
    EXPECT_EQ(packed.at("one").size, std::filesystem::file_size(folder.Path() / "out/one.bin"));
    EXPECT_EQ(packed.at("two").files, (std::set<std::string>{"avatars/owl.svg", "b.svg"}));
    EXPECT_TRUE(std::filesystem::exists(folder.Path() / "game/one.bin"));
    // The bundle without androidPrebundle stays out of game.
    EXPECT_FALSE(std::filesystem::exists(folder.Path() / "game/two.bin"));
}

/// Two bundles with an asset each. The first one comes with the game.
struct Described {
    Data data;
    PackedBundles packed{{"one", {11, 100, {"inbox/cup.svg"}}}, {"two", {22, 200, {"avatars/owl.svg"}}}};

    Described() {
        data.androidDownloadSettings.emplace();
        for (const char* id : {"one", "two"})
            data.androidBundles[id].bundleId = id;
        data.bundles["one"].androidPrebundle = true;
        data.assets["cup"] = {"cup", "one", "inbox/cup", AssetType::ImageSmall};
        data.assets["owl"] = {"owl", "two", "avatars/owl", AssetType::ImageSmall};
    }
    // Runs on this object's own data, so a test can look afterwards at what was filled in. An
    // empty text means no fault.
    std::string Fault() {
        try {
            DescribeBundles(packed, data);
            return "";
        } catch (const Quarrow::Exception& fault) {
            return fault.what();
        }
    }
};

TEST(PackedBundles, TellTheConfigurationTheirFacts) {
    Described sound;
    EXPECT_EQ(sound.Fault(), "");
    EXPECT_EQ(sound.data.androidBundles.at("one").crc, 11);
    EXPECT_EQ(sound.data.androidBundles.at("two").size, 200);
    EXPECT_EQ(sound.data.androidDownloadSettings->totalDownloadBytes, 200) << "the other one isn't downloaded";
}

TEST(PackedBundles, AreRefusedWhenClientsWouldMissSomething) {
    struct Case {
        std::string fault;
        void (*change)(Described&);
    };
    // Assets are named without an extension, and the rest of the path must match in full: neither
    // cups nor a cup outside inbox will do. owl.xml clashes with owl.svg, as both answer to
    // avatars/owl.
    for (const Case& bad : std::vector<Case>{
             {"The bundle one lacks inbox/cup", [](Described& it) { it.packed["one"].files = {"inbox/cups.svg"}; }},
             {"The bundle one lacks inbox/cup", [](Described& it) { it.packed["one"].files = {"cup.svg"}; }},
             {"The bundles one and two both have avatars/owl",
              [](Described& it) { it.packed["one"].files.insert("avatars/owl.xml"); }},
         }) {
        Described changed;
        bad.change(changed);
        EXPECT_EQ(changed.Fault(), bad.fault);
    }
}

} // namespace
} // namespace VEXA::Config
