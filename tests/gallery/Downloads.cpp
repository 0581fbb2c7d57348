// The components of the page "Downloads", where the pictures of the configuration come from a server of the page's own.
#include "app/core/Singleton.h"
#include "backend/ConfigManager.h"
#include "backend/content/BundleManager.h"
#include "protocol/config.h"
#include "runtime/text/Text.h"
#include "server/LocalServer.h"
#include "tests/support/TemporaryFolder.h"
#include "ui/widgets/AsyncImage.h"

namespace Quarrow::Gallery {
namespace {

using namespace Vexa;

/// It stays when the page is closed, like the configuration that comes from it.
class ContentServer : public Singleton<ContentServer> {
public:
    const Local::LocalServer& Server() const { return *server; }

private:
    void OnCreate() override {
        server.emplace(
            Local::LocalServer::Settings{.folder = folder.Path(), .content = CONTENT, .now = [] { return Instant(); }});
    }

    Testing::TemporaryFolder folder;
    std::optional<Local::LocalServer> server;
};

class PictureShelf : public Component {
public:
    static void Fields(FieldList& f) {
        f("sample", &PictureShelf::sample);
        f.Operation("LoadAgain", &PictureShelf::LoadAgain);
    }

private:
    void OnStart() override { StartRoutine(LoadAll()); }

    void LoadAgain() {
        StopRoutines();
        for (const Ref<SceneObject>& tile : tiles)
            tile->Destroy();
        tiles.clear();
        BundleManager::Instance().PurgeCache();
        StartRoutine(LoadAll());
    }

    Routine LoadAll() {
        if (!ConfigManager::Data()) {
            const Local::LocalServer& server = ContentServer::Instance().Server();
            co_await ConfigManager::Instance().Init(server.ConfigUrl(), server.ConfigVersion(), {});
        }
        const auto assets = ConfigManager::Active().assets; // a copy, since the configuration may change meanwhile
        for (const auto& [id, asset] : assets)
            if (asset.assetType == Config::AssetType::ImageSmall) {
                Show(asset);
                co_await Seconds(0.05);
            }
    }

    void Show(const Config::Asset& asset) {
        const Ref<SceneObject>& tile = tiles.emplace_back(sample->Instantiate(Object()));
        tile->Find("Name")->GetComponent<Text>()->SetContent(asset.assetPath.substr(asset.assetPath.find('/') + 1));
        tile->GetComponentInChildren<AsyncImage>()->Setup(&asset);
    }

    Ref<SceneObject> sample;
    std::vector<Ref<SceneObject>> tiles;
};

const Registered<PictureShelf> registeredDownloads;

} // namespace
} // namespace Quarrow::Gallery
