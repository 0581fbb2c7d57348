/*
 * Tests a table whose rows slide in and out when its model changes. Pets supplies the rows, one
 * letter each, and counts the objects in use; the data source compares the old letters with the
 * new ones and plays the difference on the table. A test begins with Start, changes the letters
 * with Set, lets time pass and reads the rows with Shown, which also marks those that are beside
 * their place. The table is 500 high and a row 50, so ten rows are in sight.
 */
#include "ui/widgets/lists/AnimationDataSource.h"

#include "tests/runtime/controls/ControlsTest.h"

namespace Quarrow::Vexa {
namespace {

struct Pet {
    char letter;
    int copy = 0; // pets with the same letter are the same
};

struct Pets : Component, IAnimationDataSource<Pet> {
    std::vector<Pet> ModelsForSection(Adapter&, int section) override {
        std::vector<Pet> pets;
        for (const char letter : letters.at(std::size_t(section)))
            pets.push_back({letter, copy});
        return pets;
    }
    Comparer ComparerForSection(Adapter&, int) override {
        // Compares the letter alone, so the same letter at another place counts as a moved row and
        // not as a new one.
        return [](const Pet& a, const Pet& b) { return a.letter == b.letter; };
    }
    int NumberOfSections(Adapter&) override { return int(letters.size()); }
    Vector2 SizeForItem(Adapter&, int, const Pet&) override { return {320, 50}; }
    // Has two ways to give no object: '!' throws and the absent letter returns null. Both leave
    // before the count goes up, so inUse covers just the objects that RecycleItem has to get back.
    Ref<SceneObject> Item(Adapter&, int, const Pet& pet) override {
        if (pet.letter == '!')
            throw Exception("no pet");
        if (pet.letter == absent)
            return nullptr;
        ++inUse;
        return SceneObject::Create({pet.letter}, Object());
    }
    void RecycleItem(Adapter&, int, const Pet& pet, Ref<SceneObject> object) override {
        // An object must come back with the pet it was made for, even after rows have moved or
        // left.
        EXPECT_EQ(object->Name()[0], pet.letter);
        --inUse;
        object->Destroy();
    }

    // One text for each section, with one row for each letter.
    std::vector<std::string> letters;
    int copy = 0, inUse = 0;
    char absent = 0; // the pet that has no object
};

class AnimationDataSourceTest : public Testing::ControlsTest {
protected:
    AnimationDataSourceTest() {
        Show(R"(<Object name="Pets"/>
                <Object name="List" rect="0 0 320 500">
                  <Image/> <TableRect content="#Content"/> <Object name="Content" anchors="top-fill"/>
                </Object>)");
        table = Get<TableRect>("List");
        pets = Find("Pets")->AddComponent<Pets>();
        rows.tableDidReloadCallback = [this] { Note("reload"); };
    }
    // Sets the source up anew, so a test can call it again, also with another table. The reload of
    // this first filling is dropped from the notes.
    void Start(std::vector<std::string> letters) {
        pets->letters = std::move(letters);
        rows.Setup(pets, table, pets->NumberOfSections(rows), false);
        rows.ReloadAllSections();
        Frames(2);
        Heard();
    }
    // Plays no frame, so that several changes in a row pile up before the first one is shown.
    void Set(std::vector<std::string> letters) {
        pets->letters = std::move(letters);
        rows.ReloadAllSections();
    }
    /// The letters of the rows from the top down. Each is followed by "<" or ">" if it is left or right of its place.
    std::string Shown() const {
        std::string shown;
        for (const TableRect::IndexPath path : table->VisibleIndexPaths()) {
            const Ref<SceneObject> holder = table->ItemAt(path);
            EXPECT_EQ(holder->Name(), std::to_string(path.section) + " - " + std::to_string(path.index));
            // A row whose object is missing or failed to be made still has its holder, which is
            // checked by name but not listed.
            if (holder->ChildCount() == 0)
                continue;
            const SceneObject& content = holder->Child(0);
            const float x = content.AnchoredPosition().x;
            // Rows are 320 wide, so a distance of more than 100 means that a slide is well under
            // way; smaller ones count as in place.
            shown += content.Name() + (x < -100 ? "<" : x > 100 ? ">" : "");
        }
        return shown;
    }

    Ref<TableRect> table;
    Ref<Pets> pets;
    AnimationDataSource<Pet> rows;
};

TEST_F(AnimationDataSourceTest, RowsComeFromTheLeftAndLeaveToTheRight) {
    Start({"abcd"});
    EXPECT_EQ(Shown(), "abcd");

    // Each change starts from the letters the one before it left. After one frame a new row is
    // still at the left and a removed one still in place; at lateAt the new one has arrived and
    // the removed one is far to the right. A swap moves nothing sideways.
    const struct {
        const char* what;
        std::string letters, early, late;
        double lateAt;
    } changes[] = {
        {"a new row", "abcde", "abcde<", "abcde", 0.7},
        {"a removed row", "acde", "abcde", "ab>cde", 0.6},
        {"a removed last row", "acd", "acde", "acde>", 0.6},
        {"swapped rows", "adc", "adc", "adc", 0.1},
        {"no change", "adc", "adc", "adc", 0.1},
    };
    for (const auto& [what, letters, early, late, lateAt] : changes) {
        SCOPED_TRACE(what);
        Set({letters});
        Frame();
        EXPECT_EQ(Shown(), early);
        Play(lateAt);
        EXPECT_EQ(Shown(), late);
        Play(1.5);
        EXPECT_EQ(Shown(), letters);
        // The five rows need at most 250, but the content doesn't get smaller than the table.
        EXPECT_EQ(table->content->Size().y, 500);
        EXPECT_EQ(pets->inUse, int(letters.size()));
        EXPECT_EQ(Heard(), what == std::string("no change") ? "" : "reload");
    }
}

TEST_F(AnimationDataSourceTest, ChangesArePlayedOneAfterTheOther) {
    Start({"ab", "xy"});
    Set({"abc", "xy"});
    Set({"ab", "xyz"});
    // If this were compared with the rows in sight, it would look like no change and be dropped,
    // and the table would end with "xyz" in its second section.
    Set({"ab", "xy"}); // which is what it shows now, but not what it will
    Frame();
    EXPECT_EQ(Shown(), "abc<xy");
    Play(6);
    EXPECT_EQ(Shown(), "abxy");
    EXPECT_EQ(Heard(), "reload reload reload");
}

TEST_F(AnimationDataSourceTest, RowsOutOfSightLeaveWithoutASlide) {
    std::string many;
    // Runs from '0' up to 'y', which makes 74 rows, far more than the ten in sight.
    for (char letter = '0'; letter < 'z'; ++letter)
        many += letter;
    Start({many});
    // Takes away the 34 rows from the 41st on, all below the visible ones. A single frame is
    // enough for the table to reach its new height.
    Set({many.substr(0, 40)});
    Frame();
    EXPECT_EQ(Heard(), "reload");
    EXPECT_EQ(table->content->Size().y, 40 * 50);
    EXPECT_EQ(Shown(), many.substr(0, 10));
}

TEST_F(AnimationDataSourceTest, ScrollingDuringASlideLosesNoRow) {
    std::string many;
    for (char letter = '0'; letter < 'z'; ++letter)
        many += letter;
    Start({many});
    Set({many.substr(1)});
    Play(0.3);
    // Jumps to the bottom and back to the top while the first row slides out, so the moving rows
    // are recycled and made again on the way.
    table->SetNormalizedPosition(Vertical, 0);
    Play(0.1);
    table->SetNormalizedPosition(Vertical, 1);
    Play(2);
    EXPECT_EQ(Shown(), many.substr(1, 10));
    // Ten rows in sight and a few to spare. A higher count would mean that scrolling had left
    // objects behind.
    EXPECT_LE(pets->inUse, 14);
}

TEST_F(AnimationDataSourceTest, AHiddenTableTakesItsChangesAtOnce) {
    Start({"abc"});
    Set({"ab"});
    Play(0.3);
    table->Object().SetActive(false); // in the middle of the slide
    Set({"abx"});
    Set({"bx"});
    table->Object().SetActive(true);
    Frame();
    // The slide that was cut off and the two changes made while hidden all lead straight to the
    // last letters.
    EXPECT_EQ(Shown(), "bx");
    Set({"bxc"});
    Play(2);
    EXPECT_EQ(Shown(), "bxc");

    Set({"xc"});
    Play(0.3);
    table->Object().SetActive(false);
    Frame();
    table->Object().SetActive(true);
    Play(1);
    EXPECT_EQ(Shown(), "xc");
    // The second row is directly under the first, at 50, so no gap remains where b was removed.
    EXPECT_EQ(table->ItemAt(0, 1)->Inset(Edge::Top), 50);
}

TEST_F(AnimationDataSourceTest, NoChangeIsLostWhenTheTableIsHiddenInAnyFrame) {
    // Hides the table after 0 to 99 frames, so that the cut falls before, during, between and
    // after the two waiting changes.
    for (int frames = 0; frames < 100; ++frames) {
        Start({"abc"});
        Set({"ab"});
        Set({"abx"});
        Frames(frames);
        table->Object().SetActive(false);
        Frame();
        table->Object().SetActive(true);
        Play(0.8); // what is sliding in arrives
        ASSERT_EQ(Shown(), "abx") << frames;
    }
}

TEST_F(AnimationDataSourceTest, ServesANewTableAfterItsFirstWasDestroyed) {
    Start({"abc"});
    Set({"ab"});
    // One frame starts the slide, so the table is destroyed while a change is still being played.
    Frame();
    table->Object().Destroy();
    Frame();
    table = Make(R"(<Object name="New" size="320 500"> <Image/> <TableRect content="#Content"/>
                      <Object name="Content" anchors="top-fill"/> </Object>)",
                 canvas)
                ->GetComponent<TableRect>();
    Start({"xy"});
    EXPECT_EQ(Shown(), "xy");
}

TEST_F(AnimationDataSourceTest, ARowThatGetsItsObjectLaterIsJustThere) {
    Start({"a"});
    pets->absent = 'b';
    Set({"ab"});
    // The slide for b passes while it has no object to move.
    Play(1);
    EXPECT_EQ(Shown(), "a");
    pets->absent = 0;
    // The object arrives with a reload and not with a change, so it has to be in its place at once
    // with no slide from the left.
    table->ReloadUI(true);
    EXPECT_EQ(Shown(), "ab");
}

TEST_F(AnimationDataSourceTest, ARowThatFailsLeavesNoHolderBehind) {
    Start({"a!b"});
    EXPECT_EQ(Shown(), "ab");
    // Counted after the first failure. Each further reload fails at '!' again and must remove the
    // holder it made for that row.
    const int objects = Scene::ObjectCount();
    for (int time = 0; time < 5; ++time)
        table->ReloadUI();
    EXPECT_EQ(Scene::ObjectCount(), objects);
    EXPECT_GE(TakeErrors().size(), 5u);
}

} // namespace
} // namespace Quarrow::Vexa
