/*
 * Checks the handlers that decide whether a gate is open in a GateContext, which carries the
 * configuration, time, version, language and player. Decide wraps a member in a Gate, hands it to
 * HandleGate and turns the outcome into text, so that faults are compared in the same way as
 * answers. Operators have their operands decided in the same context. Tests that change the
 * context work on a copy of usualContext.
 */
#include "config/Gates.h"

#include "base/Exception.h"

#include <gtest/gtest.h>

namespace VEXA::Config {
namespace {

// Comes first because usualContext is initialised from it, and objects in one source file are
// built in the order they are written.
const Data noConfig;
const GateContext usualContext{.config = noConfig, .time = {}, .ownVersion = "1.0", .activeLanguage = "English"};

/// "yes", "no", or why the gate can't be decided.
template <class Member>
std::string Decide(const Member& member, const GateContext& context) {
    Gate gate;
    gate.member = member;
    // Quarrow::Exception alone becomes text; another exception escapes and fails the test.
    try {
        return GateGeneratedHandlers::HandleGate(gate, context) ? "yes" : "no";
    } catch (const Quarrow::Exception& fault) {
        return fault.what();
    }
}

/// One operand a letter: T holds, F doesn't, ? can't be decided.
OperatorGate Operator(GateOp op, std::string_view operands) {
    OperatorGate gate(op, List<Gate>());
    for (const char operand : operands) {
        // A question mark leaves the new gate without a member, and deciding such a gate throws.
        Gate& last = gate.gates.emplace_back();
        if (operand == 'T')
            last.member = NoOpGate();
        else if (operand == 'F')
            last.member = DisabledGate();
    }
    return gate;
}

TEST(Gates, CombineOthers) {
    const std::string undecided = "empty or too-new gate: Gate()";
    struct Case {
        GateOp op;
        const char* operands;
        std::string result;
    };
    // AND stops at the first F and OR at the first T, but an undecidable gate before that point
    // still throws. NOT reads its first operand alone. IF takes a condition, a gate for when it
    // holds and one for when it doesn't; the last counts with exactly three operands, so F?F is
    // no, while F and F?F? are yes.
    for (const Case& c : std::vector<Case>{
             {GateOp::AND, "", "yes"},
             {GateOp::AND, "TT", "yes"},
             {GateOp::AND, "TF?", "no"},
             {GateOp::AND, "T?F", undecided},
             {GateOp::OR, "", "no"},
             {GateOp::OR, "FF", "no"},
             {GateOp::OR, "FT?", "yes"},
             {GateOp::OR, "F?T", undecided},
             {GateOp::NOT, "T?", "no"},
             {GateOp::NOT, "F?", "yes"},
             {GateOp::NOT, "", "The gate operator NOT has no gate 1."},
             {GateOp::IF, "TT?", "yes"},
             {GateOp::IF, "TF?", "no"},
             {GateOp::IF, "F", "yes"},
             {GateOp::IF, "F?", "yes"},
             {GateOp::IF, "F?T", "yes"},
             {GateOp::IF, "F?F", "no"},
             {GateOp::IF, "F?F?", "yes"},
             {GateOp::IF, "T", "The gate operator IF has no gate 2."},
             {GateOp::IF, "", "The gate operator IF has no gate 1."},
             {GateOp{7}, "T", "unknown gate operator: 7"},
         })
        EXPECT_EQ(Decide(Operator(c.op, c.operands), usualContext), c.result) << NameOf(c.op) << " " << c.operands;
}

TEST(Gates, CompareVersions) {
    struct Case {
        Text lt;
        Text gte;
        const char* version;
        std::string result;
    };
    // lt excludes its own version and gte includes it, and both must hold. A missing number is
    // less than a zero: 1.5.0 reaches 1.5, but 1.5 doesn't reach 1.5.0. An absent bound is no
    // limit, whereas an empty one is a faulty version.
    for (const Case& c : std::vector<Case>{
             {"2.0", absent, "1.9.9", "yes"},
             {"2.0", absent, "2.0", "no"},
             {"2.0", absent, "2.0.1", "no"},
             {absent, "1.5", "1.5", "yes"},
             {absent, "1.5", "1.5.0", "yes"},
             {absent, "1.5.0", "1.5", "no"},
             {"2.0", "1.5", "1.5", "yes"},
             {"2.0", "1.5", "1.4.9", "no"},
             {"1.5", "2.0", "1.7", "no"},
             {absent, absent, "0.0", "yes"},
             {"1.0", "new", "1.0", "no"}, // the second bound doesn't matter
             {"1.0", "new", "0.9", "'new' is no version, which has two to four numbers."},
             {"", absent, "1.0", "'' is no version, which has two to four numbers."},
         }) {
        ClientVersionGate gate;
        gate.lt = c.lt;
        gate.gte = c.gte;
        GateContext context = usualContext;
        context.ownVersion = c.version;
        EXPECT_EQ(Decide(gate, context), c.result) << gate.ToString() << " " << c.version;

        // The version at hand is read before the bounds, so even a gate without bounds, or with a
        // faulty one, complains about dev.
        context.ownVersion = "dev";
        EXPECT_EQ(Decide(gate, context), "'dev' is no version, which has two to four numbers.");
        // A parsed appVersion takes the place of ownVersion, whose faulty text then does no harm.
        context.appVersion = Version::Parse(c.version);
        EXPECT_EQ(Decide(gate, context), c.result) << gate.ToString() << " " << c.version;
    }
}

TEST(Gates, KnowTheLanguage) {
    const LanguageGate gate({"French", "English"});
    GateContext context = usualContext;
    EXPECT_EQ(Decide(gate, context), "yes");
    EXPECT_EQ(Decide(LanguageGate(List<std::string>()), context), "no");
    context.activeLanguage = "english";
    EXPECT_EQ(Decide(gate, context), "no");
    // A language in the context outranks activeLanguage, both to open the gate and, as with German
    // below, to close it.
    context.language = "French";
    EXPECT_EQ(Decide(gate, context), "yes");
    context.activeLanguage = "English";
    context.language = "German";
    EXPECT_EQ(Decide(gate, context), "no");
}

TEST(Gates, KnowThePlayer) {
    // Is given neither zentideInfo nor test buckets, which makes the answer no rather than a
    // fault; a missing player is a fault.
    const Profile::Player newcomer;
    Profile::Player player;
    player.testBuckets = {"fast", "bright"};
    player.zentideInfo.emplace();
    player.zentideInfo->regionId = "north";
    player.zentideInfo->regionDefinitionId = "north-2";

    const auto expect = [&](const auto& gate, const char* result) {
        GateContext context = usualContext;
        EXPECT_EQ(Decide(gate, context), "A gate for regions or test buckets can't be decided without a player.");
        context.player = &newcomer;
        EXPECT_EQ(Decide(gate, context), "no");
        context.player = &player;
        EXPECT_EQ(Decide(gate, context), result);
    };
    using Ids = List<std::string>;
    expect(RegionGate(Ids{"south", "north"}), "yes");
    // Names must agree in case, and a regionDefinitionId doesn't pass for a regionId.
    expect(RegionGate(Ids{"North", "north-2"}), "no");
    expect(RegionGate(Ids{}), "no");
    expect(RegionDefinitionGate(Ids{"south", "north-2"}), "yes");
    expect(RegionDefinitionGate(Ids{"north"}), "no");
    expect(TestBucketGate(Ids{"slow", "bright"}), "yes");
    expect(TestBucketGate(Ids{"slow"}), "no");
    expect(TestBucketGate(Ids{}), "no");
}

TEST(Gates, KnowTheEvents) {
    Data config;
    config.events["cup"] = {"cup", DateTimeUTC(1000), DateTimeUTC(2000), DateTimeUTC(3000), DateTimeUTC(4000), 0, ""};
    const auto decide = [&](List<std::string> ids, EventPhases phases, std::int64_t time) {
        return Decide(EventGate(ids, phases), {.config = config,
                                               .time = Quarrow::Instant(std::chrono::seconds(time)),
                                               .ownVersion = "1.0",
                                               .activeLanguage = "English"});
    };
    EXPECT_EQ(decide({"other", "cup"}, EventPhases::Main, 2000), "yes");
    // 3000 is the first moment of Recap, so Main is already over.
    EXPECT_EQ(decide({"cup"}, EventPhases::Main, 3000), "no");
    EXPECT_EQ(decide({"cup"}, EventPhases::MainRecap, 3000), "yes");
    EXPECT_EQ(decide({"other"}, EventPhases::Main, 2000), "no");
    // An empty list of events sets no condition, unlike the empty lists for languages, regions and
    // buckets, which keep their gates shut.
    EXPECT_EQ(decide({}, EventPhases::Main, 9000), "yes");
}

TEST(Gates, HandTheContextOn) {
    // The list holds one default Gate, whose member is set next. The answer can turn round with
    // the language only if NOT passes its context on to the operand.
    OperatorGate gate(GateOp::NOT, {{}});
    gate.gates[0].member = LanguageGate({"French"});
    GateContext context = usualContext;
    EXPECT_EQ(Decide(gate, context), "yes");
    context.language = "French";
    EXPECT_EQ(Decide(gate, context), "no");
}

} // namespace
} // namespace VEXA::Config
