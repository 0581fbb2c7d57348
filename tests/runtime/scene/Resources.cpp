/*
 * Writes small files into the test's resource folder and loads them by name, at once or for the
 * next frame. Recipe is the smallest record that can be loaded: a list of fields and a Load that
 * reads them. A missing resource gives an empty result from Load but an exception from Require.
 */
#include "runtime/scene/FieldList.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Runtime {
namespace {

using ResourcesTest = Testing::StageTest;

struct Recipe {
    static void Fields(FieldList& f) { f("eggs", &Recipe::eggs); }
    static std::shared_ptr<Recipe> Load(const std::string& path) { return LoadRecord<Recipe>(path); }
    int eggs = 0;
};

TEST_F(ResourcesTest, AreLoadedOnceAndNoneWhenMissing) {
    resources.Write("food/cake.xml", R"(<Recipe eggs="3"/>)");
    const auto cake = Resources::Load<Recipe>("food/cake");
    EXPECT_EQ(cake->eggs, 3);
    // Asking for the const type gives the very same object, so both share one entry.
    EXPECT_EQ(Resources::Load<const Recipe>("food/cake"), cake);
    EXPECT_FALSE(Resources::Load<Recipe>("food/pie"));
    EXPECT_FALSE(Resources::LoadTemplate("food/pie"));
    EXPECT_THROW(Resources::Require<Recipe>("food/pie"), Exception);
    EXPECT_EQ(Resources::List("food", ".xml"), std::vector<std::string>{"food/cake"});
}

TEST_F(ResourcesTest, NoNameLeadsOutOfTheFolders) {
    resources.Write("a/b.txt", "x");
    EXPECT_TRUE(Resources::FindFile("a/b.txt"));
    // The last file does exist, so it is the form of the name that is refused.
    EXPECT_FALSE(Resources::FindFile("../README.md"));
    EXPECT_FALSE(Resources::FindFile((resources.Path() / "a/b.txt").string()));
}

TEST_F(ResourcesTest, ALoadForLaterIsDoneInTheNextFrameWhateverItFinds) {
    resources.Write("cake.xml", R"(<Recipe eggs="3"/>)");
    resources.Write("broken.xml", "<Object><Nonsense/></Object>");
    const auto cake = Resources::LoadAsync<Recipe>("cake");
    const auto broken = Resources::LoadTemplateAsync("broken");
    EXPECT_FALSE(cake.IsDone());
    Frame();
    ASSERT_TRUE(cake.IsDone() && broken.IsDone());
    EXPECT_EQ(cake.Value()->eggs, 3);
    // A failed load still counts as done, with no value and its error reported, so that nobody
    // waits for it forever.
    EXPECT_FALSE(broken.Value());
    EXPECT_EQ(TakeErrors(), std::vector<std::string>{"broken.xml:1: There is no component Nonsense"});
    EXPECT_THROW(Resources::LoadTemplate("broken"), MarkupException); // half of it isn't kept
}

} // namespace
} // namespace Quarrow::Runtime
