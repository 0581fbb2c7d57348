// What the runtime costs: many objects, many copies, and the frames of a playing screen.
#include "runtime/core/Time.h"
#include "runtime/scene/FieldList.h"
#include "runtime/stage/Stage.h"

#include <benchmark/benchmark.h>

namespace Quarrow::Runtime {
namespace {

using Testing::Stage;

class Drifter : public Component {
public:
    // The markup in the copying benchmark below uses these names as attributes: velocity="0 1" and
    // leader="#Root".
    static void Fields(FieldList& f) { f("velocity", &Drifter::velocity)("leader", &Drifter::leader); }

private:
    void Update() override { Object().SetLocalPosition(Object().LocalPosition() + velocity * Time::Delta()); }

    Vector3 velocity{1, 0, 0};
    Ref<SceneObject> leader;
};
const Registered<Drifter> registeredRuntimeBenchmarks;

void UpdateTenThousandObjects(benchmark::State& state) {
    Stage stage;
    for (int count = 0; count < 10'000; ++count)
        SceneObject::Create("Drifter")->AddComponent<Drifter>();
    // The first frame after the objects are made runs before the loop, so that work done only once
    // isn't timed.
    stage.Frame();
    for (auto _ : state)
        stage.Frame();
}
BENCHMARK(UpdateTenThousandObjects)->Unit(benchmark::kMillisecond);

/// Each of the ten objects has a component with a reference into the tree.
void MakeAndDestroyAThousandCopies(benchmark::State& state) {
    const std::string drifter = R"(<Drifter velocity="0 1" leader="#Root"/>)";
    const std::string leaf = R"(<Object name="Leaf">)" + drifter + "</Object>";
    // With its two leaves a branch has three objects, so the root and its three branches make 1 +
    // 3 * 3 = 10.
    const std::string branch = R"(<Object name="Branch">)" + drifter + leaf + leaf + "</Object>";
    Stage stage;
    stage.resources.Write("Root.xml", "<Object>" + drifter + branch + branch + branch + "</Object>");
    const Ref<SceneObject> original = Resources::LoadTemplate("Root");
    for (auto _ : state) {
        // Each timed round makes and destroys 1,000 copies of ten objects, 10,000 objects in all.
        for (int count = 0; count < 1'000; ++count)
            original->Instantiate()->Destroy();
        // The frame is inside the timed loop, so whatever the destroyed copies leave for it to do
        // counts as a part of their cost.
        stage.Frame();
    }
}
BENCHMARK(MakeAndDestroyAThousandCopies)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Quarrow::Runtime
