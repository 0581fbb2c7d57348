// Bundles that the local server offers for a test, and that the game then uses.
#pragma once

#include "backend/content/BundleManager.h"
#include "runtime/device/Files.h"
#include "runtime/drawing/Sprite.h"
#include "tests/support/Bundles.h"
#include "tests/support/game/GameTest.h"

namespace Quarrow::Testing {

using Strings = std::vector<std::string>;

inline std::string BundlePath(const std::string& id) {
    return "/bundles/android/" + id + ".bin";
}

/// A bundle with a picture of this name and width, and a template of the same name.
inline std::string BundleOf(const std::string& name, int width = 4) {
    const std::string place = Runtime::AssetBundle::Place(name);
    return Zip({{place + ".svg", "<svg width=\"" + std::to_string(width) + "\" height=\"4\"/>"},
                {place + ".xml", "<Object/>"}});
}

enum class Sent { Whole, CutOff, HeldBack };

inline Local::Fault Sending(std::string bytes, Sent how = Sent::Whole) {
    return {.change =
                [=](const Local::Request&, Local::Reply& reply) {
                    reply = {200, {}, bytes};
                    reply.isCutOff = how == Sent::CutOff;
                },
            .stalls = how == Sent::HeldBack};
}

/// Enters the bundle in the configuration, and has the server send it. The first requests for it meet these faults.
inline void Offer(Local::LocalServer& server, const std::string& id, const std::string& bytes,
                  const Strings& needs = {}, const std::vector<Local::Fault>& faults = {}) {
    server.ChangeConfig([&](VEXA::Config::Data& data) {
        data.androidBundles[id] = {id, id + ".bin", CrcOf(bytes), needs, int(bytes.size())};
    });
    for (const Local::Fault& fault : faults)
        server.Inject(fault, {BundlePath(id), 1});
    server.Inject(Sending(bytes), {BundlePath(id)});
}

inline auto Picture(const std::string& id, VEXA::Config::AssetType type = VEXA::Config::AssetType::ImageSmall) {
    return Vexa::BundleManager::Instance().GetAsset<Runtime::Sprite>(id, id, type);
}

/// The ids of the bundles that the game has asked the server for since its RecordRequests, in order.
inline Strings Downloads(const Local::LocalServer& server) {
    Strings ids;
    for (const Local::Request& request : server.Requests())
        if (const std::filesystem::path path = request.path; path.parent_path() == "/bundles/android")
            ids.push_back(path.stem());
    return ids;
}

/// For downloads that run at the same time.
inline Strings Sorted(Strings texts) {
    std::ranges::sort(texts);
    return texts;
}

/// The number of downloaded bundles that the device keeps. Fails if one of them isn't what its name promises.
inline int KeptBundles(const ScriptedGame& game) {
    game.Settle();
    int count = 0;
    std::error_code none;
    for (const auto& file : std::filesystem::directory_iterator(game.host.facts.cacheFolder / "bundles", none)) {
        const std::string name = file.path().stem(), content = Runtime::ReadFile(file.path()).value();
        EXPECT_TRUE(name.ends_with("-" + std::to_string(CrcOf(content)))) << name;
        ++count;
    }
    return count;
}

} // namespace Quarrow::Testing
