/*
 * Writes a record of every type in each of six forms and reads it back, first whole and then
 * spoilt. A form pairs a writing function with the reading one for the same bytes, so the tests
 * can loop over types and forms alike. Filler supplies the content, and as a type is known only at
 * run time, two records are compared by their compact bytes. Spoilt input has to end in a record
 * that can be encoded again or in a TException.
 */
#include "protocol/Encodings.h"

#include "Filler.h"
#include "protocol/FieldNameJson.h"
#include "protocol/TTinyProtocol.h"
#include "protocol/config.h"

#include <gtest/gtest.h>

#include <random>

/// No test needs more at once: an input that announces something big must not get the memory for it.
extern "C" const char* __asan_default_options() {
    // AddressSanitizer asks this function for its options at the start; a single allocation above
    // 16 MB then counts as an error.
    return "max_allocation_size_mb=16";
}

namespace VEXA {
namespace {

struct Form {
    const char* name;
    // These are plain function pointers, so the lambdas behind them can't capture anything; the
    // encoding reaches them as a template argument.
    std::string (*write)(const RecordType&, const void* record);
    void (*read)(std::string bytes, const RecordType&, void* record);
};

template <Encoding encoding>
constexpr Form FormOf(const char* name) {
    return {name, [](const RecordType& type, const void* record) { return Encode(encoding, {{type, record}}); },
            [](std::string bytes, const RecordType& type, void* record) { Decode(encoding, bytes, {{type, record}}); }};
}

template <FieldNameForm form>
constexpr Form FormOf(const char* name) {
    // Reading is not told the form, so the one reader has to take both the pretty and the compact
    // text.
    return {name, [](const RecordType& type, const void* record) { return ToFieldNameJson(type, record, form, true); },
            [](std::string text, const RecordType& type, void* record) { ReadFieldNameJson(text, type, record); }};
}

/// Without the compression around it, which would catch nearly every fault.
constexpr Form TinyAlone{"tiny alone",
                         [](const RecordType& type, const void* record) {
                             const auto buffer = std::make_shared<::Thrift::Transport::TMemoryBuffer>();
                             ::Thrift::Protocol::TTinyProtocol out(buffer);
                             Write(type, record, out);
                             return buffer->getBufferAsString();
                         },
                         [](std::string bytes, const RecordType& type, void* record) {
                             ::Thrift::Protocol::TTinyProtocol in(std::make_shared<::Thrift::Transport::TMemoryBuffer>(
                                 reinterpret_cast<std::uint8_t*>(bytes.data()), bytes.size()));
                             Read(type, record, in);
                         }};

constexpr Form forms[] = {FormOf<Encoding::Tiny>("tiny"),
                          TinyAlone,
                          FormOf<Encoding::Compact>("compact"),
                          FormOf<Encoding::Json>("JSON"),
                          FormOf<FieldNameForm::Pretty>("pretty field names"),
                          FormOf<FieldNameForm::Compact>("compact field names")};

std::string CompactBytes(const RecordType& type, const void* record) {
    return Encode(Encoding::Compact, {{type, record}});
}

class EveryRecord : public testing::TestWithParam<bool> {};

TEST_P(EveryRecord, ComesBackFromEveryForm) {
    const bool withOptional = GetParam();
    for (const RecordType* type : AllRecords()) {
        const auto record = type->make();
        Filler(withOptional).Fill(*type, record.get());
        for (const Form& form : forms) {
            const auto copy = type->make();
            form.read(form.write(*type, record.get()), *type, copy.get());
            EXPECT_EQ(CompactBytes(*type, copy.get()), CompactBytes(*type, record.get()))
                << type->name << " in " << form.name;
        }
    }
}

INSTANTIATE_TEST_SUITE_P(, EveryRecord, testing::Bool());

std::string Spoilt(std::string bytes, std::mt19937& random) {
    // The place may lie just behind the last byte, which substr, replace and insert all accept:
    // ten bytes give places 0 to 10, and at 10 the cut changes nothing while the replacement
    // appends a byte.
    const std::size_t place = random() % (bytes.size() + 1);
    switch (random() % 4) {
    case 0:
        return bytes.substr(0, place);
    case 1:
        return bytes.replace(place, 1, 1, static_cast<char>(random()));
    case 2:
        return bytes.insert(place, 1 + random() % 9, static_cast<char>(random()));
    default:
        for (char& byte : bytes)
            byte = static_cast<char>(random());
        return bytes;
    }
}

TEST(Encodings, EndInARecordOrInAnException) {
    // The fixed seed gives the same damage in each run, so a failure can be repeated.
    std::mt19937 random(1);
    int read = 0, refused = 0;
    for (const RecordType* type : AllRecords()) {
        const auto record = type->make();
        Filler(true).Fill(*type, record.get());
        for (const Form& form : forms) {
            const std::string bytes = form.write(*type, record.get());
            for (int i = 0; i < 5; ++i) {
                const auto result = type->make();
                try {
                    form.read(Spoilt(bytes, random), *type, result.get());
                } catch (const apache::thrift::TException&) {
                    // Only a TException counts as a refusal; any other exception leaves the loop
                    // and fails the test.
                    ++refused;
                    continue;
                }
                // Stands outside the try block, so that a record which was read but can't be
                // written fails the test and isn't counted as refused.
                CompactBytes(*type, result.get());
                ++read;
            }
        }
    }
    // Shows that both outcomes really occur. Each type gives 6 forms times 5 attempts, so 30
    // results.
    EXPECT_GT(read, 1000);
    EXPECT_GT(refused, 1000);
}

TEST(Encodings, HoldRecordsBehindEachOther) {
    const Config::LocalizedString text("a");
    const Config::LocalizedLabel label("b", text);
    for (const Encoding encoding : {Encoding::Tiny, Encoding::Compact, Encoding::Json}) {
        const std::string body = Encode(encoding, text, label);
        Config::LocalizedString textRead;
        Config::LocalizedLabel labelRead;
        // The bytes behind the last record must not disturb the reading.
        Decode(encoding, body + "more", {{text.Type, &textRead}, {label.Type, &labelRead}});
        EXPECT_EQ(textRead.ToString() + labelRead.ToString(), text.ToString() + label.ToString());
        // The same body read for one record gives the first and ignores the second.
        EXPECT_EQ(Decode<Config::LocalizedString>(encoding, body).ToString(), text.ToString());
    }
}

} // namespace
} // namespace VEXA
