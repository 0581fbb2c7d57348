/*
 * Reads a game script and replays it on an engine. Each line is split into words and handed to
 * ReadLine, where the first word decides what is changed; "set" looks its field up in a table of
 * setters, and the type of the field picks the Read overload that converts the words. Lines act in
 * file order on the same rules, so a "rules" line discards whatever was set or added to them
 * before it. At the end the rules are checked and the inputs sorted by step, an order that Play
 * relies on.
 */
#include "engine/driver/Script.h"

#include <algorithm>
#include <charconv>
#include <functional>
#include <iterator>
#include <map>
#include <sstream>
#include <string>

namespace Quarrow::Vexa::Engine {

namespace {

using Words = std::span<const std::string>;

[[noreturn]] void Refuse(const std::string& fault) {
    throw DravixEngineException(fault);
}

// One reader for each type of field

template <class Number>
requires std::is_arithmetic_v<Number>
void Read(const std::string& word, Number& value) {
    // The whole word must be used up: "12x" stops at the x and is refused, as is a number too
    // large for the type.
    const char* end = word.data() + word.size();
    const auto [stop, error] = std::from_chars(word.data(), end, value);
    if (error != std::errc() || stop != end)
        Refuse("'" + word + "' is not a number that fits here");
}

// Bool is an arithmetic type too, but a plain function wins over the template above, so words are
// expected here instead of digits.
void Read(const std::string& word, bool& value) {
    if (word != "true" && word != "false")
        Refuse("'" + word + "' is neither true nor false");
    value = word == "true";
}

template <class Enumeration>
requires std::is_enum_v<Enumeration>
void Read(const std::string& word, Enumeration& value) {
    const auto found = ValueOf<Enumeration>(word);
    if (!found)
        Refuse(UnknownName<Enumeration>(word));
    value = *found;
}

template <class Value>
void Read(Words words, Value& value) {
    if (words.size() != 1)
        Refuse("one value is needed");
    Read(words[0], value);
}

void Read(Words words, Point2Int& value) {
    if (words.size() != 2)
        Refuse("two numbers are needed");
    Read(words[0], value.x);
    Read(words[1], value.y);
}

// The list takes its length from the words, so old values are replaced, and no words at all make
// it empty.
void Read(Words words, std::vector<std::int32_t>& values) {
    values.resize(words.size());
    for (std::size_t i = 0; i < words.size(); ++i)
        Read(words[i], values[i]);
}

void Read(Words words, std::map<TSpinType, std::vector<std::int32_t>>& lists) {
    if (words.empty())
        Refuse("the kind of the list is needed");
    // The first word picks the list and the others replace its values. Lists of other kinds stay
    // as they are, and one that is missing is created.
    TSpinType kind{};
    Read(words[0], kind);
    Read(words.subspan(1), lists[kind]);
}

// Creates the trials data on first use, so that a gate or a trials field can be given without the
// "gated" preset before it.
TrialsData& Trials(DravixData& rules) {
    return rules.trials ? *rules.trials : rules.trials.emplace();
}

using Setter = std::function<void(DravixData&, Words)>;

// The member pointer carries the type of the field, so the right Read is chosen when this is
// compiled, while all setters share one signature and fit in one map. The two overloads below do
// the same for the nested score and trials data.
template <class Value>
Setter Field(Value DravixData::* field) {
    return [=](DravixData& rules, Words words) { Read(words, rules.*field); };
}

template <class Value>
Setter Field(Value ScoreData::* field) {
    return [=](DravixData& rules, Words words) { Read(words, rules.score.*field); };
}

template <class Value>
Setter Field(Value TrialsData::* field) {
    return [=](DravixData& rules, Words words) { Read(words, Trials(rules).*field); };
}

// The names are those a script writes after "set". A field that isn't listed here is refused
// there, even if the rules have it.
const std::map<std::string, Setter> fields{
    {"gameMode", Field(&DravixData::gameMode)},
    {"stepGranulation", Field(&DravixData::stepGranulation)},
    {"startPosition", Field(&DravixData::startPosition)},
    {"lockSteps", Field(&DravixData::lockSteps)},
    {"goVantorTransitionSteps", Field(&DravixData::goVantorTransitionSteps)},
    {"nextTetrominoSteps", Field(&DravixData::nextTetrominoSteps)},
    {"maxLevel", Field(&DravixData::maxLevel)},
    {"fallSpeedPerLevel", Field(&DravixData::fallSpeedPerLevel)},
    {"normalSpeedFactor", Field(&DravixData::normalSpeedFactor)},
    {"softDropSpeedFactor", Field(&DravixData::softDropSpeedFactor)},
    {"levelMode", Field(&DravixData::levelMode)},
    {"stepsPerLevel", Field(&DravixData::stepsPerLevel)},
    {"linesPerLevel", Field(&DravixData::linesPerLevel)},
    {"useLevelMultiplier", Field(&ScoreData::useLevelMultiplier)},
    {"softDropScore", Field(&ScoreData::softDropScore)},
    {"hardDropScore", Field(&ScoreData::hardDropScore)},
    {"linesScores", Field(&ScoreData::linesScores)},
    {"comboScores", Field(&ScoreData::comboScores)},
    {"backToBackFactor", Field(&ScoreData::backToBackFactor)},
    {"allClearBackToBackBonus", Field(&ScoreData::allClearBackToBackBonus)},
    {"allClearBonuses", Field(&ScoreData::allClearBonuses)},
    {"transitionDuration", Field(&TrialsData::transitionDuration)},
    {"fallingTetrominoAction", Field(&TrialsData::fallingTetrominoAction)},
};

DravixData CreatePreset(const std::string& name) {
    DravixData rules = DravixData::CreateDefault();
    if (name == "lines") {
        rules.levelMode = LevelMode::LinesPerLevel;
        // One entry for each level the preset has at this point; a later "set maxLevel" doesn't
        // change the length of this list.
        rules.linesPerLevel.assign(static_cast<std::size_t>(rules.maxLevel), 10);
    } else if (name == "gated") {
        // The gates are listed in the order that ReadGate reads. A later "gate" line adds a fourth
        // and doesn't replace these.
        rules.trials = TrialsData{120,
                                  FallingTetrominoAction::Discard,
                                  {{1200, 1, 1000, 2, GatePenaltyType::GarbageRandom, 2},
                                   {1200, 3, 2000, 2, GatePenaltyType::GarbageWell, 4},
                                   {1200, 5, 3000, 2, GatePenaltyType::GarbageUnremovable, 6}}};
    } else if (name != "default") {
        Refuse("there is no preset '" + name + "'");
    }
    return rules;
}

TrialGateData ReadGate(Words words) {
    if (words.size() != 6)
        Refuse("a gate needs duration, level, goal, frenzy factor, penalty and its rows");
    TrialGateData gate;
    Read(words[0], gate.duration);
    Read(words[1], gate.level);
    Read(words[2], gate.scoreGoal);
    Read(words[3], gate.frenzyFactor);
    Read(words[4], gate.penaltyType);
    Read(words[5], gate.penaltyAmount);
    return gate;
}

Script::Input ReadInput(Words words) {
    using Action = Script::Input::Action;
    if (words.size() != 2)
        Refuse("an input is a step and a name");
    Script::Input input;
    Read(words[0], input.step);
    // A word that names no action falls back to Apply and is then looked up among the event types.
    input.action = ValueOf<Action>(words[1]).value_or(Action::Apply);
    if (input.action != Action::Apply)
        return input;
    // Tries the single bits from 1 to 128, and returns at the first whose name is the word.
    for (int bit = 0; bit < 8; ++bit) {
        input.type = static_cast<DravixEventType>(1 << bit);
        if (ToString(input.type) == words[1])
            return input;
    }
    // What is no name must be a number, or Read refuses it. It needn't be a single bit: 3 is
    // passed on as bits 1 and 2 together.
    std::int32_t number = 0;
    Read(words[1], number);
    input.type = static_cast<DravixEventType>(number);
    return input;
}

void ReadLine(const std::vector<std::string>& line, Script& script) {
    const std::string& keyword = line[0];
    const Words words = Words(line).subspan(1);
    if (keyword == "rules") {
        if (words.size() != 1)
            Refuse("one preset is needed");
        script.rules = CreatePreset(words[0]);
    } else if (keyword == "set") {
        // A "set" without any words is treated like an unknown field, which also keeps words[0]
        // from being read when there is none.
        const auto field = words.empty() ? fields.end() : fields.find(words[0]);
        if (field == fields.end())
            Refuse("there is no such field");
        field->second(script.rules, words.subspan(1));
    } else if (keyword == "gate") {
        Trials(script.rules).trialGateDatas.push_back(ReadGate(words));
    } else if (keyword == "seed") {
        Read(words, script.seed);
    } else if (keyword == "steps") {
        Read(words, script.steps);
    } else {
        // The whole line is passed, since its first word is the step. A misspelt keyword ends up
        // here too and is refused as a faulty input.
        script.inputs.push_back(ReadInput(line));
    }
}

} // namespace

Script Script::Read(std::istream& text) {
    Script script;
    std::string line;
    for (int number = 1; std::getline(text, line); ++number) {
        // Without a '#', find returns npos and the whole line is kept.
        std::istringstream uncommented(line.substr(0, line.find('#')));
        const std::vector<std::string> words{std::istream_iterator<std::string>(uncommented), {}};
        if (words.empty())
            continue;
        try {
            ReadLine(words, script);
        } catch (const DravixEngineException& fault) {
            // Adds the line number to the fault. Blank lines and comments are counted as well, so
            // it matches what an editor shows.
            Refuse("line " + std::to_string(number) + ": " + fault.what());
        }
    }
    // Checked after the last line, because rules may contradict each other while only some of
    // their fields have been set.
    if (const auto fault = FindFault(script.rules))
        Refuse("no game can be played by these rules: " + *fault);
    // A stable sort keeps inputs of the same step in file order, which is the order they are
    // applied in.
    std::stable_sort(script.inputs.begin(), script.inputs.end(),
                     [](const Input& a, const Input& b) { return a.step < b.step; });
    return script;
}

void Script::Play(DravixEngine& engine) const {
    auto input = inputs.begin();
    for (std::int32_t advanced = 0;; ++advanced) {
        // An input of step 3 is applied after three calls of AdvanceStep, and one of step 0 before
        // the first.
        for (; input != inputs.end() && input->step <= advanced; ++input) {
            switch (input->action) {
            case Input::Action::Apply:
                engine.ApplyEvent(input->type);
                break;
            case Input::Action::CallGoVantor:
                engine.GoVantor();
                break;
            case Input::Action::GravityOff:
            case Input::Action::GravityOn:
                engine.SetGravity(input->action == Input::Action::GravityOn);
                break;
            }
        }
        // Tested after the inputs, so those of the last step still count. With 1000 steps, an
        // input at 1000 is applied and one at 1001 is not.
        if (advanced >= steps)
            return;
        engine.AdvanceStep();
    }
}

} // namespace Quarrow::Vexa::Engine
