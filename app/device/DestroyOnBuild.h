// Components that take their object out of a scene where it doesn't belong.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

/// On the systems whose switch is on. The game never runs inside an editor, so that switch does nothing.
class DestroyOnBuild : public Component {
public:
    static void Fields(FieldList& f);

private:
    void OnCreate() override;

    bool editorDestroy = false, iosDestroy = false, androidDestroy = false;
};

/// In every build, when it starts.
class DestroyOnProduction : public Component {
private:
    void OnStart() override;
};

} // namespace Quarrow::Vexa
