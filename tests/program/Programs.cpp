// The programs that people start, each as a process of its own.
#include "runtime/device/ChildProcess.h"
#include "runtime/device/Files.h"
#include "tests/support/Eventually.h"
#include "tests/support/ScopedVariable.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace Quarrow::Testing {
namespace {

using Runtime::ChildProcess;

/// It ends with this object at the latest, and with the test however that ends.
class RunningProgram {
public:
    RunningProgram(const std::string& name, const TemporaryFolder& folder, std::vector<std::string> arguments = {})
        : outputFile(folder.Path() / (name + ".log")), process(Start(name, outputFile, std::move(arguments))) {}
    RunningProgram(const RunningProgram&) = delete;
    ~RunningProgram() { process.Kill(); }

    std::string Output() const { return Runtime::ReadFile(outputFile).value_or(""); }
    bool HasSaid(std::string_view text) const { return Output().find(text) != std::string::npos; }
    /// Waits for it. False when the program ends without, or takes too long.
    bool Says(std::string_view text) {
        Eventually([&] { return HasSaid(text) || process.ExitCode(); });
        return HasSaid(text);
    }
    /// Asks it to end. None when it goes on all the same.
    std::optional<int> End() {
        process.Terminate();
        Eventually([&] { return process.ExitCode().has_value(); });
        return process.ExitCode();
    }

private:
    static ChildProcess Start(const std::string& name, const std::string& outputFile,
                              std::vector<std::string> arguments) {
        std::vector<std::string> command{"setpriv", "--pdeathsig", "KILL", "sh", "-c"};
        command.insert(command.end(), {R"(exec "$@" >"$0" 2>&1)", outputFile, std::string(PROGRAMS "/") + name});
        std::ranges::move(arguments, std::back_inserter(command));
        return ChildProcess::Start(std::move(command)).value();
    }

    const std::filesystem::path outputFile;
    ChildProcess process;
};

TEST(Programs, TheGameSignsInAtTheServerAndBothEndWhenAsked) {
    const TemporaryFolder home;
    const std::filesystem::path kept = home.Path() / "server";
    RunningProgram server("vexa-server", home, {"--port", "0", "--folder", kept, "--address", "127.0.0.2"});
    ASSERT_TRUE(server.Says("\n")) << server.Output();
    EXPECT_TRUE(server.Output().starts_with("http://127.0.0.2:")) << server.Output();
    const std::string address = server.Output();

    const ScopedVariable variables[] = {{"VEXA_SERVER_URL", address.substr(0, address.find('\n'))},
                                        {"VEXA_LOG", "on"},
                                        {"SDL_VIDEODRIVER", "offscreen"},
                                        {"SDL_AUDIODRIVER", "dummy"},
                                        {"HOME", home.Path()},
                                        {"XDG_DATA_HOME", home.Path() / "data"},
                                        {"XDG_CACHE_HOME", home.Path() / "cache"}};
    RunningProgram game("vexa", home);
    EXPECT_TRUE(game.Says("Screen View Loaded: UIOnboardingScreenView")) << game.Output();
    EXPECT_TRUE(std::filesystem::exists(kept / "vexa.db"));

    EXPECT_EQ(game.End(), 0) << game.Output();
    EXPECT_EQ(server.End(), 0) << server.Output();
    EXPECT_FALSE(game.HasSaid("Error: ")) << game.Output();
}

TEST(Programs, TheServerRefusesOptionsThatMakeNoSense) {
    const TemporaryFolder folder;
    const std::vector<std::string> cases[] = {{"--bots", "100"},   {"--lobby-seconds", "0"},
                                              {"--port", "65536"}, {"--address", "0.0.0.0"},
                                              {"--port"},          {"--colour", "1"}};
    for (const std::vector<std::string>& arguments : cases) {
        RunningProgram server("vexa-server", folder, arguments);
        EXPECT_TRUE(server.Says("usage: vexa-server")) << arguments[0];
    }
}

} // namespace
} // namespace Quarrow::Testing
