/*
 * Converts the text of attributes and elements into values, one overload for each type. Malformed
 * colours, insets and calls throw an exception that quotes the text. Calls are resolved and
 * checked while they are parsed, so their target must already exist by then.
 */
#include "runtime/scene/FieldList.h"

#include <charconv>

namespace Quarrow::Runtime {

namespace {

/// One number for all, or one for each; a z may be left out.
template <glm::length_t length>
void ParseVector(std::string_view text, glm::vec<length, float>& value) {
    // The count of words decides how many numbers are required: "5" fills the whole vector, and "3
    // 4" makes a Vector3 of 3, 4, 0.
    const std::size_t words = Split(text).size();
    const std::vector<float> numbers = ParseNumbers(text, words == 1 ? 1 : length == 3 ? 2 : length, length);
    value = glm::vec<length, float>(words == 1 ? numbers[0] : 0);
    std::ranges::copy(numbers, &value[0]);
}

struct Palette {
    static std::shared_ptr<Palette> Load(const std::string& path) {
        std::optional<Markup> markup = Resources::ReadMarkup(path + ".xml");
        return markup ? std::make_shared<Palette>(std::move(*markup)) : nullptr;
    }

    Markup colors;
};

// Text without a leading # is a name in the palette, whose entry must itself be written as # and
// six hexadecimal digits.
Color ParseOpaque(std::string_view text) {
    const std::string_view hex =
        text.starts_with('#') ? text : Resources::Require<Palette>("palette")->colors.Attribute(text).value_or("");
    std::uint32_t rgb = 0;
    // The length is checked first, so that the pointers stay inside the text. Parsing must then
    // reach the end, which refuses "#12x456".
    if (hex.size() != 7 || std::from_chars(hex.data() + 1, hex.data() + 7, rgb, 16).ptr != hex.data() + 7)
        throw Exception("\"" + std::string(text) + "\" is not a colour");
    return Color::FromHex(rgb);
}

} // namespace

void ParseValue(std::string_view text, bool& value) {
    value = ParseChoice(text, "false true") == 1;
}

void ParseValue(std::string_view text, std::string& value) {
    value = text;
}

void ParseValue(std::string_view text, Vector2& value) {
    ParseVector(text, value);
}

void ParseValue(std::string_view text, Vector3& value) {
    ParseVector(text, value);
}

void ParseValue(std::string_view text, Vector4& value) {
    ParseVector(text, value);
}

void ParseValue(std::string_view text, Rect& value) {
    const std::vector<float> n = ParseNumbers(text, 4, 4);
    value = {{n[0], n[1]}, {n[2], n[3]}};
}

void ParseValue(std::string_view text, Insets& value) {
    const std::vector<float> n = ParseNumbers(text, 1, 4);
    if (n.size() == 3)
        throw Exception("\"" + std::string(text) + "\" is not 1, 2 or 4 numbers");
    // The remainder repeats short lists: "8 4" gives 8, 4, 8, 4. Three numbers would repeat only
    // the first, so they are refused above.
    value = {n[0], n[1 % n.size()], n[2 % n.size()], n[3 % n.size()]};
}

void ParseValue(std::string_view text, Color& value) {
    // Trimming comes first, because a space inside the text is what marks a list of numbers.
    text = Trim(text);
    if (text.find(' ') != text.npos) {
        const std::vector<float> n = ParseNumbers(text, 3, 4);
        value = {n[0], n[1], n[2], n.size() == 4 ? n[3] : 1};
        return;
    }
    const std::size_t mark = text.find('@');
    value =
        ParseOpaque(text.substr(0, mark)).WithAlpha(mark == text.npos ? 1 : ParseNumber<float>(text.substr(mark + 1)));
}

Call FieldType<Call>::Parse(std::string_view text, SceneObject* from) {
    if (text.empty())
        return {};
    const std::size_t open = text.find('(');
    // Searching backwards from the parenthesis ignores dots in the argument, as in
    // "#Sparks.Emit(1.5)".
    const std::size_t dot = text.rfind('.', open);
    if (dot == text.npos || (open != text.npos && !text.ends_with(')')))
        throw Exception("\"" + std::string(text) + "\" is not a call like #Name.Operation(argument)");

    // Without a parenthesis `open` is npos, and substr cuts the huge length at the end of the
    // text.
    Call call{ResolveReference(text.substr(0, dot), from), std::string(text.substr(dot + 1, open - dot - 1)), {}};
    // Empty parentheses still set an argument, so the event's own value isn't passed on.
    if (open != text.npos)
        call.argument = text.substr(open + 1, text.size() - open - 2);
    // A misspelt operation fails here, while loading, and not only when the event occurs.
    if (std::ranges::none_of(call.target->Components(), [&](const auto& component) {
            return component->Type().Fields().HasOperation(call.operation);
        }))
        throw Exception("No component of " + call.target->Name() + " has the operation " + call.operation);
    return call;
}

} // namespace Quarrow::Runtime
