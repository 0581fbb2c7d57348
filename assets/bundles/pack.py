"""Packs the content bundles: pack.py BUNDLES CONFIG OUT GAME INDEX [ID/PATH=FOLDER]...

Each bundle that the file CONFIG lists is made of the files in BUNDLES/<id> and goes to OUT; if it comes with the game, a
copy goes to GAME. INDEX tells the configuration compiler what was packed. The last arguments put one more folder's files
under a path of a bundle.

The same files make the same bytes on every machine, because clients check a bundle's CRC wherever they got it. So
nothing is compressed: two machines may have different versions of the compression library.
"""

import json
import pathlib
import shutil
import sys
import zipfile
import zlib

ROOT = "Assets/AssetBundles/"
OLDEST_TIME = (1980, 1, 1, 0, 0, 0)
UNIX, RIGHTS = 3, 0o644 << 16  # both would otherwise be up to the library


def files_below(folder):
    return {file.relative_to(folder).as_posix(): file for file in folder.rglob("*") if file.is_file()}


def pack(files, target):
    target.parent.mkdir(parents=True, exist_ok=True)
    with zipfile.ZipFile(target, "w", zipfile.ZIP_STORED) as archive:
        for name, file in sorted(files.items()):
            entry = zipfile.ZipInfo(ROOT + name, OLDEST_TIME)
            entry.create_system, entry.external_attr = UNIX, RIGHTS
            archive.writestr(entry, file.read_bytes())


def main(bundles, config, out, game, index, *additions):
    config = json.loads(pathlib.Path(config).read_text())
    files = {id: files_below(pathlib.Path(bundles, id)) for id in config["androidBundles"]}
    for place, folder in (addition.split("=") for addition in additions):
        id, path = place.split("/", 1)
        files[id] |= {f"{path}/{name}": file for name, file in files_below(pathlib.Path(folder)).items()}

    packed = {}
    for id, bundle in config["androidBundles"].items():
        target = pathlib.Path(out, bundle["path"])
        pack(files[id], target)
        content = target.read_bytes()
        packed[id] = {"crc": zlib.crc32(content), "size": len(content), "files": sorted(files[id])}
        if config["bundles"][id]["androidPrebundle"]:
            pathlib.Path(game).mkdir(parents=True, exist_ok=True)
            shutil.copyfile(target, pathlib.Path(game, bundle["path"]))
    pathlib.Path(index).write_text(json.dumps(packed, indent=2))


if __name__ == "__main__":
    main(*sys.argv[1:])
