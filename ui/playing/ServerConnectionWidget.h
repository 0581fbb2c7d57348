// A label for the packets of the battle link, for debug tools.
#pragma once

#include "app/core/Singleton.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class ServerConnectionWidget : public Singleton<ServerConnectionWidget> {
public:
    static void Fields(FieldList& f);

    /// The format has their places in this order. Does nothing where the scene has given it no label.
    void SetPacketMetricsLabel(int count, float timer, std::string_view lastEventType, float packetsPerSecond);

private:
    Ref<Text> packetTimerLabel;
    std::string packetTimerLabelFormat;
};

} // namespace Quarrow::Vexa
