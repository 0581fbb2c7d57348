// Another program that runs beside the game.
#pragma once

#include <optional>
#include <string>
#include <vector>

namespace Quarrow::Runtime {

class ChildProcess {
public:
    /// The first argument names the program. No shell reads any of them, and the program gets none of the game's open
    /// files. None when it can't be started.
    static std::optional<ChildProcess> Start(std::vector<std::string> arguments);

    /// None while it runs, -1 when it was killed. Whoever starts a process asks until it has ended: that frees it.
    std::optional<int> ExitCode();
    /// Asks it to end. It may take its time, or go on.
    void Terminate();
    /// Ends it at once, with those that it has started.
    void Kill();

private:
    explicit ChildProcess(int id) : id(id) {}
    void Wait(int options);

    int id;
    std::optional<int> exitCode;
};

} // namespace Quarrow::Runtime
