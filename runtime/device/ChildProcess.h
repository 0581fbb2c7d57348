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
    void Kill();

private:
    explicit ChildProcess(int id) : id(id) {}
    void Wait(int options);

    int id;
    std::optional<int> exitCode;
};

} // namespace Quarrow::Runtime
