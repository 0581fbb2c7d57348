// How quickly records are read and written, beside the code that Thrift's own generator makes of the same definitions.
// Both turn records into bytes of the compact protocol and back.

#include "SampleMessages.h"
#include "config/compiler/AuthoredConfig.h"
#include "protocol/Encodings.h"
#include "protocol/Thrift.h"
#include "stock_types.h"

#include <benchmark/benchmark.h>
#include <thrift/protocol/TCompactProtocol.h>
#include <thrift/transport/TBufferTransports.h>

#include <algorithm>
#include <cstdio>
#include <map>
#include <stdexcept>

namespace VEXA {
namespace {

struct Ours {
    template <class Record>
    static Record Read(const std::string& bytes) {
        return Decode<Record>(Encoding::Compact, bytes);
    }
    static std::string Write(const auto& record) { return Encode(Encoding::Compact, record); }
};

/// `Protocol` is the class by which the stock code calls Thrift's compact protocol.
template <class Protocol>
struct Stock {
    using Buffer = apache::thrift::transport::TMemoryBuffer;
    using Compact = ::Thrift::Protocol::TCompactProtocolT<Buffer>;

    template <class Record>
    static Record Read(const std::string& bytes) {
        // The buffer only looks at the bytes, but takes no const.
        auto* const first = reinterpret_cast<std::uint8_t*>(const_cast<char*>(bytes.data()));
        Compact in(std::make_shared<Buffer>(first, static_cast<std::uint32_t>(bytes.size())));
        Record record;
        record.read(static_cast<Protocol*>(&in));
        return record;
    }
    static std::string Write(const auto& record) {
        const auto buffer = std::make_shared<Buffer>();
        Compact out(buffer);
        record.write(static_cast<Protocol*>(&out));
        return buffer->getBufferAsString();
    }
};
/// What the generator makes by default: each value goes through a virtual function of the protocol.
using StockDefault = Stock<::Thrift::Protocol::TProtocol>;
/// What it makes with its option "templates": code for this one protocol.
using StockTemplates = Stock<StockDefault::Compact>;

std::string Sorted(std::string bytes) {
    std::sort(bytes.begin(), bytes.end());
    return bytes;
}

/// The message's bytes as both write them. The stock code sorts maps by their keys and ours keeps their order, so the
/// message goes through the stock code first.
template <class StockRecord, class Record>
std::string AgreedBytes(const std::string& message, const Record& record) {
    const std::string ours = Ours::Write(record);
    const std::string stock = StockDefault::Write(StockDefault::Read<StockRecord>(ours));
    if (Sorted(stock) != Sorted(ours) || Ours::Write(Ours::Read<Record>(stock)) != stock)
        throw std::runtime_error("the two write different bytes for the " + message);
    return stock;
}

template <class Code, class Record>
void Measure(const std::string& message, const std::string& code, const std::string& bytes) {
    benchmark::RegisterBenchmark((message + ", read/" + code).c_str(), [bytes](benchmark::State& state) {
        for (auto _ : state) {
            const auto record = Code::template Read<Record>(bytes);
            benchmark::DoNotOptimize(&record);
        }
    });
    benchmark::RegisterBenchmark((message + ", write/" + code).c_str(), [bytes](benchmark::State& state) {
        const auto record = Code::template Read<Record>(bytes);
        for (auto _ : state)
            benchmark::DoNotOptimize(Code::Write(record));
    });
}

template <class StockRecord, class Record>
void MeasureAll(const std::string& message, const Record& record) {
    const std::string bytes = AgreedBytes<StockRecord>(message, record);
    std::printf("%-14s %6zu bytes, the same from both\n", message.c_str(), bytes.size());
    Measure<Ours, Record>(message, "ours", bytes);
    Measure<StockDefault, StockRecord>(message, "stock", bytes);
    Measure<StockTemplates, StockRecord>(message, "templates", bytes);
}

/// One line for each message and direction, with the best time of each side: other work on the machine makes a run
/// slower, never faster.
class Table : public benchmark::BenchmarkReporter {
public:
    bool ReportContext(const Context&) override { return true; }

    void ReportRuns(const std::vector<Run>& runs) override {
        for (const Run& run : runs) {
            if (run.run_type != Run::RT_Iteration)
                continue;
            const std::string& name = run.run_name.function_name;
            const std::size_t slash = name.find('/');
            const double time = run.GetAdjustedCPUTime() / 1000;
            double& best = lines[name.substr(0, slash)].try_emplace(name.substr(slash + 1), time).first->second;
            best = std::min(best, time);
        }
    }

    void Finalize() override {
        std::printf("\n%-20s %10s %10s %10s %12s %16s\n", "microseconds", "ours", "stock", "templates", "ours/stock",
                    "ours/templates");
        for (auto& [line, best] : lines)
            std::printf("%-20s %10.1f %10.1f %10.1f %12.2f %16.2f\n", line.c_str(), best["ours"], best["stock"],
                        best["templates"], best["ours"] / best["stock"], best["ours"] / best["templates"]);
    }

private:
    std::map<std::string, std::map<std::string, double>> lines;
};

} // namespace
} // namespace VEXA

int main(int argc, char** argv) {
    using namespace VEXA;
    // The sides take turns, so that a slow moment of the machine hits all of them.
    std::vector<const char*> arguments{argv[0], "--benchmark_enable_random_interleaving=true",
                                       "--benchmark_repetitions=40", "--benchmark_min_time=0.02"};
    arguments.insert(arguments.end(), argv + 1, argv + argc);
    int count = static_cast<int>(arguments.size());
    benchmark::Initialize(&count, const_cast<char**>(arguments.data()));
    if (benchmark::ReportUnrecognizedArguments(count, const_cast<char**>(arguments.data())))
        return 1;

    MeasureAll<StockRecords::config_Data>("configuration", Config::ReadAuthoredConfig(CONFIG));
    MeasureAll<StockRecords::profile_Player>("player", MakePlayer());
    MeasureAll<StockRecords::protocol_realtime_ClientMessage>("battle batch", MakeBattleBatch());
    Table table;
    benchmark::RunSpecifiedBenchmarks(&table);
}
