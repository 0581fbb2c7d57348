#include "protocol/CompactMemory.h"

#include "Filler.h"
#include "protocol/Encodings.h"

#include <gtest/gtest.h>
#include <thrift/protocol/TCompactProtocol.h>
#include <thrift/transport/TBufferTransports.h>

namespace VEXA {
namespace {

using apache::thrift::transport::TMemoryBuffer;

std::string WriteWithThrift(const RecordType& type, const void* record) {
    const auto buffer = std::make_shared<TMemoryBuffer>();
    Thrift::TCompactProtocol out(buffer);
    Write(type, record, out);
    return buffer->getBufferAsString();
}

void ReadWithThrift(const RecordType& type, void* record, std::string bytes) {
    const auto size = static_cast<std::uint32_t>(bytes.size());
    const auto buffer = std::make_shared<TMemoryBuffer>(reinterpret_cast<std::uint8_t*>(bytes.data()), size);
    const auto most = static_cast<std::int32_t>(size); // of a text and a container
    Thrift::TCompactProtocolT<TMemoryBuffer> in(buffer, most, most);
    Read(type, record, in);
}

/// What a new record of this type holds after reading, or that the bytes are refused.
std::string Result(const RecordType& type, auto read) {
    const auto record = type.make();
    try {
        read(record.get());
        return Encode(Encoding::Compact, {{type, record.get()}});
    } catch (const apache::thrift::TException&) {
        return "refused";
    }
}

/// The bytes of one record are read as others, too, so that fields are unknown, missing or of another type.
TEST(CompactMemory, DoesWhatThriftDoes) {
    const auto types = AllRecords();
    for (std::size_t i = 0; i < types.size(); ++i) {
        const auto record = types[i]->make();
        Filler(true).Fill(*types[i], record.get());
        const std::string bytes = Encode(Encoding::Compact, {{*types[i], record.get()}});
        ASSERT_EQ(bytes, WriteWithThrift(*types[i], record.get())) << types[i]->name;
        for (std::size_t step = 0; step < 12; ++step) {
            const RecordType& type = *types[(i + step * step) % types.size()];
            EXPECT_EQ(Result(type, [&](void* copy) { Decode(Encoding::Compact, bytes, {{type, copy}}); }),
                      Result(type, [&](void* copy) { ReadWithThrift(type, copy, bytes); }))
                << types[i]->name << " as " << type.name;
        }
    }
}

} // namespace
} // namespace VEXA
