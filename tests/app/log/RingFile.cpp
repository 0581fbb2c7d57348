/*
 * Checks the bytes of a ring file in which new entries overwrite the oldest and a sentinel marks
 * the place where the newest ends. Write puts entries at the sentinel and moves it behind them,
 * and CopyTo restores the order by placing what follows the sentinel before what precedes it.
 * LogQueue stands in front of the ring and collects entries from several threads.
 */
#include "app/log/RingFile.h"

#include "app/log/LogQueue.h"
#include "runtime/device/Files.h"
#include "runtime/stage/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <sstream>
#include <thread>

namespace Quarrow::Testing {
namespace {

using namespace Vexa;
using Entries = std::vector<std::string>;

const std::string sentinel(RingFile::sentinelBytes);

class Ring : public testing::Test {
protected:
    std::string Bytes() const { return Runtime::ReadFile(path).value(); }
    std::string Ordered() const {
        RingFile(path).CopyTo(copy, "");
        return Runtime::ReadFile(copy).value();
    }

    TemporaryFolder folder;
    const std::filesystem::path path = folder.Path() / "ring", copy = folder.Path() / "copy";
};

TEST_F(Ring, WrapsAround) {
    const std::string start(20, '.');
    // The limit is 40 bytes and the sentinel takes 13. In the second case the entry and its two
    // line ends make 24 bytes: 20 fill the places from 20 to 39 and 4 go to the front. The
    // sentinel follows, and 3 dots of the old text are left: 4 + 13 + 3 + 20 = 40.
    const struct {
        std::string before, entry, after;
    } cases[] = {
        {"a\n\n" + sentinel, "b", "a\n\nb\n\n" + sentinel},
        {start + sentinel + "old", "0123456789ABCDEFGHIJxy", "xy\n\n" + sentinel + "...0123456789ABCDEFGHIJ"},
        {start + sentinel + "olderrr", "0123456789", sentinel + ".......0123456789\n\n"}, // the sentinel doesn't fit
        {start + sentinel, "0123456789ABCDEFGHI", "\n" + sentinel + "......0123456789ABCDEFGHI\n"},
        {start, "a", "a\n\n" + sentinel + "...."},                  // without a sentinel
        {start + sentinel + start, "a", "a\n\n" + sentinel},        // too large
        {sentinel, "<" + sentinel + ">", "<???\n>\n\n" + sentinel}, // a forged one
        {sentinel, std::string(80, 'x') + "y", "y\n\n" + sentinel + std::string(24, 'x')}};
    for (const auto& [before, entry, after] : cases) {
        folder.Write("ring", before);
        RingFile(path, 40).Write(Entries{entry});
        EXPECT_EQ(Bytes(), after);
    }
}

TEST_F(Ring, AnEmptyBatchTouchesNothing) {
    RingFile(path).Write({});
    EXPECT_FALSE(std::filesystem::exists(path));
}

TEST_F(Ring, FindsTheSentinelAmongBrokenCharactersAndAcrossChunks) {
    // The sentinel starts at the offset, so these values place it before, across and behind the
    // boundary at 4096 bytes. Each \xF0 begins a UTF-8 character that is never completed, and the
    // old part begins in the middle of one.
    for (int offset = 4080; offset <= 4098; ++offset) {
        const std::string newest = "\x9F\r\n" + std::string(std::size_t(offset - 3), '\xF0');
        folder.Write("ring", newest + sentinel + "\x93old");
        ASSERT_EQ(Ordered(), "\x93old" + newest) << offset;
    }
}

TEST_F(Ring, TheCopyIsAlwaysTheEndOfAllThatWasWritten) {
    std::string all;
    for (int i = 0; i < 150; ++i) {
        const std::string entry = std::to_string(i) + "📝é" + std::string(std::size_t(i * 7 % 23), '-');
        // A new RingFile for each entry has to find its place from the file alone. The changing
        // lengths and the multibyte characters let the wrap fall at many places, also inside a
        // character.
        RingFile(path, 100).Write(Entries{entry});
        all += entry + "\n\n";
        const std::string ordered = Ordered();
        ASSERT_TRUE(all.ends_with(ordered)) << i;
        // Wrapping may cost some room but no more than two sentinels: at least 100 - 2 * 13 = 74
        // bytes must survive once that much has been written.
        ASSERT_GE(ordered.size(), std::min(all.size(), 100 - 2 * sentinel.size()));
        ASSERT_LE(Bytes().size(), 100u);
    }
}

TEST_F(Ring, ThreadsLoseAndMixNothing) {
    constexpr int threads = 3, each = 200;
    LogQueue queue{RingFile(path)};
    {
        // The writer is declared before the talkers and so is destroyed after them. It is told to
        // stop only when all entries have been added.
        const std::jthread writer(std::bind_front(&LogQueue::ProcessQueue, &queue));
        std::vector<std::jthread> talkers;
        for (int thread = 0; thread < threads; ++thread)
            talkers.emplace_back([&, thread] {
                for (int i = 0; i < each; ++i) {
                    queue.Add(std::to_string(thread) + " " + std::to_string(i));
                    // Copies and flushes from the talkers compete with the writer for the same
                    // ring, which must neither repeat nor reorder an entry.
                    if (i % 10 == 0)
                        thread == 0 ? queue.CopyTo(copy, "") : queue.Flush();
                }
            });
    }
    std::vector<int> counts(threads);
    std::istringstream entries(Ordered());
    for (int thread, i; entries >> thread >> i;)
        ASSERT_EQ(i, counts.at(std::size_t(thread))++);
    EXPECT_EQ(counts, std::vector(threads, each));
}

TEST_F(Ring, AQueueThatNobodyEmptiesKeepsWhatTheRingWould) {
    // The ring is made twice the usual size so that it doesn't cut anything itself. Its first byte
    // then shows where the queue's own limit fell: "a" and "b" were dropped.
    LogQueue queue{RingFile(path, 2 * RingFile::maxFileSize)};
    for (const char letter : std::string("abcdefg"))
        queue.Add(std::string(1 << 20, letter));
    queue.Flush();
    EXPECT_EQ(Bytes().front(), 'c');
}

} // namespace
} // namespace Quarrow::Testing
