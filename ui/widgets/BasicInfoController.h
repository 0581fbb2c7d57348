// Shows the player's name and id, and keeps them up to date.
#pragma once

#include "app/Names.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

/// Until there is a profile, the labels keep the template's texts.
class BasicInfoController : public Component {
public:
    static void Fields(FieldList& f);

protected:
    void OnEnable() override;

private:
    Routine FollowProfile();
    void ShowBasicInfo();

    Ref<Text> name, gamerId;
    RoutineHandle waiting;
    bool isFollowing = false;
};

} // namespace Quarrow::Vexa
