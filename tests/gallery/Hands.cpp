// The components of the page "Hands".
#include "runtime/canvas/Image.h"
#include "runtime/canvas/RawImage.h"
#include "runtime/core/Random.h"
#include "runtime/core/Screen.h"
#include "runtime/text/Text.h"
#include "tests/gallery/People.h"
#include "ui/widgets/LobbyGridViewSlot.h"
#include "ui/widgets/UIProxy.h"
#include "ui/widgets/layout/LayoutGroupSpacer.h"
#include "ui/widgets/layout/RectTransformExtensions.h"
#include "ui/widgets/layout/SafeAreaUtil.h"
#include "ui/widgets/lists/ScrollRectExtensions.h"
#include "ui/widgets/lists/SpawnRow.h"
#include "ui/widgets/lists/TableRect.h"
#include "ui/widgets/lists/TableRectCardItemDataSource.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;
using namespace Vexa;

/// Moves the children of the layout group on its object together.
class Huddle : public Component {
public:
    static void Fields(FieldList& f) { f.Operation("Squeeze", &Huddle::Squeeze); }

private:
    static constexpr float widest = 34;

    void OnStart() override { Squeeze(0.5f); }
    /// 0 leaves the children apart, 1 hides most of each behind the next.
    void Squeeze(float share) {
        // The overlap is the width of the spacer: a share of 0.5 gives 17 units, and 1 gives the
        // full 34.
        const Ref<LayoutGroupSpacer> spacer = Object().GetComponent<LayoutGroupSpacer>();
        spacer->spacer->SetSize(Horizontal, share * widest);
        spacer->Setup(2);
    }
};

/// Players on cards, three in a line, with their names below, on the object of a table.
class Team : public Component, public ITableDataSource {
public:
    static void Fields(FieldList& f) { f("card", &Team::card)("footer", &Team::footer)("size", &Team::size); }

    int NumberOfSections(TableRect&) override { return 1; }
    // The items are cards and footers together, as `cards` has arranged them, so this is more than
    // the number of players.
    int NumberOfItems(TableRect&, int) override { return int(cards.Items().size()); }
    Vector2 SizeForItem(TableRect&, int, int index) override { return cards.SizeForIndex(index); }
    Ref<SceneObject> Item(TableRect&, int, int index) override {
        using enum TableRectCardItemDataType;
        // An entry without a player stands for a free place, both among the cards and among the
        // footers.
        const auto& [type, player] = cards.Items()[std::size_t(index)];
        const bool isCard = type == Card || type == EmptyCard;
        // The row comes from the pool of its kind, and the lambda fills it. The player is captured
        // as a copy.
        return SpawnRow(isCard ? *cardPool : *footerPool, [&, player = player](SceneObject& object) {
            if (isCard) {
                // A card from the pool may have been free or taken before, so the icon is switched
                // both ways.
                object.Find("Icon")->SetActive(player.has_value());
                if (player)
                    object.Find("Icon")->GetComponent<Image>()->SetSprite(People::PictureOf(*player));
            } else {
                object.GetComponent<Text>()->SetContent(player ? People::NameOf(*player) : "Free");
            }
        });
    }
    void RecycleItem(TableRect&, int, int index, Ref<SceneObject> object) override {
        using enum TableRectCardItemDataType;
        // The object goes back to the pool it came from, which is found by the type at its index.
        // The items must therefore not change while the table still holds objects for them.
        const auto type = cards.Items()[std::size_t(index)].type;
        (type == Card || type == EmptyCard ? *cardPool : *footerPool).PoolObject(object);
    }

private:
    // The pools, the two sizes and the items must be ready before the table reloads, because its
    // questions are answered from them. Eight players make lines of three, three and two.
    void OnStart() override {
        cardPool.emplace(card, 0, Object(), Object(), false, 0);
        footerPool.emplace(footer, 0, Object(), Object(), false, 0);
        std::vector<int> players(std::size_t(size), 0);
        std::iota(players.begin(), players.end(), 0);
        cards.SetCardSize(card->Size());
        cards.SetFooterSize(footer->Size());
        cards.Setup(players, 3);
        const Ref<TableRect> table = Object().GetComponent<TableRect>();
        table->dataSource = Ref(this);
        table->ReloadDataAndUI();
    }

    // The number of players, which must not be negative.
    int size = 8;
    Ref<SceneObject> card, footer;
    std::optional<UIObjectPool> cardPool, footerPool;
    TableRectCardItemDataSource<int> cards;
};

/// Lays one stamp after the other on the content of the scroll view on its object, each further out.
class Collage : public Component {
public:
    static void Fields(FieldList& f) {
        f("stamps", &Collage::stamps)("colors", &Collage::colors).Operation("Add", &Collage::Add);
    }

private:
    // A step of 50 leaves 14 units between stamps of 36, the same as the margin at the left and
    // the top.
    static constexpr float stampSize = 36, step = 50;
    static constexpr int perLine = 7;

    // Ten stamps fill one line of seven and start the next with three.
    void OnStart() override {
        for (int i = 0; i < 10; ++i)
            Add();
    }
    void Add() {
        const ScrollView& view = *Object().GetComponent<ScrollView>();
        const Ref<SceneObject> stamp = SceneObject::Create("Stamp", view.content);
        const Ref<Image> image = stamp->AddComponent<Image>();
        // Sprites and colours repeat separately, so lists of different lengths give changing
        // pairs. Neither list may be empty, since its size is the divisor.
        image->SetSprite(stamps[std::size_t(count) % stamps.size()]);
        image->color = colors[std::size_t(count) % colors.size()];
        RectTransformExtensions::SetInsetAndSize(*stamp, 14 + step * float(count % perLine),
                                                 14 + step * float(count / perLine), stampSize, stampSize);
        ++count;
        // Comes after the new stamp has its place, so that the content is fitted to that one as
        // well.
        ScrollRectExtensions::ResizeContentTransformToFit(view);
    }

    std::vector<std::shared_ptr<Sprite>> stamps;
    std::vector<Color> colors;
    int count = 0;
};

/// Looks in from each edge of its parent in turn.
class Visitor : public Component {
    void OnEnable() override { StartRoutine(Visit()); }

    Routine Visit() {
        using RectTransformExtensions::MoveFromParentEdge;
        using enum PennerEasingFunctionType;
        constexpr float outside = -60, inside = 10;
        while (true)
            for (const Edge edge : {Edge::Left, Edge::Top, Edge::Right, Edge::Bottom}) {
                // The last slide left the object beyond another edge. Anchors and position go back
                // to the middle, so that each turn starts alike.
                Object().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
                Object().SetAnchoredPosition({});
                co_await MoveFromParentEdge(Object(), edge, outside, inside, 0.5f, 0, true, BackEaseOut, false);
                co_await Seconds(0.8);
                // The same slide with its two ends swapped: it came from -60 to 10 and now goes
                // from 10 to -60.
                co_await MoveFromParentEdge(Object(), edge, inside, outside, 0.3f, 0, true, CubicEaseIn, false);
            }
    }
};

/// Pretends, while its child appears, that the screen has a notch and a bar at the bottom.
class Notched : public Component {
    void OnStart() override { StartRoutine(Appear()); }

    Routine Appear() {
        constexpr float notch = 0.06f, bar = 0.035f; // shares of the height
        SafeAreaUtil::Instance().Remove();           // The insets are measured once only.
        co_await NextFrame();
        const Vector2 size = Screen::Size();
        // The real safe area is read before the first Resize replaces it, because the second one
        // needs it.
        const Rect free = Screen::SafeArea();
        // The false insets must be in place before the child is switched on, so that it measures
        // them as it appears. On a screen 1000 high the notch takes 60 and the bar 35.
        Screen::Current().Resize(size, {.top = notch * size.y, .bottom = bar * size.y});
        Object().Child(0).SetActive(true);
        // Turns the saved rectangle back into insets. Its y counts from the bottom: if it reaches
        // from 40 to 950 on a screen 1000 high, the bottom inset is 40 and the top one 50.
        Screen::Current().Resize(
            size,
            {.left = free.min.x, .top = size.y - free.Max().y, .right = size.x - free.Max().x, .bottom = free.min.y});
        // Drops the insets measured on the false screen, so that whoever asks next measures the
        // real ones.
        SafeAreaUtil::Instance().Remove();
    }
};

/// Gives the seats below it to players. The first one is the player's own.
class Seating : public Component {
public:
    static void Fields(FieldList& f) { f("players", &Seating::players); }

private:
    void OnStart() override {
        const auto seats = Object().GetComponentsInChildren<LobbyGridViewSlot>();
        // Seats are taken in the order in which they are found below the object. With 3 players
        // and 4 seats, the first is the player's own, two go to enemies and the last is empty.
        // With 0 players the first one is empty too.
        for (int seat = 0; seat < int(seats.size()); ++seat) {
            LobbyGridViewSlot& slot = *seats[std::size_t(seat)];
            if (seat >= players)
                slot.SetAsEmpty();
            else
                seat == 0 ? slot.SetAsPlayer(People::NameOf(seat)) : slot.SetAsEnemy(People::NameOf(seat));
        }
    }

    int players = 0;
};

/// Has the camera on its object draw into a texture, which the proxies show.
class Broadcast : public Component {
public:
    static void Fields(FieldList& f) { f("proxies", &Broadcast::proxies)("size", &Broadcast::size); }

private:
    void OnCreate() override {
        // One square texture is shared: the camera draws into it, and each proxy shows it, so
        // nothing has to be copied between them.
        const auto texture = std::make_shared<RenderTexture>(size, size);
        Object().GetComponent<Camera>()->target = texture;
        for (const Ref<UIProxy>& proxy : proxies)
            proxy->SetTexture(texture);
    }

    int size = 64;
    std::vector<Ref<UIProxy>> proxies;
};

const Registered<Huddle, Team, Collage, Visitor, Notched, Seating, Broadcast> registeredHands;

} // namespace
} // namespace Quarrow::Gallery
