/*
 * Starts a program in a session of its own and follows it by its process id until its exit code
 * has been collected. Wait collects that code, and once it is stored the other methods send no
 * more signals, because the system may have given the id to another process.
 */
#include "runtime/device/ChildProcess.h"

#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

namespace Quarrow::Runtime {

std::optional<ChildProcess> ChildProcess::Start(std::vector<std::string> arguments) {
    std::vector<char*> pointers;
    for (std::string& argument : arguments)
        pointers.push_back(argument.data());
    pointers.push_back(nullptr);

    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_addopen(&files, STDIN_FILENO, "/dev/null", O_RDONLY, 0);
    posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID); // a browser outlives the game and its terminal

    pid_t id = 0;
    const int error = posix_spawnp(&id, pointers[0], &files, &attributes, pointers.data(), environ);
    posix_spawnattr_destroy(&attributes);
    posix_spawn_file_actions_destroy(&files);
    return error ? std::nullopt : std::optional(ChildProcess(id));
}

std::optional<int> ChildProcess::ExitCode() {
    if (!exitCode)
        Wait(WNOHANG);
    return exitCode;
}

void ChildProcess::Terminate() {
    if (!ExitCode())
        kill(id, SIGTERM);
}

void ChildProcess::Kill() {
    if (ExitCode())
        return;
    // Start made the child the leader of a new process group, so the negative id reaches the
    // programs in that group too.
    kill(-id, SIGKILL);
    Wait(0);
}

void ChildProcess::Wait(int options) {
    int status = 0;
    // With WNOHANG, waitpid returns 0 while the program runs, which leaves the code empty.
    if (const pid_t ended = waitpid(id, &status, options))
        exitCode = ended == id && WIFEXITED(status) ? WEXITSTATUS(status) : -1;
}

} // namespace Quarrow::Runtime
