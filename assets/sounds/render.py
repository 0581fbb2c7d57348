"""Renders recipes: render.py FOLDER STORE RECIPES... makes a WAV file of each sound and an Ogg file of each tune.

notation.py tells how a recipe is written. The same recipes give the same bytes, so all build folders share a store: only
the first of them renders, and the others copy its files.
"""

import fcntl
import hashlib
import itertools
import operator
import pathlib
import resource
import shutil
import sys

import midi
import notation
from samples import RATE, RAW, add, floats, loudest_moment, loudness, peak, place, sox, sox_each

NOTHING = ["-r", RATE, "-n"]
WAVE = ["-b", 16, "-c", 2]
SOFT_START = ["fade", "h", 0.001]  # a plucked string begins with a leap
RINGING = 4  # seconds for which a note may ring on
PHRASE_ROOM = 2  # seconds from one phrase to the next
TUNE_LOUDNESS = -25  # in LUFS: the sounds of the board lie over the tune of a theme
MOST_BYTES = 2**29  # in a file: a sound whose recipe gives no length would fill the disk
MOST = 10 ** (-5 / 20)  # no phrase may go beyond


def effects_of(note, pitch, voice):
    """Those with which sox plays the note."""
    length, name = f"{round(note.seconds, 2)}", notation.name_of(pitch)
    volume = note.loudness * float(voice.settings.get("volume", 100)) / 100
    pan = float(voice.settings.get("pan", 0)) / 100
    words = [word.replace("%", length).replace("@", name) for word in voice.words]
    return *words, "remix", f"1v{volume * min(1, 1 - pan):.4f}", f"1v{volume * min(1, 1 + pan):.4f}"


def perform(notes, voices, length):
    """Gives the samples of so many seconds. What rings past their end is heard at their beginning."""
    of_font = [note for note in notes if midi.is_voice(voices[note.voice])]
    played = floats(midi.render(of_font, voices, length + RINGING) if of_font else bytes(4 * place(length)))
    samples = played[: place(length)]
    add(samples, 0, played[place(length) : place(length + RINGING)])
    for name in dict.fromkeys(note.voice for note in notes if not midi.is_voice(voices[note.voice])):
        own = [note for note in notes if note.voice == name]
        entries = [(note.start, effects_of(note, pitch, voices[name])) for note in own for pitch in note.pitches]
        chains = list(dict.fromkeys(effects for _, effects in entries))
        made = dict(zip(chains, sox_each(chains)))
        for start, effects in entries:
            add(samples, place(start), made[effects])
    loudest = peak(samples)
    return samples if loudest <= 1 else floats(map(operator.truediv, samples, itertools.repeat(loudest)))


def make_sound(recipe, file):
    mono = ["-t", "f32", "-r", RATE, "-c", 1, "-"]
    sox(*mono, *WAVE, file, *SOFT_START, samples=sox(*NOTHING, *mono, *recipe.words))


def make_tune(recipe, voices, file):
    notes, length = notation.notes_of(recipe, voices)
    samples = perform(notes, voices, length)
    if recipe.words[2:]:
        samples = floats(sox(*RAW, *RAW, *recipe.words[2:], samples=samples))
    gain = float(recipe.settings.get("loud", TUNE_LOUDNESS)) - loudness(samples)
    sox(*RAW, "-C", 3, file, "vol", f"{gain:.2f}dB", samples=samples)


def make_phrases(phrases, voices, key, folder):
    """All in one performance, as it takes long to open the soundfont."""
    notes = []
    for index, recipe in enumerate(phrases.values()):
        for note in notation.notes_of(recipe, voices, key)[0]:
            note.start += index * PHRASE_ROOM
            notes.append(note)
    samples = perform(notes, voices, len(phrases) * PHRASE_ROOM)
    for index, (name, recipe) in enumerate(phrases.items()):
        own = samples[place(index * PHRASE_ROOM) : place((index + 1) * PHRASE_ROOM)]
        own = floats(sox(*RAW, *RAW, "vol", 0.5, *recipe.words[2:], *SOFT_START, samples=own))
        gain = 10 ** ((float(recipe.settings["loud"]) - loudest_moment(own)) / 20)
        sox(*RAW, *WAVE, folder / f"{name}.wav", "vol", min(gain, MOST / peak(own)), samples=own)


def is_voice(recipe):
    """Only voices, tunes and phrases have settings."""
    is_score = recipe.words[:1] in (["tune"], ["phrase"])
    return not is_score and bool(recipe.settings or any("@" in word for word in recipe.words))


def render(folder, files):
    recipes = notation.read(files)
    voices = {name: recipe for name, recipe in recipes.items() if is_voice(recipe)}
    key = recipes.pop("key").words[0] if "key" in recipes else None
    phrases = {}
    for name, recipe in recipes.items():
        if name in voices:
            continue
        if recipe.words[0] == "tune":
            make_tune(recipe, voices, folder / f"{name}.ogg")
        elif recipe.words[0] == "phrase":
            phrases[name] = recipe
        else:
            make_sound(recipe, folder / f"{name}.wav")
    if phrases:
        make_phrases(phrases, voices, key, folder)


def sounds_in(folder):
    return [*folder.glob("*.wav"), *folder.glob("*.ogg")]


def make_empty(folder):
    folder.mkdir(parents=True, exist_ok=True)
    for stale in sounds_in(folder):
        stale.unlink()


def main(folder, store, *files):
    resource.setrlimit(resource.RLIMIT_FSIZE, (MOST_BYTES, MOST_BYTES))
    sources = [*sorted(pathlib.Path(__file__).parent.glob("*.py")), *files]
    content = hashlib.sha256(b"\0".join(file.read_bytes() for file in sources)).hexdigest()
    store.mkdir(parents=True, exist_ok=True)
    with (store / "content").open("a+") as rendered:
        fcntl.flock(rendered, fcntl.LOCK_EX)  # another build may be rendering them right now
        rendered.seek(0)
        if rendered.read() != content:
            rendered.truncate(0)
            make_empty(store)
            render(store, files)
            rendered.write(content)
        make_empty(folder)
        for file in sounds_in(store):
            shutil.copy(file, folder)


if __name__ == "__main__":
    main(*map(pathlib.Path, sys.argv[1:]))
