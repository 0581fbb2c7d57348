#include "app/Names.h"
#include "runtime/scene/FieldList.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

namespace {

/// Lets a scene name the objects that a build of bundles has to restore. The game itself doesn't need them.
class BuildBundlesHolder : public Component {
public:
    static void Fields(FieldList& f) { f("restoreReferences", &BuildBundlesHolder::restoreReferences); }

private:
    std::vector<Ref<SceneObject>> restoreReferences;
};

const Registered<BuildBundlesHolder> registeredBuildBundlesHolder;

} // namespace

} // namespace Quarrow::Vexa
