/*
 * Lays out a vertical table of sections, and holds scene objects for the part near the visible
 * area. ReloadData asks the data source for counts and sizes, and stores a rect for each element,
 * measured downwards from the content's top. Filling then requests objects for the elements in
 * reach, and recycling gives far ones back. LateUpdate decides whether a reload, a new fit or a
 * refill is due. The objectToItem map points into the sections, so objects have to go back before
 * the sections are cleared.
 */
#include "ui/widgets/lists/TableRect.h"

#include "app/log/L.h"
#include "app/util/Util.h"
#include "runtime/core/Log.h"
#include "runtime/scene/FieldList.h"
#include "ui/widgets/layout/SafeAreaUtil.h"

#include <algorithm>

namespace Quarrow::Vexa {

const Registered<TableRect, TableRectMarginsGuide, TableRectItemWidthAdapter> registeredTableRect;

namespace {

constexpr float leastFillThreshold = 5;
/// How far the content's pivot may be from the upper edge. Up to there, positions are exact to a thousandth.
constexpr float farthestPivot = 10'000;

/// Rects that only touch don't overlap.
bool Overlap(const Rect& a, const Rect& b) {
    return !a.Intersection(b).IsEmpty();
}

} // namespace

/// Lasts while the table asks its data source, which may call the table back.
struct TableRect::Turn {
    // Turns must not be nested, since the inner one would clear the mark while the outer one still
    // needs it. ReloadData, ReloadUI and RecycleChildren therefore ask Postpones first, and
    // Recycle itself opens none.
    explicit Turn(TableRect& table) : table(table) { table.isAsking = true; }
    Turn(const Turn&) = delete;
    ~Turn() { table.isAsking = false; }
    TableRect& table;
};

void TableRect::Fields(FieldList& f) {
    QWScrollRect::Fields(f);
    f("leftMargin", &TableRect::leftMargin)("rightMargin", &TableRect::rightMargin);
    f("topMargin", &TableRect::topMargin)("bottomMargin", &TableRect::bottomMargin);
    f("sectionSpacing", &TableRect::sectionSpacing)("itemSpacing", &TableRect::itemSpacing);
    f("lineSpacing", &TableRect::lineSpacing)("stickyHeaders", &TableRect::stickyHeaders);
    f("minimumContentHeight", &TableRect::minimumContentHeight);
    f("skipUpdateTableRect", &TableRect::skipUpdateTableRect)("recycleDelta", &TableRect::recycleDelta);
}

void TableRect::OnCreate() {
    QWScrollRect::OnCreate();
    horizontal = false;
    SetLineSpacing(lineSpacing);
}

void TableRect::SetLineSpacing(float value) {
    lineSpacing = value;
    // With a threshold of 0, LateUpdate would refill the table in every frame.
    fillThreshold = std::max(leastFillThreshold, std::abs(value));
}

// The new margins and spacings reach the rects with the next reload; nothing is laid out here.
void TableRect::SetFromMarginsGuide(const TableRectMarginsGuide& guide) {
    leftMargin = guide.leftMargin;
    rightMargin = guide.rightMargin;
    topMargin = guide.topMargin;
    bottomMargin = guide.bottomMargin;
    sectionSpacing = guide.sectionSpacing;
    itemSpacing = guide.itemSpacing;
    SetLineSpacing(guide.lineSpacing);
    stickyHeaders = guide.stickyHeaders;
}

// With a top inset of 44, the offset lets the table reach 44 further up, and the padding begins
// its rows 44 further down, so both together keep the rows in place after a reload. The inset is
// added anew in each call, so a second call for the same edge counts it twice.
void TableRect::AdjustForSafeArea(Edge edge, bool adjustOffset, bool adjustPadding) {
    const Insets insets = SafeAreaUtil::GetInsets();
    SceneObject& rect = Object();
    const auto adjust = [&](float& margin, float inset, Vector2 minOffset, Vector2 maxOffset) {
        if (adjustPadding)
            margin += inset;
        if (adjustOffset)
            rect.SetOffsets(rect.OffsetMin() - minOffset * inset, rect.OffsetMax() + maxOffset * inset);
    };
    if (edge == Edge::Left)
        adjust(leftMargin, insets.left, {1, 0}, {});
    else if (edge == Edge::Right)
        adjust(rightMargin, insets.right, {}, {1, 0});
    else if (edge == Edge::Top)
        adjust(topMargin, insets.top, {}, {0, 1});
    else
        adjust(bottomMargin, insets.bottom, {0, 1}, {});
}

// The layout

Vector2 TableRect::ContentInset() const {
    return {content->Inset(Edge::Left), content->Inset(Edge::Top)};
}

// Notes a full reload for the next LateUpdate if the table is in the middle of asking, whichever
// call was put off.
bool TableRect::Postpones() {
    reloadIsDue |= isAsking;
    return isAsking;
}

void TableRect::ReloadData() {
    if (Postpones())
        return;
    const Turn turn(*this);
    // GiveBack needs the old elements' section and index, and the map points at them, so this
    // comes before the clearing.
    Recycle(true);
    sections.clear();
    objectToItem.clear();
    if (!dataSource)
        return;
    const int count = dataSource->NumberOfSections(*this);
    sections.resize(std::size_t(std::max(count, 0)));
    float top = topMargin;
    for (int section = 0; section < count; ++section) {
        top = LayOutSection(section, top);
        if (section + 1 < count)
            top += dataSourceAdditions ? dataSourceAdditions->SpacingForSection(*this, section) : sectionSpacing;
    }
    laidOutWidth = Object().Size().x;
    // The margin comes on top of the minimum: rows that end at 300, with a minimum of 500 and a
    // margin of 20, give 520.
    laidOutHeight = std::max(top, minimumContentHeight) + bottomMargin;
    FitContent();
}

float TableRect::LayOutSection(int number, float top) {
    SectionData& section = sections[std::size_t(number)];
    const auto layOut = [&](ItemData& element, Vector2 size, float at) {
        element.section = number;
        element.rect = {{0, at}, size};
        return at + size.y;
    };
    section.header.isHeader = section.footer.isFooter = true;
    const float itemsTop = layOut(section.header, dataSource->SizeForHeader(*this, number), top);
    const float itemsBottom = LayOutItems(section, number, itemsTop);
    const float bottom = layOut(section.footer, dataSource->SizeForFooter(*this, number), itemsBottom);
    section.rect = {{0, top}, {Object().Size().x, bottom - top}};
    return bottom;
}

// Places items from left to right and breaks them into lines. In a table 320 wide with margins and
// spacing of 10, items 100 wide start at 10 and 120; a third at 230 would end at 330, beyond 310,
// and starts the next line.
float TableRect::LayOutItems(SectionData& section, int number, float top) {
    const int count = std::max(dataSource->NumberOfItems(*this, number), 0);
    const float rightEnd = Object().Size().x - rightMargin;
    section.items.resize(std::size_t(count));
    float left = leftMargin, lineHeight = 0;
    int row = 0;
    for (int index = 0; index < count; ++index) {
        const Vector2 size = dataSource->SizeForItem(*this, number, index);
        const bool isFirstInLine = index == 0 || section.items[std::size_t(index) - 1].row != row;
        // The first item of a line stays even if it is too wide, as another line would give it no
        // more room.
        if (!isFirstInLine && left + size.x > rightEnd) {
            top += lineHeight + lineSpacing;
            // A negative line spacing can start a line above the one before, and then ItemsBetween
            // can't use a binary search.
            section.isSorted &= lineHeight + lineSpacing >= 0;
            left = leftMargin;
            lineHeight = 0;
            ++row;
        }
        ItemData& item = section.items[std::size_t(index)];
        item.section = number;
        item.index = index;
        item.row = row;
        item.rect = {{left, top}, size};
        left += size.x + itemSpacing;
        lineHeight = std::max(lineHeight, size.y);
        section.tallestItem = std::max(section.tallestItem, size.y);
    }
    return top + lineHeight;
}

void TableRect::FitContent() {
    // Read before the resize, which can shift the content's upper edge, depending on its pivot.
    const double top = Offset(Vertical);
    fittedHeight = Object().Size().y;
    const float height = std::max(fittedHeight, laidOutHeight);
    content->SetSize(Vertical, height);
    // Content that has become far too short begins just out of sight, and so is soon back.
    SetOffset(Vertical, std::min(top, double(height)));
}

void TableRect::ReloadUI(bool reloadEverything) {
    if (Postpones())
        return;
    Refill(reloadEverything ? Recycling::All : Recycling::None);
    TellDelegate();
}

void TableRect::ReloadDataAndUI() {
    ReloadData();
    ReloadUI();
}

// The objects

void TableRect::Refill(Recycling recycling) {
    const Turn turn(*this);
    if (recycling != Recycling::None)
        Recycle(recycling == Recycling::All);
    FillChildren();
    lastContentFillInset = ContentInset();
}

void TableRect::RecycleChildren(bool recycleAll) {
    if (Postpones())
        return;
    const Turn turn(*this);
    Recycle(recycleAll);
}

void TableRect::Recycle(bool recycleAll) {
    const Rect visible = VisibleArea();
    // A negative recycleDelta leaves room beyond the visible part: with -50 and a view from 1000
    // to 1600, objects between 900 and 1700 stay.
    const float top = visible.min.y + 2 * recycleDelta, bottom = visible.Max().y - 2 * recycleDelta;
    for (const Ref<SceneObject>& child : content->Children()) {
        const auto known = objectToItem.find(child->InstanceId());
        if (known == objectToItem.end())
            continue;
        ItemData& element = *known->second;
        // A header that may stick is needed as long as its section can be seen.
        const Rect& needed = stickyHeaders && element.isHeader ? SectionOf(element).rect : element.rect;
        const bool isFar = vertical && (needed.Max().y < top || needed.min.y > bottom);
        if (!recycleAll && !isFar)
            continue;
        // The table forgets the object before it is given away, so an error in the data source
        // leaves no reference to it behind.
        objectToItem.erase(known);
        element.object = nullptr;
        Guarded("a table's data source", [&] { GiveBack(element, child); });
    }
    std::erase_if(objectToItem, [](const auto& known) { return !known.second->object; });
}

void TableRect::GiveBack(const ItemData& element, const Ref<SceneObject>& object) {
    if (!dataSource)
        object->Destroy();
    else if (element.isHeader)
        dataSource->RecycleHeader(*this, element.section, object);
    else if (element.isFooter)
        dataSource->RecycleFooter(*this, element.section, object);
    else
        dataSource->RecycleItem(*this, element.section, element.index, object);
}

Ref<SceneObject> TableRect::Request(const ItemData& element) {
    Ref<SceneObject> object;
    // If the data source throws, the object stays null and the element empty until another filling
    // asks again; the other rows are not held up.
    Guarded("a table's data source", [&] {
        object = element.isHeader   ? dataSource->HeaderItem(*this, element.section)
                 : element.isFooter ? dataSource->FooterItem(*this, element.section)
                                    : dataSource->Item(*this, element.section, element.index);
    });
    return object;
}

bool TableRect::Fulfil(ItemData& element) {
    if (!element.object || element.object->IsDoomed())
        element.object = Request(element);
    if (!element.object)
        return false;
    SceneObject& object = *element.object;
    object.SetActive(true);
    ItemData*& owner = objectToItem[object.InstanceId()];
    // The data source may hand out an object that still belongs to another element. That element
    // loses it, or else both would place the same object.
    if (owner && owner != &element)
        owner->object = nullptr;
    owner = &element;
    if (object.PeekParent() != content.Get())
        object.SetParent(content);
    Place(element);
    return true;
}

void TableRect::Place(const ItemData& element) {
    SceneObject& object = *element.object;
    const Vector2 size = element.rect.size;
    const float pivot = content->Pivot().y;
    // The anchors sit at the content's pivot, so positions are counted upwards from there. Content
    // with its pivot at the top, and an element 50 high at 200 with a centred pivot, give 0 - 200
    // - 25 = -225. The large numbers are subtracted as doubles, before the rounding to float.
    const double pivotsTop = (1.0 - pivot) * content->Size().y;
    object.SetAnchors({0, pivot}, {0, pivot});
    object.SetSize(size);
    object.SetAnchoredPosition({element.rect.min.x + object.Pivot().x * size.x,
                                float(pivotsTop - TopOf(element)) - (1 - object.Pivot().y) * size.y});
}

void TableRect::KeepPivotNear() {
    const float height = content->Size().y;
    if (std::abs(content->AnchoredPosition().y) < farthestPivot || height < farthestPivot)
        return;
    // In content 40,000 high that has scrolled by 10,000, the pivot goes to 1 - 10,000 / 40,000 =
    // 0.75, the visible upper edge. The objects are anchored at the pivot and the offset depends
    // on it, so the offset is read first and set again, and each object is placed anew.
    const double top = Offset(Vertical);
    content->SetPivot({content->Pivot().x, float(1 - top / height)});
    SetOffset(Vertical, top);
    for (const auto& [id, element] : objectToItem)
        if (element->object)
            Place(*element);
}

void TableRect::FillChildren() {
    if (!dataSource)
        return;
    Rect area = VisibleArea();
    // With a threshold of 5 and a view from 100 to 700, the area reaches from 95 to 710: one
    // threshold above and two below.
    area.size += 2 * fillThreshold;
    // The content may move down that far before the next filling.
    area.min.y -= fillThreshold;
    area.size.y += fillThreshold;
    ItemData *first = nullptr, *last = nullptr;
    const auto fulfil = [&](ItemData& element) {
        if (!Fulfil(element))
            return;
        first = first ? first : &element;
        last = &element;
    };
    for (SectionData& section : sections) {
        if (!Overlap(section.rect, area))
            continue;
        // A sticky header is needed while any part of its section is in the area, even if its own
        // place is far above.
        if (stickyHeaders || Overlap(section.header.rect, area))
            fulfil(section.header);
        for (const ItemData& item : section.ItemsBetween(area.min.y, area.Max().y))
            if (Overlap(item.rect, area))
                fulfil(section.items[std::size_t(item.index)]);
        if (Overlap(section.footer.rect, area))
            fulfil(section.footer);
    }
    // If the first filled element doesn't cross the area's upper edge, the row before it is filled
    // too, for example across the spacing between two sections. The lower edge works the same way.
    if (first && first->rect.min.y >= area.min.y)
        FillRowBefore(*first);
    if (last && last->rect.Max().y <= area.Max().y)
        FillRowAfter(*last);
    SortObjects();
}

void TableRect::SortObjects() {
    std::vector<const ItemData*> shown;
    for (const Ref<SceneObject>& child : content->Children())
        if (const auto known = objectToItem.find(child->InstanceId()); known != objectToItem.end())
            shown.push_back(known->second);
    // Sticky headers go last of all, after the rows they slide over; the rest follows section and
    // index, with the footer at the section's end.
    const auto place = [this](const ItemData* element) {
        return std::tuple(stickyHeaders && element->isHeader, element->section, element->isFooter, element->index);
    };
    if (std::ranges::is_sorted(shown, {}, place))
        return;
    std::ranges::sort(shown, {}, place);
    for (const ItemData* element : shown)
        element->object->MoveToLast();
}

bool TableRect::FulfilLine(SectionData& section, int row, int from, int step) {
    bool hasObject = false;
    for (int i = from; i >= 0 && i < int(section.items.size()) && section.items[std::size_t(i)].row == row; i += step)
        hasObject |= Fulfil(section.items[std::size_t(i)]);
    return hasObject;
}

// Goes one step up: from a footer to the last line of its section, from an item to the line before
// or the header, and from a header to the footer of the section before. Where that footer has no
// object, one further step reaches that section's last line.
void TableRect::FillRowBefore(ItemData& element) {
    SectionData& section = SectionOf(element);
    if (element.isFooter) {
        if (!section.items.empty())
            FulfilLine(section, section.items.back().row, section.items.back().index, -1);
    } else if (!element.isHeader) {
        if (!FulfilLine(section, element.row - 1, element.index - 1, -1) && element.row == 0)
            Fulfil(section.header);
    } else if (element.section > 0) {
        ItemData& footer = sections[std::size_t(element.section) - 1].footer;
        if (!Fulfil(footer))
            FillRowBefore(footer);
    }
}

// The mirror image of FillRowBefore: a next header without an object is passed over in favour of
// its section's first line.
void TableRect::FillRowAfter(ItemData& element) {
    SectionData& section = SectionOf(element);
    if (element.isHeader) {
        FulfilLine(section, 0, 0, 1);
    } else if (!element.isFooter) {
        if (!FulfilLine(section, element.row + 1, element.index + 1, 1) && element.row == section.items.back().row)
            Fulfil(section.footer);
    } else if (element.section + 1 < TotalSections()) {
        ItemData& header = sections[std::size_t(element.section) + 1].header;
        if (!Fulfil(header))
            FillRowAfter(header);
    }
}

// Headers at the upper edge

double TableRect::TopOf(const ItemData& element) const {
    const double top = element.rect.min.y;
    if (!stickyHeaders || !element.isHeader || element.section > currentStickySection)
        return top;
    // Take a section from 100 to 500 with a header 40 high. Scrolled to 300, the header is at 300;
    // scrolled to 480, it stops at 500 - 40 = 460, and so leaves the view together with its
    // section.
    const double lowest = double(SectionOf(element).rect.Max().y) - element.rect.size.y;
    const double visibleTop = Offset(Vertical);
    if (element.section < currentStickySection)
        return lowest;
    return top <= visibleTop ? std::min(visibleTop, lowest) : top;
}

bool TableRect::AdjustStickyHeaders() {
    if (!stickyHeaders)
        return false;
    currentStickySection = -1;
    const Rect visible = VisibleArea();
    // No header sticks while part of the top margin is still in view.
    if (topMargin <= 0 || visible.min.y >= topMargin) {
        const auto top = std::ranges::find_if(sections, [&](const auto& one) { return Overlap(one.rect, visible); });
        if (top != sections.end())
            currentStickySection = int(top - sections.begin());
    }
    bool hasHeader = false;
    // Only headers that have an object are placed anew. The result says that there is one, not
    // that one has moved, so with sticky headers the delegate is told even when the table rests.
    for (SectionData& section : sections)
        hasHeader |= section.header.object && Fulfil(section.header);
    return hasHeader;
}

void TableRect::TellDelegate() {
    if (tableDelegate)
        tableDelegate->LayoutDidChange(*this);
}

void TableRect::AdjustAndTell() {
    if (AdjustStickyHeaders())
        TellDelegate();
}

void TableRect::Update() {
    QWScrollRect::Update();
    AdjustAndTell();
}

void TableRect::LateUpdate() {
    QWScrollRect::LateUpdate();
    if (!content)
        return;
    KeepPivotNear();
    const Vector2 size = Object().Size();
    const bool isLaidOut = dataSource && TotalSections() > 0;
    // The flag is cleared before the reload, so a request made during that reload waits for the
    // next frame. A new width changes the line breaks and needs everything laid out again; a new
    // height needs just a new fit and a refill.
    if (std::exchange(reloadIsDue, false) || (isLaidOut && size.x != laidOutWidth))
        return ReloadDataAndUI();
    const bool isResized = isLaidOut && size.y != fittedHeight;
    if (isResized)
        FitContent();
    // Smaller movements are covered by the margin that FillChildren adds around the view.
    const bool hasMoved = !vertical || std::abs(ContentInset().y - lastContentFillInset.y) >= fillThreshold;
    if (!Object().PeekParent() || !dataSource || !(isResized || (hasMoved && !skipUpdateTableRect)))
        return AdjustAndTell();
    Refill(Recycling::Far);
    AdjustStickyHeaders();
    TellDelegate();
}

// Searches

std::span<const TableRect::ItemData> TableRect::SectionData::ItemsBetween(float top, float bottom) const {
    if (!isSorted)
        return items;
    const auto topOf = [](const ItemData& item) { return item.rect.min.y; };
    // Items that begin up to the tallest item's height above the range may still reach into it:
    // with 80 and a range from 500 to 600, those that begin from 420 to 600 are returned. Callers
    // test each one themselves.
    const auto begin = std::ranges::lower_bound(items, top - tallestItem, {}, topOf);
    return {begin, std::ranges::upper_bound(begin, items.end(), bottom, {}, topOf)};
}

const TableRect::ItemData* TableRect::Find(IndexPath path) const {
    if (path.section < 0 || path.section >= TotalSections())
        return nullptr;
    const auto& items = sections[std::size_t(path.section)].items;
    return path.index >= 0 && path.index < int(items.size()) ? &items[std::size_t(path.index)] : nullptr;
}

Ref<SceneObject> TableRect::HeaderAt(int section) const {
    return section >= 0 && section < TotalSections() ? sections[std::size_t(section)].header.object : nullptr;
}

Ref<SceneObject> TableRect::FooterAt(int section) const {
    return section >= 0 && section < TotalSections() ? sections[std::size_t(section)].footer.object : nullptr;
}

Ref<SceneObject> TableRect::ItemAt(IndexPath path) const {
    const ItemData* item = Find(path);
    return item ? item->object : nullptr;
}

TableRect::IndexPath TableRect::IndexPathForSceneObject(const Ref<SceneObject>& item) const {
    const auto known = item ? objectToItem.find(item->InstanceId()) : objectToItem.end();
    return known != objectToItem.end() && known->second->index >= 0
               ? IndexPath{known->second->section, known->second->index}
               : IndexPath();
}

TableRect::IndexPath TableRect::IndexPathForPointInTable(Vector2 point, bool includeClosestIfNotFound) const {
    // Turns a point in the table into one in the content: scrolled by 300, the top inset is -300,
    // and 50 becomes 350.
    point -= ContentInset();
    IndexPath found;
    for (const SectionData& section : sections)
        if (section.rect.Contains(point))
            for (const ItemData& item : section.ItemsBetween(point.y, point.y))
                if (item.rect.Contains(point))
                    found = {item.section, item.index};
    if (found != IndexPath() || !includeClosestIfNotFound)
        return found;
    const ItemData* closest = Closest(point);
    return closest ? IndexPath{closest->section, closest->index} : IndexPath();
}

// Closeness is measured to the items' middles. A point inside a section that has items gets one of
// those, even if an item of another section is closer; otherwise the search takes in the other
// sections, from the point outwards.
const TableRect::ItemData* TableRect::Closest(Vector2 point) const {
    const ItemData* closest = nullptr;
    const auto distanceTo = [&](const ItemData& item) { return glm::distance(point, item.rect.Center()); };
    const auto search = [&](int number) {
        const SectionData& section = sections[std::size_t(number)];
        if (section.items.empty())
            return;
        // No item can be closer than the one beside the point unless it lies within that distance.
        const auto after =
            std::ranges::lower_bound(section.items, point.y, {}, [](auto& item) { return item.rect.min.y; });
        const ItemData& beside = after == section.items.end() ? section.items.back() : *after;
        const float reach = distanceTo(beside);
        for (const ItemData& item : section.ItemsBetween(point.y - reach, point.y + reach))
            if (!closest || distanceTo(item) < distanceTo(*closest))
                closest = &item;
    };

    // The last section that begins above the point, and whether it reaches down to it.
    int above = TotalSections() - 1;
    while (above >= 0 && sections[std::size_t(above)].rect.min.y > point.y)
        --above;
    int below = above + 1;
    if (above >= 0 && sections[std::size_t(above)].rect.Contains(point)) {
        search(above--);
        if (closest)
            return closest;
    }
    while (above >= 0 || below < TotalSections()) {
        if (above >= 0)
            search(above--);
        if (below < TotalSections())
            search(below++);
    }
    return closest;
}

std::vector<TableRect::IndexPath> TableRect::VisibleIndexPaths(bool includeOffscreen, bool fullyContained) const {
    constexpr float inward = 0.1f;
    const double top = Offset(Vertical);
    Rect area{{}, Object().Size()};
    // Takes in one more table height above and one below. Items without an object are still not
    // listed.
    if (includeOffscreen)
        area = {{0, -area.size.y}, area.size * Vector2(1, 3)};
    const auto isVisible = [&](Rect rect) {
        rect.min.y = float(rect.min.y - top);
        if (!fullyContained)
            return Overlap(rect, area);
        // Both corners move inward by 0.1 along the diagonal, so that rounding doesn't drop an
        // item that fills the area exactly. For an item of 30 x 40 that is (0.06, 0.08) at each
        // corner.
        const float diagonal = glm::length(rect.size);
        const Vector2 step = diagonal > 0 ? rect.size * (inward / diagonal) : Vector2();
        return area.Contains(rect.min + step) && area.Contains(rect.Max() - step);
    };
    std::vector<IndexPath> paths;
    for (const Ref<SceneObject>& child : content->Children())
        if (const IndexPath path = IndexPathForSceneObject(child); path != IndexPath() && isVisible(Find(path)->rect))
            paths.push_back(path);
    std::ranges::sort(paths);
    return paths;
}

int TableRect::SortIndexPathAscending(IndexPath one, IndexPath two) {
    return one < two ? -1 : one > two;
}

float TableRect::GetVerticalNormalizedPositionToIndexPath(IndexPath path, TableRectScrollPosition position) const {
    const ItemData* item = Find(path);
    const float height = Object().Size().y, hidden = content->Size().y - height;
    if (!item || hidden <= 0)
        return NormalizedPosition(Vertical);
    // In a table 400 high with content of 1000, 600 is hidden. An item from 450 to 500 gives 450
    // for the top, 275 for the middle and 100 for the bottom, hence 0.25, 0.54 and 0.83, where 1
    // is the content's top. With sticky headers, an item at the top stops below its header.
    float top = item->rect.min.y;
    if (position == TableRectScrollPosition::Middle)
        top = item->rect.Center().y - height / 2;
    else if (position == TableRectScrollPosition::Bottom)
        top = item->rect.Max().y - height;
    else if (stickyHeaders)
        top -= SectionOf(*item).header.rect.size.y;
    return 1 - std::clamp(top, 0.0f, hidden) / hidden;
}

// The companions

void TableRectMarginsGuide::Fields(FieldList& f) {
    using Guide = TableRectMarginsGuide;
    f("leftMargin", &Guide::leftMargin)("rightMargin", &Guide::rightMargin);
    f("topMargin", &Guide::topMargin)("bottomMargin", &Guide::bottomMargin);
    f("sectionSpacing", &Guide::sectionSpacing)("itemSpacing", &Guide::itemSpacing);
    f("lineSpacing", &Guide::lineSpacing)("stickyHeaders", &Guide::stickyHeaders);
}

void TableRectItemWidthAdapter::Fields(FieldList& f) {
    using Adapter = TableRectItemWidthAdapter;
    f("targetPercentage", &Adapter::targetPercentage)("content", &Adapter::content);
    f("minWidth", &Adapter::minWidth)("maxWidth", &Adapter::maxWidth);
}

TableRectItemWidthAdapter::AdaptedWidth TableRectItemWidthAdapter::GetAdaptedWidth() const {
    // The maximum is applied last and wins over a larger minimum. Of 800, a share of 0.5 with a
    // maximum of 300 gives 300, and margins of 250.
    const float whole = content->Size().x, width = std::min(std::max(whole * targetPercentage, minWidth), maxWidth);
    const float margin = (whole - width) / 2;
    L::Class(Util::Format("Adapted width to {0} margins to {1}", width, margin));
    return {width, margin, margin};
}

} // namespace Quarrow::Vexa
