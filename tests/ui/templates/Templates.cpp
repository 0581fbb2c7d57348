/*
 * Tests how template views fill symbols in braces, nest prefabs, refresh timed elements and show
 * or hide parts, along with the parsing helpers and a template on a real screen. The fixture
 * writes two prefabs and a small config of three templates, sun, moon and stars, which the tests
 * then apply to views built from markup. Apply sets a view up and plays a frame, after which
 * Texts, object counts and sizes tell what came of it. A failed set-up surfaces as an exception,
 * which FailureOf turns into its message.
 */
#include "app/views/loading/FakeBundleAssetLoader.h"
#include "backend/ServerTimeManager.h"
#include "config/LocalizedText.h"
#include "runtime/text/RichText.h"
#include "runtime/text/Text.h"
#include "tests/support/game/LoadConfig.h"
#include "tests/ui/screens/ScreenTest.h"
#include "ui/templates/TemplateAssetView.h"
#include "ui/templates/TemplateUtilities.h"
#include "ui/templates/UITemplateController.h"

namespace Quarrow::Vexa {
namespace {

using namespace std::chrono_literals;
using Symbol = Config::TemplateSymbolType;
using Symbols = std::vector<Config::TemplateReplacement>;
using Ids = std::vector<std::string>;

// Offers a string model to templates as the symbol "name": the first method announces the symbol
// and its kind, the second fills in the value from the model.
class NameView : public TemplateModelView<std::string> {
    void PromiseImplicits(const AddImplicit& addImplicit) const override { addImplicit(Symbol::String, "name"); }
    // Escaped, since the value goes into rich text. Otherwise a name such as <b>Noa</b> would turn
    // bold and lose its tags.
    void DeliverImplicits(Replacements& replacements) override { replacements["name"] = RichText::Escape(*Info()); }
};

// Proves that an element gets the model of its view, by writing the length of the name in bytes
// into the name of its object. A name of 5000 letters gives "5000".
class NameLength : public TemplateAssetElement<std::string> {
    void Setup(const std::string* name, Ref<IAssetLoader>, TemplateSource&) override {
        Object().SetName(std::to_string(name->size()));
    }
};

/// Is due at once, and then each second.
class Ticker : public Component, public ITemplateAssetElementRefresh {
public:
    Instant NextRefreshTime() const override { return next; }
    void Refresh() override {
        ++count;
        // Counted from this refresh and not from the time it was due, so a long pause is followed
        // by one refresh and not by one for each second missed.
        next = ServerTimeManager::GetUTC() + 1s;
    }
    int count = 0;

private:
    Instant next = MinInstant;
};

// Stands at namespace scope so that the components are registered before a test runs and its
// markup can name them.
const Registered<NameView, NameLength, Ticker> registeredTemplateTests;

class TemplateTest : public Testing::GameTest {
protected:
    TemplateTest() {
        // The nested prefab of the tests. It adds two objects, Tip and Words, and asks for a
        // height of 120; the tests count on both numbers.
        resources.Write("Tip.xml", R"(<Object name="Tip"> <TemplateAssetView/> <LayoutElement preferredHeight="120"/>
            <Object name="Words"> <Text>{words}</Text> <TemplateAssetText/> <Ticker/> </Object> </Object>)");
        // This prefab has a subview of the prefab "loop", which is itself, to provoke the error
        // about endless nesting.
        resources.Write("Loop.xml", R"(<Object> <TemplateAssetView/> <TemplateAssetSubview templatePrefabId="loop"/>
                                       </Object>)");
        server.ChangeConfig([](Config::Data& data) {
            data.templates["sun"] = Symbols{{"title", "Sun"}, {"tip", ""}};
            // Has its title twice on purpose: the later entry, "Moon", is the one that counts.
            data.templates["moon"] = Symbols{{"title", "Crescent"}, {"title", "Moon"}, {"tip", "tip"}};
            data.templates["stars"] = Symbols{{"title", "Stars"}, {"tip", "loop"}, {"words", "Twinkle"}};
            // A prefab brings templates of its own. That is how Words gets "Twinkle" from stars
            // inside a view that is set up with moon, which has no such symbol.
            data.templatePrefabs["tip"] = {"tip", "Tip", Ids{"stars"}};
            data.templatePrefabs["loop"] = {"loop", "Loop", Ids{"stars"}};
            for (const char* name : {"Tip", "Loop"})
                data.assets[name] = {name, "", name, Config::AssetType::Prefab};
            data.localizationData.emplace().language = "German";
            // The key of a translation is made of the template and the symbol, so "Mond" belongs
            // to the title of moon and to no other title.
            data.localizationData->strings["Templates.moon.title"] = Config::Create("", "Mond");
            data.localizationData->strings["Templates.stars.title"] = Config::Create("", "");
            // A trap for the symbol "name", which comes from a model and from no template. If it
            // were looked up as a translation, the views would show "Name" in place of the
            // player's name.
            data.localizationData->strings["Templates..name"] = Config::Create("", "Name");
        });
        // Comes after the change above, so that the config which is loaded already has the
        // templates, prefabs and translations.
        Testing::LoadConfig(*this);
    }

    // The view is 200 wide and starts with no height. The fitter and the layout group then give it
    // the height its content prefers, so a test can read the effect of a nested view from
    // Size().y.
    Ref<TemplateAssetView> MakeView(const std::string& content) {
        return Make("<Object size='200 0'> <VerticalLayoutGroup childWidth='expand' childHeight='preferred'/>"
                    "<SizeFitter height='preferred'/> <TemplateAssetView/>"
                    + content + "</Object>")
            ->GetComponent<TemplateAssetView>();
    }
    // The frame lets the layout follow before a test measures it. If Setup throws, the frame isn't
    // played.
    void Apply(const Ref<TemplateAssetView>& view, const Ids& templates) {
        view->Setup(loader, templates, nullptr, true);
        Frame();
    }
    // Catches Exception alone, so a failure of another kind still ends the test.
    std::string FailureOf(const std::function<void()>& call) {
        try {
            call();
        } catch (const Exception& failure) {
            return failure.what();
        }
        return "";
    }
    /// What the labels of the view show, with lines between them.
    static std::string Texts(const Component& view) {
        std::string texts;
        for (const Ref<Text>& label : view.Object().GetComponentsInChildren<Text>())
            texts += (texts.empty() ? "" : "|") + label->Content();
        return texts;
    }

    FakeBundleAssetLoader loader;
};

constexpr const char* title = "<Object> <Text>{title}</Text> <TemplateAssetText/> </Object>";

TEST_F(TemplateTest, TheLaterTemplateWinsAndNamesTheTranslation) {
    const Ref<TemplateAssetView> view = MakeView(title);
    // One view is set up with each case in turn, so a value left over from the case before would
    // show. With sun and then moon, the later moon wins and its translation "Mond" appears; turned
    // round, it is "Sun". The unknown "comet" is passed over without an error.
    const std::pair<Ids, std::string> cases[] = {{{"sun"}, "Sun"},
                                                 {{"sun", "moon"}, "Mond"},
                                                 {{"moon", "sun"}, "Sun"},
                                                 {{"moon", "stars"}, "Stars"},
                                                 {{"comet", "moon"}, "Mond"}};
    for (const auto& [templates, shown] : cases) {
        Apply(view, templates);
        EXPECT_EQ(Texts(*view), shown);
    }
    // The view still has the templates of the last case. Asked this way it gives the value from
    // the config, "Moon", although the label shows the translation "Mond".
    EXPECT_EQ(view->GetReplacement("{title}", false), "Moon");
    // A setting is a symbol only if it has a brace at both ends. With one missing it comes back as
    // it was.
    for (const TemplateSetting& plain : {TemplateSetting(), {""}, {"{"}, {"}"}, {"{title"}, {"title}"}})
        EXPECT_EQ(view->GetReplacement(plain, true), plain);
    // Whatever stands between the first and the last brace is one symbol. "{title}{title}" is
    // therefore not read as two titles but fails as the unknown "title}{title".
    for (const std::string symbol : {"", "words", "title}{title"})
        EXPECT_EQ(FailureOf([&] { view->GetReplacement("{" + symbol + "}", false); }),
                  "Could not find replacement for " + symbol);
}

TEST_F(TemplateTest, AnUnknownSymbolEndsTheSetUpAndTheNextOneMakesItGood) {
    const Ref<TemplateAssetView> view =
        MakeView(title + std::string("<Object> <Text>{words}</Text> <TemplateAssetText/> </Object>") + title);
    EXPECT_EQ(FailureOf([&] { Apply(view, {"sun"}); }), "Could not find replacement for words");
    // The labels are filled in order: the first is done, the second throws because sun has no
    // "words", and the third is never reached and keeps its braces.
    EXPECT_EQ(Texts(*view), "Sun|{words}|{title}");
    // The same view recovers, because stars has both symbols and the set-up starts again from the
    // first label.
    Apply(view, {"stars"});
    EXPECT_EQ(Texts(*view), "Stars|Twinkle|Stars");
}

TEST_F(TemplateTest, ANameShowsAsItIsWhateverIsInIt) {
    // CDATA keeps the XML reader from taking <b> for an element. Of the braces in the text, {name}
    // and the inner part of {{title}} are replaced, which leaves {Sun}, while {} and { } stay as
    // they are.
    const Ref<NameView> view = Make(R"(<Object> <NameView/>
        <Object> <Text><![CDATA[<b>{name}</b>, {} { } {{title}}]]></Text> <TemplateAssetText/> <NameLength/> </Object>
        </Object>)")
                                   ->GetComponent<NameView>();
    const Ref<Text> label = view->Object().GetComponentInChildren<Text>();
    // The names look like markup, like symbols, like joined emoji and like a very long word.
    // "{title}{name}" must not be replaced a second time once it has been put in.
    for (const std::string& name :
         {std::string("Tess"), std::string(), std::string("<b>Noa</b><br><link=\"x\">"), std::string("{title}{name}"),
          std::string("👩‍🚀<lt>🇳🇿"), std::string(5000, 'W')}) {
        view->Setup(&name, loader, {"sun"});
        // Parsing drops the bold tags of the template and undoes the escapes of the name, so the
        // plain text must have the name unchanged.
        EXPECT_EQ(RichText::Parse(label->Content()).plain, name + ", {} { } {Sun}");
        EXPECT_EQ(label->Object().Name(), std::to_string(name.size()));
    }
}

TEST_F(TemplateTest, NestedViewsComeAndGoAndTheLayoutFollows) {
    // The height comes from Tip's 120, from the 80 of an element on the same object as the
    // subview, which takes precedence, or is 0 if the subview is left out of the layout.
    const std::tuple<std::string, std::string, float> cases[] = {
        {"", "", 120}, {"<LayoutElement preferredHeight='80'/>", "", 80}, {"", "ignoreLayout='true'", 0}};
    for (const auto& [beside, attributes, height] : cases) {
        const Ref<TemplateAssetView> view =
            MakeView("<Object name='Place'> <TemplateAssetSubview templatePrefabId='{tip}' " + attributes + "/>"
                     + beside + "</Object>");
        // Counted before the first nested view exists, so that the checks below notice both a
        // prefab too many and one left behind.
        const int objects = Scene::ObjectCount();
        // The middle round sets the view up while it is inactive, which must build the same
        // objects; the last goes back to an active one.
        for (const bool active : {true, false, true}) {
            view->Object().SetActive(active);
            Apply(view, {"moon"});
            // A second set-up with the same templates must replace the nested prefab or keep it,
            // but not add another. The count stays at two more than before.
            Apply(view, {"moon"});
            EXPECT_EQ(Scene::ObjectCount(), objects + 2);
            EXPECT_EQ(view->Object().Find("Words")->GetComponent<Text>()->Content(), "Twinkle");
            // The view has to be active for a frame before its size is worth measuring.
            view->Object().SetActive(true);
            Frame();
            EXPECT_EQ(view->Object().Size().y, height);

            Apply(view, {"sun"});
            EXPECT_EQ(Scene::ObjectCount(), objects);
            // Without the nested view the Place with an element of its own keeps its 80, and the
            // others shrink to nothing.
            EXPECT_EQ(view->Object().Size().y, beside.empty() ? 0 : height);
        }
        // The tip of stars is "loop", which contains itself. The set-up must end with an error and
        // not nest until memory runs out.
        EXPECT_EQ(FailureOf([&] { Apply(view, {"stars"}); }), "The template prefab loop would be inside itself");
        // The next set-up must also clear away what the failed one had already built.
        Apply(view, {"sun"});
        EXPECT_EQ(Scene::ObjectCount(), objects);
    }
}

TEST_F(TemplateTest, TheTopViewRefreshesWhatIsDue) {
    const Ref<TemplateAssetView> view = MakeView("<Object> <TemplateAssetSubview templatePrefabId='tip'/> </Object>");
    Apply(view, {"sun"});
    const Ref<Ticker> ticker = view->Object().GetComponentInChildren<Ticker>();
    // The ticker sits in a nested prefab, yet one set-up and one frame refresh it once and not
    // once for each view around it.
    EXPECT_EQ(ticker->count, 1);
    Play(2.5);
    // Over 2.5 seconds it is due after about one and two seconds, which makes 1 + 2 = 3.
    EXPECT_EQ(ticker->count, 3);
    view->Object().SetActive(false);
    Play(5);
    EXPECT_EQ(ticker->count, 3);
    view->Object().SetActive(true);
    // No frame is played in between: turning the view on again refreshes what became due
    // meanwhile, and does so once despite the five seconds.
    EXPECT_EQ(ticker->count, 4);
    Play(1.1);
    EXPECT_EQ(ticker->count, 5);
}

TEST_F(TemplateTest, ValuesDecideWhetherAPartIsShown) {
    host.facts.locale = "en_GB";
    // Each text completes the name of the component and adds its attributes, so "Flag
    // flag='{title}'" becomes a TemplateAssetVisibilityFlag. With sun, {title} is "Sun", which
    // equals 'SUN' unless caseSensitive is set.
    const std::pair<std::string, bool> cases[] = {
        {"Flag", true},
        {"Flag flag=''", false},
        {"Flag flag='' invert='true'", true},
        {"Flag flag='{title}'", true},
        {"Flag flag='{tip}'", false},
        {"StringEqual", true},
        {"StringEqual stringB=''", false},
        {"StringEqual stringA='{title}' stringB='SUN'", true},
        {"StringEqual stringA='{title}' stringB='SUN' invert='true'", false},
        {"StringEqual stringA='{title}' stringB='SUN' caseSensitive='true'", false},
        {"StringEqual stringA='{title}' stringB='Son'", false},
    };
    for (const auto& [element, shown] : cases) {
        const Ref<TemplateAssetView> view =
            MakeView("<Object name='Part'> <TemplateAssetVisibility" + element + "/> </Object>");
        // Starts from the opposite state, so the case can't pass by leaving the part alone. Where
        // it should be shown, the component has to work from an inactive object.
        view->Object().Find("Part")->SetActive(!shown);
        Apply(view, {"sun"});
        EXPECT_EQ(view->Object().Find("Part")->IsActive(), shown) << element;
    }
}

TEST(TemplateUtilities, ReadsListsAndSymbols) {
    using namespace TemplateUtilities;
    // Brackets at the ends and blanks around an id fall away, but those within "c d" stay. The
    // five pieces between the commas give four ids, as only one of the two blank pieces survives.
    EXPECT_EQ(StringToTemplatePrefabIdList("<<a , b,,  ,c d>"), (Ids{"a", "b", "", "c d"}));
    EXPECT_EQ(StringToTemplatePrefabIdList("<>"), Ids());
    EXPECT_EQ(StringToIntList("<1, -20>"), (std::vector{1, -20}));
    EXPECT_THROW(StringToIntList("1,two"), Exception);
    for (const auto& [text, box, group] : {std::tuple{"<a, b>", "a", "b"}, {"a,b,c", "", ""}, {"a", "", ""}}) {
        // Filled beforehand to show that both are overwritten even if the text has one or three
        // parts and so is no pair.
        std::string boxId = "old", groupId = "old";
        StringToBoxGroupIdPair(text, boxId, groupId);
        EXPECT_EQ(boxId + "/" + groupId, std::string(box) + "/" + group);
    }
    // The order of the subviews is part of the key, so the same two swapped give another one.
    EXPECT_NE(SubviewListCookieKey({{"a", "", {}}, {"b", "", {}}}),
              SubviewListCookieKey({{"b", "", {}}, {"a", "", {}}}));

    std::set<KindAndText> literals, symbols;
    // The sets gather over all three calls. The plain words of the String attribute leave no
    // literal and {} no symbol, while a Sprite without braces is recorded as a literal.
    ParseAttribute({Symbol::String}, "Win {prizedraw.value} in {prizedraw.name} {}", literals, symbols);
    ParseAttribute({Symbol::Sprite}, "{lb.player.avatar.image}", literals, symbols);
    ParseAttribute({Symbol::Sprite}, "avatars/fox", literals, symbols);
    EXPECT_EQ(literals, (std::set<KindAndText>{{Symbol::Sprite, "avatars/fox"}}));
    EXPECT_EQ(symbols, (std::set<KindAndText>{{Symbol::String, "prizedraw.value"},
                                              {Symbol::String, "prizedraw.name"},
                                              {Symbol::Sprite, "lb.player.avatar.image"}}));
}

using TemplateScreen = ScreenTest;

TEST_F(TemplateScreen, ShowsAViewAndLeadsHome) {
    StartAtHome();
    UI().ShowScreen<UITemplateController>(ViewModelID::UITemplateView);
    const Ref<SceneObject> screen = PlayUntilShown("UITemplateView");
    const Ref<SceneObject> card =
        Make("<Object template='kit/Card'> <TemplateAssetView/> <Object> <Text>{prize.won}</Text> <TemplateAssetText/> "
             "</Object> </Object>",
             screen->Find("Content"));
    // This suite runs on ScreenTest and so lacks the loader that TemplateTest has.
    FakeBundleAssetLoader loader;
    card->GetComponent<TemplateAssetView>()->Setup(loader, {"prize"}, nullptr, true);
    Frame();
    EXPECT_TRUE(Has(Texts(), "Prize won!"));
    EXPECT_GT(card->Size().y, 30);

    finger.Tap(screen->Find("Back"));
    PlayUntilOnly("UIGameSelectionView");
}

} // namespace
} // namespace Quarrow::Vexa
