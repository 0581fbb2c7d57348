/*
 * Loads a picture from an SVG or PNG file and renders it at a wanted density. Load picks the file,
 * and ReadSvg or ReadPng fills in the size, the limits and the source data. Render then makes a
 * bitmap from the SVG text, or shrinks the decoded PNG.
 */
#include "runtime/drawing/Artwork.h"

#include "runtime/drawing/Surface.h"
#include "runtime/drawing/Texture.h"
#include "runtime/scene/FieldList.h"

#include <SDL_image.h>

#include <algorithm>
#include <cmath>

namespace Quarrow::Runtime {
namespace {

constexpr float fewestPixelsAcross = 8, mostPixelsAcross = Texture::longestSide - 8, mostPixels = 6e6f;

// The stream reads the bytes in place, so they must outlive the call. The loaders don't close it,
// which is left to the pointer.
Surface Decode(SDL_Surface* (*load)(SDL_RWops*), const std::string& bytes) {
    const std::unique_ptr<SDL_RWops, int (*)(SDL_RWops*)> stream(SDL_RWFromConstMem(bytes.data(), int(bytes.size())),
                                                                 SDL_RWclose);
    return Own(load(stream.get()));
}

Vector2 SizeOf(const Markup& root) {
    const auto width = root.Attribute("width"), height = root.Attribute("height"), view = root.Attribute("viewBox");
    const Vector2 size = width && height ? Vector2(Parse<float>(*width), Parse<float>(*height))
                         : view          ? Parse<Rect>(*view).size
                                         : Vector2();
    // Written this way round, the test also refuses sizes that aren't numbers.
    if (!(size.x > 0 && size.y > 0))
        throw Exception("an SVG needs a width and a height");
    return size;
}

/// The root's attributes, such that the picture stretches to whatever size is put before them.
std::string StretchingAttributes(const Markup& root) {
    // SizeOf must have accepted the root first: without a viewBox, width and height are then sure
    // to exist. A width of 40 and a height of 20 become the viewBox "0 0 40 20".
    std::string attributes = " preserveAspectRatio=\"none\"";
    if (!root.Attribute("viewBox"))
        attributes += " viewBox=\"0 0 " + std::string(*root.Attribute("width")) + " "
                      + std::string(*root.Attribute("height")) + "\"";
    for (const auto& [name, value] : root.attributes)
        if (name != "width" && name != "height" && name != "preserveAspectRatio")
            attributes += " " + name + "=\"" + value + "\"";
    return attributes;
}

/// As its header gives it.
Vector2 SizeOfPng(const std::string& bytes) {
    constexpr std::size_t widthAt = 16, heightAt = 20;
    // Reads four bytes, the highest first: 0, 0, 1, 0 give 256. In a file that is too short, the
    // missing bytes are left out instead of causing an exception.
    const auto number = [&](std::size_t at) {
        std::uint32_t value = 0;
        for (const char byte : bytes.substr(std::min(at, bytes.size()), 4))
            value = value << 8 | std::uint8_t(byte);
        return value;
    };
    return {number(widthAt), number(heightAt)};
}

} // namespace

std::shared_ptr<const Artwork> Artwork::Load(const std::string& path) {
    auto artwork = std::make_shared<Artwork>();
    const std::string file = Resources::NameOf("sprites/", path);
    // If both files exist, the SVG wins.
    if (const auto text = Resources::ReadFile(file + ".svg"))
        artwork->ReadSvg(*text, file + ".svg");
    else if (const auto bytes = Resources::ReadFile(file + ".png"))
        artwork->ReadPng(*bytes, file + ".png");
    else
        return nullptr;
    return artwork;
}

void Artwork::ReadSvg(const std::string& text, const std::string& file) {
    const Markup root = Markup::Parse(text, file);
    root.Reading([&] {
        if (root.name != "svg")
            throw Exception("this is no SVG");
        sheet = root.Attribute("data-sheet").value_or("");
        size = SizeOf(root);
        slice = Parse<Insets>(root.Attribute("data-slice").value_or("0"));
        hollow = Parse<bool>(root.Attribute("data-hollow").value_or("false"));
        pivot = Parse<Vector2>(root.Attribute("data-pivot").value_or("0.5"));
        if (const auto limit = root.Attribute("data-density"))
            densityLimit = Parse<float>(*limit);
        if (const auto part = root.Attribute("data-frame")) {
            frame = Parse<Rect>(*part);
            // Turns a distance from the top into one from the bottom. In a picture 100 high, a
            // frame whose Max().y is 40 gets a min.y of 60.
            frame->min.y = size.y - frame->Max().y;
        }
        if (slice.Total().x > size.x || slice.Total().y > size.y)
            throw Exception("the slice is larger than the picture");
        // Keeps the text from the first '>' after "<svg", so Render has only to put the start of
        // the tag and a size before it.
        svg = StretchingAttributes(root) + text.substr(text.find('>', text.find("<svg")));
    });
}

void Artwork::ReadPng(const std::string& bytes, const std::string& file) {
    size = SizeOfPng(bytes);
    // The header is checked before decoding, so an oversized picture is never unpacked.
    if (std::max(size.x, size.y) > Texture::longestSide)
        throw Exception(file + " is too large, or no PNG");
    try {
        png = ToBitmap(Decode(IMG_LoadPNG_RW, bytes));
    } catch (const Exception& exception) {
        throw Exception(file + ": " + exception.what());
    }
    // A PNG has no more detail than its own pixels.
    densityLimit = 1;
}

// Needs a size above 0. The upper limits win over the lower one: a picture 100 across is raised to
// a density of 0.08 to get 8 pixels, but a PNG 4 across stays at 1 instead of 2. At 3000 by 2000,
// mostPixels allows a density of 1.
float Artwork::Possible(float density) const {
    const float across = std::max(size.x, size.y);
    const float most = std::min(mostPixelsAcross / across, std::sqrt(mostPixels / (size.x * size.y)));
    return std::min({std::max(fewestPixelsAcross / across, density), most, densityLimit.value_or(most)});
}

Bitmap Artwork::Render(float density) const {
    const glm::ivec2 pixels = PixelsAt(density);
    // Only ReadSvg fills `svg`, so an empty one means a PNG.
    if (svg.empty())
        return Shrink(png, pixels.x, pixels.y);
    return ToBitmap(Decode(IMG_LoadSVG_RW, "<svg width=\"" + std::to_string(pixels.x) + "\" height=\""
                                               + std::to_string(pixels.y) + "\"" + svg));
}

} // namespace Quarrow::Runtime
