/*
 * Collects layout requests and turns them into passes over whole trees. MeetRequests reduces the
 * pending requests to separate roots, and Rebuild runs one Pass for each, widths before heights.
 * While a pass runs, the shared pass pointer sends Measure to its cache and keeps resizes inside
 * its tree from becoming requests. What still changed size after its turn is requested again once
 * the pass is over.
 */
#include "runtime/canvas/Layout.h"

#include "runtime/canvas/ILayoutController.h"
#include "runtime/canvas/Running.h"
#include "runtime/core/Log.h"

#include <limits>
#include <ranges>
#include <unordered_map>
#include <unordered_set>

namespace Quarrow::Runtime {

namespace {

/// One of the three sizes, while the elements make their offers.
struct BestOffer {
    MeasuredSizes::Size size;
    int priority = std::numeric_limits<int>::min();

    // A higher priority wins, and among equals the larger value. A LayoutElement's 46 at priority
    // 1 beats an Image's 64 at -1, but its default size of -1 is negative and drops out, which
    // leaves the 64.
    void Consider(MeasuredSizes::Size offer, int offerPriority) {
        if (offer.value >= 0 && std::pair(offerPriority, offer.value) > std::pair(priority, size.value))
            *this = {offer, offerPriority};
    }
};

MeasuredSizes AskElements(const SceneObject& object, Axis axis) {
    BestOffer min, preferred, flexible;
    ForEachRunning<ILayoutElement>(object, [&](ILayoutElement& element) {
        Guarded("Measure", [&] {
            const LayoutSizes sizes = element.Measure(axis);
            const bool isGroup = dynamic_cast<ILayoutGroup*>(&element);
            const int priority = element.LayoutPriority();
            min.Consider({sizes.min, isGroup}, priority);
            preferred.Consider({sizes.preferred, isGroup}, priority);
            flexible.Consider({sizes.flexible, isGroup}, priority);
        });
    });
    return {min.size, preferred.size, flexible.size};
}

/// Either the object's groups, or its other controllers.
void RunControllers(const SceneObject& object, Axis axis, bool groups) {
    ForEachRunning<ILayoutController>(object, [&](ILayoutController& controller) {
        if (bool(dynamic_cast<ILayoutGroup*>(&controller)) == groups)
            Guarded("Arrange", [&] { controller.Arrange(axis); });
    });
}

// Climbs while the direct parent has a running group; a plain object in between ends the climb.
SceneObject& TopOfGroups(SceneObject& object) {
    SceneObject* parent = object.PeekParent();
    return parent && FirstRunning<ILayoutGroup>(*parent) ? TopOfGroups(*parent) : object;
}

bool IsBelowAny(const SceneObject& object, const std::unordered_set<const SceneObject*>& others) {
    const SceneObject* parent = object.PeekParent();
    return parent && (others.contains(parent) || IsBelowAny(*parent, others));
}

/// The trees that hold all that is asked for, none inside another.
std::vector<SceneObject*> RootsFor(const std::vector<Ref<SceneObject>>& requests) {
    std::vector<SceneObject*> roots;
    std::unordered_set<const SceneObject*> known;
    for (const Ref<SceneObject>& request : requests) {
        if (!request || !request->IsActive())
            continue;
        SceneObject& root = TopOfGroups(*request);
        // An object without a running controller has nothing to arrange, and the set drops a root
        // that several requests share.
        if (FirstRunning<ILayoutController>(root) && known.insert(&root).second)
            roots.push_back(&root);
    }
    // Gather descends from the outer root, so an inner one would be laid out twice.
    std::erase_if(roots, [&](const SceneObject* root) { return IsBelowAny(*root, known); });
    return roots;
}

} // namespace

/// The layout of one tree. It reaches through plain objects to the groups below them, which may have been resized with
/// them, so that a change settles in one frame.
class Layout::Pass {
public:
    explicit Pass(SceneObject& root) { Gather(root, false); }

    void Run(Axis axis) {
        axisInTurn = axis;
        // The cache is keyed by object alone, so it can hold one axis at a time.
        measured.clear();
        // Parents come first in the list, so going backwards measures children first, and a group
        // then finds their sizes in the cache.
        for (const Member& member : members | std::views::reverse)
            Measured(*member.object, axis);
        for (Member& member : members) {
            // Controllers that aren't groups go first, since a group shares out the size its
            // object has by then.
            RunControllers(*member.object, axis, false);
            member.arrangedSize[axis] = member.object->Size()[axis];
            RunControllers(*member.object, axis, true);
        }
    }

    /// What changed size after its turn, as a width that follows a height does, needs another.
    void RequestLeftovers() const {
        for (const Member& member : members)
            if (glm::distance(member.arrangedSize, member.object->Size()) > 0.01f)
                RequestLayout(*member.object);
    }

    /// Each object is asked once for the axis in turn.
    MeasuredSizes Measured(const SceneObject& object, Axis axis) {
        if (axis != axisInTurn)
            return AskElements(object, axis);
        if (const auto known = measured.find(&object); known != measured.end())
            return known->second;
        // Measuring a group can come back here for its children and grow the map, so the result is
        // inserted afresh afterwards.
        const MeasuredSizes sizes = AskElements(object, axis);
        measured.emplace(&object, sizes);
        return sizes;
    }

    bool Covers(const SceneObject& object) const { return object.IsInside(*members.front().object); }

private:
    struct Member {
        SceneObject* object;
        Vector2 arrangedSize;
    };

    void Gather(SceneObject& object, bool inGroup) {
        // The root is recorded even without a controller, and so is a group's child, whose size
        // the group may set. Other plain objects are walked through without a record.
        if (members.empty() || inGroup || FirstRunning<ILayoutController>(object))
            members.push_back({&object, {}});
        const bool isGroup = FirstRunning<ILayoutGroup>(object);
        for (int index = 0; index < object.ChildCount(); ++index)
            if (SceneObject& child = object.Child(index); child.IsActive() && !child.IsDoomed())
                Gather(child, isGroup);
    }

    std::vector<Member> members; // parents before their children
    std::unordered_map<const SceneObject*, MeasuredSizes> measured;
    Axis axisInTurn = Horizontal;
};

void RequestLayout(SceneObject& object) {
    std::vector<Ref<SceneObject>>& requests = Layout::Current().requests;
    // Catches just a repeat of the latest request; RootsFor merges the others.
    if (object.IsActive() && (requests.empty() || requests.back().Get() != &object))
        requests.emplace_back(object);
}

MeasuredSizes Layout::Measure(SceneObject& object, Axis axis) {
    Pass* pass = Current().pass;
    return pass ? pass->Measured(object, axis) : AskElements(object, axis);
}

std::optional<float> Layout::DrivenSize(const SceneObject& object, Axis axis) {
    std::optional<float> size;
    ForEachRunning<ILayoutController>(object, [&](ILayoutController& controller) {
        if (const std::optional<float> driven = controller.DrivenSize(axis))
            size = driven;
    });
    return size;
}

bool Layout::TakesPart(const SceneObject& child) {
    bool ignores = false;
    ForEachRunning<ILayoutElement>(child, [&](const ILayoutElement& element) { ignores |= element.IgnoresLayout(); });
    return child.IsActive() && !child.IsDoomed() && !ignores;
}

void Layout::RebuildNow(SceneObject& object) {
    // A second pass would replace the pointer to the one in progress and clear it at its end.
    if (Current().pass)
        RequestLayout(object);
    else if (object.IsActive())
        Current().Rebuild(TopOfGroups(object));
}

void Layout::NoteResized(SceneObject& object) {
    // A resize inside the running pass's tree is left to RequestLeftovers, which compares arranged
    // sizes with final ones.
    if (const Pass* pass = Current().pass; !pass || !pass->Covers(object))
        RequestLayout(object);
}

void Layout::MeetRequests() {
    // The list is emptied first, so requests made during these passes wait for the next call.
    for (SceneObject* root : RootsFor(std::exchange(requests, {})))
        Rebuild(*root);
}

void Layout::Rebuild(SceneObject& root) {
    Pass rootPass(root);
    pass = &rootPass;
    rootPass.Run(Horizontal);
    // Runs after the widths have been given out, so that an element can work out its height from
    // its width.
    rootPass.Run(Vertical);
    pass = nullptr;
    rootPass.RequestLeftovers();
    ++passCount;
}

} // namespace Quarrow::Runtime
