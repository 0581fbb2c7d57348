// The programs that people start, each as a process of its own.
#include "runtime/device/ChildProcess.h"
#include "runtime/device/Files.h"
#include "runtime/stage/Eventually.h"
#include "runtime/stage/TemporaryFolder.h"
#include "server/Disk.h"
#include "server/LocalServer.h"
#include "tests/support/ScopedVariable.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <random>
#include <set>
#include <sstream>

namespace Quarrow::Testing {
namespace {

using Runtime::ChildProcess;

/// It ends with this object at the latest, and with the test however that ends.
class RunningProgram {
public:
    // The log is named after the program, so a second run of the same name in the same folder
    // replaces the first one's output. The member outputFile is declared before process and so is
    // ready when Start uses it.
    RunningProgram(const std::string& name, const TemporaryFolder& folder, std::vector<std::string> arguments = {})
        : outputFile(folder.Path() / (name + ".log")), process(Start(name, outputFile, std::move(arguments))) {}
    // A copy would kill the process a second time, or while the other object still needs it.
    RunningProgram(const RunningProgram&) = delete;
    ~RunningProgram() { process.Kill(); }

    /// What it has written to the standard output, and then to the standard error stream.
    std::string Output() const { return Runtime::ReadFile(outputFile).value_or("") + Errors(); }
    // Empty as long as the file doesn't exist, since the shell creates it only once it runs.
    std::string Errors() const { return Runtime::ReadFile(outputFile + errorsEnding).value_or(""); }
    bool HasSaid(std::string_view text) const { return Output().find(text) != std::string::npos; }
    /// Waits for it. False when the program ends without, or takes too long.
    bool Says(std::string_view text) {
        // The program's end stops the wait too, so a crash doesn't use up the whole time. The text
        // is looked for once more afterwards, because it may have been written between the last
        // look and the end.
        Eventually([&] { return HasSaid(text) || process.ExitCode(); });
        return HasSaid(text);
    }
    void Kill() { process.Kill(); }
    /// Waits until it ends. None when it goes on all the same.
    std::optional<int> ExitCode() {
        Eventually([&] { return process.ExitCode().has_value(); });
        return process.ExitCode();
    }
    /// Asks it to end, and waits for that.
    std::optional<int> End() {
        process.Terminate();
        return ExitCode();
    }

private:
    // The shell command in Start spells out the same ending, so the two have to change together.
    static constexpr char errorsEnding[] = ".errors";

    static ChildProcess Start(const std::string& name, const std::string& outputFile,
                              std::vector<std::string> arguments) {
        // The shell empties these files only when it gets to run. Until then Says() could find its
        // text in the old ones and return too early.
        std::filesystem::remove(outputFile); // what an earlier run said
        std::filesystem::remove(outputFile + errorsEnding);
        // The kernel kills the program when its parent dies, even if the test crashes and no
        // destructor runs. This setting outlasts the exec calls that follow.
        std::vector<std::string> command{"setpriv", "--pdeathsig", "KILL", "sh", "-c"};
        // The first word after the script becomes $0, the log's path, and the rest become "$@",
        // the program and its arguments. Handed over like this they need no quoting. Thanks to
        // exec the program takes the shell's place, so signals and the exit code are its own.
        command.insert(command.end(),
                       {R"(exec "$@" >"$0" 2>"$0.errors")", outputFile, std::string(PROGRAMS "/") + name});
        std::ranges::move(arguments, std::back_inserter(command));
        return ChildProcess::Start(std::move(command)).value();
    }

    const std::string outputFile;
    ChildProcess process;
};

/// The game runs without a window, uses this server, and keeps its data below `home`.
class GameEnvironment {
public:
    // It has to be made before the game is started, as a process gets its environment at its
    // start. With the home and all data folders inside the temporary one, a test leaves the user's
    // own game data alone.
    GameEnvironment(const std::string& serverUrl, const std::filesystem::path& home)
        : variables{{"VEXA_SERVER_URL", serverUrl},     {"VEXA_LOG", "on"},       {"SDL_VIDEODRIVER", "offscreen"},
                    {"SDL_AUDIODRIVER", "dummy"},       {"HOME", home},           {"XDG_DATA_HOME", home / "data"},
                    {"XDG_CACHE_HOME", home / "cache"}, {"XDG_RUNTIME_DIR", home}} {}

private:
    const ScopedVariable variables[8];
};

TEST(Programs, TheGameSignsInAtTheServerAndBothEndWhenAsked) {
    const TemporaryFolder home;
    const std::filesystem::path kept = home.Path() / "server";
    // Port 0 lets the system pick a free one, so tests can run side by side. The real port is
    // known only from what the server prints.
    RunningProgram server("vexa-server", home,
                          {"--port", "0", "--folder", kept, "--address", "127.0.0.2", "--test-bucket", "early-access"});
    // The line break shows that the whole address has been written, not just its beginning.
    ASSERT_TRUE(server.Says("\n")) << server.Output();
    EXPECT_TRUE(server.Output().starts_with("http://127.0.0.2:")) << server.Output();
    const std::string address = server.Output();

    const GameEnvironment environment(address.substr(0, address.find('\n')), home.Path());
    RunningProgram game("vexa", home);
    EXPECT_TRUE(game.Says("Screen View Loaded: UIOnboardingScreenView")) << game.Output();

    // The game ends first, while its server is still there. The database is read after the server
    // has ended too, when nothing writes to it any more.
    EXPECT_EQ(game.End(), 0) << game.Output();
    EXPECT_EQ(server.End(), 0) << server.Output();
    const std::string accounts = Runtime::ReadFile(kept / "vexa.db").value();
    EXPECT_NE(accounts.find("early-access"), accounts.npos); // the new player's test bucket
    EXPECT_FALSE(game.HasSaid("Error: ")) << game.Output();
    // The device's ID must not get into the log.
    EXPECT_FALSE(game.HasSaid(Runtime::ReadFile(home.Path() / "data/vexa/device-id").value()));
}

TEST(Programs, TheGameShowsThatItsDataIsInUse) {
    // The claim is on the game's own folder, with and without a server's address, or on the
    // server's folder inside it. Each has to lead to the same message.
    const std::pair<const char*, const char*> foldersAndServers[] = {
        {"data/vexa", ""}, {"data/vexa", "http://127.0.0.1:9/api/"}, {"data/vexa/server", ""}};
    for (const auto& [folder, serverUrl] : foldersAndServers) {
        const TemporaryFolder home;
        const Local::FolderClaim claim(home.Path() / folder); // as another game or server has it
        const GameEnvironment environment(serverUrl, home.Path());
        RunningProgram game("vexa", home);
        EXPECT_TRUE(game.Says("View Loaded: UIGenericPopupView")) << game.Output();
        EXPECT_TRUE(game.HasSaid("Another game")) << game.Output();
        EXPECT_EQ(game.End(), 0) << game.Output();
    }
}

TEST(Programs, TheGameMakesNoAccountWhereNothingCanBeKept) {
    const TemporaryFolder home;
    // A folder that isn't empty stands where the file belongs, so the ID can neither be written
    // there nor be renamed into place.
    std::filesystem::create_directories(home.Path() / "data/vexa/device-id/in-the-way"); // as on a full disk
    const GameEnvironment environment("http://127.0.0.1:9/api/", home.Path());
    RunningProgram game("vexa", home);
    EXPECT_TRUE(game.Says("View Loaded: UIGenericPopupView")) << game.Output();
    EXPECT_TRUE(game.HasSaid("Vexa can't start")) << game.Output();
    EXPECT_EQ(game.End(), 0) << game.Output();
}

/// The moment and the number of each event in the files, whose last line may be cut off.
std::set<std::pair<std::string, int>> EventsIn(const std::vector<std::filesystem::path>& files) {
    // An event that is in several files, say in the game's own and in the collector's, counts
    // once.
    std::set<std::pair<std::string, int>> events;
    for (const std::filesystem::path& file : files) {
        std::istringstream lines(Runtime::ReadFile(file).value_or(""));
        // Reaching the end of the file without a line break means that the line is unfinished, so
        // it is left out: of two lines where the second lacks its break, only the first counts.
        // Lines that aren't JSON objects are passed over without an exception.
        for (std::string line; std::getline(lines, line) && !lines.eof();)
            if (const auto event = nlohmann::json::parse(line, nullptr, false); event.is_object())
                events.emplace(event["cts"], event["seq"]);
    }
    return events;
}

// Each run kills the game at a random moment, mostly with a collector that fails, and adds what it
// finds on the disk to the known events. A last game without faults then has to bring all of them
// to the collector.
TEST(Programs, NoEventIsLostWhenTheGameIsKilledAndTheCollectorFails) {
    using Local::Fault;
    const TemporaryFolder home;
    Local::LocalServer server({.folder = home.Path() / "server", .content = CONTENT, .now = [] {
                                   return std::chrono::floor<Ticks>(std::chrono::system_clock::now());
                               }});
    const GameEnvironment environment(server.ServerUrl(), home.Path());
    const std::filesystem::path data = home.Path() / "data/vexa", collected = home.Path() / "server/events.jsonl";
    // The fixed seed gives the same waiting times in every run of the test.
    std::mt19937 random(1);
    const auto draw = [&](int from, int to) { return std::uniform_int_distribution(from, to)(random); };
    const Fault faults[] = {Fault::Status(503, "Busy"), Fault::CutOff(), Fault::Stall(), Fault::Status(200, "200 OK")};

    constexpr std::chrono::milliseconds nap(20); // as it takes long to read all events
    std::set<std::pair<std::string, int>> known;
    for (int run = 0; run < 12; ++run) {
        server.ClearFaults();
        server.Release();
        // Four runs in five get a fault: runs 0 to 3 take them in turn, run 4 has none, and run 5
        // begins again with the first.
        if (run % 5 < 4)
            server.Inject(faults[run % 5], {Local::CollectorPath});
        RunningProgram game("vexa", home);
        const auto written = [&] { return EventsIn({data / "welkoA.json", data / "welkoB.json", collected}); };
        // Waits for an event that no earlier run has left, which shows that this game has begun to
        // write. The comparison needs sorted ranges, which sets are.
        ASSERT_TRUE(Eventually([&] { return !std::ranges::includes(known, written()); }, nap)) << game.Output();
        std::this_thread::sleep_for(std::chrono::milliseconds(draw(0, 600)));
        game.Kill();

        // The numbers of the events that are new in this run.
        std::set<int> numbers;
        for (const auto& event : written())
            if (known.insert(event).second)
                numbers.insert(event.second);
        // The numbers start at 0 in each game, so without a gap the highest is one less than their
        // count: 0, 1, 2 gives 2 + 1 = 3, but 0, 2 gives 3 for two events. An empty set has no
        // highest number to look at.
        EXPECT_TRUE(numbers.empty() || *numbers.rbegin() + 1 == int(numbers.size())) << "in run " << run;
    }

    server.ClearFaults();
    server.Release();
    RunningProgram game("vexa", home);
    // Only the collector's file counts here. It may hold more than the known events, as this last
    // game sends its own.
    EXPECT_TRUE(Eventually([&] { return std::ranges::includes(EventsIn({collected}), known); }, nap));
    EXPECT_GT(known.size(), 12u); // some runs had time for more than their first event
}

// The cases include values just outside the range, such as port 65536 where 65535 is the highest,
// an unknown option and one without its value.
TEST(Programs, TheServerTellsItsOptionsAndRefusesThoseThatMakeNoSense) {
    const TemporaryFolder folder;
    const std::pair<std::vector<std::string>, int> cases[] = {
        {{"--help"}, 0},          {{"--bots", "100"}, 2},        {{"--lobby-seconds", "0"}, 2},
        {{"--port", "65536"}, 2}, {{"--address", "0.0.0.0"}, 2}, {{"--port"}, 2},
        {{"--colour", "1"}, 2}};
    for (const auto& [arguments, exitCode] : cases) {
        RunningProgram server("vexa-server", folder, arguments);
        // This waits for the end, so the checks of the output below see all of it.
        EXPECT_EQ(server.ExitCode(), exitCode) << arguments[0];
        EXPECT_TRUE(server.HasSaid("usage: vexa-server")) << arguments[0];
        // Help that was asked for goes to the standard output. After a mistake the same text goes
        // to the error stream, along with exit code 2.
        EXPECT_EQ(server.Errors().find("usage: vexa-server") == std::string::npos, exitCode == 0) << arguments[0];
    }
}

} // namespace
} // namespace Quarrow::Testing
