// A label with statistics of the battle connection's packets, for debugging.
#pragma once

#include "app/core/Singleton.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class ServerConnectionWidget : public Singleton<ServerConnectionWidget> {
public:
    static void Fields(FieldList& f);

    /// The label's format has placeholders for the values in this order. Does nothing if the scene has set no label.
    void SetPacketMetricsLabel(int count, float timer, std::string_view lastEventType, float packetsPerSecond);

private:
    Ref<Text> packetTimerLabel;
    std::string packetTimerLabelFormat;
};

} // namespace Quarrow::Vexa
