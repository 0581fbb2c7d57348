// Edits one line of UTF-8 at its caret or selection. Places are byte offsets into the text.
#pragma once

#include <algorithm>
#include <string>
#include <string_view>

namespace Quarrow::Runtime {

class LineEditor {
public:
    struct Rules {
        int limit;                // in code points; 0 for the editor's own, which is thousands
        std::string_view allowed; // empty for all
    };
    enum class Step { Character, Word, Line };

    explicit LineEditor(std::string& text) : text(text) {}

    std::size_t Caret() const { return caret; }
    std::size_t SelectionStart() const { return std::min(caret, anchor); }
    std::size_t SelectionEnd() const { return std::max(caret, anchor); }
    bool HasSelection() const { return caret != anchor; }
    std::string Selection() const { return text.substr(SelectionStart(), SelectionEnd() - SelectionStart()); }

    void MoveTo(std::size_t place, bool selecting);
    void Move(Step step, bool forwards, bool selecting);
    void SelectAll();

    // These leave out malformed bytes, control characters and what the rules forbid.
    /// Replaces the selection.
    void Insert(std::string_view typed, const Rules& rules);
    /// Replaces the whole text. The caret stays as far from the end as it was.
    void Replace(std::string_view all, const Rules& rules);

    /// Erases the selection, or one step if nothing is selected.
    void Erase(Step step, bool forwards);

private:
    std::size_t Beside(Step step, bool forwards) const;
    void ReplaceSelection(std::string_view with);

    std::string& text;
    std::size_t caret = 0, anchor = 0;
};

} // namespace Quarrow::Runtime
