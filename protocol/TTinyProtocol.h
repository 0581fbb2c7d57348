// Thrift's compact protocol, but with each text written only once. A table of texts precedes every outermost record,
// and the record contains their indices.
#pragma once

#include "protocol/OrderedMap.h"
#include "protocol/Thrift.h"

#include <thrift/protocol/TCompactProtocol.h>
#include <thrift/transport/TBufferTransports.h>

#include <cstdint>
#include <string>
#include <vector>

namespace Thrift::Protocol {

/// Reads or writes records without message envelopes. An instance serves one body, and can't be used any more after a
/// failure.
class TTinyProtocol : public TVirtualProtocol<TTinyProtocol, TCompactProtocol> {
public:
    using Factory = FactoryOf<TTinyProtocol>;

    explicit TTinyProtocol(std::shared_ptr<TTransport> transport);

    std::uint32_t writeStructBegin(const char* name);
    std::uint32_t writeStructEnd();
    std::uint32_t writeString(const std::string&);

    std::uint32_t readStructBegin(std::string& name);
    std::uint32_t readStructEnd();
    std::uint32_t readString(std::string&);
    /// Takes memory only for the bytes that arrive, whatever size is announced.
    std::uint32_t readBinary(std::string&);
    /// Skips a value. One that may be a text or raw bytes is read as a text. Returns 0 instead of the number of bytes.
    std::uint32_t skip(TType);

private:
    std::uint32_t ReadUnsigned(std::uint32_t&);

    std::vector<std::string> stringArray;                    // the texts of the record being read
    VEXA::OrderedMap<std::string, std::uint32_t> stringDict; // each text's index in the record being written
    std::int32_t structDepth = 0;                            // records that have begun and not ended
    Transport::TTransport* realTrans = nullptr;              // the real transport, while realStream replaces it
    std::shared_ptr<Transport::TMemoryBuffer> realStream;    // collects the record, which is written after the table
};

} // namespace Thrift::Protocol
