#!/usr/bin/env python3
"""Turns the message definitions into C++: a header with the records of each file, and a source file with their tables.

usage: generate.py [--thrift COMPILER] --out FOLDER FILE.thrift...
"""
import argparse
import json
import pathlib
import subprocess
import sys
import tempfile
import textwrap
import xml.etree.ElementTree as ElementTree

XML = "{http://thrift.apache.org/xml/idl}"
SCALARS = {"bool": "bool", "i8": "std::int8_t", "byte": "std::int8_t", "i16": "std::int16_t", "i32": "std::int32_t",
           "i64": "std::int64_t", "double": "double"}
CONTAINERS = {"list": "std::vector", "set": "OrderedSet", "map": "OrderedMap"}
MOST_FIELDS = 64
# Names that a field can't have in C++; its member gets an underscore behind it. Thrift's compiler refuses more words.
TAKEN = set("""alignas alignof and_eq asm auto bitand bitor char char16_t char32_t char8_t co_await co_return co_yield
    compl concept consteval constexpr constinit const_cast decltype delete dynamic_cast explicit export extern friend
    int long mutable namespace noexcept not_eq nullptr operator or_eq reinterpret_cast requires short signed
    static_assert static_cast template thread_local typeid typename using wchar_t xor_eq
    Type Read Write ToString absent""".split())
# The compiler mistakes a list of small numbers for raw bytes, and thinks of languages without big numbers. Every other
# warning is an error.
HARMLESS = ('Consider using the more efficient "binary" type', "may not work in all languages")


def fail(message):
    sys.exit(f"generate.py: {message}")


def read_definitions(compiler, file, folder):
    run = subprocess.run([compiler, "-strict", "--gen", "xml:merge", "-o", folder, file], capture_output=True, text=True)
    messages = [line for line in (run.stdout + run.stderr).splitlines()
                if line.strip() and not any(harmless in line for harmless in HARMLESS)]
    if run.returncode or messages:
        fail("\n".join([f"{file} is refused:"] + messages))
    return ElementTree.parse(pathlib.Path(folder) / "gen-xml" / f"{file.stem}.xml").getroot()


def annotations(element):
    return {a.get("key"): a.get("value") for a in element.findall(XML + "annotation")}


def literal(text):
    return json.dumps(text or "", ensure_ascii=False)


def comment(element, indent):
    text = element.get("doc")
    if not text:
        return ""
    lines = textwrap.wrap(" ".join(text.split()), 116 - len(indent))
    return "".join(f"{indent}/// {line}\n" for line in lines)


class Document:
    """One definitions file."""

    def __init__(self, element):
        self.name = element.get("name")
        namespace = next(n for n in element.findall(XML + "namespace") if n.get("name") == "cpp")
        self.namespace = namespace.get("value").replace(".", "::")
        self.constants_name = annotations(namespace).get("constants")
        self.has_leading_separators = annotations(namespace).get("separator") == "leading"
        self.includes = [i.get("name") for i in element.findall(XML + "include")]
        self.constants = element.findall(XML + "const")
        self.enumerations = [Enumeration(e) for e in element.findall(XML + "enum")]
        self.records = [Record(self, e) for e in element
                        if e.tag in (XML + "struct", XML + "union", XML + "exception")]
        for service in element.findall(XML + "service"):
            for method in service.findall(XML + "method"):
                self.records += [arguments_of(self, method), result_of(self, method)]


class Enumeration:
    def __init__(self, element):
        self.element = element
        self.name = element.get("name")
        self.members = element.findall(XML + "member")


class Record:
    def __init__(self, document, element, name=None, fields=None):
        self.document = document
        self.element = element
        self.name = name or element.get("name")
        self.is_union = element.tag == XML + "union"
        self.is_exception = element.tag == XML + "exception"
        self.fields = [Field(f) for f in element.findall(XML + "field")] if fields is None else fields
        if len(self.fields) > MOST_FIELDS:
            fail(f"{self.name} has more than {MOST_FIELDS} fields")
        self.by_id = sorted(self.fields, key=lambda field: field.id)
        self.required = [field for field in self.fields if field.is_required]


class Field:
    def __init__(self, element, is_optional=None, name=None, id=None):
        self.element = element
        self.name = name or element.get("name")
        self.member = self.name + "_" if self.name in TAKEN else self.name
        self.id = int(element.get("field-id")) if id is None else id
        self.is_required = not is_optional and element.get("required") != "optional"
        self.secret = annotations(element).get("secret", "no")
        self.absent_text = annotations(element).get("absent")
        default = element.find(XML + "default")
        self.default = None if default is None else default[0]


def arguments_of(document, method):
    fields = [Field(argument, is_optional=True) for argument in method.findall(XML + "arg")]
    return Record(document, method, method.get("name") + "_args", fields)


def result_of(document, method):
    returns = method.find(XML + "returns")
    fields = [] if returns.get("type") == "void" else [Field(returns, True, "Success", 0)]
    fields += [Field(error, is_optional=True) for error in method.findall(XML + "throws")]
    return Record(document, method, method.get("name") + "_result", fields)


class Writer:
    """Writes the C++ of one document, knowing all of them."""

    def __init__(self, document, documents):
        self.document = document
        self.documents = documents
        self.enumerations = {(d.name, e.name) for d in documents.values() for e in d.enumerations}

    def is_enumeration(self, element):
        return element.get("type") == "id" and (element.get("type-module"), element.get("type-id")) in self.enumerations

    def named(self, element, record):
        """The name of a record or enumeration, in full where a short one would mean something else."""
        module, name = element.get("type-module"), element.get("type-id")
        is_own = module == self.document.name
        if is_own and all(field.name != name for field in record.fields):
            return name
        return f"{self.documents[module].namespace}::{name}"

    def value_type(self, element, record):
        """The bare type of an element of a container."""
        kind = element.get("type")
        if kind in SCALARS:
            return SCALARS[kind]
        if kind == "string":
            return "std::string"
        if kind == "id":
            return self.named(element, record)
        if kind not in CONTAINERS:
            fail(f"{record.name} can't have fields of type {kind}")
        return f"{CONTAINERS[kind]}<{self.container_arguments(element, record)}>"

    def container_arguments(self, element, record):
        parts = [element.find(XML + part) for part in ("keyType", "valueType", "elemType")]
        return ", ".join(self.value_type(part, record) for part in parts if part is not None)

    def field_type(self, field, record):
        kind = field.element.get("type")
        if kind == "string":
            return "Text"
        if kind in CONTAINERS:
            return f"{kind.capitalize()}<{self.container_arguments(field.element, record)}>"
        value = self.value_type(field.element, record)
        is_record = kind == "id" and not self.is_enumeration(field.element)
        return f"std::optional<{value}>" if is_record or not field.is_required else value

    def initialiser(self, field, record):
        kind = field.element.get("type")
        is_enumeration = self.is_enumeration(field.element)
        if field.default is not None:
            if kind == "string":
                return f"{{{literal(field.default.text)}}}"
            if kind not in SCALARS and not is_enumeration:
                fail(f"{record.name}.{field.name} can't have a default")
            value = field.default.text
            if kind == "bool":
                value = "true" if value == "1" else "false"
            elif is_enumeration:
                value = f"{self.named(field.element, record)}({value})"
            return f" = {value}"
        if kind == "string" or kind in CONTAINERS:
            return "{absent}"
        return "{}" if field.is_required and (kind in SCALARS or is_enumeration) else ""

    # The header

    def header(self):
        d = self.document
        out = f"// Made from {d.name}.thrift.\n#pragma once\n\n"
        out += '#include "protocol/Record.h"\n'
        if any(record.is_exception for record in d.records):
            out += '#include "protocol/RecordException.h"\n'
        out += "".join(f'#include "protocol/{include}.h"\n' for include in d.includes)
        out += f"\nnamespace {d.namespace} {{\n"
        out += self.constants()
        for enumeration in d.enumerations:
            out += "\n" + comment(enumeration.element, "")
            out += f"enum class {enumeration.name} : std::int32_t {{\n"
            for member in enumeration.members:
                out += comment(member, "    ") + f"    {member.get('name')} = {member.get('value')},\n"
            out += "};\n"
        out += "\n" + "".join(f"struct {record.name};\n" for record in d.records)
        out += "".join("\n" + self.record(record) for record in self.in_order_of_use())
        out += f"\n}} // namespace {d.namespace}\n"
        if d.enumerations:
            out += "\nnamespace VEXA {\n"
            for enumeration in d.enumerations:
                name = f"{d.namespace}::{enumeration.name}"
                out += f"template <>\nconst EnumerationType TypeOfEnumeration<{name}>::Type;\n"
            out += "} // namespace VEXA\n"
        return out

    def constants(self):
        if not self.document.constants:
            return ""
        out = f"\nnamespace {self.document.constants_name} {{\n"
        for constant in self.document.constants:
            value = constant[-1].text or ""
            is_text = constant.get("type") == "string"
            value = literal(value) if is_text else value
            kind = "const char*" if is_text else SCALARS[constant.get("type")]
            out += comment(constant, "") + f"inline constexpr {kind} {constant.get('name')} = {value};\n"
        return out + f"}} // namespace {self.document.constants_name}\n"

    def in_order_of_use(self):
        """The records with those that others hold as members before them. A list may hold a record that comes later."""
        records = {record.name: record for record in self.document.records}
        ordered = {}

        def add(record, holders=()):
            if record.name in ordered:
                return
            if record in holders:
                fail(f"{record.name} holds itself, which it may do only in a list")
            for field in record.fields:
                for element in held_types(field.element):
                    if element.get("type-module") == self.document.name and element.get("type-id") in records:
                        add(records[element.get("type-id")], (*holders, record))
            ordered[record.name] = record

        for record in self.document.records:
            add(record)
        return ordered.values()

    def record(self, record):
        base = "RecordException" if record.is_exception else "Record"
        out = comment(record.element, "") + f"struct {record.name} : {base}<{record.name}> {{\n"
        out += "    static const RecordType Type;\n"
        if record.is_union:
            return out + self.union_members(record) + "};\n"
        if record.required:
            parameters = ", ".join(f"{self.field_type(f, record)} {f.member}" for f in record.required)
            explicit = "explicit " if len(record.required) == 1 else ""
            out += f"\n    {record.name}();\n    {explicit}{record.name}({parameters});\n"
        if record.fields:
            out += "\n"
        for field in record.fields:
            out += comment(field.element, "    ")
            out += f"    {self.field_type(field, record)} {field.member}{self.initialiser(field, record)};\n"
        extra = annotations(record.element).get("local")
        if extra:
            out += f"\n    /// Known to this client only.\n    {extra};\n"
        return out + "};\n"

    def union_members(self, record):
        out = "\n    /// Holds the member that was set last, or nothing.\n"
        members = ", ".join(self.value_type(field.element, record) for field in record.by_id)
        return out + f"    std::variant<std::monostate, {members}> member;\n"

    # The source file

    def source(self):
        d = self.document
        out = f'// Made from {d.name}.thrift.\n#include "protocol/{d.name}.h"\n\n#include "protocol/TypeTables.h"\n\n'
        out += "namespace VEXA {\n"
        for enumeration in d.enumerations:
            out += self.enumeration_table(enumeration)
        out += f"}} // namespace VEXA\n\nnamespace {d.namespace} {{\n"
        out += "".join(self.constructors(record) + self.record_table(record) for record in d.records)
        return out + f"\n}} // namespace {d.namespace}\n"

    def enumeration_table(self, enumeration):
        name = f"{self.document.namespace}::{enumeration.name}"
        members = ", ".join(f'{{"{m.get("name")}", {m.get("value")}}}' for m in enumeration.members)
        table = f"{enumeration.name}Members"
        return (f"\nstatic constexpr EnumerationType::Member {table}[] = {{{members}}};\n"
                f"template <>\nconstinit const EnumerationType TypeOfEnumeration<{name}>::Type{{\n"
                f'    "{enumeration.name}", {table}}};\n')

    def constructors(self, record):
        if not record.required or record.is_union:
            return ""
        parameters = ", ".join(f"{self.field_type(f, record)} {f.member}" for f in record.required)
        values = ", ".join(f"{f.member}(std::move({f.member}))" for f in record.required)
        return (f"\n{record.name}::{record.name}() = default;\n"
                f"{record.name}::{record.name}({parameters})\n    : {values} {{}}\n")

    def record_table(self, record):
        table = f"{record.name}Fields"
        separator = self.document.has_leading_separators and bool(record.fields) and record.fields[0].is_required
        leading = "true" if separator else "false"
        if not record.fields:
            return (f'\nconstinit const RecordType {record.name}::Type{{\n'
                    f'    "{record.name}", {{}}, {{}}, {leading}, MakeRecord<{record.name}>, nullptr}};\n')
        out = f"\nstatic constexpr Field {table}[] = {{\n"
        for index, field in enumerate(record.by_id):
            member = "member" if record.is_union else field.member
            place = f"decltype({record.name}::{member})"
            if record.is_union:
                place = f"UnionMember<{place}, {index + 1}>"
            need = "Need::Required" if field.is_required and not record.is_union else "Need::Optional"
            rest = ""
            if field.secret != "no" or field.absent_text is not None:
                rest += f", Secret::{field.secret.capitalize()}"
            if field.absent_text is not None:
                rest += f", {literal(field.absent_text)}"
            out += (f'    MakeField<{place}>({field.id}, "{field.name}", offsetof({record.name}, {member}), '
                    f"{need}{rest}),\n")
        declared = ", ".join(str(record.by_id.index(field)) for field in record.fields)
        out += f"}};\nstatic constexpr std::uint8_t {record.name}Declared[] = {{{declared}}};\n"
        return out + (f'constinit const RecordType {record.name}::Type{{\n'
                      f'    "{record.name}", {table}, {record.name}Declared, {leading}, MakeRecord<{record.name}>, '
                      f"PresentOf<{table}>()}};\n")


def table_of_tables(documents):
    records = [f"{d.namespace}::{record.name}" for d in documents for record in d.records]
    out = "// Made from all definitions.\n" + "".join(f'#include "protocol/{d.name}.h"\n' for d in documents)
    out += "\nnamespace VEXA {\n\nstatic constexpr const RecordType* Records[] = {\n"
    out += "".join(f"    &{record}::Type,\n" for record in records)
    return out + ("};\n\nstd::span<const RecordType* const> AllRecords() {\n    return Records;\n}\n\n"
                  "} // namespace VEXA\n")


def held_types(element):
    """The named types that a field holds in itself, not in a list."""
    if element.get("type") == "id":
        return [element]
    if element.get("type") == "map":
        return held_types(element.find(XML + "valueType"))
    return []


def write_if_changed(file, text):
    if not file.exists() or file.read_text() != text:
        file.write_text(text)


def main():
    parser = argparse.ArgumentParser()
    parser.add_argument("--thrift", default="thrift", help="the definitions' compiler")
    parser.add_argument("--out", type=pathlib.Path, required=True)
    parser.add_argument("files", type=pathlib.Path, nargs="+")
    options = parser.parse_args()

    with tempfile.TemporaryDirectory() as folder:
        roots = [read_definitions(options.thrift, file, folder) for file in options.files]
    documents = {}
    for root in roots:
        for element in root.findall(XML + "document"):
            documents.setdefault(element.get("name"), Document(element))
    options.out.mkdir(parents=True, exist_ok=True)
    for file in options.files:
        writer = Writer(documents[file.stem], documents)
        write_if_changed(options.out / f"{file.stem}.h", writer.header())
        write_if_changed(options.out / f"{file.stem}.cpp", writer.source())
    write_if_changed(options.out / "records.cpp", table_of_tables([documents[file.stem] for file in options.files]))


if __name__ == "__main__":
    main()
