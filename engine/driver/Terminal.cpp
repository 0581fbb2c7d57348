/*
 * Takes over the terminal for a full-screen game and restores it at the end. The constructor saves
 * the usual mode before changing anything, because both the destructor and the signal handler
 * restore from it. Read waits for input with a time limit, and Show sends the difference from the
 * picture shown last.
 */
#include "engine/driver/Terminal.h"

#include "base/Exception.h"

#include <cerrno>
#include <cmath>
#include <csignal>
#include <utility>

#include <poll.h>
#include <sys/ioctl.h>
#include <termios.h>
#include <unistd.h>

namespace Quarrow::Vexa::Engine {

namespace {

constexpr std::string_view takeOver = "\033[?1049h"            // second screen
                                      "\033[?25l"              // no cursor
                                      "\033[?1006h\033[?1000h" // mouse clicks
                                      "\033[>11u\033[?u";      // every key with its release; tell whether you can
// Undoes takeOver in reverse order, after closing a picture that a signal may have cut short.
constexpr std::string_view giveBack = "\033[?2026l\033[<u\033[?1000l\033[?1006l\033[0m\033[?25h\033[?1049l";

// Terminals that know these two marks show all that stands between them at once.
constexpr std::string_view beginPicture = "\033[?2026h";
constexpr std::string_view endPicture = "\033[?2026l";

constexpr int endingSignals[] = {SIGHUP, SIGINT, SIGQUIT, SIGTERM};

termios usualMode; // for the signal handler

void Send(std::string_view bytes) {
    // A write may take only part of the bytes or be interrupted, so it goes on until all are sent.
    while (!bytes.empty()) {
        const ssize_t sent = write(STDOUT_FILENO, bytes.data(), bytes.size());
        if (sent < 0 && errno != EINTR && errno != EAGAIN)
            return; // without its terminal the program ends at the next read
        if (sent > 0)
            bytes.remove_prefix(static_cast<std::size_t>(sent));
    }
}

void GiveBack() {
    Send(giveBack);
    tcsetattr(STDIN_FILENO, TCSAFLUSH, &usualMode);
}

void GiveBackAndEnd(int signal) {
    GiveBack();
    // With the default action back, raising the signal again ends the program by that signal,
    // which its parent can see.
    std::signal(signal, SIG_DFL);
    std::raise(signal);
}

bool HasInput(double seconds) {
    pollfd input{STDIN_FILENO, POLLIN, 0};
    // Rounded up, since a wait of 0.4 ms would otherwise become 0 and the caller would spin.
    return poll(&input, 1, static_cast<int>(std::ceil(seconds * 1000))) > 0;
}

std::string ReadAvailable() {
    char bytes[1024];
    const ssize_t size = read(STDIN_FILENO, bytes, sizeof bytes);
    if (size < 0 && errno == EINTR)
        return {};
    if (size <= 0)
        throw Exception("The terminal has gone away.");
    return std::string(bytes, static_cast<std::size_t>(size));
}

} // namespace

Terminal::Terminal() {
    if (!isatty(STDIN_FILENO) || !isatty(STDOUT_FILENO) || tcgetattr(STDIN_FILENO, &usualMode) != 0)
        throw Exception("The game is played in a terminal: start it there, with neither input nor output redirected.");
    for (const int signal : endingSignals)
        std::signal(signal, GiveBackAndEnd);
    termios rawMode = usualMode;
    // Raw mode also turns off signals from keys, so Ctrl-C arrives as byte 3, which KeyDecoder
    // turns into Key::Interrupt.
    cfmakeraw(&rawMode);
    tcsetattr(STDIN_FILENO, TCSAFLUSH, &rawMode);
    Send(takeOver);
}

Terminal::~Terminal() {
    for (const int signal : endingSignals)
        std::signal(signal, SIG_DFL);
    GiveBack();
}

Terminal::Size Terminal::GetSize() const {
    winsize size{};
    if (ioctl(STDOUT_FILENO, TIOCGWINSZ, &size) != 0 || size.ws_col == 0)
        return {80, 24}; // a terminal that doesn't know
    return {size.ws_col, size.ws_row};
}

std::string Terminal::Read(double seconds) {
    constexpr double restOfKey = 0.03;
    if (!HasInput(seconds))
        return {};
    std::string bytes = ReadAvailable();
    // KeyDecoder takes an escape at the end of the bytes for the Escape key, so a sequence cut in
    // two there has to be joined here.
    if (bytes.ends_with('\033') && HasInput(restOfKey)) // not the escape key, but the start of another one
        bytes += ReadAvailable();
    return bytes;
}

void Terminal::Show(TextCanvas picture) {
    const std::string changes = picture.ChangesFrom(shown);
    if (!changes.empty())
        Send(std::string(beginPicture).append(changes).append(endPicture));
    shown = std::move(picture);
}

} // namespace Quarrow::Vexa::Engine
