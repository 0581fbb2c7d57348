// The quads of a laid-out text, kept from frame to frame.
#pragma once

#include "runtime/drawing/DrawList.h"
#include "runtime/text/TextLayout.h"

namespace Quarrow::Runtime {

class TextMesh {
public:
    /// What the quads depend on besides the layout.
    struct Look {
        int fineness;
        float lip; // in ems
        std::size_t visibleCharacters;
        /// Of the characters outside colour tags; the tint gives them theirs when there are no others.
        Color color;

        bool operator==(const Look&) const = default;
    };

    TextMesh(const ShapedText& text, const TextLayout& layout, const Look& look);

    /// It was made for this look, and the atlases still have its glyphs.
    bool Holds(const Look& wanted) const;
    void Draw(DrawList& list, const Matrix4& toWorld, Color tint, Color lipColor, const Material& material) const;

private:
    /// One mesh holds only so many quads, and glyphs of one page.
    struct Part {
        const Texture* page;
        Mesh mesh;
    };
    class Builder;

    Look look;
    int lettersGeneration, emojiGeneration;
    std::vector<Part> lips, letters, emoji;
};

} // namespace Quarrow::Runtime
