/*
 * Reads glyphs from a font file with two libraries: HarfBuzz places the glyphs of a text, and
 * FreeType supplies their shapes. Font::Face opens the file for both and owns the handles. Shape
 * turns letters into glyph ids with offsets and advances in ems, and those ids are what Outline
 * and Picture take. Outline feeds FreeType's curves through Flattener to get straight segments,
 * while Picture shrinks a coloured bitmap. Both load into the face's single glyph slot, so they
 * copy their result out before they return, and calls on one font must not overlap.
 */
#include "runtime/text/Font.h"

#include "runtime/scene/FieldList.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb.h>

#include <algorithm>
#include <array>
#include <cmath>

namespace Quarrow::Runtime {

namespace {

// The release function is part of the type, so the pointer carries no extra data, and null is
// never released.
template <class T, auto release>
using Owned = std::unique_ptr<T, std::integral_constant<decltype(release), release>>;

struct FontRecord {
    std::string file;
    std::shared_ptr<const Font> bold, fallback;
    float digitBox = 0.72f;

    static void Fields(FieldList& f) {
        f("file", &FontRecord::file)("bold", &FontRecord::bold)("fallback", &FontRecord::fallback);
        f("digitBox", &FontRecord::digitBox);
    }
};

/// Follows an outline and cuts its curves into straight pieces.
struct Flattener {
    static constexpr float tolerance = 0.04f; // pixels

    float scale;
    Vector2 pen{};
    std::vector<Segment> segments{};

    Vector2 Point(const FT_Vector* point) const { return Vector2(point->x, point->y) * scale; }

    // Leaves out pieces without length, since the distance field divides by the length of its
    // segments.
    void LineTo(Vector2 to) {
        if (to != pen)
            segments.push_back({pen, to});
        pen = to;
    }

    // Picks the number of steps from the second differences of the control points, so that no
    // chord strays from the curve by more than the tolerance. A bend of 1 pixel gives sqrt(0.75 /
    // 0.04) = 4.33, so 5 steps. A bend of 0 gives a single line to the end.
    void CurveTo(Vector2 b, Vector2 c, Vector2 d) {
        // A copy, because LineTo moves the pen while the curve still needs its start.
        const Vector2 a = pen;
        const float bend = std::max(glm::length(a - 2.0f * b + c), glm::length(b - 2.0f * c + d));
        const int steps = int(std::ceil(std::sqrt(0.75f * bend / tolerance)));
        for (int step = 1; step < steps; ++step) {
            const float t = float(step) / float(steps), s = 1 - t;
            LineTo(s * s * s * a + 3 * s * s * t * b + 3 * s * t * t * c + t * t * t * d);
        }
        LineTo(d);
    }

    // Starts a contour without adding a segment. FreeType leads each contour back to its start, so
    // nothing has to be closed here. Like the other callbacks it returns 0, as anything else would
    // stop the walk.
    static int Move(const FT_Vector* to, void* user) {
        auto& self = *static_cast<Flattener*>(user);
        self.pen = self.Point(to);
        return 0;
    }
    static int Line(const FT_Vector* to, void* user) {
        auto& self = *static_cast<Flattener*>(user);
        self.LineTo(self.Point(to));
        return 0;
    }
    static int Conic(const FT_Vector* control, const FT_Vector* to, void* user) {
        auto& self = *static_cast<Flattener*>(user);
        const Vector2 middle = self.Point(control), end = self.Point(to);
        // A curve with one control point equals a cubic whose control points lie two thirds of the
        // way from each end to it.
        self.CurveTo(Lerp(self.pen, middle, 2.0f / 3), Lerp(end, middle, 2.0f / 3), end);
        return 0;
    }
    static int Cubic(const FT_Vector* first, const FT_Vector* second, const FT_Vector* to, void* user) {
        auto& self = *static_cast<Flattener*>(user);
        self.CurveTo(self.Point(first), self.Point(second), self.Point(to));
        return 0;
    }
};

/// The mean of a square of BGRA pixels, as RGBA.
void Average(const FT_Bitmap& bitmap, int left, int top, int side, std::uint8_t* rgba) {
    int sums[4] = {};
    for (int y = top; y < std::min(top + side, int(bitmap.rows)); ++y)
        for (int x = left; x < std::min(left + side, int(bitmap.width)); ++x)
            for (int channel = 0; channel < 4; ++channel)
                sums[channel] += bitmap.buffer[y * bitmap.pitch + x * 4 + channel];
    // Divides by the full square even where it reaches beyond the bitmap, so the missing pixels
    // count as clear. With a side of 4 and a width of 10, the last square has only 2 columns of
    // colour and comes out at most half opaque.
    for (const int channel : {2, 1, 0, 3})
        *rgba++ = std::uint8_t(sums[channel] / (side * side));
}

std::vector<hb_feature_t> FeaturesFor(std::span<const Font::Letter> letters) {
    std::vector<hb_feature_t> features;
    // These features may merge letters or swap their shapes by context, so they are off for the
    // whole text.
    for (const char* ligatures : {"liga", "clig", "calt"})
        features.push_back({hb_tag_from_string(ligatures, 4), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END});
    for (const Font::Letter& letter : letters)
        if (!letter.kerned)
            features.push_back(
                {hb_tag_from_string("kern", 4), 0, unsigned(letter.character), unsigned(letter.character + 1)});
    return features;
}

} // namespace

struct Font::Face {
    // Members are destroyed from the last to the first. The library must go last, because
    // FT_Done_FreeType also frees the faces that are still open.
    Owned<FT_LibraryRec_, FT_Done_FreeType> library;
    Owned<FT_FaceRec, FT_Done_Face> glyphs;
    Owned<hb_font_t, hb_font_destroy> shaper;
    float unitsPerEm;

    explicit Face(const std::string& file) {
        FT_Library newLibrary = nullptr;
        FT_Init_FreeType(&newLibrary);
        library.reset(newLibrary);
        FT_Face newFace = nullptr;
        if (FT_New_Face(newLibrary, file.c_str(), 0, &newFace) != 0)
            throw Exception("The font file " + file + " is missing or can't be read. Is its package installed?");
        glyphs.reset(newFace);
        // A bitmap font can load a glyph only after one of its sizes is selected. Picture reads
        // the pixels per em of this size.
        if (FT_HAS_FIXED_SIZES(newFace))
            FT_Select_Size(newFace, 0);

        // The blob and the tables can be released at the end of the constructor, as the HarfBuzz
        // objects made from them hold references of their own.
        const Owned<hb_blob_t, hb_blob_destroy> blob(hb_blob_create_from_file(file.c_str()));
        const Owned<hb_face_t, hb_face_destroy> tables(hb_face_create(blob.get(), 0));
        shaper.reset(hb_font_create(tables.get()));
        unitsPerEm = float(hb_face_get_upem(tables.get()));
    }
};

// Returns null if there is no such record. A record that names an unusable file makes the
// constructor throw.
std::shared_ptr<Font> Font::Load(const std::string& name) {
    const auto record = LoadRecord<FontRecord>("fonts/" + name);
    return record ? std::make_shared<Font>(record->file, record->bold, record->fallback, record->digitBox) : nullptr;
}

Font::Font(const std::string& file, std::shared_ptr<const Font> bold, std::shared_ptr<const Font> fallback,
           float digitBox)
    : face(std::make_unique<Face>(file)), bold(std::move(bold)), fallback(std::move(fallback)), digitBox(digitBox) {}

// Stands here because deleting the Face needs its full definition, which the header doesn't have.
Font::~Font() = default;

bool Font::IsColored() const {
    return FT_HAS_COLOR(face->glyphs);
}

std::uint32_t Font::GlyphOf(char32_t codePoint) const {
    return FT_Get_Char_Index(face->glyphs.get(), codePoint);
}

std::vector<Font::Glyph> Font::Shape(std::span<const Letter> letters) const {
    const Owned<hb_buffer_t, hb_buffer_destroy> buffer(hb_buffer_create());
    // hb_buffer_add doesn't mark the buffer as holding Unicode text by itself, and shaping
    // requires that.
    hb_buffer_set_content_type(buffer.get(), HB_BUFFER_CONTENT_TYPE_UNICODE);
    for (const Letter& letter : letters)
        hb_buffer_add(buffer.get(), letter.codePoint, unsigned(letter.character));
    hb_buffer_set_direction(buffer.get(), HB_DIRECTION_LTR);
    hb_buffer_set_language(buffer.get(), hb_language_from_string("und", -1));
    hb_buffer_set_flags(buffer.get(), HB_BUFFER_FLAG_REMOVE_DEFAULT_IGNORABLES);
    // Fills in only what is still unset, which is the script. Direction and language are set
    // before, so the language doesn't depend on the system's locale.
    hb_buffer_guess_segment_properties(buffer.get());
    const std::vector<hb_feature_t> features = FeaturesFor(letters);
    hb_shape(face->shaper.get(), buffer.get(), features.data(), unsigned(features.size()));

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer.get(), &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer.get(), nullptr);
    std::vector<Glyph> glyphs;
    glyphs.reserve(count);
    // After shaping, codepoint holds a glyph id. The positions are in font units, since a new
    // HarfBuzz font is scaled to its units per em. There may be more or fewer glyphs than letters.
    for (unsigned i = 0; i < count; ++i)
        glyphs.push_back({infos[i].codepoint, int(infos[i].cluster),
                          Vector2(places[i].x_offset, places[i].y_offset) / face->unitsPerEm,
                          float(places[i].x_advance) / face->unitsPerEm});
    return glyphs;
}

std::vector<Segment> Font::Outline(std::uint32_t glyph, float pixelsPerEm) const {
    if (FT_Load_Glyph(face->glyphs.get(), glyph, FT_LOAD_NO_SCALE) != 0)
        return {};
    // Shifted up a bit, the points that lie halfway between two others stay whole numbers.
    constexpr FT_Outline_Funcs steps{Flattener::Move, Flattener::Line, Flattener::Conic, Flattener::Cubic, 1, 0};
    // The last halving undoes the shift by 1 above. With 1000 units and 64 pixels per em the scale
    // is 0.032, so unit 500 arrives as 1000 and lands at pixel 32.
    Flattener flattener{pixelsPerEm / face->unitsPerEm / 2};
    FT_Outline_Decompose(&face->glyphs->glyph->outline, &steps, &flattener);
    return std::move(flattener.segments);
}

GlyphPicture Font::Picture(std::uint32_t glyph, float pixelsPerEm) const {
    const FT_GlyphSlotRec& slot = *face->glyphs->glyph;
    if (FT_Load_Glyph(face->glyphs.get(), glyph, FT_LOAD_COLOR) != 0 || slot.bitmap.pixel_mode != FT_PIXEL_MODE_BGRA)
        return {};
    const float finest = face->glyphs->size->metrics.y_ppem;
    // Averages whole squares, so the picture is never finer than asked. A bitmap of 128 pixels per
    // em asked for at 48 gives squares of 3 and a result of 42.67, which the picture reports.
    const int side = std::max(1, int(std::ceil(finest / pixelsPerEm)));
    const int columns = (int(slot.bitmap.width) + side - 1) / side, rows = (int(slot.bitmap.rows) + side - 1) / side;

    GlyphPicture picture{columns + 2, rows + 2, {}, {}, finest / float(side)};
    // FreeType gives the bitmap's top edge above the baseline, so the lower edge is all rows and
    // one border row further down.
    picture.corner = Vector2(slot.bitmap_left, slot.bitmap_top) / float(side) - Vector2(1, rows + 1);
    picture.pixels.resize(std::size_t(picture.width * picture.height * 4));
    for (int y = 0; y < rows; ++y)
        for (int x = 0; x < columns; ++x)
            Average(slot.bitmap, x * side, y * side, side,
                    &picture.pixels[std::size_t((y + 1) * picture.width + x + 1) * 4]);
    return picture;
}

} // namespace Quarrow::Runtime
