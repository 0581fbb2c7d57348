#!/usr/bin/env python3
"""Writes the definitions of some messages anew, so that Thrift's own C++ generator makes code of them that compiles:
in one file, each type behind those that it needs, and no field called like a word of C++.

usage: PYTHONPATH=protocol/generator stock_definitions.py [--thrift COMPILER] --out FILE.thrift FILE.thrift MESSAGE...
A message is named as in profile.Player.
"""
import argparse
import pathlib
import tempfile

from generate import XML, Document, read_definitions


def type_text(element):
    """The type as definitions spell it."""
    kind = element.get("type")
    if kind == "id":
        return f"{element.get('type-module')}_{element.get('type-id')}"
    inner = ", ".join(type_text(part) for part in parts_of(element))
    return f"{kind}<{inner}>" if inner else kind


def parts_of(container):
    parts = [container.find(XML + part) for part in ("keyType", "valueType", "elemType")]
    return [part for part in parts if part is not None]


def named_types(element):
    """The names of the types that a field needs."""
    if element.get("type") == "id":
        return [(element.get("type-module"), element.get("type-id"))]
    return [name for part in parts_of(element) for name in named_types(part)]


def enumeration_text(name, enumeration):
    members = ", ".join(f"{member.get('name')} = {member.get('value')}" for member in enumeration.members)
    return f"enum {name} {{ {members} }}\n"


def record_text(name, record, unfinished):
    return "".join([f"{'union' if record.is_union else 'struct'} {name} {{\n"] +
                   [f"  {field_text(record, field, unfinished)},\n" for field in record.fields] + ["}\n"])


def field_text(record, field, unfinished):
    need = "" if record.is_union else "required " if field.is_required else "optional "
    kind = type_text(field.element)
    if field.element.get("type") == "list" and unfinished.intersection(named_types(field.element)):
        kind += f' cpp_type "std::deque{kind[4:]}"'  # a vector's elements must be complete types in C++20
    text = f"{field.id}: {need}{kind} {field.name}_"
    if field.default is None:
        return text
    value = field.default.text or ""
    return f"{text} = " + (f'"{value}"' if field.element.get("type") == "string" else value)


def definitions_of(messages, documents):
    enumerations = {(d.name, e.name): e for d in documents for e in d.enumerations}
    records = {(d.name, r.name): r for d in documents for r in d.records}
    texts = {}

    def add(name):
        if name in texts:
            return
        texts[name] = ""  # a record may hold others of its own kind
        if name in enumerations:
            text = enumeration_text("_".join(name), enumerations[name])
        else:
            for field in records[name].fields:
                for needed in named_types(field.element):
                    add(needed)
            unfinished = {other for other, written in texts.items() if not written}
            text = record_text("_".join(name), records[name], unfinished)
        del texts[name]
        texts[name] = text

    for message in messages:
        add(tuple(message.split(".")))
    return 'cpp_include "deque"\nnamespace cpp StockRecords\n\n' + "\n".join(texts.values())


def main():
    parser = argparse.ArgumentParser()
    parser.add_argument("--thrift", default="thrift", help="the definitions' compiler")
    parser.add_argument("--out", type=pathlib.Path, required=True)
    parser.add_argument("file", type=pathlib.Path, help="has the messages or includes those that have")
    parser.add_argument("messages", nargs="+")
    options = parser.parse_args()

    with tempfile.TemporaryDirectory() as folder:
        root = read_definitions(options.thrift, options.file, folder)
    documents = [Document(element) for element in root.findall(XML + "document")]
    options.out.write_text(definitions_of(options.messages, documents))


if __name__ == "__main__":
    main()
