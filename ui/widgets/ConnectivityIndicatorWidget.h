// Shows an icon while the link to the game server is being restored.
#pragma once

#include "app/Names.h"
#include "realtime/connection/IRealTimeServerConnection.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

class ConnectivityIndicatorWidget : public Component {
public:
    static void Fields(FieldList& f);

    /// Follows the link until Teardown. Does nothing if the widget follows a link already.
    void Setup(Ref<IRealTimeServerConnection> connection);
    /// The link may be gone already.
    void Teardown(Ref<IRealTimeServerConnection> connection);

private:
    void OnServerReconnecting(bool isReconnecting);

    Ref<SceneObject> indicatorIcon, steadyIcon; // the second takes the first one's place, and may be null
    bool isSetup = false;
};

} // namespace Quarrow::Vexa
