"""Renders the recipes of sounds.txt with sox: render.py RECIPES FOLDER. The same recipes give the same bytes."""

import array
import functools
import operator
import pathlib
import subprocess
import sys

RATE = 44100
NOTHING = ["-r", RATE, "-n"]
RAW = ["-t", "f32", "-r", RATE, "-c", 1, "-"]
SOFT_START = ["fade", "h", 0.001]  # a plucked string begins with a leap


def sox(*arguments, samples=b""):
    command = ["sox", "-R", "-D", *map(str, arguments)]
    return subprocess.run(command, input=samples, stdout=subprocess.PIPE, check=True).stdout


def read(recipes):
    """Gives the words of each name, and the steps of each instrument of each tune."""
    words, parts = {}, {}
    for line in recipes.splitlines():
        if not line.strip() or line.lstrip().startswith("#"):
            continue
        first, *rest = line.split()
        if line[0].isspace():
            parts.setdefault(name, {}).setdefault(first, []).extend(step for step in rest if step != "|")
        elif first in words:
            sys.exit(f"There are two recipes for {first}")
        else:
            name, words[first] = first, rest
    return words, parts


@functools.cache
def play(instrument, note):
    return array.array("f", sox(*NOTHING, *RAW, *(word.replace("@", note) for word in instrument)))


def add(tune, at, samples):
    """What reaches past the end goes on at the beginning."""
    while samples:
        fitting, samples = samples[: len(tune) - at], samples[len(tune) - at :]
        place = slice(at, at + len(fitting))
        tune[place], at = map(operator.add, tune[place], fitting), 0


def mix(parts, words, step_seconds):
    steps, step_length = max(map(len, parts.values())), round(step_seconds * RATE)
    tune = [0.0] * (steps * step_length)
    for instrument, part in parts.items():
        for step in range(steps):
            for note in part[step % len(part)].split("+"):
                if note != ".":
                    add(tune, step * step_length, play(tuple(words[instrument]), note))
    loudest = max(1, max(tune), -min(tune))
    return array.array("f", [sample / loudest for sample in tune]).tobytes()


def main(recipes, folder):
    words, parts = read(recipes.read_text())
    for stale in list(folder.rglob("*.wav")):
        stale.unlink()
    for name, recipe in words.items():
        file = folder / f"{name}.wav"
        file.parent.mkdir(parents=True, exist_ok=True)
        output = ["-b", 16, "-c", 2, file]
        if recipe[0] == "tune":
            sox(*RAW, *output, *recipe[2:], samples=mix(parts[name], words, float(recipe[1])))
        elif not any("@" in word for word in recipe):
            sox(*RAW, *output, *SOFT_START, samples=sox(*NOTHING, *RAW, *recipe))


if __name__ == "__main__":
    main(*map(pathlib.Path, sys.argv[1:]))
