/*
 * Keeps a caret and an anchor as byte offsets into a string that it doesn't own; the selection
 * lies between them. Move and the edits end in MoveTo, which puts the caret on a character
 * boundary, and new text first passes Admitted. When other code changes the string, a move has to
 * follow, because the old offsets may no longer fit.
 */
#include "runtime/controls/LineEditor.h"

#include "runtime/core/Utf8.h"
#include "runtime/text/Typesetting.h"

#include <unicode/uchar.h>
#include <unicode/utf8.h>

namespace Quarrow::Runtime {

namespace {

/// A paste can be of any size.
constexpr int longestLine = 4096;

bool IsPrintable(UChar32 point) {
    return point >= 0 && !(U_GET_GC_MASK(point) & (U_GC_CC_MASK | U_GC_ZL_MASK | U_GC_ZP_MASK));
}

/// What may join a text that has so many code points already.
std::string Admitted(std::string_view text, const LineEditor::Rules& rules, int taken) {
    // With a limit of 16, and 3 of 14 code points selected, `taken` is 11 and 5 more fit. Refused
    // code points use up no room.
    int room = (rules.limit > 0 ? rules.limit : longestLine) - taken;
    std::string admitted;
    for (std::size_t next = 0; next < text.size() && room > 0;) {
        const std::size_t start = next;
        UChar32 point = 0;
        // Moves `next` past the sequence. A malformed one gives a negative point, which
        // IsPrintable refuses.
        U8_NEXT(reinterpret_cast<const std::uint8_t*>(text.data()), next, text.size(), point);
        const std::string_view bytes = text.substr(start, next - start);
        if (IsPrintable(point) && (rules.allowed.empty() || rules.allowed.find(bytes) != std::string_view::npos)) {
            admitted += bytes;
            --room;
        }
    }
    return admitted;
}

} // namespace

void LineEditor::MoveTo(std::size_t place, bool selecting) {
    const std::vector<std::size_t> stops = Typesetting::CharacterBoundaries(text);
    // A place inside a character becomes the character's end.
    caret = *std::ranges::lower_bound(stops, std::min(place, text.size()));
    if (!selecting)
        anchor = caret;
}

void LineEditor::Move(Step step, bool forwards, bool selecting) {
    if (step == Step::Character && HasSelection() && !selecting)
        MoveTo(forwards ? SelectionEnd() : SelectionStart(), false);
    else
        MoveTo(Beside(step, forwards), selecting);
}

void LineEditor::SelectAll() {
    anchor = 0;
    caret = text.size();
}

std::size_t LineEditor::Beside(Step step, bool forwards) const {
    // Has to come first: beyond the ends there is no stop to find, and `caret - 1` would wrap
    // around at 0.
    if (step == Step::Line || caret == (forwards ? text.size() : 0))
        return forwards ? text.size() : 0;
    if (step == Step::Character) {
        const std::vector<std::size_t> stops = Typesetting::CharacterBoundaries(text);
        return forwards ? *std::ranges::upper_bound(stops, caret) : *(std::ranges::lower_bound(stops, caret) - 1);
    }
    // In "one two three", 3 leads forwards to 7, and 7 leads back to 4.
    if (forwards)
        return std::min(text.find(' ', text.find_first_not_of(' ', caret)), text.size());
    const std::size_t letter = text.find_last_not_of(' ', caret - 1);
    return letter == std::string::npos ? 0 : text.rfind(' ', letter) + 1;
}

void LineEditor::Insert(std::string_view typed, const Rules& rules) {
    const std::string admitted = Admitted(typed, rules, CodePointCount(text) - CodePointCount(Selection()));
    // If nothing is admitted, the selection stays, so a forbidden key erases nothing.
    if (!admitted.empty())
        ReplaceSelection(admitted);
}

void LineEditor::Replace(std::string_view all, const Rules& rules) {
    std::string admitted = Admitted(all, rules, 0);
    if (admitted == text)
        return;
    // With the caret after "12" in "1234", a change to "1,234" leaves it before "34".
    const std::size_t behind = text.size() - caret;
    text = std::move(admitted);
    MoveTo(text.size() - std::min(behind, text.size()), false);
}

void LineEditor::Erase(Step step, bool forwards) {
    if (!HasSelection())
        Move(step, forwards, true);
    ReplaceSelection({});
}

void LineEditor::ReplaceSelection(std::string_view with) {
    text.replace(SelectionStart(), SelectionEnd() - SelectionStart(), with);
    MoveTo(SelectionStart() + with.size(), false);
}

} // namespace Quarrow::Runtime
