"""Reads recipes for sounds and music.

A recipe is a name and its words; the indented lines below a name belong to it. "#" begins a comment.

  press   synth .09 sin A4 fade l 0 .09 .09       a sound, made by the effects of sox

A voice plays notes. It is made by sox, with @ for the note and % for its seconds, or it comes from the soundfont:

  pluck   synth % square @ fade l 0 % .05 volume=60
  piano   midi=1 pan=-20 from=C4                  an instrument of General MIDI, from 1 to 128
  kick    drum=36 volume=90                       a drum, by its key; "kit" chooses another drum kit

  volume, space (reverberation), chorus and vibrato go to 127, pan from -100 to 100. "length" is the share of its steps
  for which a note sounds: with length=4, a piano has its pedal down. "strum" is the seconds from one note of a chord
  to the next.

A tune is a loop, a phrase is short and ends. The number is the seconds of a step; sox effects may follow. With
"swing=.6", every second step comes late: .5 is even. "loud" is the loudness in LUFS: of the whole tune, or of a
phrase's loudest moment.

  valley  tune .25 swing=.6
    order  A B A
    A:
      chords/8  D  A/C#  Bm7  G                   with /8, each entry lasts eight steps
      piano     D5 - . F#5  A5! - E5? .  |        a note, "-" holds it, "." rests, "!" is loud, "?" soft, "|" is
      piano     50% D5+F#5 - - -                  for the eye; from 50% on, half as loud
      guitar    1+2+3 . . 3                       by the chord: its lowest, second and third note above "from"
      bass/2    r . f . R .                       its root, third (t), fifth (f) or seventh (s), the bass note (b);
    B: A                                          in capitals an octave higher
      piano     ^A5 - - -                         "^" slides up to the note

Lines of a voice follow each other, and in a tune, shorter ones repeat until the part is over. A part may build on
another: the voices that it names play its own lines instead. For a phrase, the chord is the "key" of the theme: D69,
whose notes are D E F# A B, or Dm7add4, whose notes are D F G A C.
"""

import dataclasses
import re
import sys

SCALE = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}
CHORDS = {
    "": (0, 4, 7), "m": (0, 3, 7), "6": (0, 4, 7, 9), "m6": (0, 3, 7, 9), "7": (0, 4, 7, 10), "m7": (0, 3, 7, 10),
    "maj7": (0, 4, 7, 11), "9": (0, 4, 7, 10, 14), "m9": (0, 3, 7, 10, 14), "maj9": (0, 4, 7, 11, 14),
    "add9": (0, 4, 7, 14), "madd9": (0, 3, 7, 14), "69": (0, 4, 7, 9, 14), "sus2": (0, 2, 7), "sus4": (0, 5, 7),
    "7sus4": (0, 5, 7, 10), "9sus4": (0, 5, 7, 10, 14), "5": (0, 7), "dim": (0, 3, 6), "dim7": (0, 3, 6, 9),
    "m7b5": (0, 3, 6, 10), "aug": (0, 4, 8), "m7add4": (0, 3, 7, 10, 17),
}  # fmt: skip


@dataclasses.dataclass
class Note:
    start: float  # in seconds
    seconds: float
    voice: str
    pitches: list  # as in MIDI
    loudness: float
    slides: bool


@dataclasses.dataclass
class Recipe:
    words: list  # without the settings
    settings: dict
    lines: list


def read(files):
    """A later file may replace the recipes of an earlier one."""
    recipes = {}
    for file in files:
        own = {}
        for line in file.read_text().splitlines():
            line = re.sub(r"(^|\s)#.*", "", line)
            if not line.strip():
                continue
            first, *rest = line.split()
            if line[0].isspace():
                own[name].lines.append([first, *rest])
            elif first in own:
                sys.exit(f"{file}: there are two recipes for {first}")
            else:
                name = first
                settings = dict(word.split("=") for word in rest if "=" in word)
                own[name] = Recipe([word for word in rest if "=" not in word], settings, [])
        recipes |= own
    return recipes


def name_of(pitch):
    return "C C# D D# E F F# G G# A A# B".split()[pitch % 12] + str(pitch // 12 - 1)


def pitch(name):
    letter, sign, octave = re.fullmatch(r"([A-G])([#b]?)(-?\d)", name).groups()
    return 12 * (int(octave) + 1) + SCALE[letter] + {"#": 1, "b": -1, "": 0}[sign]


def pitch_of(word, chord, lowest):
    """A word such as 3, f or R stands for a note of the chord, above the lowest note of the voice."""
    if word == "x":  # a drum
        return lowest
    if not re.fullmatch(r"\d+|[rtfsb]", word, re.IGNORECASE):
        return pitch(word)
    root, kind, bass = re.fullmatch(r"([A-G][#b]?)([^/]*)(?:/([A-G][#b]?))?", chord).groups()
    steps, root = CHORDS[kind], pitch(root + "0")
    if word.isdigit():
        tones = {(root + step) % 12 for step in steps}
        return [note for note in range(lowest, 128) if note % 12 in tones][int(word) - 1]
    octave = 12 * word.isupper()
    if word in "bB":
        return lowest + ((pitch(bass + "0") if bass else root) - lowest) % 12 + octave
    return lowest + (root - lowest) % 12 + [*steps, 12]["rtfs".index(word.lower())] + octave


def entries_of(words):
    """Gives each step's word with its loudness."""
    entries, loudness = [], 1
    for word in words:
        if word.endswith("%"):
            loudness = float(word[:-1]) / 100
        elif word != "|":
            entries.append((word.rstrip("!?"), loudness * {"!": 1.25, "?": 0.65}.get(word[-1], 1)))
    return entries


def parts_of(recipe):
    """Gives the parts in their order. A part has the step and the entries of each voice."""
    order, parts, own = None, {"": {}}, set()
    part = parts[""]
    for first, *words in recipe.lines:
        if first == "order":
            order = words
        elif first.endswith(":"):
            part, own = dict(parts[words[0]] if words else {}), set()
            parts[first[:-1]] = part
        else:
            voice, _, step = first.partition("/")
            before = part[voice][1] if voice in own else []
            part[voice] = float(step or 1), before + entries_of(words)
            own.add(voice)
    return [parts[name] for name in order or parts if parts[name]]


def notes_of(recipe, voices, key=None):
    """Gives the notes of a tune or a phrase, and its seconds. Without chords, the key counts as one."""
    step_seconds, swing = float(recipe.words[1]), float(recipe.settings.get("swing", 0.5))

    def seconds_at(steps):
        pair, rest = divmod(steps, 2)
        return step_seconds * 2 * (pair + (rest * swing if rest < 1 else swing + (rest - 1) * (1 - swing)))

    notes, begin = [], 0
    for part in parts_of(recipe):
        length = max(step * len(entries) for step, entries in part.values())
        chords_step, chords = part.get("chords", (length, [(key, 1)]))
        for voice, (step, entries) in part.items():
            if voice == "chords":
                continue
            if voice not in voices:
                sys.exit(f"There is no voice {voice}")
            if recipe.words[0] == "phrase":
                entries = entries + [(".", 0)] * round(length / step - len(entries))
            if length % (step * len(entries)):
                sys.exit(f"The {step * len(entries):g} steps of {voice} don't fit into the {length:g} of the part")
            settings = voices[voice].settings
            lowest = int(settings["drum"]) if "drum" in settings else pitch(settings.get("from", "C3"))
            held = None
            for index in range(round(length / step)):
                word, loudness = entries[index % len(entries)]
                at = index * step
                if word == "-" and held:
                    held.seconds = seconds_at(begin + at + step) - held.start
                elif word in (".", "-"):
                    held = None
                else:
                    chord = chords[int(at / chords_step) % len(chords)][0]
                    pitches = [pitch_of(one, chord, lowest) for one in word.lstrip("^").split("+")]
                    start = seconds_at(begin + at)
                    held = Note(start, seconds_at(begin + at + step) - start, voice, pitches, loudness, word[0] == "^")
                    notes.append(held)
        begin += length
    return notes, seconds_at(begin)
