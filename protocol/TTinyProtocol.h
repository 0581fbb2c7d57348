// Thrift's compact protocol with each text written once: a table of texts precedes every outermost record, and the
// record holds their indices.
#pragma once

#include "protocol/OrderedMap.h"
#include "protocol/Thrift.h"

#include <thrift/protocol/TCompactProtocol.h>
#include <thrift/transport/TBufferTransports.h>

#include <cstdint>
#include <string>
#include <vector>

namespace Thrift::Protocol {

/// For bare records, without message envelopes. One instance reads or writes one body; after a failure it is of no
/// further use.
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
    /// Takes memory only for what is there, whatever size is announced.
    std::uint32_t readBinary(std::string&);
    /// Takes a value that may be a text or raw bytes for a text. Counts no bytes.
    std::uint32_t skip(TType);

private:
    std::uint32_t ReadUnsigned(std::uint32_t&);

    std::vector<std::string> stringArray;                    // of the record being read
    VEXA::OrderedMap<std::string, std::uint32_t> stringDict; // of the record being written: each text's index
    std::int32_t structDepth = 0;                            // records that have begun and not ended
    Transport::TTransport* realTrans = nullptr;              // while the transport is realStream
    std::shared_ptr<Transport::TMemoryBuffer> realStream;    // takes the record, which follows the table
};

} // namespace Thrift::Protocol
