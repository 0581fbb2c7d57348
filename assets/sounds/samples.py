"""Stereo samples: floating-point numbers of the left and the right channel, which take turns."""

import array
import math
import operator
import pathlib
import subprocess
import tempfile

RATE = 44100
RAW = ["-t", "f32", "-r", RATE, "-c", 2, "-"]


def run(*command, given=b""):
    """Gives what the command writes. Minutes of music would take long through pipes, so it reads and writes files."""
    with tempfile.TemporaryFile() as source, tempfile.TemporaryFile() as target:
        source.write(given)
        source.seek(0)
        subprocess.run(list(map(str, command)), stdin=source, stdout=target, check=True)
        target.seek(0)
        return target.read()


def sox(*arguments, samples=b""):
    return run("sox", "-R", "-D", *arguments, given=samples)


def sox_each(chains):
    """Gives the samples that each chain of effects creates. They must create equally many channels. One process makes them
    all, because starting another takes longer than a note does."""
    with tempfile.TemporaryDirectory() as folder:
        words = [word for chain in chains for word in (":", "newfile", ":", *chain)][3:]
        sox("-r", RATE, "-n", *RAW[:-1], f"{folder}/note", *words)
        files = sorted(pathlib.Path(folder).iterdir(), key=lambda file: (len(file.name), file.name))
        return [floats(file.read_bytes()) for file in files]


def floats(raw):
    return array.array("f", raw)


def place(seconds):
    """Where a time is in the samples."""
    return 2 * round(seconds * RATE)


def add(samples, at, more):
    """What reaches past the end goes on at the beginning."""
    at %= len(samples)
    while more:
        fitting, more = more[: len(samples) - at], more[len(samples) - at :]
        here = slice(at, at + len(fitting))
        samples[here], at = floats(map(operator.add, samples[here], fitting)), 0


def peak(samples):
    return max(max(samples), -min(samples))


def poles(k, q):
    return 1 + k / q + k * k, 2 * (k * k - 1), 1 - k / q + k * k


def filters():
    """The two filters with which ITU-R BS.1770 imitates the ear, for this rate."""
    k, q, gain = math.tan(math.pi * 1681.974450955533 / RATE), 0.7071752369554196, 10 ** (3.999843853973347 / 20)
    band = gain**0.4996667741545416 * k / q
    yield "biquad", gain + band + k * k, 2 * (k * k - gain), gain - band + k * k, *poles(k, q)
    k, q = math.tan(math.pi * 38.13547087602444 / RATE), 0.5003270373238773
    yield "biquad", 1, -2, 1, *poles(k, q)


def powers(samples, seconds, overlap=1):
    """Those of all stretches of this length."""
    room = 4  # the filters make some samples louder
    effects = ["vol", 1 / room, *[word for one in filters() for word in one]]
    heard = floats(sox(*RAW, *RAW, *effects, samples=samples))
    length = place(seconds)
    for at in range(0, max(1, len(heard) - length), length // overlap):
        stretch = heard[at : at + length]
        yield sum(map(operator.mul, stretch, stretch)) / length * 2 * room**2


def lufs(power):
    return 10 * math.log10(power) - 0.691


def loudness(samples):
    """Of the whole, in LUFS. As the standard has it, pauses don't count."""
    heard = [power for power in powers(samples, 0.4) if power > 1e-7]
    least = sum(heard) / len(heard) / 10
    heard = [power for power in heard if power > least]
    return lufs(sum(heard) / len(heard))


def loudest_moment(samples):
    """The loudness of the loudest tenth of a second."""
    return lufs(max(powers(samples, 0.1, overlap=4)))
