#include "app/profile/ProfileManager.h"
#include "protocol/config.h"
#include "runtime/canvas/CanvasGroup.h"
#include "runtime/canvas/RawImage.h"
#include "tests/runtime/controls/ControlsTest.h"
#include "tests/support/game/GameTest.h"
#include "ui/widgets/BasicInfoController.h"
#include "ui/widgets/CurrencyLabel.h"
#include "ui/widgets/DataBinding.h"
#include "ui/widgets/LoadingWidgetController.h"
#include "ui/widgets/ToggleImage.h"
#include "ui/widgets/UIKit.h"
#include "ui/widgets/UIProxy.h"
#include "ui/widgets/UIToggleWidget.h"

namespace Quarrow::Vexa {
namespace {

using SmallWidgetsTest = Testing::ControlsTest;
using LoadingWidgetTest = Testing::GameTest;

TEST_F(SmallWidgetsTest, AToggleFlashesItsPictureAndStaysLongerWhenShownAgain) {
    Show(R"(<Object name="Mute"> <Image color="white@0"/>
              <UIToggleWidget image="#" onSprite="icons/sound" offSprite="icons/mute"/> </Object>)");
    const Ref<UIToggleWidget> widget = Get<UIToggleWidget>("Mute");
    const Ref<Image> image = Get<Image>("Mute");
    widget->ShowState(false);
    Play(0.2);
    widget->ShowState(true);
    EXPECT_EQ(image->Sprite(), Resources::Load<Sprite>("icons/sound"));
    Play(0.15);
    EXPECT_EQ(image->color, Color::White());

    Play(1.5);
    widget->ShowState(true);
    Play(1.9);
    EXPECT_EQ(widget->State(), UIToggleWidget::AnimationState::Active);
    Play(0.25);
    EXPECT_EQ(widget->State(), UIToggleWidget::AnimationState::TransitionOut);
    widget->ShowState(false);
    Play(0.5);
    EXPECT_EQ(image->color.a, 1);
    Play(2.3);
    EXPECT_EQ(widget->State(), UIToggleWidget::AnimationState::Inactive);
    EXPECT_EQ(image->color.a, 0);
}

TEST_F(LoadingWidgetTest, FadesWhileInactiveAndHidesFromWhereItIs) {
    Start();
    const Ref<SceneObject> object =
        Make(R"(<Object active="false"> <CanvasGroup/> <LoadingWidgetController/> </Object>)");
    const Ref<LoadingWidgetController> widget = object->GetComponent<LoadingWidgetController>();
    const float& alpha = object->GetComponent<CanvasGroup>()->alpha;
    widget->ShowWidget(0.5f);
    widget->ShowWidget(0.5f);
    Play(0.4);
    EXPECT_EQ(alpha, 0);
    Play(0.6);
    EXPECT_NEAR(alpha, 0.5, 0.04);
    widget->HideWidget(0);
    Play(0.1);
    EXPECT_NEAR(alpha, 0.25, 0.04);
    Play(1);
    EXPECT_EQ(alpha, 0);
    widget->ShowWidget(0);
    object->Destroy();
    Frames(2);
}

TEST_F(SmallWidgetsTest, AToggleImageHasAPictureForEachStateAndNoneForOtherNumbers) {
    Show(R"(<Object name="Mark"> <Image/>
              <ToggleImage neutralSprite="icons/help" offSprite="icons/close" onSprite="icons/check"/> </Object>)");
    const std::pair<int, const char*> cases[] = {{0, "help"}, {3, "none"}, {1, "close"}, {-1, "none"}, {2, "check"}};
    for (const auto& [state, icon] : cases) {
        Get<ToggleImage>("Mark")->UpdateImage(ToggleImage::State(state));
        EXPECT_EQ(Get<Image>("Mark")->Sprite(), Resources::Load<Sprite>(std::string("icons/") + icon));
    }
}

TEST_F(SmallWidgetsTest, ASheenCrossesItsOwnImageOrTheWholeCanvas) {
    Show(R"(<Object rect="0 0 320 40"> <Image color="black" material="sheen"/> <UISheen/> </Object>
            <Object rect="0 0 40 40"> <Image color="black" material="sheen"/> <UISheen/> </Object>
            <Object rect="0 40 40 40"> <Image color="black" material="sheen"/> <UISheen individual="true"/> </Object>
            <Object rect="280 40 40 40"> <Image color="black" material="sheen"/> <UISheen individual="true"/> </Object>)");
    Resize({160, 40});
    const Vector2 spots[] = {{10, 30}, {150, 30}, {10, 10}, {150, 10}};
    std::array<int, 4> firstLit{};
    for (int step = 1; step <= 30; ++step) {
        Frame(0.05);
        const Bitmap picture = Screenshot();
        for (std::size_t i = 0; i < firstLit.size(); ++i)
            if (firstLit[i] == 0 && picture.At(spots[i]).r > 0.2f)
                firstLit[i] = step;
    }
    EXPECT_GT(firstLit[0], 0);
    EXPECT_GT(firstLit[1], firstLit[0] + 8);
    EXPECT_GT(firstLit[2], 0);
    EXPECT_EQ(firstLit[3], firstLit[2]);
}

TEST_F(SmallWidgetsTest, AProxyShowsThePartOfTheTextureWhereItsElementIs) {
    Show(R"(<Object name="Proxy"> <RawImage/> <UIProxy proxiedElement="#Element"/> </Object>
            <Object name="Element" at="10 -20" size="40 20"/> <Object name="Studio" at="500 0"/>)");
    Get<UIProxy>("Proxy")->PlaceProxy(Find("Studio"));
    Get<UIProxy>("Proxy")->SetTexture(std::make_shared<Texture>(80, 160));
    EXPECT_EQ(Find("Element")->Parent(), Find("Studio"));
    EXPECT_EQ(Get<RawImage>("Proxy")->uvRect, (Rect{{0.375, 0.3125}, {0.5, 0.125}}));
}

TEST_F(SmallWidgetsTest, AKitGivesItsCameraANewDepth) {
    Show(R"(<Object name="Kit"> <Camera depth="7"/> <UIKit uiCamera="#"/> </Object>)");
    Get<UIKit>("Kit")->SetCameraDepth(1);
    EXPECT_EQ(Get<Camera>("Kit")->depth, 7);
    Get<UIKit>("Kit")->SetCameraDepth(3);
    EXPECT_EQ(Get<Camera>("Kit")->depth, 3);
}

TEST_F(SmallWidgetsTest, ACurrencyLabelKeepsItsFormatAndHidesWhatIsNotThere) {
    Show(
        R"(<Object name="Price"> <CurrencyLabel> <holders image="#Coin" text="#Coins" paddingLeft="#Gap"/> </CurrencyLabel>
              <Object name="Gap"/> <Object name="Coin"> <Image/> </Object> <Object name="Coins"> <Text>x{0:N0}</Text> </Object>
            </Object>)");
    const Config::Currency coins;
    const std::tuple<const Config::Currency*, std::int64_t, bool, std::string> cases[] = {
        {&coins, 1200, true, "x1,200"}, {&coins, 0, true, ""}, {&coins, 0, false, "x0"}, {nullptr, 5, false, ""}};
    for (const auto& [currency, amount, hideIfZero, shown] : cases) {
        Get<CurrencyLabel>("Price")->Setup(0, currency, amount, hideIfZero);
        EXPECT_EQ(Find("Coins")->IsActive() ? Get<Text>("Coins")->Content() : "", shown);
        for (const char* part : {"Gap", "Coin"})
            EXPECT_EQ(Find(part)->IsActive(), !shown.empty());
    }
}

TEST_F(SmallWidgetsTest, ThePlayersNameAndIdFollowTheProfile) {
    Show(R"(<Object name="Player"> <BasicInfoController name="#Name" gamerId="#Id"/>
              <Object name="Name"> <Text>...</Text> </Object> <Object name="Id"> <Text/> </Object> </Object>)");
    const auto shown = [&] { return Get<Text>("Player/Name")->Content() + "|" + Get<Text>("Player/Id")->Content(); };
    const auto update = [](const char* name) {
        Profile::Player player;
        player.basicInfo.emplace().name = name;
        player.basicInfo->gamerId = "g1";
        ProfileManager::Instance().ApplyUpdate(player);
    };
    EXPECT_EQ(shown(), "...|");
    Find("Player")->SetActive(false); // while it waits for the profile
    Find("Player")->SetActive(true);
    update("Tess");
    Frame();
    EXPECT_EQ(shown(), "Tess|g1");
    update("Noa");
    EXPECT_EQ(shown(), "Noa|g1");

    Find("Player")->Destroy();
    Frame();
    update("Ann");
}

TEST_F(SmallWidgetsTest, DataIsBoundByTheNamesOfObjects) {
    using namespace DataBinding;
    Show(R"(<Object name="#Name | the player's"> <Text/> </Object> <Object name="#City"> <Text>old</Text> </Object>
            <Object name="#Unknown"> <Text>kept</Text> </Object> <Object name="#@"/>
            <Object name="#^Rival"> <Object name="#Name"> <Text>-</Text> </Object> </Object>)");
    const Value rival{.properties = {{"Name", {"Noa"}}}};
    const Value data{.properties = {{"Name", {"Tess"}}, {"City", {}}, {"Rival", rival}}};
    const Binder count = [this](SceneObject&, const Value& value) { Note(std::to_string(value.properties.size())); };
    ConfigureGraph(*canvas, data, BindText, {"Card", {{{"Rival"}, BindText}, {{"@", "Rival"}, count}}});

    EXPECT_EQ(Heard(), "3 1");
    for (const Ref<Text>& label : canvas->GetComponentsInChildren<Text>())
        Note("<" + label->Content() + ">");
    EXPECT_EQ(Heard(), "<Tess> <> <kept> <->");
    EXPECT_EQ(TakeErrors(), std::vector<std::string>{"Multiple DataBinder methods for property:Rival in class Card"});
}

} // namespace
} // namespace Quarrow::Vexa
