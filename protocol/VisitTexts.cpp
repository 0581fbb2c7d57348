/*
 * Walks a record by its run-time type description and hands the texts it finds to a callback.
 * VisitTexts goes through the fields, VisitValue goes down into one value, and the two call each
 * other where records are nested. EditTexts runs the same walk and only lifts the const from each
 * text.
 */
#include "protocol/VisitTexts.h"

namespace VEXA {

namespace {

void VisitValue(const std::string& name, const ValueType& type, const void* value, const TextVisitor& visit) {
    if (type.kind == Kind::Text)
        visit(name, *static_cast<const std::string*>(value));
    // The inner record's texts are named after its own type, not after the path that led to it.
    if (type.kind == Kind::Record)
        VisitTexts(*type.record, value, visit);
    if (!type.container)
        return;
    // Elements are found by address alone. With a stride of 40 and a valueOffset of 8, the value
    // of entry 2 lies 88 bytes after first.
    const auto entries = type.container->elements(value);
    for (std::size_t i = 0; i < entries.count; ++i)
        VisitValue(name, *type.container->element,
                   entries.first + i * type.container->stride + type.container->valueOffset, visit);
}

} // namespace

void VisitTexts(const RecordType& type, const void* record, const TextVisitor& visit) {
    // A field whose Get returns null is passed over.
    for (const Field& field : type.fields)
        if (const void* value = field.Get(record))
            VisitValue(std::string(type.name) + "." + field.PropertyName(), *field.type, value, visit);
}

void EditTexts(const RecordType& type, void* record, const TextEditor& edit) {
    // The whole record may be changed, and so may each text in it.
    VisitTexts(type, record,
               [&](const std::string& name, const std::string& text) { edit(name, const_cast<std::string&>(text)); });
}

} // namespace VEXA
