/*
 * Fetches the configuration from a running server and then the bundles it lists, and compares
 * status, size and checksum of each reply with the entry. The same check is repeated after a
 * bundle is taken out of the configuration and after the files on disk are overwritten. The last
 * test goes the other way and asks for paths that must not lead to a file. Configuration is
 * fetched anew for each check, so it reflects earlier changes.
 */
#include "protocol/config.h"
#include "server/Disk.h"
#include "tests/server/ServerTest.h"

#include <zlib.h>

namespace Quarrow::Local {

struct BundlesTest : ServerTest {
    Config::Data Configuration() {
        return VEXA::Decode<Config::Data>(VEXA::Encoding::Tiny, Exchange(server->ConfigUrl()).value().body);
    }
    void ExpectEachAsConfigured() {
        const Config::Data data = Configuration();
        for (const auto& [id, bundle] : data.androidBundles) {
            const Reply reply = Exchange(data.bundlePaths->androidPath + bundle.path).value();
            EXPECT_EQ(reply.status, 200) << id;
            EXPECT_EQ(reply.body.size(), bundle.size) << id;
            EXPECT_EQ(crc32_z(0, reinterpret_cast<const Bytef*>(reply.body.data()), reply.body.size()), bundle.crc);
        }
    }
};

TEST_F(BundlesTest, EachIsServedAsTheConfigurationTells) {
    ExpectEachAsConfigured();
    server->ChangeConfig([](Config::Data& changed) { changed.androidBundles.erase("inbox"); });
    ExpectEachAsConfigured();
}

TEST_F(BundlesTest, ABuildWhileTheServerRunsChangesNone) {
    const Testing::TemporaryFolder built;
    // Works on a copy because the files are overwritten below while the server runs, and the
    // shared content must stay as it is.
    for (const char* part : {"config.bin", "bundles"})
        std::filesystem::copy(std::filesystem::path(CONTENT) / part, built.Path() / part);
    server.reset();
    server.emplace(
        LocalServer::Settings{.folder = folder.Path(), .content = built.Path(), .now = [this] { return clock.Utc(); }});
    for (const auto& bundle : std::filesystem::directory_iterator(built.Path() / "bundles"))
        built.Write(bundle.path(), "another version");
    // Each file now holds other bytes, so sizes and checksums fit only if the server serves what
    // it had read before.
    ExpectEachAsConfigured();
}

TEST_F(BundlesTest, NothingElseIsServedBesideThem) {
    const Config::Data data = Configuration();
    const std::string base = data.bundlePaths->androidPath, bundle = "rankings.bin";
    ASSERT_EQ(Exchange(base + bundle).value().status, 200);
    for (const std::string& path :
         {std::string(), std::string("."), std::string("../../config.bin"), std::string("..%2f..%2fconfig.bin"),
          std::string("%2e%2e/%2e%2e/config.bin"), std::string("../android/") + bundle, "./" + bundle, "/" + bundle,
          bundle + "/", bundle + "%00", bundle + ".", std::string("Rankings.bin"), std::string("unknown.bin")})
        EXPECT_EQ(Exchange(base + path).value().status, 404) << path;
    EXPECT_EQ(Exchange(base + bundle, {}, "").value().status, 404);

    // A file needs both an entry and a place on disk: rankings.bin still exists but has lost its
    // entry, and unknown.bin has an entry but no file.
    server->ChangeConfig([](Config::Data& changed) {
        changed.androidBundles.erase("rankings");
        changed.androidBundles["inbox"].path = "unknown.bin";
    });
    for (const std::string& path : {bundle, std::string("unknown.bin")})
        EXPECT_EQ(Exchange(base + path).value().status, 404) << path;
}

} // namespace Quarrow::Local
