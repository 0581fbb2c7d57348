// Stands between a table and lists of models. When the models change, removed rows slide out to the right, and new ones
// slide in from the left:
//
//     rows.Setup(Ref(this), table, 1, false);     // this is an IAnimationDataSource<Player>
//     rows.ReloadAllSections();                   // whenever the players have changed
#pragma once

#include "app/pools/ObjectPool.h"
#include "app/util/LayoutUtils.h"
#include "app/util/Util.h"
#include "runtime/core/Log.h"
#include "runtime/core/Random.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/AtEnd.h"
#include "ui/widgets/layout/RectTransformExtensions.h"
#include "ui/widgets/lists/TableRect.h"

#include <deque>
#include <map>
#include <numeric>
#include <set>

namespace Quarrow::Vexa {

template <class Model>
class AnimationDataSource;

/// The owner of the models and of the rows' objects. Of a size, only the width and the height count.
template <class Model>
class IAnimationDataSource {
public:
    using Adapter = AnimationDataSource<Model>;
    using Comparer = std::function<bool(const Model&, const Model&)>;

    virtual std::vector<Model> ModelsForSection(Adapter& source, int section) = 0;
    /// Tells whether two models stand for the same row.
    virtual Comparer ComparerForSection(Adapter& source, int section) = 0;
    /// For the owner, who passes the number to Setup.
    virtual int NumberOfSections(Adapter& source) = 0;
    virtual Vector2 SizeForItem(Adapter& source, int section, const Model& model) = 0;
    virtual void RecycleItem(Adapter& source, int section, const Model& model, Ref<SceneObject> object) = 0;
    virtual Ref<SceneObject> Item(Adapter& source, int section, const Model& model) = 0;
    virtual Vector2 SizeForHeader(Adapter&, int /*section*/) { return {}; }
    virtual void RecycleHeader(Adapter&, int /*section*/, Ref<SceneObject>) {}
    virtual Ref<SceneObject> HeaderItem(Adapter&, int /*section*/) { return nullptr; }
    virtual Vector2 SizeForFooter(Adapter&, int /*section*/) { return {}; }
    virtual void RecycleFooter(Adapter&, int /*section*/, Ref<SceneObject>) {}
    virtual Ref<SceneObject> FooterItem(Adapter&, int /*section*/) { return nullptr; }

protected:
    ~IAnimationDataSource() = default;
};

template <class Model>
class IAnimationDataSourceAdditions {
public:
    virtual float SpacingForSection(AnimationDataSource<Model>& source, TableRect& table, int section) = 0;

protected:
    ~IAnimationDataSourceAdditions() = default;
};

/// Each row's object slides inside a holder, which the table places. Changes are played one after the other. The table
/// only has a weak reference to its data source, so the owner keeps this object as long as the table shows rows.
template <class Model>
class AnimationDataSource final : public Trackable, public ITableDataSourceAdditions {
public:
    static constexpr float SLIDE_ANIMATION = 0.6f, SLIDE_ANIMATION_DELAY_MAX = 0.1f;
    static constexpr const char* NAME_FORMAT = "{0} - {1}"; // section and index

    /// Called each time a change has laid out the table anew.
    std::function<void()> tableDidReloadCallback;

    AnimationDataSource() = default;
    ~AnimationDataSource() {
        if (itemHolderPool)
            itemHolderPool->Destroy();
        if (holder)
            holder->Destroy();
    }

    const Ref<IAnimationDataSource<Model>>& DataSource() const { return dataSource; }
    const Ref<IAnimationDataSourceAdditions<Model>>& DataSourceAdditions() const { return additions; }
    const Ref<TableRect>& Table() const { return tableRect; }

    /// Loads no rows yet. `animateFirstSetup` is for the first change that follows.
    void Setup(Ref<IAnimationDataSource<Model>> source, Ref<TableRect> table, int sectionCount, bool animateFirstSetup,
               Ref<IAnimationDataSourceAdditions<Model>> sourceAdditions = nullptr) {
        changes.clear();
        reloadTask.Stop();
        table->RecycleChildren(true); // they go back to whom they came from
        dataSource = source;
        additions = sourceAdditions;
        tableRect = table;
        table->dataSource = Ref(this);
        table->dataSourceAdditions = additions ? Ref(this) : nullptr;
        sections.clear();
        sections.resize(std::size_t(sectionCount));
        if (!holder) // or if it was destroyed with the table before
            MakeHolders(table->Object());
        animateSetup = animateFirstSetup;
    }

    void ReloadAllSections() {
        std::vector<int> all(sections.size());
        std::iota(all.begin(), all.end(), 0);
        ReloadSections(all);
    }
    /// Does nothing if the models are the same as before, in the same order. Rows keep the model with which they came.
    void ReloadSections(const std::vector<int>& changedSections) {
        Change change;
        for (const int section : changedSections)
            change[section] = dataSource->ModelsForSection(*this, section);
        const auto differs = [&](const auto& part) { return Differs(part.first, part.second); };
        if (changes.empty() && std::ranges::none_of(change, differs))
            return;
        changes.push_back(std::move(change));
        if (isStarting || reloadTask.IsRunning())
            return;
        isStarting = true;
        Guarded("the changes of a table", [&] {
            if (tableRect->Object().IsActive())
                reloadTask = tableRect->StartRoutine(PlayChanges());
            else
                MakeChanges();
        });
        isStarting = false;
    }

    // What the table asks for.
    int NumberOfSections(TableRect&) override { return int(sections.size()); }
    int NumberOfItems(TableRect&, int section) override { return int(RowsOf(section).size()); }
    Vector2 SizeForItem(TableRect&, int section, int index) override { return RowAt(section, index).size; }
    Ref<SceneObject> Item(TableRect&, int section, int index) override {
        ItemInfo& row = RowAt(section, index);
        if (row.state == AnimationState::Destroyed)
            return nullptr;
        const Ref<SceneObject> content = dataSource->Item(*this, section, row.model);
        const Ref<SceneObject> place = itemHolderPool->SpawnObject();
        place->SetName(Util::Format(NAME_FORMAT, section, index));
        place->SetSize(row.size);
        if (content) {
            RectTransformExtensions::SetParentAndCenter(*content, place);
            content->SetSize(row.size);
        }
        if (!content)
            row.state = AnimationState::None; // An empty row has nothing to slide in, even if it gets an object later.
        else if (row.state == AnimationState::Added)
            SlideIn(row, *content);
        return place;
    }
    void RecycleItem(TableRect&, int section, int index, Ref<SceneObject> object) override {
        ItemInfo& row = RowAt(section, index);
        if (row.slide.IsRunning()) {
            row.slide.Cancel();
            row.EndSlide();
        }
        const Ref<SceneObject> content = object->ChildCount() > 0 ? &object->Child(0) : nullptr;
        if (content)
            content->SetParent(nullptr);
        object->GetComponent<PoolableObject>()->Destroy();
        if (content)
            dataSource->RecycleItem(*this, section, row.model, content);
    }
    Vector2 SizeForHeader(TableRect&, int section) override { return dataSource->SizeForHeader(*this, section); }
    Ref<SceneObject> HeaderItem(TableRect&, int section) override { return dataSource->HeaderItem(*this, section); }
    void RecycleHeader(TableRect&, int section, Ref<SceneObject> object) override {
        dataSource->RecycleHeader(*this, section, object);
    }
    Vector2 SizeForFooter(TableRect&, int section) override { return dataSource->SizeForFooter(*this, section); }
    Ref<SceneObject> FooterItem(TableRect&, int section) override { return dataSource->FooterItem(*this, section); }
    void RecycleFooter(TableRect&, int section, Ref<SceneObject> object) override {
        dataSource->RecycleFooter(*this, section, object);
    }
    float SpacingForSection(TableRect& table, int section) override {
        return additions->SpacingForSection(*this, table, section);
    }

private:
    /// A row is Added until it has slid in, and Removed while it slides out. Then it is Destroyed: it has neither an
    /// object nor a size, and leaves the list at the end of the change.
    enum class AnimationState { None, Added, Removed, Destroyed };

    struct ItemInfo : Trackable {
        ItemInfo(Model model, Vector2 size, AnimationState state) : model(std::move(model)), size(size), state(state) {}

        void Destroy() {
            state = AnimationState::Destroyed;
            size = {};
        }
        void EndSlide() {
            if (state == AnimationState::Removed)
                Destroy();
            else
                state = AnimationState::None;
        }

        Model model;
        Vector2 size;
        AnimationState state;
        Tween slide;
    };
    using Rows = std::vector<std::unique_ptr<ItemInfo>>;
    using Change = std::map<int, std::vector<Model>>; // the new models of some sections

    Rows& RowsOf(int section) { return sections.at(std::size_t(section)); }
    ItemInfo& RowAt(int section, int index) { return *RowsOf(section).at(std::size_t(index)); }

    void MakeHolders(SceneObject& table) {
        holder = SceneObject::Create("ItemHolder", table);
        holder->SetAnchoredPosition(LayoutUtils::OffscreenPositionFromRT(table));
        itemHolderPool.emplace(holder, ObjectPool::DEFAULT_AUTO_INACTIVE_COUNT, table, true);
        itemHolderPool->OptimizeForUi(ObjectPool::DEFAULT_AUTO_INACTIVE_COUNT, table);
    }

    /// The index of the first match, or -1. Looks at the likely place first.
    template <class List, class Matches>
    static int IndexOf(const List& list, int likely, Matches matches) {
        if (likely < int(list.size()) && matches(list[std::size_t(likely)]))
            return likely;
        const auto found = std::ranges::find_if(list, matches);
        return found == list.end() ? -1 : int(found - list.begin());
    }
    /// Where the rows of the models are now, in the order of the models. -1 for new ones.
    std::vector<int> PresentPlaces(int section, const std::vector<Model>& models) {
        const auto isSame = dataSource->ComparerForSection(*this, section);
        std::vector<int> places;
        for (const Model& model : models)
            places.push_back(IndexOf(RowsOf(section), int(places.size()), [&](const auto& row) {
                return row->state != AnimationState::Destroyed && isSame(row->model, model);
            }));
        return places;
    }
    bool Differs(int section, const std::vector<Model>& models) {
        std::vector<int> same(RowsOf(section).size());
        std::iota(same.begin(), same.end(), 0);
        return PresentPlaces(section, models) != same;
    }

    Routine PlayChanges() {
        const AtEnd makeTheRest(*this, [this] { MakeChanges(); });
        while (!changes.empty()) {
            AnimateOut(changes.front(), animateSetup);
            co_await Until([this] { return !IsSliding(); });
            Rebuild(TakeChange(), animateSetup);
            co_await Until([this] { return !IsSliding(); });
            co_await NextFrame();
            animateSetup = true;
        }
    }
    /// Makes all changes that are left at once, because nobody sees the table.
    void MakeChanges() {
        while (!changes.empty()) {
            AnimateOut(changes.front(), false);
            Rebuild(TakeChange(), false);
            animateSetup = true;
        }
    }
    Change TakeChange() {
        Change change = std::move(changes.front());
        changes.pop_front();
        return change;
    }
    bool IsSliding() const {
        return std::ranges::any_of(sections, [](const Rows& rows) {
            return std::ranges::any_of(rows, [](const auto& row) { return row->slide.IsRunning(); });
        });
    }

    void AnimateOut(const Change& change, bool animate) {
        std::set<ItemInfo*> removed;
        for (const auto& [section, models] : change) {
            const auto isSame = dataSource->ComparerForSection(*this, section);
            const Rows& rows = RowsOf(section);
            for (int index = 0; index < int(rows.size()); ++index) {
                ItemInfo& row = *rows[std::size_t(index)];
                if (IndexOf(models, index, [&](const Model& model) { return isSame(row.model, model); }) < 0)
                    removed.insert(&row);
            }
        }
        for (const TableRect::IndexPath path : tableRect->VisibleIndexPaths(true)) {
            ItemInfo& row = RowAt(path.section, path.index);
            const Ref<SceneObject> place = tableRect->ItemAt(path);
            if (animate && place->ChildCount() > 0 && removed.erase(&row))
                SlideOut(row, place->Child(0));
        }
        for (ItemInfo* row : removed)
            row->Destroy();
    }

    /// Gives the changed sections their new rows, if there is any difference.
    void Rebuild(const Change& change, bool animate) {
        std::map<int, Rows> changed;
        for (const auto& [section, models] : change)
            if (Differs(section, models))
                changed[section] = NewRows(section, models, animate);
        if (changed.empty())
            return;
        tableRect->RecycleChildren(true);
        for (auto& [section, rows] : changed)
            RowsOf(section) = std::move(rows);
        tableRect->ReloadDataAndUI();
        if (tableDidReloadCallback)
            tableDidReloadCallback();
    }
    Rows NewRows(int section, const std::vector<Model>& models, bool animate) {
        Rows rows;
        for (const int place : PresentPlaces(section, models)) {
            if (place < 0) {
                const Model& model = models[rows.size()];
                rows.push_back(std::make_unique<ItemInfo>(model, dataSource->SizeForItem(*this, section, model),
                                                          animate ? AnimationState::Added : AnimationState::None));
            } else {
                const ItemInfo& row = RowAt(section, place);
                rows.push_back(std::make_unique<ItemInfo>(row.model, row.size, AnimationState::None));
            }
        }
        return rows;
    }

    void SlideIn(ItemInfo& row, SceneObject& content) {
        content.SetAnchoredPosition({-row.size.x, 0});
        Slide(row, content, 0, Ease::BackOut);
    }
    void SlideOut(ItemInfo& row, SceneObject& content) {
        row.state = AnimationState::Removed;
        Slide(row, content, row.size.x, Ease::BackIn);
    }
    void Slide(ItemInfo& row, SceneObject& content, float to, Ease ease) {
        const auto move = [content = Ref(content)](float x) {
            if (content)
                content->SetAnchoredPosition({x, 0});
        };
        row.slide = Tween::Value(content.AnchoredPosition().x, to, SLIDE_ANIMATION, move)
                        .Eased(ease)
                        .After(Random::Range(0.0f, SLIDE_ANIMATION_DELAY_MAX))
                        .OwnedBy(row)
                        .Then([&row] { row.EndSlide(); });
    }

    Ref<IAnimationDataSource<Model>> dataSource;
    Ref<IAnimationDataSourceAdditions<Model>> additions;
    Ref<TableRect> tableRect;
    std::vector<Rows> sections;
    Ref<SceneObject> holder; // the template of the pool's objects
    std::optional<ObjectPool> itemHolderPool;
    std::deque<Change> changes; // the first one is being played
    RoutineHandle reloadTask;
    bool animateSetup = true, isStarting = false;
};

} // namespace Quarrow::Vexa
