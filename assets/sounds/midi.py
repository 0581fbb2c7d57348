"""Plays notes on the instruments of General MIDI, with fluidsynth."""

import random
import struct
import tempfile

from samples import RAW, run, sox

FONT = "/usr/share/sounds/sf3/FluidR3Mono_GM.sf3"
DRUMS = 9  # the channel
VOLUME, PAN, SPACE, CHORUS, VIBRATO = 7, 10, 91, 93, 1
LOWEST = 25  # Hz: some instruments of the font carry direct current
EVEN, SLIDE_SECONDS, SLIDE_STEPS = 8192, 0.09, 12


def is_voice(recipe):
    return "midi" in recipe.settings or "drum" in recipe.settings


def control(channel, number, value):
    return bytes([0xB0 | channel, number, int(value)])


def channels_of(voices):
    """Gives each voice its channel, and the events that set the channels up."""
    channels, events = {}, []
    for name, settings in voices.items():
        if "drum" in settings:
            channel, program = DRUMS, int(settings.get("kit", 1))
        else:
            channel, program = len([one for one in channels.values() if one != DRUMS]), int(settings["midi"])
            channel += channel >= DRUMS
            events += [
                control(channel, VOLUME, settings.get("volume", 100)),
                control(channel, PAN, 64 + float(settings.get("pan", 0)) * 0.63),
                control(channel, CHORUS, settings.get("chorus", 0)),
                control(channel, VIBRATO, settings.get("vibrato", 0)),
            ]
        events += [bytes([0xC0 | channel, program - 1]), control(channel, SPACE, settings.get("space", 40))]
        channels[name] = channel
    return channels, [(0, event) for event in events]


def end_before_repeats(notes):
    """A note ends when its voice plays the same pitch again."""
    last = {}
    for note in notes:
        for pitch in note.pitches:
            before = last.get((note.voice, pitch))
            if before:
                before.seconds = min(before.seconds, note.start - before.start)
            last[note.voice, pitch] = note


def bend(channel, value):
    return bytes([0xE0 | channel, value & 127, value >> 7])


def events_of(note, channel, settings):
    volume = float(settings.get("volume", 100)) / 100 if channel == DRUMS else 1
    loudness = note.loudness * volume * random.uniform(0.94, 1.06)
    velocity = max(1, min(127, round(100 * loudness)))
    for index, pitch in enumerate(note.pitches):
        start = note.start + index * float(settings.get("strum", 0))
        yield start, bytes([0x90 | channel, pitch, velocity])
        yield max(start + 0.02, note.start + note.seconds), bytes([0x80 | channel, pitch, 0])
    if note.slides:
        for step in range(SLIDE_STEPS + 1):
            yield note.start + SLIDE_SECONDS * step / SLIDE_STEPS, bend(channel, EVEN * step // SLIDE_STEPS)


def number(value):
    """A number of any length, as MIDI writes it: seven bits a byte, of which only the last has no high bit."""
    high = value >> 7
    return bytes([0x80 | byte for byte in number(high)] if high else []) + bytes([value & 127])


def order(event):
    """At one time, notes end before others begin, and a note begins with all settings made."""
    time, message = event
    return time, {0x80: 0, 0x90: 2}.get(message[0] & 0xF0, 1)


def file_of(events, milliseconds):
    """One beat lasts a second, and has 1000 ticks."""
    track, last = b"\0\xff\x51\x03" + (1000000).to_bytes(3, "big"), 0
    for time, message in sorted(((round(1000 * time), message) for time, message in events), key=order):
        track += number(time - last) + message
        last = time
    track += number(max(0, milliseconds - last)) + b"\xff\x2f\0"
    return b"MThd" + struct.pack(">IHHH", 6, 0, 1, 1000) + b"MTrk" + struct.pack(">I", len(track)) + track


def render(notes, voices, seconds):
    """Gives raw stereo samples, as 32-bit floating-point numbers, for at least this time."""
    settings = {name: voices[name].settings for name in dict.fromkeys(note.voice for note in notes)}
    channels, events = channels_of(settings)
    for note in notes:
        note.seconds *= float(settings[note.voice].get("length", 1))
    end_before_repeats(notes)
    random.seed(1)  # nobody plays quite evenly, but every build does alike
    for note in notes:
        events += events_of(note, channels[note.voice], settings[note.voice])
    with tempfile.NamedTemporaryFile(suffix=".mid") as file:
        file.write(file_of(events, round(1000 * seconds)))
        file.flush()
        command = ["fluidsynth", "-niq", "-o", "synth.dynamic-sample-loading=1", "-T", "raw", "-O", "float", "-F", "-"]
        played = run(*command, FONT, file.name)
    return sox(*RAW, *RAW, "highpass", LOWEST, samples=played)
