"""Draws a theme's cells from one drawing, for all letters: draw.py ASSETS FOLDER.

From cells/<name>.svg it makes the sprites cells/<name>/i and so on. From themes/<name>/cell.xml it makes the template
themes/<name>/cells, with an object for each letter.

In both, {letter} stands for the letter's name, and {face} for its value in letters.xml. {face|#102030 .4} is that
colour with two fifths of another one. In a drawing, data-only="g u" or data-not="g u" on an element keeps it to these
letters, or to the others; <letter name="j" ink="#CFC5AC"/> gives a letter other values for this drawing."""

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
        if child.tag == f"{{{SVG}}}letter" or letter not in only.split() or letter in without.split():
            parent.remove(child)
        else:
            prune(child, letter)


def draw(source, letters):
    """Gives the drawing of each letter."""
    text = source.read_text()
    own = {found.get("name"): found.attrib for found in xml.fromstring(text).iter(f"{{{SVG}}}letter")}
    for letter, values in letters.items():
        root = xml.fromstring(fill_in(text, {**values, **own.get(letter, {})}))
        prune(root, letter)
        yield letter, xml.tostring(root, encoding="unicode")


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
        for letter, drawing in draw(source, letters):
            write(folder / "sprites/cells" / source.stem / f"{letter}.svg", drawing)
    for source in sorted(assets.glob("themes/*/cell.xml")):
        text = source.read_text()
        objects = [fill_in(text, values) for values in letters.values()]
        write(folder / source.relative_to(assets).with_name("cells.xml"), f"<Object>\n{''.join(objects)}</Object>\n")


if __name__ == "__main__":
    main(*map(pathlib.Path, sys.argv[1:]))
