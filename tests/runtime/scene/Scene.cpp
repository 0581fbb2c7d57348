/*
 * Checks the order in which a scene calls the hooks of its components while objects are made,
 * switched, moved, destroyed and loaded. Probes are placed by markup, and each hook writes
 * "object.hook" into the story of the current test, which is then compared as a whole. A test can
 * also hang a reaction on such a step to change the scene from within the hook. Story empties the
 * text, so calling it without using the result skips what came before.
 */
#include "runtime/motion/Tween.h"
#include "runtime/scene/FieldList.h"
#include "tests/support/StageTest.h"

#include <map>

namespace Quarrow::Runtime {
namespace {

class SceneTest : public Testing::StageTest {
public:
    /// What the probes went through since the last call.
    std::string Story() { return std::string(Trim(std::exchange(story, {}))); }

    static inline SceneTest* current = nullptr;
    std::string story;
    std::map<std::string, std::function<void(Component&)>> reactions; // by "object.hook"

private:
    void SetUp() override { current = this; }
    void TearDown() override {
        // Hooks may still run while the stage is taken down, and without a current test the probes
        // keep quiet.
        current = nullptr;
        StageTest::TearDown();
    }
};

class Probe : public Component {
    void OnCreate() override { Tell("create"); }
    void OnEnable() override { Tell("enable"); }
    void OnStart() override { Tell("start"); }
    void Update() override { Tell("update"); }
    void LateUpdate() override { Tell("late"); }
    void OnDisable() override { Tell("disable"); }
    void OnDestroy() override { Tell("destroy"); }
    void OnPause(bool) override { Tell("pause"); }

    void Tell(const std::string& hook) {
        SceneTest* const test = SceneTest::current;
        if (!test)
            return;
        const std::string step = Object().Name() + "." + hook;
        test->story += step + " ";
        // Taking the reaction out of the map first makes it run once, and lets it cause further
        // hooks or add reactions without disturbing the map.
        if (const auto reaction = test->reactions.extract(step))
            reaction.mapped()(*this);
    }
};
// Makes the name Probe known to the markup before any test runs.
const Registered<Probe> registeredScene;

constexpr std::string_view pair = R"(<Object name="a"><Probe/><Object name="b"><Probe/></Object></Object>)";

TEST_F(SceneTest, LeadsComponentsThroughTheirLife) {
    const auto a = Make(pair);
    const auto b = a->Find("b");
    EXPECT_EQ(Story(), "a.create a.enable b.create b.enable");
    Frame();
    EXPECT_EQ(Story(), "a.start b.start a.update b.update a.late b.late");

    a->SetActive(false);
    EXPECT_TRUE(b->ActiveSelf() && !b->IsActive());
    Frame();
    Scene::Current().Pause(true);
    a->SetActive(true);
    // The pause in between isn't told to hidden objects, and start doesn't come a second time.
    EXPECT_EQ(Story(), "a.disable b.disable a.enable b.enable");

    a->GetComponent<Probe>()->SetEnabled(false);
    Scene::Current().Pause(true);
    a->Destroy();
    EXPECT_TRUE(a && b);
    Frame();
    // A switched off component still hears of a pause but isn't updated. Destroy leaves b its
    // update in this frame, and a isn't disabled twice.
    EXPECT_EQ(Story(), "a.disable a.pause b.pause b.update b.late b.disable a.destroy b.destroy");
    EXPECT_TRUE(a.IsDestroyed() && b.IsDestroyed());
}

TEST_F(SceneTest, CreatesAtTheFirstActivationAndStartsOnlyWhatStaysOn) {
    const auto never = Make(R"(<Object name="never" active="false"><Probe/></Object>)");
    const auto late = Make(R"(<Object name="late" active="false"><Probe/></Object>)");
    Make(R"(<Object name="off"><Probe enabled="false"/></Object>)");
    never->Destroy();
    late->SetActive(true);
    late->SetActive(false);
    Frame();
    // An object that was never active gets neither create nor destroy. One that is switched on and
    // off before the frame is created but never started.
    EXPECT_EQ(Story(), "off.create late.create late.enable late.disable");
}

TEST_F(SceneTest, RunsTheStepsOfAFrameInOrder) {
    const auto a = Make(R"(<Object name="a"><Probe/></Object>)");
    Frame();
    Tween::Delay(0, [&] { story += "tween "; });
    // The story comes in as a parameter, which is copied into the coroutine's frame. A capture
    // would belong to the lambda, which is gone once this statement ends.
    a->GetComponent<Probe>()->StartRoutine([](std::string* story) -> Routine {
        co_await NextFrame();
        *story += "routine ";
        co_await EndOfFrame();
        *story += "end ";
    }(&story));
    Make(R"(<Object name="b"><Probe/></Object>)")->Destroy();
    Story();
    Frame();
    EXPECT_EQ(Story(), "b.start a.update b.update routine tween a.late b.late b.disable b.destroy end");
}

TEST_F(SceneTest, HooksMayChangeTheSceneAndMayFail) {
    reactions["a.create"] = [](Component& a) { a.Object().SetActive(false); };
    const auto a = Make(pair);
    EXPECT_EQ(Story(), "a.create");
    a->SetActive(true);
    Story();

    reactions["a.start"] = [](Component&) { Ref<SceneObject>()->Destroy(); };
    reactions["a.update"] = [&](Component&) {
        a->Find("b")->SetActive(false);
        Make(R"(<Object name="c"><Probe/></Object>)");
    };
    Frame();
    // The failed start is reported and the frame goes on. b is hidden before its turn and misses
    // its update, while c, made in the middle of the updates, starts at once and joins in from the
    // late step.
    EXPECT_EQ(Story(), "a.start b.start a.update b.disable c.create c.enable c.start a.late c.late");
    EXPECT_EQ(TakeErrors(), std::vector<std::string>{"A reference is not set"});
    Frame();
    EXPECT_EQ(Story(), "a.update c.update a.late c.late");
}

TEST_F(SceneTest, ADestroyHookMaySaveAChildAndDoomOthers) {
    const auto a = Make(pair), other = SceneObject::Create("other");
    const auto b = a->Find("b");
    // b is a root by the time the children of a are destroyed, so it lives on. The other object is
    // doomed during the clean-up and still goes in the same frame.
    reactions["a.destroy"] = [&](Component&) {
        b->SetParent(nullptr);
        other->Destroy();
    };
    a->Destroy();
    Frame();
    EXPECT_FALSE(a || other);
    EXPECT_TRUE(b->IsActive());
    EXPECT_EQ(Scene::ObjectCount(), 1);
}

TEST_F(SceneTest, WhatADestroyHookPutsIntoATreeThatHasEndedIsDestroyedWithIt) {
    const auto pool = SceneObject::Create("pool"), a = Make(pair);
    reactions["a.destroy"] = [&](Component&) { a->Find("b")->SetParent(pool); };
    // The pool must be destroyed before a, so that its tree has already ended when the hook puts b
    // into it.
    pool->Destroy();
    a->Destroy();
    Frame();
    EXPECT_TRUE(Story().ends_with("a.destroy b.destroy"));
}

TEST_F(SceneTest, EnablesOnlyWhenTheCreationHookHasReturned) {
    reactions["a.create"] = [&](Component& a) {
        // The component is already on its way to being enabled, so this must not call the enable
        // hook inside the creation hook.
        a.SetEnabled(true);
        story += "returns ";
    };
    Make(pair);
    EXPECT_EQ(Story(), "a.create returns a.enable b.create b.enable");
}

TEST_F(SceneTest, AComponentCanLeaveAlone) {
    const auto a = Make(pair);
    const auto probe = a->GetComponent<Probe>();
    Frame();
    Story();
    probe->Remove();
    Frames(2);
    // The component leaves at the end of the frame, after its late update, and the object and its
    // child stay.
    EXPECT_EQ(Story(), "a.update b.update a.late b.late a.disable a.destroy b.update b.late");
    EXPECT_TRUE(probe.IsDestroyed() && a);
}

TEST_F(SceneTest, SwapsScenesInOneStepAndKeepsSurvivors) {
    resources.Write("next.xml",
                    R"(<Object><Object name="x"><Probe/></Object><Object name="y"><Probe/></Object></Object>)");
    const auto old = Make(R"(<Object name="old"><Probe/></Object>)"), survivor = SceneObject::Create("survivor");
    survivor->SetSurvivesLoads(true);
    Frame();
    Story();
    // By the first creation hook the whole new scene stands and the old one is gone, although y
    // itself hasn't been created yet.
    reactions["x.create"] = [&](Component&) { EXPECT_TRUE(Scene::Find("y")->IsActive() && !old); };
    // A missing scene fails right here and leaves the running one as it was.
    EXPECT_THROW(Scene::Load("missing"), Exception);
    Scene::Load("next");
    Frame();
    EXPECT_EQ(Story(), "old.update old.late old.disable old.destroy x.create x.enable y.create y.enable");
    EXPECT_TRUE(survivor);
    // x, y and the survivor: the outer object of the file isn't a root itself.
    EXPECT_EQ(Scene::Roots().size(), 3u);
}

TEST_F(SceneTest, FindsComponentsAndKeepsChildrenInOrder) {
    const auto root = Make(R"(<Object name="r">
        <Object name="a" active="false"><Probe/></Object>
        <Object name="b"><Probe/><Object name="c"><Probe/></Object></Object>
        <Object name="d"><Probe/></Object></Object>)");
    const auto names = [](const std::vector<Ref<Probe>>& probes) {
        std::string all;
        for (const auto& probe : probes)
            all += probe->Object().Name();
        return all;
    };
    EXPECT_EQ(names(root->GetComponentsInChildren<Probe>()), "bcd");
    EXPECT_EQ(names(root->Find("c")->GetComponentsInParents<Probe>()), "cb");
    root->Find("d")->MoveToFirst();
    root->Find("a")->SetSiblingIndex(9);
    // An index beyond the end means the last place, so the children are now d, b, a, and the
    // search goes into b before it reaches a.
    EXPECT_EQ(names(root->GetComponentsInChildren<Probe>(Inactive::Include)), "dbca");
    EXPECT_THROW(root->SetParent(root->Find("c")), Exception);
    EXPECT_EQ(root->Find("b/c")->Path(), "r/b/c");
    EXPECT_EQ(root->GetComponentInChildren<Component>()->TypeName(), "Probe");
}

} // namespace
} // namespace Quarrow::Runtime
