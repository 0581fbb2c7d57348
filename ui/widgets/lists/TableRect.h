// A long vertical list that has objects only for the rows near the visible part. A data source says how many there are
// and hands them out:
//
//     <Object name="List" anchors="fill">
//       <TouchArea/> <RectClip/> <TableRect content="#Content" lineSpacing="5" topMargin="8"/>
//       <Object name="Content" anchors="top-fill"/>
//     </Object>
//
//     table->dataSource = Ref(this);     // this is an ITableDataSource
//     table->ReloadDataAndUI();
#pragma once

#include "ui/widgets/layout/QWScrollRect.h"

#include <span>
#include <unordered_map>

namespace Quarrow::Vexa {

class TableRect;

/// A table has sections, each with a header, items from left to right in as many lines as they need, and a footer. Of a
/// size, only the width and the height count. The data source owns the objects; a null object isn't shown, and is asked
/// for again at the next filling.
class ITableDataSource {
public:
    virtual int NumberOfSections(TableRect& table) = 0;
    virtual int NumberOfItems(TableRect& table, int section) = 0;
    virtual Vector2 SizeForItem(TableRect& table, int section, int index) = 0;
    virtual void RecycleItem(TableRect& table, int section, int index, Ref<SceneObject> object) = 0;
    virtual Ref<SceneObject> Item(TableRect& table, int section, int index) = 0;
    virtual Vector2 SizeForHeader(TableRect&, int /*section*/) { return {}; }
    virtual void RecycleHeader(TableRect&, int /*section*/, Ref<SceneObject>) {}
    virtual Ref<SceneObject> HeaderItem(TableRect&, int /*section*/) { return nullptr; }
    virtual Vector2 SizeForFooter(TableRect&, int /*section*/) { return {}; }
    virtual void RecycleFooter(TableRect&, int /*section*/, Ref<SceneObject>) {}
    virtual Ref<SceneObject> FooterItem(TableRect&, int /*section*/) { return nullptr; }

protected:
    ~ITableDataSource() = default;
};

/// A data source with its own space after each section.
class ITableDataSourceAdditions : public ITableDataSource {
public:
    virtual float SpacingForSection(TableRect& table, int section) = 0;

protected:
    ~ITableDataSourceAdditions() = default;
};

class ITableDelegate {
public:
    virtual void LayoutDidChange(TableRect& table) = 0;

protected:
    ~ITableDelegate() = default;
};

class TableRectMarginsGuide;

/// Positions in the table count from the top left corner of its content, to the right and downwards, in canvas units:
/// the `min` of a Rect is its upper left corner here.
///
/// Far down a long list the table moves the content's pivot along, so that all positions stay small and exact. Read and
/// set the scroll position with NormalizedPosition, and not with the content's anchored position.
///
/// A table that is resized fits itself to its new size. A reload that the data source asks for while the table is
/// asking it comes in the next frame.
class TableRect : public QWScrollRect {
public:
    struct IndexPath {
        int section = -1, index = -1; // -1 for none
        auto operator<=>(const IndexPath&) const = default;
    };
    enum class TableRectScrollPosition { Top, Middle, Bottom };

    // All are weak, and null once their target is gone. The table shows a change with ReloadDataAndUI.
    Ref<ITableDataSource> dataSource;
    Ref<ITableDataSourceAdditions> dataSourceAdditions;
    Ref<ITableDelegate> tableDelegate;

    float leftMargin = 0, rightMargin = 0, topMargin = 0, bottomMargin = 0;
    /// The space between a section's footer and the next header, and between the items of a line.
    float sectionSpacing = 0, itemSpacing = 0;
    /// Whether the header of the topmost section stays at the upper edge.
    bool stickyHeaders = false;
    /// The least height of the content. 0 for none.
    float minimumContentHeight = 0;
    /// Whether scrolling leaves the objects as they are.
    bool skipUpdateTableRect = false;
    /// An object is taken back when it is twice this far inside the visible part's edges. So this is negative.
    float recycleDelta = -20;

    static void Fields(FieldList& f);

    float LineSpacing() const { return lineSpacing; }
    void SetLineSpacing(float value);
    void SetFromMarginsGuide(const TableRectMarginsGuide& guide);
    /// Adds the part of that edge that a notch or a bar covers to the margin, and moves the table's own edge by it.
    void AdjustForSafeArea(Edge edge, bool adjustOffset = true, bool adjustPadding = true);

    /// Takes all objects back, and asks the data source for the whole layout. Nothing is shown until ReloadUI.
    void ReloadData();
    void ReloadUI(bool reloadEverything = false);
    void ReloadDataAndUI();
    /// Takes back the objects that are far outside the visible part, or all.
    void RecycleChildren(bool recycleAll = false);

    int TotalSections() const { return int(sections.size()); }
    /// -1 if no header is held at the upper edge.
    int CurrentStickySection() const { return currentStickySection; }

    // These are null for what isn't shown.
    Ref<SceneObject> HeaderAt(int section) const;
    Ref<SceneObject> FooterAt(int section) const;
    Ref<SceneObject> ItemAt(IndexPath path) const;
    Ref<SceneObject> ItemAt(int section, int index) const { return ItemAt(IndexPath{section, index}); }
    /// None for a header, a footer and a strange object.
    IndexPath IndexPathForSceneObject(const Ref<SceneObject>& item) const;
    /// The point counts from the upper left corner of the table itself.
    IndexPath IndexPathForPointInTable(Vector2 point, bool includeClosestIfNotFound = false) const;
    /// The items that are shown, in order. The visible part can be extended by its own height at both ends.
    std::vector<IndexPath> VisibleIndexPaths(bool includeOffscreen = false, bool fullyContained = false) const;
    /// Where to scroll for the item to be there. An unknown item gives the present position.
    float GetVerticalNormalizedPositionToIndexPath(IndexPath path, TableRectScrollPosition position) const;
    /// Negative if the first one comes before the second, positive if it comes after it, and 0 if they are the same.
    static int SortIndexPathAscending(IndexPath one, IndexPath two);

protected:
    // An override must call these.
    void OnCreate() override;
    void Update() override;
    void LateUpdate() override;

private:
    struct ItemData {
        int section = -1, index = -1, row = -1; // headers and footers only have the first
        bool isHeader = false, isFooter = false;
        Rect rect;
        Ref<SceneObject> object;
    };
    struct SectionData {
        ItemData header, footer;
        std::vector<ItemData> items;
        float tallestItem = 0;
        bool isSorted = true; // whether no item is higher up than the one before it
        Rect rect;

        /// A run of items, with all that overlap the part between these heights.
        std::span<const ItemData> ItemsBetween(float top, float bottom) const;
    };

    struct Turn;
    enum class Recycling { None, Far, All };

    Vector2 ContentInset() const;
    Rect VisibleArea() const { return {-ContentInset(), Object().Size()}; }

    SectionData& SectionOf(const ItemData& element) { return sections[std::size_t(element.section)]; }
    const SectionData& SectionOf(const ItemData& element) const { return sections[std::size_t(element.section)]; }

    float LayOutSection(int number, float top);
    float LayOutItems(SectionData& section, int number, float top);
    /// Makes the content as high as its layout, and at least as high as the table.
    void FitContent();

    /// Whether the data source is being asked. If so, the table reloads in the next frame.
    bool Postpones();
    void Refill(Recycling recycling);
    void Recycle(bool recycleAll);
    void FillChildren();
    /// Brings the objects into the order of the list, which is that of the Tab key. Sticky headers come last, in front.
    void SortObjects();
    bool Fulfil(ItemData& element);
    void Place(const ItemData& element);
    /// Moves the content's pivot to the upper edge of the visible part if it is far from there.
    void KeepPivotNear();
    Ref<SceneObject> Request(const ItemData& element);
    void GiveBack(const ItemData& element, const Ref<SceneObject>& object);
    void FillRowBefore(ItemData& element);
    void FillRowAfter(ItemData& element);
    /// Fulfils the items of one line, and returns whether there was an object.
    bool FulfilLine(SectionData& section, int row, int from, int step);

    /// The top of the element as it is shown, which for a header may differ from its rect's.
    double TopOf(const ItemData& element) const;
    /// Returns whether there was a header to place.
    bool AdjustStickyHeaders();
    void TellDelegate();
    void AdjustAndTell();

    const ItemData* Find(IndexPath path) const;
    const ItemData* Closest(Vector2 point) const;

    float lineSpacing = 0;
    float fillThreshold = 5; // how far the content moves before the table is filled again
    int currentStickySection = -1;
    std::vector<SectionData> sections;
    std::unordered_map<std::int32_t, ItemData*> objectToItem; // by the objects' instance ids
    Vector2 lastContentFillInset;
    float laidOutWidth = 0, laidOutHeight = 0; // the table's width at the last layout, and the height that came out
    float fittedHeight = 0;                    // the table's height when the content was last fitted to it
    bool isAsking = false, reloadIsDue = false;
};

/// Holds the settings of a table on an object of the template.
class TableRectMarginsGuide : public Component {
public:
    float leftMargin = 0, rightMargin = 0, topMargin = 0, bottomMargin = 0;
    float sectionSpacing = 0, itemSpacing = 0, lineSpacing = 0;
    bool stickyHeaders = false;

    static void Fields(FieldList& f);
};

/// Computes the width of items as a share of the content's width, within limits.
class TableRectItemWidthAdapter : public Component {
public:
    struct AdaptedWidth {
        float width, leftMargin, rightMargin;
    };

    float targetPercentage = 1, minWidth = 0, maxWidth = 0;
    Ref<SceneObject> content;

    static void Fields(FieldList& f);

    AdaptedWidth GetAdaptedWidth() const;
};

} // namespace Quarrow::Vexa
