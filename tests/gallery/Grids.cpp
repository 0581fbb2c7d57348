// The grid of the gallery whose tiles glide to their places, and its strips of pictures.
#include "runtime/canvas/Image.h"
#include "tests/gallery/People.h"
#include "ui/widgets/lists/HorizontalScrollContent.h"
#include "ui/widgets/lists/SimpleScrollContent.h"
#include "ui/widgets/lists/UIGrid.h"

#include <numeric>

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;
using namespace Vexa;

/// A dozen tiles, which can be shuffled and sorted.
class TileGrid : public Component {
public:
    static void Fields(FieldList& f) {
        f("tile", &TileGrid::tile)("slots", &TileGrid::slots)("tiles", &TileGrid::tiles);
        f.Operation("Shuffle", &TileGrid::Shuffle).Operation("Sort", &TileGrid::Sort);
    }

private:
    using Controller = GridItemController<GridItemView>;

    void OnCreate() override {
        // The grid takes the three loaded references, so it is built here and not together with
        // the component.
        grid.emplace(GridData{tile, slots, tiles});
        // The index is both the first place of a tile and the number of its player, so the tiles
        // start out sorted.
        for (int index = 0; index < 12; ++index) {
            const Controller& item = grid->AddItemToGrid(std::make_unique<Controller>(), index, People::NameOf(index));
            item.View()->Object().GetComponent<Image>()->SetSprite(People::PictureOf(index));
        }
    }
    // Shuffles the sorted order, not the present one, so the result does not depend on earlier
    // shuffles.
    void Shuffle() { Arrange(People::Shuffled(InOrder())); }
    void Sort() { Arrange(InOrder()); }
    // Gives 0, 1, 2 and so on, one number for each item. They are indices into Items(), so sorting
    // relies on Items() keeping the order in which the tiles were added.
    std::vector<int> InOrder() const {
        std::vector<int> order(grid->Items().size());
        std::iota(order.begin(), order.end(), 0);
        return order;
    }
    /// Takes the tiles in the order of their places.
    void Arrange(const std::vector<int>& order) {
        // With the order {2, 0, 1}, item 2 goes to place 0, item 0 to place 1 and item 1 to place
        // 2.
        for (int place = 0; place < int(order.size()); ++place)
            grid->Items()[std::size_t(order[std::size_t(place)])]->SetGridPosition(place);
        // Refreshed once, after all places are set, so that no tile heads for a place from a
        // half-changed order.
        grid->RefreshViewPositions();
    }

    Ref<SceneObject> tile, slots, tiles;
    std::optional<UIGrid<Controller, GridItemView>> grid;
};

/// Fills the lists below its object with the sprites of a folder: a simple list with the first one, the others by tag.
class SpriteStrips : public Component, public SimpleScrollDataSource, public ITagDataSource<SceneObject> {
public:
    static void Fields(FieldList& f) { f("folders", &SpriteStrips::folders)("picture", &SpriteStrips::picture); }

    // A simple list has no tags, so it is served as tag 0, the first folder.
    int NumberOfItems(SceneObject& list) override { return NumberOfItems(list, 0); }
    Vector2 SizeForItem(SceneObject&, int) override { return picture->Size(); }
    // Item makes a new copy each time, so an object that is no longer needed is destroyed instead
    // of kept.
    void RecycleItem(SceneObject&, int, Ref<SceneObject> object) override { object->Destroy(); }
    Ref<SceneObject> Item(SceneObject& list, int index) override { return Item(list, 0, index); }

    // A tag is an index into `folders`: two folders serve the tags 0 and 1.
    bool DoesSupportTag(SceneObject&, int tag) override { return tag < int(folders.size()); }
    int NumberOfItems(SceneObject&, int tag) override { return int(Sprites(tag).size()); }
    Vector2 SizeForItem(SceneObject&, int, int) override { return picture->Size(); }
    void RecycleItem(SceneObject&, int, int, Ref<SceneObject> object) override { object->Destroy(); }
    Ref<SceneObject> Item(SceneObject&, int tag, int index) override {
        const Ref<SceneObject> copy = picture->Instantiate();
        // The listed paths begin with "sprites/", while Require gets them without these 8
        // characters.
        copy->GetComponent<Image>()->SetSprite(
            Resources::Require<Sprite>(Sprites(tag).at(std::size_t(index)).substr(8)));
        return copy;
    }

private:
    // Lists the folder anew on each call. A tag without a folder throws, which includes tag 0 when
    // there are no folders.
    std::vector<std::string> Sprites(int tag) const {
        return Resources::List("sprites/" + folders.at(std::size_t(tag)), ".svg");
    }
    void OnStart() override {
        for (const auto& list : Object().GetComponentsInChildren<SimpleScrollContent>()) {
            // The source has to be set before the reload, which fills the list from it.
            list->dataSource = Ref(this);
            list->ReloadData();
        }
        for (const auto& list : Object().GetComponentsInChildren<HorizontalScrollContent>()) {
            list->dataSource = Ref(this);
            list->ReloadData();
        }
    }

    std::vector<std::string> folders;
    Ref<SceneObject> picture;
};

const Registered<TileGrid, SpriteStrips> registeredGrids;

} // namespace
} // namespace Quarrow::Gallery
