// The service that all labels share. It tells where texts may be divided, and keeps the glyphs.
#pragma once

#include "runtime/core/Service.h"
#include "runtime/text/GlyphAtlas.h"
#include "runtime/text/TextBreaker.h"

namespace Quarrow::Runtime {

/// The work that has been done since the start. A label that only moves or fades adds to none of these.
struct TextCounters {
    std::int64_t shapings = 0, layouts = 0, meshes = 0;
};

class Typesetting : public Service<Typesetting> {
public:
    Typesetting() = default;

    static const TextCounters& Counters() { return Current().counters; }
    /// The byte offsets between the characters of a text, as a reader counts them, from 0 to the size of the text.
    static std::vector<std::size_t> CharacterBoundaries(std::string_view text) {
        return Current().characters.Boundaries(text);
    }

    TextBreaker characters{TextBreaker::Unit::Character};
    TextBreaker lines{TextBreaker::Unit::Line};
    GlyphAtlas letters{2048, Texture::Format::Gray};
    GlyphAtlas emoji{640, Texture::Format::Rgba};
    TextCounters counters;
};

} // namespace Quarrow::Runtime
