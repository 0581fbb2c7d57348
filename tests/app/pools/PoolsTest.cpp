// The pool manager and the two pools of scene objects.
#include "app/pools/ObjectPool.h"
#include "app/pools/UIObjectPool.h"
#include "app/pools/VexaPoolManager.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Vexa;
using Objects = std::vector<Ref<SceneObject>>;

/// Notes whether its object was on at each call.
struct Cell : Component, IPoolableObject {
    // T and t stand for an activation, R and r for a deactivation; a capital means that the object
    // was active during the call.
    void PoolActivate() override { calls += Object().ActiveSelf() ? "T" : "t"; }
    void PoolDeactivate() override { calls += Object().ActiveSelf() ? "R" : "r"; }
    std::string calls;
};

struct Resetting : PoolableObject {
    void ResetForPool() override { ++resets; }
    int resets = 0;
};

class Pools : public StageTest {
protected:
    template <class Pool>
    static Objects Spawn(Pool& pool, int count) {
        Objects objects;
        std::generate_n(std::back_inserter(objects), count, [&] { return pool.SpawnObject(); });
        return objects;
    }
    /// "+" for an active object, "-" for another, "x" for one that is gone.
    std::string States(const Objects& objects) {
        // Destroyed objects are gone after a frame, so without it they could still be listed as
        // present.
        Frame();
        std::string states;
        for (const Ref<SceneObject>& object : objects)
            states += !object ? 'x' : object->IsActive() ? '+' : '-';
        return states;
    }

    Ref<SceneObject> row = Make(R"(<Object name="Row" at="3 4" scale="2"/>)");
    Ref<SceneObject> list = Make(R"(<Object name="List" size="100 50"/>)");
    Ref<VexaPoolManager> manager = SceneObject::Create("Pools")->AddComponent<VexaPoolManager>();
};

TEST(GenericPool, HandsOutTheLastOneBackAndTakesAllBack) {
    int made = 0;
    std::vector<int> pushed;
    Utils::ObjectPool<std::shared_ptr<int>> pool([&] { return std::make_shared<int>(++made); },
                                                 [&](const auto& number) { pushed.push_back(*number); });
    pool.Fill(3);
    EXPECT_EQ(*pool.Get(), 3);
    EXPECT_EQ(*pool.Get(), 2);
    pool.ReturnAll();
    // Fill pushes 1, 2 and 3. Get then hands out 3 before 2, and ReturnAll pushes these two back
    // as 2 and 3.
    EXPECT_EQ(pushed, (std::vector{1, 2, 3, 2, 3}));
    EXPECT_EQ(pool.Count(), 3);
}

TEST_F(Pools, TheManagerKeepsOnePoolForEachTemplate) {
    // The original is complete before the second variable is initialised, so Get can already use
    // it as the template.
    const Ref<Cell> original = row->AddComponent<Cell>(), cell = manager->Get(original);
    cell->Object().SetParent(list);
    EXPECT_EQ(cell->Object().Name(), "Row");
    cell->Object().SetName("Renamed");
    manager->Push(cell);
    // Pushing moves the object from the list back below the manager and leaves its new name alone.
    EXPECT_EQ(cell->Object().Path(), "Pools/Renamed");
    EXPECT_FALSE(cell->Object().IsActive());
    // This template is also called "Row" but is another object, so it gets a pool of its own.
    // Likewise the renamed cell is still found for its original.
    EXPECT_NE(manager->Get(SceneObject::Create("Row")->AddComponent<Cell>()), cell) << "of another template";
    EXPECT_EQ(manager->Get(original), cell);
    // T: the fresh copy was already active when called. R: the push calls before it switches the
    // object off. t: the second Get calls before it switches the object on.
    EXPECT_EQ(cell->calls, "TRt");
    EXPECT_FALSE(manager->Get(Ref<Cell>()));

    manager->Push(original);
    EXPECT_TRUE(original->Object().IsActive()) << "it came from no pool";
}

TEST_F(Pools, APoolEndsWithItsTemplate) {
    const Ref<Cell> original = SceneObject::Create("Part", row)->AddComponent<Cell>();
    manager->AddNewPool(original, 3);
    const Ref<Cell> inUse = manager->Get(original);
    // The template is a child of the row and goes with it. Of its three copies the two idle ones
    // must go too, while the one in use stays until it is pushed.
    row->Destroy();
    manager->AddNewPool(list->AddComponent<Cell>(), 1);
    Frame();
    EXPECT_EQ(manager->Object().ChildCount(), 2) << "the one in use, and another template's";
    // With the template gone there is no pool to return to, so the push destroys the object.
    manager->Push(inUse);
    Frame();
    EXPECT_FALSE(inUse);
}

TEST_F(Pools, TheManagerPassesOverWhatWasDestroyed) {
    const Ref<Cell> original = row->AddComponent<Cell>();
    manager->AddNewPool(std::vector{original}, 3);
    const Objects idle = manager->Object().Children();
    idle[1]->Destroy();
    Frame();
    // No frame follows, so this object is destroyed but perhaps not yet gone. Get must skip it
    // just as it skips the one that has gone.
    idle[2]->Destroy();
    EXPECT_EQ(Ref(manager->Get(original)->Object()), idle[0]);
}

TEST_F(Pools, AnObjectPoolHandsOutTheOldestAsNew) {
    ObjectPool pool(row, 0, list, false);
    // With true the pool hands out idle objects and makes none, so an empty pool gives null.
    EXPECT_FALSE(pool.SpawnObject(true));
    const Objects objects = Spawn(pool, 3);
    objects[1]->SetLocalScale(Vector3(5));
    objects[1]->SetLocalPosition({});
    // The second return of the same object must have no effect.
    for (const int i : {0, 1, 1, 2})
        pool.PoolObject(objects[i]);
    objects[0]->Destroy();

    // The first one returned was destroyed while idle, so the next oldest follows. Its changed
    // scale and position are set back to the template's.
    EXPECT_EQ(pool.SpawnObject(), objects[1]);
    EXPECT_EQ(objects[1]->Path(), "List/Row(Pooled)");
    EXPECT_TRUE(Near(objects[1]->LocalScale(), row->LocalScale()));
    EXPECT_TRUE(Near(objects[1]->LocalPosition(), row->LocalPosition()));
    EXPECT_EQ(States(objects), "x+-");
    pool.PreSpawnObjects(4);
    // One object is in use and four are idle: the number is a total to fill up to, so one idle
    // object needs three more.
    EXPECT_EQ(list->ChildCount(), 5);
}

TEST_F(Pools, InAListTheFirstIdleObjectsStayActiveOutOfSight) {
    ObjectPool pool(row, 0, list, false);
    // Up to three idle objects stay active and are moved away instead of being switched off.
    pool.OptimizeForUi(3, *list);
    const Objects objects = Spawn(pool, 6);
    for (int i = 0; i < 5; ++i)
        pool.PoolObject(objects[i]);
    EXPECT_EQ(States(objects), "+++--+");
    // Four times the list's size of 100 by 50, well outside it.
    EXPECT_TRUE(Near(objects[0]->AnchoredPosition(), Vector2(400, 200)));
    // The number is how many idle objects may stay. Five are idle, so the first call removes none
    // and the second removes three.
    pool.Purge(5);
    pool.Purge(2);
    EXPECT_EQ(States(objects), "++xxx+");
    pool.Reset();
    // Reset also takes back the object in use, and switches off the idle ones that had stayed
    // active.
    EXPECT_EQ(States(objects), "--xxx-");
    pool.Destroy();
    EXPECT_EQ(States(objects), "xxxxxx");
}

TEST_F(Pools, APoolTakesBackOnlyItsOwn) {
    ObjectPool pool(row, 0, list, true), other(row, 0, list, true);
    // The second argument keeps the new object out of the pool's books, so IsManagedByPool denies
    // it.
    const auto untracked = [&] { return pool.SpawnObject(false, false); };
    const Objects objects{untracked(), untracked(), untracked(), untracked(), other.SpawnObject()};
    EXPECT_FALSE(pool.IsManagedByPool(objects[0]));
    pool.PoolObject(objects[0]);
    pool.PoolUntrackedObject(objects[1]);
    other.PoolUntrackedObject(objects[2]);
    // The row has no PoolableObject, but its spawned copies do. As this copy is untracked, its
    // Destroy really ends it.
    objects[3]->GetComponent<PoolableObject>()->Destroy();
    pool.PoolObject(objects[4]);
    EXPECT_FALSE(pool.IsManagedByPool(objects[4]));
    // The pool takes its first two back, by either method. The third was given to the wrong pool,
    // the fourth had no pool to go to and the fifth belongs to the other pool, so these are
    // destroyed.
    EXPECT_EQ(States(objects), "--xxx");

    pool.SpawnObject()->GetComponent<PoolableObject>()->Destroy();
    EXPECT_EQ(States(objects), "--xxx") << "it is tracked again";
}

TEST_F(Pools, APartSendsItsMasterBackOnce) {
    const Ref<PoolableObject> master = row->AddComponent<PoolableObject>();
    // The copy's part has to point to the copy's own master. If it still pointed to the row's,
    // returning the part would hit the template.
    SceneObject::Create("Part", row)->AddComponent<Resetting>()->SetMasterObject(master);
    SceneObject::Create("Spark", row)->SetTag("DestroyOnPool");
    ObjectPool pool(row, 0, list, true);
    const Ref<SceneObject> object = pool.SpawnObject(), spark = object->Find("Spark");
    const Ref<Resetting> part = object->GetComponentInChildren<Resetting>();
    EXPECT_EQ(part->Original(), row);

    part->Destroy();
    // The object is already back in its pool, so this call does nothing and the count of resets
    // stays at one.
    part->Destroy();
    master->Destroy();
    EXPECT_TRUE(part->IsPooled());
    EXPECT_EQ(part->resets, 1);
    // The copy is idle, its spark was removed because of the tag, and the row is gone because its
    // own master belongs to no pool.
    EXPECT_EQ(States({object, spark, row}), "-xx");
}

TEST_F(Pools, ARowPoolHandsOutTheNewestAndEndsWithItsIdleRows) {
    // Held in an optional so that the pool can end while some of its rows live on.
    std::optional<UIObjectPool> pool(std::in_place, row, 1, list, *list, true, 2);
    Objects rows = Spawn(*pool, 4);
    for (int i = 0; i < 3; ++i)
        rows[i]->GetComponent<UIPoolableObject>()->Destroy();
    pool->PoolObject(rows.emplace_back(SceneObject::Create("Foreign")));
    // Two idle rows stay active, the third is switched off, the fourth is in use, and the foreign
    // object is destroyed.
    EXPECT_EQ(States(rows), "++-+x");
    EXPECT_EQ(rows[2]->Name(), "Row (Pooled)");
    EXPECT_TRUE(Near(rows[2]->AnchoredPosition(), Vector2(400, 200)));

    // The row returned last comes first, unlike in ObjectPool. It gets the template's name and
    // position back.
    EXPECT_EQ(pool->SpawnObject(), rows[2]);
    EXPECT_EQ(rows[2]->Name(), "Row");
    EXPECT_TRUE(Near(rows[2]->AnchoredPosition(), Vector2(3, 4)));
    pool->Reset();
    EXPECT_EQ(States(rows), "++-+x") << "three idle rows stay active now";
    const Ref<SceneObject> kept = pool->SpawnObject();
    // Ends the pool itself, unlike the Reset above. The idle rows end with it, and the row in use
    // ends at its own Destroy, having no pool left.
    pool.reset();
    EXPECT_EQ(States(rows), "xx+xx");
    kept->GetComponent<UIPoolableObject>()->Destroy();
    EXPECT_EQ(States(rows), "xxxxx");
}

} // namespace
} // namespace Quarrow::Testing
