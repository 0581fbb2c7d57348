// Finds all texts in a record.
#pragma once

#include "protocol/Record.h"

#include <functional>
#include <string>

namespace VEXA {

/// Takes a text, and the name of its field with that of the record, such as "Asset.BundleId". The elements of a list
/// and the values of a map have the name of their field. Keys of maps aren't visited.
using TextVisitor = std::function<void(const std::string& name, const std::string& text)>;
void VisitTexts(const RecordType&, const void* record, const TextVisitor&);

/// This visitor may change the texts, but not those of sets.
using TextEditor = std::function<void(const std::string& name, std::string& text)>;
void EditTexts(const RecordType&, void* record, const TextEditor&);

} // namespace VEXA
