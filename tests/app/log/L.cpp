/*
 * Sends one fixed set of messages through L, first switched off and then on, and compares the
 * lines that come out. The Shelf template is there as a caller, because some of the calls take
 * their tags from the class and method that they are made in.
 */
#include "app/log/L.h"

#include "tests/support/StageTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Vexa;
using Lines = std::vector<std::string>;

template <class T>
struct Shelf {
    static std::vector<T> Take(int count) {
        // The tag is expected to be plain "Shelf", without the template argument, even though the
        // caller is Shelf<int>.
        L::ClassFormat("{0} of them", count);
        L::Method();
        L::ClassMethod("both");
        return {};
    }
};

class LoggingFacade : public StageTest, public Trackable {
protected:
    LoggingFacade() {
        Log::Current().OnLine.Add(this, [this](const LogLine& line) { lines.push_back(line.message); });
    }
    ~LoggingFacade() override { L::enabled = false; }

    static void SayEverything() {
        L::Score(nullptr);
        L::GroupThreaded("Worker", "busy");
        L::WarningFormat("{0} left", 3);
        // A format that can't be parsed must come out as it stands and not throw.
        L::WarningFormat("{broken", 3);
        L::ErrorView("x");
        Shelf<int>::Take(2);
    }

    Lines lines;
};

TEST_F(LoggingFacade, IsSilentUntilEnabled) {
    SayEverything();
    EXPECT_EQ(lines, Lines());
    EXPECT_EQ(L::GetMethod(), "");

    L::enabled = true;
    SayEverything();
    EXPECT_EQ(lines, (Lines{"#Score #<null>", "#Worker #busy", "Warning: 3 left", "Warning: {broken", "View: x",
                            "#Shelf #2 of them", "#Take #", "#Shelf.Take #both"}));
    // A single error after two rounds shows that the silent round didn't record one either.
    EXPECT_EQ(TakeErrors(), Lines{"View: x"});
}

} // namespace
} // namespace Quarrow::Testing
