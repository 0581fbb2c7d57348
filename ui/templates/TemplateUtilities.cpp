/*
 * Reads the notations that template settings use: symbols in braces, and lists in angle brackets.
 * SymbolLength decides what a symbol is within running text, and ReplaceSymbols walks the text
 * with it; ParseAttribute uses the same walk just to collect names. Number lists and pairs are
 * both split by StringToTemplatePrefabIdList, so they share its treatment of brackets and empty
 * pieces.
 */
#include "ui/templates/TemplateUtilities.h"

#include "runtime/core/Words.h"

namespace Quarrow::Vexa::TemplateUtilities {

namespace {

bool IsSymbolCharacter(char c) {
    // Without the cast, a negative char, as in non-ASCII text, would be undefined behaviour in
    // isalnum.
    return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '-' || c == '.';
}

/// The length of the symbol at the start of the text, with its braces, or 0 if there is none.
std::size_t SymbolLength(std::string_view text) {
    if (!text.starts_with('{'))
        return 0;
    std::size_t end = 1;
    while (end < text.size() && IsSymbolCharacter(text[end]))
        ++end;
    // For "{a.b}", end stops at 4 and the length is 5. "{}" and "{a b}" give 0.
    return end > 1 && text.substr(end).starts_with('}') ? end + 1 : 0;
}

} // namespace

bool AttributeIsSymbol(std::string_view name) {
    return name.starts_with('{') && name.ends_with('}');
}

std::string ReplaceSymbols(std::string_view text,
                           const std::function<std::string(const std::string& symbol)>& replace) {
    std::string replaced;
    while (!text.empty()) {
        const std::size_t length = SymbolLength(text);
        if (length == 0)
            replaced += text.front();
        else
            replaced += replace(std::string(text.substr(0, length)));
        // Moves on by at least one character, or the loop wouldn't end at ordinary text.
        // Replacements aren't searched for further symbols.
        text.remove_prefix(std::max(length, std::size_t(1)));
    }
    return replaced;
}

void ParseAttribute(const TemplateSymbolAttribute& attribute, const std::string& name, std::set<KindAndText>& literals,
                    std::set<KindAndText>& symbols) {
    const auto addSymbol = [&](const std::string& symbol) {
        symbols.emplace(attribute.type, symbol.substr(1, symbol.size() - 2));
        return std::string();
    };
    // Only the calls to addSymbol matter here; the replaced text is dropped.
    if (attribute.type == Config::TemplateSymbolType::String)
        ReplaceSymbols(name, addSymbol);
    else if (AttributeIsSymbol(name))
        addSymbol(name);
    else
        literals.emplace(attribute.type, name);
}

std::vector<std::string> StringToTemplatePrefabIdList(std::string_view text) {
    text.remove_prefix(std::min(text.find_first_not_of('<'), text.size()));
    // If nothing but ">" is left, npos + 1 wraps to 0 and the text becomes empty.
    text = text.substr(0, text.find_last_not_of('>') + 1);
    std::vector<std::string> pieces;
    while (!text.empty()) {
        const std::string_view piece = text.substr(0, text.find(LIST_SEPARATOR));
        if (!piece.empty())
            pieces.emplace_back(Trim(piece));
        // The last piece has no separator after it, so the step is limited to what is left.
        text.remove_prefix(std::min(piece.size() + 1, text.size()));
    }
    return pieces;
}

std::vector<int> StringToIntList(std::string_view text) {
    std::vector<int> numbers;
    for (const std::string& piece : StringToTemplatePrefabIdList(text))
        numbers.push_back(ParseNumber<int>(piece));
    return numbers;
}

void StringToBoxGroupIdPair(std::string_view text, std::string& boxId, std::string& groupId) {
    std::vector<std::string> pieces = StringToTemplatePrefabIdList(text);
    if (pieces.size() != 2)
        pieces.assign(2, "");
    boxId = pieces[0];
    groupId = pieces[1];
}

std::vector<Config::TemplatePrefab> StringToTemplatePrefabList(std::string_view) {
    return {};
}

std::string SubviewListCookieKey(const std::vector<Config::TemplatePrefab>& templatePrefabs) {
    std::uint32_t key = 0;
    // The factor makes the order count: hashes 2 and 3 give 65, but 3 and 2 give 95. Unsigned
    // overflow just wraps.
    for (const Config::TemplatePrefab& prefab : templatePrefabs)
        key = key * 31 + std::uint32_t(std::hash<std::string>()(prefab.templatePrefabId));
    return std::to_string(std::int32_t(key));
}

} // namespace Quarrow::Vexa::TemplateUtilities
