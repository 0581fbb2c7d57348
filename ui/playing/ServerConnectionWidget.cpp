/*
 * Writes packet statistics into an optional label, with a format that is a field like the label
 * itself.
 */
#include "ui/playing/ServerConnectionWidget.h"

#include "runtime/format/Format.h"

namespace Quarrow::Vexa {

const Registered<ServerConnectionWidget> registeredServerConnectionWidget;

void ServerConnectionWidget::Fields(FieldList& f) {
    f("packetTimerLabel", &ServerConnectionWidget::packetTimerLabel);
    f("packetTimerLabelFormat", &ServerConnectionWidget::packetTimerLabelFormat);
}

void ServerConnectionWidget::SetPacketMetricsLabel(int count, float timer, std::string_view lastEventType,
                                                   float packetsPerSecond) {
    // Placeholders count from 0, so {0} is the number of packets and {3} the packets per second.
    if (packetTimerLabel)
        packetTimerLabel->SetContent(Format(packetTimerLabelFormat, count, timer, lastEventType, packetsPerSecond));
}

} // namespace Quarrow::Vexa
