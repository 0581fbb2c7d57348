#include "ui/widgets/ConnectivityIndicatorWidget.h"

namespace Quarrow::Vexa {

const Registered<ConnectivityIndicatorWidget> registeredConnectivityIndicatorWidget;

void ConnectivityIndicatorWidget::Fields(FieldList& f) {
    f("indicatorIcon", &ConnectivityIndicatorWidget::indicatorIcon);
}

void ConnectivityIndicatorWidget::Setup(Ref<IRealTimeServerConnection> connection) {
    if (std::exchange(isSetup, true))
        return;
    connection->OnReconnecting.Add(this, &ConnectivityIndicatorWidget::OnServerReconnecting);
    indicatorIcon->SetActive(false);
}

void ConnectivityIndicatorWidget::Teardown(Ref<IRealTimeServerConnection> connection) {
    if (!std::exchange(isSetup, false))
        return;
    indicatorIcon->SetActive(false);
    if (connection)
        connection->OnReconnecting.Remove(this, &ConnectivityIndicatorWidget::OnServerReconnecting);
}

} // namespace Quarrow::Vexa
