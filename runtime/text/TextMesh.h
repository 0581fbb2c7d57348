// The quads of a laid-out text, kept from frame to frame.
#pragma once

#include "runtime/drawing/DrawList.h"
#include "runtime/text/TextLayout.h"

namespace Quarrow::Runtime {

class TextMesh {
public:
    /// What the quads depend on besides the layout.
    struct Look {
        int fineness; // the pixelsPerEm of the glyphs in the atlas
        float lip;    // in ems
        std::size_t visibleCharacters;
        /// The colour of characters outside colour tags. It is white in a text without tags, which the tint colours.
        Color color;

        bool operator==(const Look&) const = default;
    };

    TextMesh(const ShapedText& text, const TextLayout& layout, const Look& look);

    /// Whether the mesh was made for this look, and the atlases still have its glyphs.
    bool Holds(const Look& wanted) const;
    void Draw(DrawList& list, const Matrix4& toWorld, Color tint, Color lipColor, const Material& material) const;

private:
    /// A mesh has room for a limited number of quads, and shows glyphs of a single page.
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
