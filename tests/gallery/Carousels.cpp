// The carousel of players in the gallery.
#include "app/pools/UIObjectPool.h"
#include "runtime/scene/FieldList.h"
#include "tests/gallery/People.h"
#include "ui/widgets/lists/CardPaginatedScrollRect.h"
#include "ui/widgets/lists/SpawnRow.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;
using namespace Vexa;

/// Fills the carousel on its object with cards of the first dozen players.
class PlayerCards : public Component, public SimpleScrollDataSource {
public:
    static void Fields(FieldList& f) { f("card", &PlayerCards::card); }

    int NumberOfItems(SceneObject&) override { return 12; }
    // Takes the size from the template, so it can be told before any card exists.
    Vector2 SizeForItem(SceneObject&, int) override { return card->Size(); }
    Ref<SceneObject> Item(SceneObject&, int index) override {
        // The lambda holds the index by reference, so it has to run before this method returns.
        return SpawnRow(*cards, [&](SceneObject& object) { People::Show(object, index); });
    }
    void RecycleItem(SceneObject&, int, Ref<SceneObject> object) override { cards->PoolObject(object); }

private:
    void OnStart() override {
        // The pool must exist before Setup hands this source to the carousel, because Item and
        // RecycleItem use it unchecked.
        cards.emplace(card, 0, Object().Parent(), Object(), false, 0);
        const auto carousel = Object().GetComponent<CardPaginatedScrollRect>();
        carousel->Setup(Ref(this));
        // Opens on the sixth of the twelve cards, so there are neighbours on both sides.
        carousel->SetupAtIndex(5);
    }

    Ref<SceneObject> card;
    std::optional<UIObjectPool> cards;
};

const Registered<PlayerCards> registeredPlayerCards;

} // namespace
} // namespace Quarrow::Gallery
