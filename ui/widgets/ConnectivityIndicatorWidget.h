// Shows an icon while the link to the game server is broken, and says so when that lasts for some seconds.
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
    void Update() override;
    void OnServerReconnecting(bool isReconnecting);
    void ShowState();

    Ref<SceneObject> indicatorIcon, steadyIcon; // the second takes the first one's place, and may be null
    Ref<SceneObject> notice;                    // tells that the server has been silent for some seconds
    Ref<IRealTimeServerConnection> link;
    bool isSetup = false, isRestoring = false;
};

} // namespace Quarrow::Vexa
