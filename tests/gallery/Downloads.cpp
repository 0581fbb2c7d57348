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
        for (const auto& [id, asset] : ConfigManager::Active().assets)
            if (asset.assetType == Config::AssetType::ImageSmall)
                Add(id);
        for (const Ref<SceneObject>& tile : tiles) {
            tile->GetComponentInChildren<AsyncImage>()->Setup(ConfigManager::Active().assets.Find(tile->Name()));
            co_await Seconds(0.05);
        }
    }

    void Add(const std::string& assetId) {
        const Ref<SceneObject>& tile = tiles.emplace_back(sample->Instantiate(Object()));
        tile->SetName(assetId);
        tile->Find("Name")->GetComponent<Text>()->SetContent(assetId.substr(assetId.find('/') + 1));
    }

    Ref<SceneObject> sample;
    std::vector<Ref<SceneObject>> tiles;
};

const Registered<PictureShelf> registeredDownloads;

} // namespace
} // namespace Quarrow::Gallery
