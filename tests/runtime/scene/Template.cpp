/*
 * Tests how scene objects come out of XML markup: reading fields, copying a live tree, starting
 * from a template, and reporting mistakes. Sample, a component with fields of many kinds, is
 * filled from markup and its members are then compared. Markup is given inline to Make or written
 * as a file first, since a name such as other or card is looked up when the markup that mentions
 * it is read. A reference that starts with # leads to an object of the same tree.
 */
#include "runtime/scene/FieldList.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Runtime {
namespace {

using Testing::Near;
using TemplateTest = Testing::StageTest;

enum class Mood { Calm, Wild };

struct IRings {
    virtual void Ring(int times) = 0;

protected:
    // Protected and not virtual, so a component can't be deleted through this interface.
    ~IRings() = default;
};

struct Moody {
    Mood mood = Mood::Calm;
};

// IRings and Moody follow Component among the bases, so their parts lie at other addresses than
// the component itself. The fields bell and mood come out right only if pointers are adjusted for
// that.
struct Sample : Component, IRings, Moody {
    struct Slot {
        static void Fields(FieldList& f) { f("weight", &Slot::weight)("place", &Slot::place); }
        float weight = 1;
        Ref<SceneObject> place;
    };
    static void Fields(FieldList& f) {
        f("text", &Sample::text)("mood", &Sample::mood)("colors", &Sample::colors)("margin", &Sample::margin);
        f("partner", &Sample::partner)("bell", &Sample::bell)("slots", &Sample::slots)("call", &Sample::call);
        f.Operation("Ring", &Sample::Ring);
    }
    // Adds the argument instead of counting calls, so a test sees which value arrived: Ring(3)
    // leaves 3.
    void Ring(int times) override { rung += times; }

    std::string text;
    std::vector<Color> colors;
    Insets margin;
    Ref<Sample> partner;
    Ref<IRings> bell;
    std::vector<Slot> slots;
    Call call;

    // Neither this nor rung is listed in Fields, so a copy starts without listeners and with a
    // count of 0.
    Event<> OnRung;
    int rung = 0;
};
// No test mentions this object. It has to stay all the same, because constructing it at start-up
// is what ties Sample to the markup.
const Registered<Sample> registeredTemplate;

TEST_F(TemplateTest, ReadsEveryKindOfField) {
    const auto root = Make(R"xml(<Object name="root">
        <Sample mood="wild" colors="#FF0000, milk@.5, 0 0 1" margin="1 2" partner="#Right/Label" call="#Left.Ring(3)">
          Hello
          <slots weight="2" place="#"/> <slots place="#Label"/>
        </Sample>
        <Object name="Left"> <Sample partner="#Label"/> <Object name="Label"><Sample/></Object> </Object>
        <Object name="Right"> <Sample partner="#Label"/> <Object name="Label"><Sample/></Object> </Object>
    </Object>)xml");
    const Sample& sample = *root->GetComponent<Sample>();
    EXPECT_EQ(sample.text, "Hello");
    EXPECT_EQ(sample.mood, Mood::Wild);
    EXPECT_EQ(sample.colors, (std::vector<Color>{{1, 0, 0}, Color::FromHex(0xFFF8EA).WithAlpha(.5f), {0, 0, 1}}));
    // Two numbers stand for four by repeating the pair: 1 2 becomes 1 2 1 2.
    EXPECT_EQ(sample.margin, (Insets{1, 2, 1, 2}));
    ASSERT_EQ(sample.slots.size(), 2u);
    EXPECT_EQ(sample.slots[0].weight, 2);
    EXPECT_EQ(sample.slots[0].place, root);
    EXPECT_EQ(sample.partner->Object().Path(), "root/Right/Label");
    EXPECT_EQ(root->Find("Right")->GetComponent<Sample>()->partner, sample.partner); // the nearest of that name

    sample.call();
    EXPECT_EQ(root->Find("Left")->GetComponent<Sample>()->rung, 3);
    // The message doesn't stop at the first taker: Label and Left have a Ring of their own, yet
    // root's rung still goes from 0 to 1. The result tells whether the operation was found, hence
    // false for Whistle.
    EXPECT_TRUE(root->Find("Left/Label")->SendUpwards("Ring", "1"));
    EXPECT_FALSE(root->SendDownwards("Whistle"));
    EXPECT_EQ(sample.rung, 1);
}

TEST_F(TemplateTest, ACopyIsTheTreeAsItIsNowWithoutItsRunTimeState) {
    resources.Write("other.xml", "<Object><Sample/></Object>");
    const auto original = Make(R"(<Object><Sample partner="other" bell="#b"><slots place="#b"/></Sample>
                                  <Object name="b"><Sample partner="#"/></Object></Object>)")
                              ->GetComponent<Sample>();
    original->text = "changed";
    original->rung = 7;
    original->OnRung.Add([] {});
    original->Object().Find("b")->SetActive(false);
    original->Object().SetLocalPosition({1, 2, 3});
    SceneObject::Create("added", original->Object());

    // The copy is hung below its own original, yet it has just the 2 children b and added, so it
    // doesn't end up containing itself.
    const auto copy = Instantiate(original, original->Object());
    const auto b = copy->Object().Find("b");
    EXPECT_EQ(copy->text, "changed");
    EXPECT_EQ(copy->rung, 0);
    EXPECT_TRUE(copy->OnRung.IsEmpty());
    EXPECT_EQ(copy->Object().ChildCount(), 2);
    EXPECT_FALSE(b->ActiveSelf());
    EXPECT_TRUE(Near(copy->Object().LocalPosition(), {1, 2, 3}));
    // References into the copied tree are turned to the copy's own objects, here the new b. The
    // partner from other.xml lies outside the tree and stays shared.
    EXPECT_EQ(copy->slots[0].place, b);
    EXPECT_EQ(copy->bell, b->GetComponent<IRings>());
    EXPECT_EQ(copy->partner, original->partner);
    EXPECT_TRUE(copy->partner->Object().IsTemplate());
    EXPECT_FALSE(copy->partner->IsRunning());
    EXPECT_EQ(copy->partner->Object().Instantiate()->Name(), "other");
}

TEST_F(TemplateTest, OneThatStartsAsAnotherChangesWhatIsThereAndAddsTheRest) {
    resources.Write("card.xml", R"(<Object size="10 20"><Sample mood="Wild" partner="#Label"><slots/><slots/></Sample>
        <Object name="Face"><Object name="Label"><Sample>old</Sample></Object></Object></Object>)");
    const auto card = Make(R"(<Object><Object name="Mine" template="card" at="1 2"><Sample><slots weight="5"/></Sample>
        <Object name="Label"><Sample>new</Sample></Object> <Object name="Dot"/> <Object name="Dot"/>
        </Object></Object>)")
                          ->Find("Mine");
    const Sample& sample = *card->GetComponent<Sample>();
    // Mine's Sample is laid over the card's instead of being added next to it. What it doesn't
    // mention stays, such as mood, but a list is replaced whole: one slot takes the place of two.
    EXPECT_EQ(card->Components().size(), 1u);
    // Face, Dot and Dot. Label was matched with the one inside Face, while two new objects of the
    // same name are not merged with each other.
    EXPECT_EQ(card->ChildCount(), 3);
    EXPECT_EQ(card->Size(), Vector2(10, 20));
    EXPECT_EQ(sample.mood, Mood::Wild);
    EXPECT_EQ(sample.slots.size(), 1u);
    EXPECT_EQ(sample.partner->text, "new");
    EXPECT_EQ(Resources::LoadTemplate("card")->GetComponent<Sample>()->partner->text, "old");
}

TEST_F(TemplateTest, SaysWhereAndWhatIsWrong) {
    const std::pair<std::string, std::string> cases[] = {
        {"<Smaple/>", "There is no component Smaple"},
        {R"(<Sample mod="wild"/>)", R"(Sample has no field "mod")"},
        {R"(<Sample mood="sad"/>)", R"("sad" is not one of the values of Mood: Calm Wild)"},
        {R"(<Sample colors="#12345"/>)", R"("#12345" is not a colour)"},
        {R"(<Sample><slots weight="1x"/></Sample>)", R"("1x" is not a number)"},
        {R"(<Sample partner="#Nobody"/>)", R"("#Nobody" refers to nothing)"},
        {R"(<Object><Sample partner="#bad"/></Object>)", R"("#bad" has no Sample)"},
        {R"(<Sample call="#.Sing"/>)", "No component of bad has the operation Sing"},
        {R"(<Object sise="1"/>)", R"(An object has no attribute "sise")"},
        {R"(<Object size="1 2 3"/>)", R"("1 2 3" is not 2 numbers)"},
        {R"(<Object name="a"/><Object template="bad#a"/>)",
         "A template can't be made of itself, nor of one that refers to it"},
        {"<Sample a=1/>", "Error parsing element attribute"},
    };
    for (const auto& [xml, message] : cases) {
        resources.Write("bad.xml", "<Object>\n" + xml + "\n</Object>");
        try {
            Resources::LoadTemplate("bad");
            // Reached only when nothing was thrown. It notes the failure and lets the remaining
            // cases run.
            ADD_FAILURE() << xml;
        } catch (const MarkupException& exception) {
            EXPECT_EQ(exception.what(), "bad.xml:2: " + message);
        }
    }
}

} // namespace
} // namespace Quarrow::Runtime
