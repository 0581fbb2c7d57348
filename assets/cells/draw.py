"""Draws a theme's cells from one drawing, for all letters: draw.py ASSETS FOLDER.

From cells/<name>.svg it makes the sprites cells/<name>/i and so on. From themes/<name>/cell.xml it makes the template
themes/<name>/cells, with an object for each letter. If there is a sprites/<name>/well.svg, it also makes the picture
<name>/thumbnail for the theme's tile: the cells of the seven pieces on a panel like the well.

In the first two, {letter} stands for the letter's name, and {face} for its value in letters.xml. {face|#102030 .4} is that
colour with two fifths of another one. In a drawing, data-only="g u" or data-not="g u" on an element keeps it to these
letters, or to the others; <letter name="j" ink="#CFC5AC"/> gives a letter other values for this drawing.

A drawing may be a film: each <frame lid=".4"/> gives it other values, for all letters. Then all frames of all letters are
on one sheet, cells/<name>/sheet, and the sprite of a letter is its first frame there."""

import contextlib
import pathlib
import re
import sys
import xml.etree.ElementTree as xml

SVG = "http://www.w3.org/2000/svg"

# A thumbnail's size, the width of a cell, and where the cells' upper left corners are.
THUMBNAIL = 96, 62
CELL = 20
PLACES = {"i": (5, 8), "o": (27, 8), "s": (49, 8), "z": (71, 8), "l": (16, 30), "j": (38, 30), "t": (60, 30)}


@contextlib.contextmanager
def reading(file):
    """An error that its author can mend ends the program with a line that names the file."""
    try:
        yield
    except (ValueError, xml.ParseError) as fault:
        raise SystemExit(f"{file}: {fault}") from None


def mixed(color, other, share):
    pairs = zip(bytes.fromhex(color.lstrip("#")), bytes.fromhex(other.lstrip("#")))
    return "#" + "".join(f"{round(a + (b - a) * float(share)):02X}" for a, b in pairs)


def fill_in(text, values):
    def value(place):
        name, _, mix = place[1].partition("|")
        if name not in values:
            raise ValueError(f"There is no value {{{name}}}")
        return mixed(values[name], *mix.split()) if mix else values[name]

    return re.sub(r"{([^{}]+)}", value, text)


def prune(parent, letter):
    for child in list(parent):
        only, without = child.attrib.pop("data-only", letter), child.attrib.pop("data-not", "")
        is_value = child.tag in (f"{{{SVG}}}letter", f"{{{SVG}}}frame")
        if is_value or letter not in only.split() or letter in without.split():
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


def size(drawing):
    return [float(number) for number in drawing.get("viewBox").split()[2:]]


def box(rect, whole):
    """The left, top, right and bottom of a rectangle in a drawing of this size."""
    def number(name, share):
        text = rect.get(name, "0")
        return float(text[:-1]) / 100 * share if text.endswith("%") else float(text)

    x, y = number("x", whole[0]), number("y", whole[1])
    return x, y, x + number("width", whole[0]), y + number("height", whole[1])


def panel(well):
    """The rectangles that fill the well, with the same borders but as large as a thumbnail."""
    whole = size(well)
    filling = [(rect, *box(rect, whole)) for rect in well.iter(f"{{{SVG}}}rect")]
    filling = [(rect, left, top, right, bottom) for rect, left, top, right, bottom in filling
               if right - left > 0.8 * whole[0] and bottom - top > 0.8 * whole[1]]
    if not filling:
        raise ValueError("A well needs a rectangle that fills it, or else the theme a thumbnail.svg of its own")
    _, lefts, tops, rights, bottoms = zip(*filling)
    for rect, left, top, right, bottom in filling:
        x, y = left - min(lefts), top - min(tops)
        place = {"x": x, "y": y, "width": THUMBNAIL[0] - x - (max(rights) - right),
                 "height": THUMBNAIL[1] - y - (max(bottoms) - bottom)}
        yield xml.Element(rect.tag, {**rect.attrib, **{name: f"{value:g}" for name, value in place.items()}})


def with_ids(element, prefix):
    """Keeps the ids of several drawings apart."""
    for part in element.iter():
        for name, value in part.attrib.items():
            if name == "id":
                part.set(name, prefix + value)
            elif name.endswith("href") or value.startswith("url("):
                part.set(name, value.replace("#", "#" + prefix))
    return element


def thumbnail(well, cells):
    width, height = map(str, THUMBNAIL)
    picture = xml.Element(f"{{{SVG}}}svg", width=width, height=height, viewBox=f"0 0 {width} {height}")
    picture.extend(with_ids(defs, "well-") for defs in well.iter(f"{{{SVG}}}defs"))
    picture.extend([with_ids(rect, "well-") for rect in panel(well)])
    for letter, (x, y) in PLACES.items():
        cell = xml.fromstring(cells[letter])
        place = f"translate({x} {y}) scale({CELL / size(cell)[0]:.4g})"
        xml.SubElement(picture, f"{{{SVG}}}g", transform=place).extend(with_ids(cell, letter + "-"))
    return xml.tostring(picture, encoding="unicode")


def film(source, letters):
    """Gives a sheet with a row of frames for each letter, and the part of it that is each letter's sprite."""
    side, columns = 24, len(frames(source))
    sheet = xml.Element(f"{{{SVG}}}svg", {"width": f"{side * columns}", "height": f"{side * len(letters)}",
                                          "data-density": "4"})
    for column in range(columns):
        for row, (letter, drawing) in enumerate(draw(source, letters, column)):
            cell = with_ids(xml.fromstring(drawing), letter + "-")
            xml.SubElement(sheet, f"{{{SVG}}}g", transform=f"translate({side * column} {side * row})").extend(cell)
    yield "sheet", xml.tostring(sheet, encoding="unicode")
    for row, letter in enumerate(letters):
        part = {"width": sheet.get("width"), "height": sheet.get("height"),
                "data-sheet": f"cells/{source.stem}/sheet", "data-frame": f"0 {side * row} {side} {side}"}
        yield letter, xml.tostring(xml.Element(f"{{{SVG}}}svg", part), encoding="unicode")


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
        with reading(source):
            cells = dict(draw(source, letters))
            for name, drawing in film(source, letters) if len(frames(source)) > 1 else cells.items():
                write(folder / "sprites/cells" / source.stem / f"{name}.svg", drawing)
        well = assets / "sprites" / source.stem / "well.svg"
        if well.exists() and not well.with_name("thumbnail.svg").exists():
            with reading(well):
                write(folder / "sprites" / source.stem / "thumbnail.svg", thumbnail(xml.parse(well).getroot(), cells))
    for source in sorted(assets.glob("themes/*/cell.xml")):
        text = source.read_text()
        with reading(source):
            objects = [fill_in(text, values) for values in letters.values()]
        write(folder / source.relative_to(assets).with_name("cells.xml"), f"<Object>\n{''.join(objects)}</Object>\n")


if __name__ == "__main__":
    main(*map(pathlib.Path, sys.argv[1:]))
