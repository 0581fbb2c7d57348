// Components for a scene that asks the player to update the app.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

class CheckVersion : public Component {
public:
    static constexpr int checkVersion = 153;

    static void Fields(FieldList& f);
    /// Shows the target, unless the version is above checkVersion.
    void VersionCheck(int version);

private:
    Ref<SceneObject> target;
};

class ForceUpdateBehaviour : public Component {
public:
    static void Fields(FieldList& f);
    /// Shows the panel.
    void Active();
    void Quit();

private:
    Ref<SceneObject> panel;
};

} // namespace Quarrow::Vexa
