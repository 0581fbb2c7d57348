/*
 * Lists the boundaries in UTF-8 text with an ICU iterator, which the constructor opens once and
 * each call points at a new text.
 */
#include "runtime/text/TextBreaker.h"

#include "base/Exception.h"

#include <unicode/ubrk.h>
#include <unicode/utext.h>

namespace Quarrow::Runtime {

struct TextBreaker::Rules {
    icu::LocalUBreakIteratorPointer iterator;
};

TextBreaker::TextBreaker(Unit unit) : rules(std::make_unique<Rules>()) {
    UErrorCode status = U_ZERO_ERROR;
    rules->iterator.adoptInstead(ubrk_open(unit == Unit::Line ? UBRK_LINE : UBRK_CHARACTER, "", nullptr, 0, &status));
    if (U_FAILURE(status))
        throw Exception(std::string("The rules for breaking text are missing: ") + u_errorName(status));
}

// Defined here because the unique_ptr needs the complete Rules to delete them.
TextBreaker::~TextBreaker() = default;

std::vector<std::size_t> TextBreaker::Boundaries(std::string_view text) {
    UErrorCode status = U_ZERO_ERROR;
    // Opened as UTF-8, the text makes the iterator count in bytes. Calls share that iterator, so
    // two on one object must not overlap.
    const icu::LocalUTextPointer source(utext_openUTF8(nullptr, text.data(), std::int64_t(text.size()), &status));
    UBreakIterator* const iterator = rules->iterator.getAlias();
    ubrk_setUText(iterator, source.getAlias(), &status);
    std::vector<std::size_t> boundaries;
    for (int offset = ubrk_first(iterator); offset != UBRK_DONE; offset = ubrk_next(iterator))
        boundaries.push_back(std::size_t(offset));
    return boundaries;
}

} // namespace Quarrow::Runtime
