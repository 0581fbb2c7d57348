// Reads what the settings and the values of templates say.
#pragma once

#include "app/Names.h"
#include "protocol/config.h"

#include <set>
#include <string>
#include <string_view>

namespace Quarrow::Vexa {

/// Says what kind of value a setting has.
struct TemplateSymbolAttribute {
    Config::TemplateSymbolType type;
};

namespace TemplateUtilities {

/// Whether the whole setting is the name of a symbol in braces.
bool AttributeIsSymbol(std::string_view name);
/// Replaces each name of a symbol in the text, with its braces. A name has letters, digits, "_", "-" and "."; other
/// braces stay.
std::string ReplaceSymbols(std::string_view text, const std::function<std::string(const std::string& symbol)>& replace);

using KindAndText = std::pair<Config::TemplateSymbolType, std::string>;
/// Sorts a setting into plain values and symbols, which lose their braces. A text for the player may have several
/// symbols, and counts as no plain value.
void ParseAttribute(const TemplateSymbolAttribute& attribute, const std::string& name, std::set<KindAndText>& literals,
                    std::set<KindAndText>& symbols);

// Lists are written as "<first, second>" or without the angle brackets.
constexpr char LIST_SEPARATOR = ',';
std::vector<std::string> StringToTemplatePrefabIdList(std::string_view text);
/// Throws when one of them isn't a whole number.
std::vector<int> StringToIntList(std::string_view text);
/// Both are empty unless the list has two entries.
void StringToBoxGroupIdPair(std::string_view text, std::string& boxId, std::string& groupId);
/// There is no way yet to write records in a text, so the result is always empty.
std::vector<Config::TemplatePrefab> StringToTemplatePrefabList(std::string_view text);

/// A short key for the views in a list, in their order. Only this run of the program can use it.
std::string SubviewListCookieKey(const std::vector<Config::TemplatePrefab>& templatePrefabs);

} // namespace TemplateUtilities
} // namespace Quarrow::Vexa
