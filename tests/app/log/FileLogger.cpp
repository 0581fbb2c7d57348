/*
 * Follows log entries from FileLogger's queue into the ring file and from there into the copy that
 * is shared. Entries are written by a background thread, by an explicit flush or as part of a
 * send, and the tests cover these ways separately. Since the logger is a single instance, it has
 * to be enabled before it accepts entries or starts its thread.
 */
#include "app/log/FileLogger.h"

#include "runtime/device/Files.h"
#include "runtime/stage/Eventually.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Vexa;

const std::string ringEnd(RingFile::sentinelBytes);

class Diagnostics : public StageTest {
protected:
    // The ring is written on another thread, so its content is polled. A file that doesn't exist
    // yet simply compares unequal.
    bool RingBecomes(const std::string& entries) const {
        return Eventually([&] { return ReadFile(ring) == entries + ringEnd; });
    }

    FileLogger& logger = FileLogger::Instance();
    const std::filesystem::path ring = host.facts.persistentFolder / "diagnostics.log";
    const std::filesystem::path copy = host.facts.cacheFolder / "logs" / "vexa.log";
};

TEST_F(Diagnostics, IsOffUntilEnabled) {
    logger.StartLoggingThread();
    logger.EnqueueLog("unheard");
    EXPECT_FALSE(logger.SendLogFile());
    logger.SetIsEnabled(true);
    logger.EnqueueLog("heard", "a backtrace", LogType::Error);
    // The thread was asked for while the logger was off and so didn't start. The entry waits in
    // the queue until the flush writes it, without its backtrace.
    EXPECT_FALSE(std::filesystem::exists(ring));
    logger.ForceWriteQueueToStream();
    EXPECT_EQ(ReadFile(ring), "heard\n\n" + ringEnd);
}

TEST_F(Diagnostics, SharesAnOrderedCopyAndThenWritesOn) {
    logger.SetIsEnabled(true);
    logger.StartLoggingThread();
    logger.EnqueueLog("first");
    ASSERT_TRUE(RingBecomes("first\n\n"));

    // Holding the answer keeps the send running, which gives the test time to look at the copy and
    // to try a second send.
    host.holdsAnswers = true;
    logger.EnqueueLog("second");
    const RoutineHandle send = logger.SendLogFile({{{"version", "1.0"}, {"build", "7"}}});
    Frames(3);
    // The copy begins with the given data, includes "second" although nothing waited for the
    // thread to write it, and lacks the sentinel of the ring.
    EXPECT_EQ(ReadFile(copy), "[StartData]\nversion: 1.0\nbuild: 7\n[EndData]\n\nfirst\n\nsecond\n\n");
    const std::vector<std::string> calls = host.TakeCalls();
    ASSERT_EQ(calls.size(), 1u);
    EXPECT_NE(calls[0].find(copy.string()), std::string::npos) << calls[0];
    EXPECT_TRUE(send.IsRunning() && logger.IsSendingLog());
    EXPECT_FALSE(logger.SendLogFile());

    // An entry logged during a send must not be lost. It has to follow the other two in the ring.
    logger.EnqueueLog("meanwhile");
    host.ReleaseAnswers();
    Frames(3);
    EXPECT_FALSE(send.IsRunning() || logger.IsSendingLog());
    EXPECT_TRUE(RingBecomes("first\n\nsecond\n\nmeanwhile\n\n"));
}

TEST_F(Diagnostics, ASendThatFailsOrIsStoppedEnds) {
    logger.SetIsEnabled(true);
    logger.SendLogFile(); // there is no ring yet
    Frames(3);
    EXPECT_FALSE(logger.IsSendingLog());
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_TRUE(host.TakeCalls().empty());

    logger.EnqueueLog("later");
    // Stopping the routine must also clear the mark that a send is running, or the next one would
    // be refused.
    logger.SendLogFile().Stop();
    Frame();
    EXPECT_TRUE(logger.SendLogFile());
    Frames(5);
    // No thread was started here, so the send itself has to write the waiting entry. Without start
    // data the copy has no heading.
    EXPECT_EQ(ReadFile(copy), "later\n\n");
    EXPECT_FALSE(logger.IsSendingLog());
}

// There is no fixture because the stage must end inside the test. The folder is declared outside
// the block so that the ring can still be read afterwards.
TEST(DiagnosticsAtTheEnd, TheWriterLeavesNothingBehind) {
    const TemporaryFolder home;
    std::filesystem::path ring;
    {
        Stage stage({480, 1038}, home.Path());
        ring = stage.host.facts.persistentFolder / "diagnostics.log";
        FileLogger& logger = FileLogger::Instance();
        logger.SetIsEnabled(true);
        logger.StartLoggingThread();
        logger.EnqueueLog("first");
        ASSERT_TRUE(Eventually([&] { return ReadFile(ring) == "first\n\n" + ringEnd; }));
        // Nothing waits for this entry, so it reaches the file only if the end of the stage writes
        // out the queue.
        logger.EnqueueLog("last words");
    }
    EXPECT_EQ(ReadFile(ring), "first\n\nlast words\n\n" + ringEnd);
}

} // namespace
} // namespace Quarrow::Testing
