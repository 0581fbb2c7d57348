// Components that remove their object from a scene in which it doesn't belong.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

/// Destroys its object on the operating systems whose switch is on. The game never runs inside an editor, so
/// `editorDestroy` does nothing.
class DestroyOnBuild : public Component {
public:
    static void Fields(FieldList& f);

private:
    void OnCreate() override;

    bool editorDestroy = false, iosDestroy = false, androidDestroy = false;
};

/// Destroys its object in every build, when the component starts.
class DestroyOnProduction : public Component {
private:
    void OnStart() override;
};

} // namespace Quarrow::Vexa
