// A program that the game starts and that runs beside it.
#pragma once

#include <optional>
#include <string>
#include <vector>

namespace Quarrow::Runtime {

class ChildProcess {
public:
    /// Starts the program that the first argument names, and passes it the others. No shell reads them, and the program
    /// inherits none of the files that the game has open. Empty if the program can't be started.
    static std::optional<ChildProcess> Start(std::vector<std::string> arguments);

    /// Empty while the program runs, and -1 if it was killed. Call this until the program has ended, because that lets
    /// the system free the process.
    std::optional<int> ExitCode();
    /// Asks the program to end. It may take its time, or ignore this.
    void Terminate();
    /// Ends the program at once, together with those that it has started.
    void Kill();

private:
    explicit ChildProcess(int id) : id(id) {}
    void Wait(int options);

    int id;
    std::optional<int> exitCode;
};

} // namespace Quarrow::Runtime
