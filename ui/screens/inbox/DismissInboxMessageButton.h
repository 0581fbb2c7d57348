// Lets the button on its object close the message in which it stands.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

class DismissInboxMessageButton : public Component {
    void OnStart() override;
    void OnClickHandler();
};

} // namespace Quarrow::Vexa
