#!/usr/bin/env python3
"""Refuses source files that clang-format would change, and includes that run upward in the house: a room may include
its own storey and those below. docs/architecture.md tells what the rooms are for.

usage: check_sources.py [--fix]     --fix formats the files instead
"""
import pathlib
import re
import subprocess
import sys

FORMATTER = "clang-format-19"

# What each room below the client's knows besides itself.
FOUNDATIONS = {
    "base": [],
    "engine": ["base"],
    "runtime": ["base"],
    "protocol": ["base"],
    "config": ["base", "engine", "protocol"],
    "server": ["base", "engine", "protocol", "config"],
}
# The client's rooms, from the ground up. All of them know the foundations but the server.
STOREYS = [["app", "backend", "analytics"], ["realtime", "game", "themes"], ["ui", "tournament"], ["program"]]

# Includes that run upward all the same: a file, and what it may include.
EXCEPTIONS = {
    # The controller of a game mode opens the mode's screen and leads home from it.
    "game/session/MarathonGameController.cpp": ["ui/"],
    "game/session/VantorGameController.cpp": ["ui/"],
    # The rules of a tournament are those of the event that its manager holds.
    "game/session/MinigameManager.cpp": ["tournament/ZentideManager.h"],
    # The developers' link awards the prizes of that event.
    "realtime/connection/DummyRealTimeServerConnection.cpp": ["tournament/ZentideManager.h"],
}

INCLUDE = re.compile(r'^#include ["<]((\w+)/[^">]+)[">]', re.MULTILINE)


def known_rooms():
    known = {room: {room, *others} for room, others in FOUNDATIONS.items()}
    below = set(FOUNDATIONS) - {"server"}
    for storey in STOREYS:
        below |= set(storey)
        known |= {room: set(below) for room in storey}
    known["program"].add("server")
    return known


def upward_includes(file, known):
    text = file.read_text()
    for match in INCLUDE.finditer(text):
        target, room = match.groups()
        allowed = any(target.startswith(start) for start in EXCEPTIONS.get(str(file), []))
        if room in known and room not in known[file.parts[0]] and not allowed:
            line = text.count("\n", 0, match.start()) + 1
            yield f"{file}:{line}: error: {file.parts[0]}/ may not include {target}"


def main():
    known = known_rooms()
    sources = {room: sorted(path for path in pathlib.Path(room).rglob("*") if path.suffix in (".h", ".cpp"))
               for room in [*known, "films", "tests", "bench"]}
    every = [str(file) for files in sources.values() for file in files]
    if "--fix" in sys.argv:
        return subprocess.run([FORMATTER, "-i", *every]).returncode
    formatted = subprocess.run([FORMATTER, "--dry-run", "-Werror", *every]).returncode == 0
    errors = [error for room in known for file in sources[room] for error in upward_includes(file, known)]
    print(*errors, sep="\n", end="\n" if errors else "", file=sys.stderr)
    return 0 if formatted and not errors else 1


if __name__ == "__main__":
    sys.exit(main())
