// Makes a film of assets/films: plays it in the real game on a scripted clock, and writes a video file. A second file
// describes the video as an item of a feed.
#include "films/Director.h"
#include "films/MovieFile.h"
#include "films/Soundtrack.h"
#include "runtime/device/Files.h"
#include "runtime/scene/FieldList.h"
#include "runtime/stage/Stage.h"

#include <nlohmann/json.hpp>
#include <zlib.h>

#include <cmath>
#include <fstream>
#include <iostream>

namespace {

using namespace Quarrow;
using namespace Films;

constexpr int framesPerSecond = 30;
constexpr double mostSeconds = 65;

/// Another content gets another address, so that players can keep the file.
std::string AddressOf(const std::filesystem::path& file) {
    const std::string bytes = Runtime::ReadFile(file).value();
    // The same bytes give the same address, such as spin.mp4?123 for a checksum of 123.
    const auto crc = std::uint32_t(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
    return file.filename().string() + "?" + std::to_string(crc);
}

/// Returns the item of the feed.
nlohmann::json Make(const std::string& name, const std::filesystem::path& file) {
    Testing::Stage stage;
    const auto film = Runtime::Resources::Require<Film>(name);
    stage.Resize(film->size);
    stage.OpenWindow();
    Runtime::Scene::Load(Director::scene);
    stage.Frame();

    // Has to listen before the director plays, or it would miss the first sounds.
    Soundtrack soundtrack;
    MovieFile movie(file, film->size, framesPerSecond);
    Director& director = *Runtime::SceneObject::Create("Director")->AddComponent<Director>();
    director.Play(film);
    while (director.IsPlaying()) {
        // The movie's length stands still during the prologue, which therefore doesn't count.
        // After it, 65 seconds leave room for about 1950 pictures.
        if (movie.Seconds() > mostSeconds)
            throw Exception("The film doesn't end. Is the game over before the last move?");
        stage.Frame(1.0 / framesPerSecond);
        // Mixed during the prologue as well, though thrown away. Otherwise its sounds would pile
        // up and all start with the first picture.
        const std::vector<float> sound = soundtrack.Mix(1.0 / framesPerSecond);
        if (!director.IsOnAir())
            continue;
        movie.AddPicture(stage.Screenshot());
        movie.AddSound(sound);
    }
    // Comes before Finish, so that a film with errors doesn't get its final name.
    if (const std::vector<std::string> errors = stage.TakeErrors(); !errors.empty())
        throw Exception(errors.front());
    // The checksum and the bitrates below need the finished file: until now it has another name,
    // and the encoders may still hold packets.
    movie.Finish();

    const nlohmann::json rendition{{"containerType", "mp4"},
                                   {"url", AddressOf(file)},
                                   {"width", int(film->size.x)},
                                   {"height", int(film->size.y)},
                                   {"duration", std::lround(movie.Seconds())},
                                   {"videoCodec", "h264"},
                                   {"videoBps", movie.VideoBitrate()},
                                   {"audioCodec", "aac"},
                                   {"audioBps", movie.AudioBitrate()},
                                   {"audioSampleRate", Runtime::AudioClip::rate}};
    constexpr int videoType = 2;
    return {{"feed", film->feed},
            {"title", film->title},
            {"type", videoType},
            {"id", name},
            {"originalName", file.filename().string()},
            {"assets", nlohmann::json::array({rendition})}};
}

} // namespace

int main(int count, char** arguments) {
    // The program's own name counts too.
    if (count != 4) {
        std::cerr << "usage: film-maker FILM VIDEO-FILE ITEM-FILE\n";
        return 2;
    }
    try {
        const nlohmann::json item = Make(arguments[1], arguments[2]);
        // The item's file is opened only once the film is made, so a failure before that leaves an
        // older item as it was.
        std::ofstream file(arguments[3]);
        // The flush of std::endl makes a failure to write show in this check, and not pass
        // unnoticed when the file closes.
        if (!(file << item.dump(1) << std::endl))
            throw Exception(std::string("Can't write ") + arguments[3]);
    } catch (const std::exception& error) {
        std::cerr << "film-maker: " << error.what() << "\n";
        return 1;
    }
}
