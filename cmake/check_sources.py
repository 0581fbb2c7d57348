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
    "runtime/stage": ["base", "runtime"],
    "protocol": ["base"],
    "config": ["base", "engine", "protocol"],
    "server": ["base", "engine", "protocol", "config"],
}
# What each room of the server knows of the others, and of the files at the server's root. All rooms also know these
# three files, and the foundations that the server knows. The rest of the root knows all rooms, and no room knows it.
SERVER_FILES = ["server/Disk.h", "server/Names.h", "server/Secrets.h"]
SERVER = {
    "server/web": [],
    "server/links": [],
    "server/storage": [],
    "server/content": ["server/web"],
    "server/players": ["server/storage"],
    "server/World.h": ["server/content", "server/players"],
    "server/Leaderboard.h": ["server/World.h"],
    "server/match": ["server/links"],
    "server/battle": ["server/match", "server/World.h"],
    "server/cup": ["server/match", "server/web", "server/World.h"],
    "server/calls": ["server/content", "server/cup", "server/match", "server/web", "server/World.h",
                     "server/Leaderboard.h"],
}
# The client's rooms, from the ground up. All of them know the foundations but the stage and the server.
STOREYS = [["app", "backend", "analytics"], ["realtime", "game", "themes"], ["ui", "tournament"], ["program"]]
# The folders beside the house, which no room of it knows. They know the client's rooms and all that those know, and
# these besides.
BESIDE = {
    "films": ["runtime/stage"],
    "tests": ["runtime/stage", "server"],
    "bench": ["runtime/stage", "server", "tests"],  # the benchmarks use the tests' support
}

# Includes that run upward all the same: a file, and what it may include.
EXCEPTIONS = {
    # The controller of a game mode opens the mode's screen and leads home from it.
    "game/session/MarathonGameController.cpp": ["ui/"],
    "game/session/VantorGameController.cpp": ["ui/"],
    # The developers' link awards the prizes of the tournament that its manager holds.
    "realtime/connection/DummyRealTimeServerConnection.cpp": ["tournament/ZentideManager.h"],
}

INCLUDE = re.compile(r'^#include ["<]([^">]+)[">]', re.MULTILINE)


def known_rooms():
    known = {room: {room, *others} for room, others in FOUNDATIONS.items()}
    for room in [*SERVER_FILES, *SERVER]:
        known[room] = {room, *SERVER.get(room, []), *SERVER_FILES, *FOUNDATIONS["server"]}
        known["server"].add(room)
    below = set(FOUNDATIONS) - {"runtime/stage", "server"}
    for storey in STOREYS:
        below |= set(storey)
        known |= {room: set(below) for room in storey}
    known["program"] |= {"server", "server/Disk.h"}
    for folder, others in BESIDE.items():
        known[folder] = {folder, *below}.union(*(known[other] for other in others))
    return known


def room_of(path, known):
    """The innermost room, or the file itself if it has a line of its own."""
    return max((room for room in known if f"{path}/".startswith(f"{room}/")), key=len, default=None)


def upward_includes(file, known):
    room = room_of(file, known)
    text = file.read_text()
    for match in INCLUDE.finditer(text):
        target = match[1]
        allowed = any(target.startswith(start) for start in EXCEPTIONS.get(str(file), []))
        if room_of(target, known) not in {None, *known[room]} and not allowed:
            line = text.count("\n", 0, match.start()) + 1
            yield f"{file}:{line}: error: {room} may not include {target}"


def main():
    known = known_rooms()
    sources = sorted(path for folder in {pathlib.Path(room).parts[0] for room in known}
                     for path in pathlib.Path(folder).rglob("*") if path.suffix in (".h", ".cpp"))
    if "--fix" in sys.argv:
        return subprocess.run([FORMATTER, "-i", *sources]).returncode
    formatted = subprocess.run([FORMATTER, "--dry-run", "-Werror", *sources]).returncode == 0
    errors = [error for file in sources for error in upward_includes(file, known)]
    print(*errors, sep="\n", end="\n" if errors else "", file=sys.stderr)
    return 0 if formatted and not errors else 1


if __name__ == "__main__":
    sys.exit(main())
