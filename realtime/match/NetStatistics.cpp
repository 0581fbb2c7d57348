/*
 * Writes the counters of a link as two lines of text, one for received and one for sent traffic.
 * Both only read the fields, so before any packet they show zeros and NOTYPE.
 */
#include "realtime/match/NetStatistics.h"

#include "runtime/format/Format.h"

namespace Quarrow::Vexa {

std::string NetStatistics::GetReadString() const {
    return Format("LastPacketReceivedTime: ${0}, LastPacketReceivedType: {1}, PacketReceivedCount: {2}, "
                  "LastPackedReceivedId: {3}",
                  lastPacketReceivedTime, lastPacketReceivedType, packetReceivedCount, lastPackedReceivedId);
}

std::string NetStatistics::GetSentString() const {
    return Format("LastPacketSentTime: {0}, LastPacketSentType: {1}, PacketSentCount: {2}", lastPacketSentTime,
                  lastPacketSentType, packetSentCount);
}

} // namespace Quarrow::Vexa
