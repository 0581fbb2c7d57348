#include "ui/widgets/ConnectivityIndicatorWidget.h"

namespace Quarrow::Vexa {

const Registered<ConnectivityIndicatorWidget> registeredConnectivityIndicatorWidget;

void ConnectivityIndicatorWidget::Fields(FieldList& f) {
    f("indicatorIcon", &ConnectivityIndicatorWidget::indicatorIcon);
    f("steadyIcon", &ConnectivityIndicatorWidget::steadyIcon);
}

void ConnectivityIndicatorWidget::OnServerReconnecting(bool isReconnecting) {
    indicatorIcon->SetActive(isReconnecting);
    if (steadyIcon)
        steadyIcon->SetActive(!isReconnecting);
}

void ConnectivityIndicatorWidget::Setup(Ref<IRealTimeServerConnection> connection) {
    if (!connection || std::exchange(isSetup, true))
        return;
    connection->OnReconnecting.Add(this, &ConnectivityIndicatorWidget::OnServerReconnecting);
    OnServerReconnecting(false);
}

void ConnectivityIndicatorWidget::Teardown(Ref<IRealTimeServerConnection> connection) {
    if (!std::exchange(isSetup, false))
        return;
    OnServerReconnecting(false);
    if (connection)
        connection->OnReconnecting.Remove(this, &ConnectivityIndicatorWidget::OnServerReconnecting);
}

} // namespace Quarrow::Vexa
