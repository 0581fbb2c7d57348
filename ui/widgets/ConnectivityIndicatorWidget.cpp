/*
 * Combines two signs of a broken link into one icon: the connection's reconnecting event, and a
 * silence that Update measures. ShowState derives the icons from both, so it has to run after
 * either changes. Whether the notice is active doubles as the memory of the silence.
 */
#include "ui/widgets/ConnectivityIndicatorWidget.h"

namespace Quarrow::Vexa {

const Registered<ConnectivityIndicatorWidget> registeredConnectivityIndicatorWidget;

namespace {
constexpr std::chrono::seconds longSilence{3}; // an answer comes each second
}

void ConnectivityIndicatorWidget::Fields(FieldList& f) {
    f("indicatorIcon", &ConnectivityIndicatorWidget::indicatorIcon);
    f("steadyIcon", &ConnectivityIndicatorWidget::steadyIcon)("notice", &ConnectivityIndicatorWidget::notice);
}

void ConnectivityIndicatorWidget::Update() {
    const bool isSilent = link && link->Silence() >= longSilence;
    // Acts only when the silence begins or ends: at 2.9 seconds nothing happens, at 3 the notice
    // and the icon appear.
    if (isSilent != notice->ActiveSelf()) {
        notice->SetActive(isSilent);
        ShowState();
    }
}

void ConnectivityIndicatorWidget::OnServerReconnecting(bool isReconnecting) {
    isRestoring = isReconnecting;
    ShowState();
}

void ConnectivityIndicatorWidget::ShowState() {
    const bool isBroken = isRestoring || notice->ActiveSelf();
    indicatorIcon->SetActive(isBroken);
    if (steadyIcon)
        steadyIcon->SetActive(!isBroken);
}

void ConnectivityIndicatorWidget::Setup(Ref<IRealTimeServerConnection> connection) {
    // A null connection returns before the exchange, so a later Setup can still succeed.
    if (!connection || std::exchange(isSetup, true))
        return;
    link = connection;
    connection->OnReconnecting.Add(this, &ConnectivityIndicatorWidget::OnServerReconnecting);
    OnServerReconnecting(false);
}

void ConnectivityIndicatorWidget::Teardown(Ref<IRealTimeServerConnection> connection) {
    if (!std::exchange(isSetup, false))
        return;
    link = nullptr;
    // Has to come before the next call, because ShowState reads the notice and would still find
    // the link broken.
    notice->SetActive(false);
    OnServerReconnecting(false);
    if (connection)
        connection->OnReconnecting.Remove(this, &ConnectivityIndicatorWidget::OnServerReconnecting);
}

} // namespace Quarrow::Vexa
