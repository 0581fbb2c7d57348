/*
 * Fills a temporary content folder with files in and around its videos folder, then asks a local
 * server for each over HTTP to see which come back.
 */
#include "tests/server/ServerTest.h"

namespace Quarrow::Local {

TEST(VideoFiles, OnlyThePlainFilesOfTheirFolderAreServed) {
    namespace fs = std::filesystem;
    const Testing::TemporaryFolder folder, content;
    fs::copy(fs::path(CONTENT) / "config.bin", content.Path());
    // The explicit length keeps the zero byte, so a body that was cut off there, like a C string,
    // would not compare equal.
    const std::string film("a\0b", 3);
    for (const char* name : {"videos/film-1.mp4", "videos/film.webm", "videos/.hidden.mp4", "videos/more/film.mp4",
                             "videos/notes.txt", "secret.mp4"})
        content.Write(name, film);
    // A folder with a video's ending, so that a fitting name alone can't earn a 200.
    fs::create_directory(content.Path() / "videos/folder.mp4");
    const LocalServer server({folder.Path(), content.Path(), [] { return Instant(); }});
    const std::string origin = server.Origin();

    for (const auto& [name, type] : {std::pair{"film-1.mp4", "video/mp4"}, {"film.webm", "video/webm"}}) {
        const Reply reply = Exchange(origin + "/videos/" + name).value();
        EXPECT_EQ(reply.status, 200);
        EXPECT_EQ(reply.body, film);
        EXPECT_EQ(reply.headers.at("Content-Type"), type);
    }
    // %2F is an escaped slash and %2E an escaped dot, so those paths change folders only once
    // decoded.
    for (const char* name : {"none.mp4", "folder.mp4", ".hidden.mp4", "more/film.mp4", "more%2Ffilm.mp4",
                             "../secret.mp4", "%2E%2E%2Fsecret.mp4", "/secret.mp4", ".mp4"})
        EXPECT_EQ(Exchange(origin + "/videos/" + name).value().status, 404) << name;
    EXPECT_NE(Exchange(origin + "/videos/notes.txt").value().body, film);
}

} // namespace Quarrow::Local
