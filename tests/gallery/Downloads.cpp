// The components of the page "Downloads", where the pictures of the configuration come from a server of the page's own.
#include "backend/ConfigManager.h"
#include "backend/content/BundleManager.h"
#include "protocol/config.h"
#include "runtime/text/Text.h"
#include "tests/gallery/ContentServer.h"
#include "ui/widgets/AsyncImage.h"

namespace Quarrow::Gallery {
namespace {

using namespace Vexa;

// Shows a tile for each small image of the configuration, and can drop them all to load them
// afresh.
class PictureShelf : public Component {
public:
    static void Fields(FieldList& f) {
        f("sample", &PictureShelf::sample);
        f.Operation("LoadAgain", &PictureShelf::LoadAgain);
    }

private:
    void OnStart() override { StartRoutine(LoadAll()); }

    // The routine is stopped first, since it could otherwise go on adding tiles after the list is
    // cleared. The cache is purged before the restart, so that the pictures have to be fetched
    // again.
    void LoadAgain() {
        StopRoutines();
        for (const Ref<SceneObject>& tile : tiles)
            tile->Destroy();
        tiles.clear();
        BundleManager::Instance().PurgeCache();
        StartRoutine(LoadAll());
    }

    Routine LoadAll() {
        co_await ContentServer::LoadConfig();
        const auto assets = ConfigManager::Active().assets; // a copy, since the configuration may change meanwhile
        for (const auto& [id, asset] : assets)
            if (asset.assetType == Config::AssetType::ImageSmall) {
                Show(asset);
                // Lets the tiles appear one after another: twenty of them take about a second.
                co_await Seconds(0.05);
            }
    }

    void Show(const Config::Asset& asset) {
        const Ref<SceneObject>& tile = tiles.emplace_back(sample->Instantiate(Object()));
        // Drops the first folder: "images/small/x.png" shows as "small/x.png". Without a slash,
        // npos + 1 is 0 and the whole path stays.
        tile->Find("Name")->GetComponent<Text>()->SetContent(asset.assetPath.substr(asset.assetPath.find('/') + 1));
        tile->GetComponentInChildren<AsyncImage>()->Setup(&asset);
    }

    Ref<SceneObject> sample;
    std::vector<Ref<SceneObject>> tiles;
};

const Registered<PictureShelf> registeredDownloads;

} // namespace
} // namespace Quarrow::Gallery
