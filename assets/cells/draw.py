"""Draws a theme's cells from one drawing, for all letters: draw.py ASSETS FOLDER.

From cells/<name>.svg it makes the sprites cells/<name>/i and so on. From themes/<name>/cell.xml it makes the template
themes/<name>/cells, with an object for each letter.

In both, {letter} stands for the letter's name, and {face} for its value in letters.xml. {face|#102030 .4} is that
colour with two fifths of another one. In a drawing, data-only="g u" or data-not="g u" on an element keeps it to these
letters, or to the others; <letter name="j" ink="#CFC5AC"/> gives a letter other values for this drawing.

A drawing may be a film: each <frame lid=".4"/> gives it other values, for all letters. Then all frames of all letters are
on one sheet, cells/<name>/sheet, and the sprite of a letter is its first frame there."""

import pathlib
import re
import sys
import xml.etree.ElementTree as xml

SVG = "http://www.w3.org/2000/svg"


def mixed(color, other, share):
    pairs = zip(bytes.fromhex(color.lstrip("#")), bytes.fromhex(other.lstrip("#")))
    return "#" + "".join(f"{round(a + (b - a) * float(share)):02X}" for a, b in pairs)


def fill_in(text, values):
    def value(place):
        name, _, mix = place[1].partition("|")
        return mixed(values[name], *mix.split()) if mix else values[name]

    return re.sub(r"{([^{}]+)}", value, text)


def prune(parent, letter):
    for child in list(parent):
        only, without = child.attrib.pop("data-only", letter), child.attrib.pop("data-not", "")
        if child.tag in (f"{{{SVG}}}letter", f"{{{SVG}}}frame") or letter not in only.split() or letter in without.split():
            parent.remove(child)
        else:
            prune(child, letter)


def frames(source):
    """Gives the values of each frame."""
    return [found.attrib for found in xml.parse(source).iter(f"{{{SVG}}}frame")] or [{}]


def draw(source, letters, frame=0):
    """Gives the drawing of each letter."""
    text = source.read_text()
    own = {found.get("name"): found.attrib for found in xml.fromstring(text).iter(f"{{{SVG}}}letter")}
    for letter, values in letters.items():
        root = xml.fromstring(fill_in(text, {**values, **own.get(letter, {}), **frames(source)[frame]}))
        prune(root, letter)
        yield letter, xml.tostring(root, encoding="unicode")


def film(source, letters):
    """Gives a sheet with a row of frames for each letter, and the part of it that is each letter's sprite."""
    side, columns = 24, len(frames(source))
    root = {"width": f"{side * columns}", "height": f"{side * len(letters)}"}
    sheet = xml.Element(f"{{{SVG}}}svg", {**root, "data-density": "4"})
    for column in range(columns):
        for row, (_, drawing) in enumerate(draw(source, letters, column)):
            place = {"transform": f"translate({side * column} {side * row})"}
            xml.SubElement(sheet, f"{{{SVG}}}g", place).extend(xml.fromstring(drawing))
    yield "sheet", xml.tostring(sheet, encoding="unicode")
    for row, letter in enumerate(letters):
        part = {"data-sheet": f"cells/{source.stem}/sheet", "data-frame": f"0 {side * row} {side} {side}"}
        yield letter, xml.tostring(xml.Element(f"{{{SVG}}}svg", {**root, **part}), encoding="unicode")


def write(file, text):
    """Leaves the file's date if nothing changes, so that nothing else is made anew."""
    file.parent.mkdir(parents=True, exist_ok=True)
    if not file.exists() or file.read_text() != text:
        file.write_text(text)


def main(assets, folder):
    xml.register_namespace("", SVG)
    letters = {entry.get("name"): {**entry.attrib, "letter": entry.get("name")}
               for entry in xml.parse(assets / "cells/letters.xml").getroot()}
    for source in sorted(assets.glob("cells/*.svg")):
        drawings = film(source, letters) if len(frames(source)) > 1 else draw(source, letters)
        for name, drawing in drawings:
            write(folder / "sprites/cells" / source.stem / f"{name}.svg", drawing)
    for source in sorted(assets.glob("themes/*/cell.xml")):
        text = source.read_text()
        objects = [fill_in(text, values) for values in letters.values()]
        write(folder / source.relative_to(assets).with_name("cells.xml"), f"<Object>\n{''.join(objects)}</Object>\n")


if __name__ == "__main__":
    main(*map(pathlib.Path, sys.argv[1:]))
