// Hides its object, a part of a theme's board template, in battles: their screen puts other things in its place. That
// of tournaments leaves less room too:
//
//     <HiddenInBattle inTournaments="true"/>
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa::Theme {

/// The mode is that of the DravixHub above the object.
class HiddenInBattle : public Component {
public:
    /// Template fields: inTournaments
    static void Fields(FieldList& f);

private:
    void OnCreate() override;

    bool inTournaments = false;
};

} // namespace Quarrow::Vexa::Theme
