/*
 * Loads the resources that the program comes with, and fails for those that can't be used. The
 * text of an SVG goes first through a check of its markup, whose messages name the element at
 * fault, and then through the renderer, whose picture must not be blank. XML files are loaded as
 * the type that their root element names, and the avatars in the configuration must lead to
 * sprites.
 */
#include "runtime/drawing/Artwork.h"
#include "runtime/motion/AnimationClip.h"
#include "runtime/video/Cartoon.h"
#include "tests/gallery/BuiltBundles.h"
#include "tests/gallery/tests/GalleryTest.h"
#include "themes/framework/DravixThemeCatalog.h"
#include "themes/framework/DravixThemeData.h"

#include <nlohmann/json.hpp>

#include <set>

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;

class AssetTest : public GalleryTest {
    // Part of the fixture, so each test gets its own, made after the stage and destroyed before
    // it.
    BuiltBundles bundles;
};

/// The image library passes over what it doesn't know, such as <use>, filters and CSS classes, and draws the rest. It
/// only finds gradients that stand before their use, and misreads those that aren't given in percent.
class SvgCheck {
public:
    // Visits an element, then its children in their order, so a gradient is known only to what
    // comes after it. isFaint tells that some ancestor has an opacity.
    void Expect(const Markup& element, bool isFaint = false) {
        const auto expectChoice = [&](std::string_view word, std::string_view choices) {
            EXPECT_NO_THROW(ParseChoice(word, choices)) << element.place << ": \"" << word << "\" isn't drawn";
        };
        expectChoice(element.name, "svg defs g rect circle ellipse path line polyline polygon linearGradient "
                                   "radialGradient stop");
        const bool isGradient = element.name.ends_with("Gradient");
        // Without gradientUnits, a gradient's coordinates are shares of the shape it paints. Then
        // "50%" and "0" pass, but "0.5" fails. The rule covers all its attributes except id, so a
        // gradientTransform passes only beside gradientUnits.
        const bool isInShares = isGradient && !element.Attribute("gradientUnits");
        for (const auto& [name, value] : element.attributes) {
            if (!name.starts_with("data-") && !name.starts_with("xmlns"))
                expectChoice(name,
                             "id transform opacity fill fill-opacity fill-rule stroke stroke-width stroke-opacity "
                             "stroke-linecap stroke-linejoin stroke-miterlimit stroke-dasharray stroke-dashoffset "
                             "viewBox x y width height rx ry cx cy r x1 y1 x2 y2 d points fx fy gradientUnits "
                             "gradientTransform spreadMethod offset stop-color stop-opacity");
            if (name == "fill" || name == "stroke" || name == "stop-color")
                EXPECT_TRUE(value == "none" || (value[0] == '#' && value.size() == 7) || gradients.contains(value))
                    << element.place << ": " << value << " is neither #RRGGBB nor a gradient that stands above";
            if (isInShares)
                EXPECT_TRUE(name == "id" || value == "0" || value.ends_with('%')) << element.place << ": " << name;
        }
        // Stored as it is written in a fill, such as url(#sky), so that a value can be looked up
        // whole.
        if (isGradient)
            gradients.insert("url(#" + std::string(element.Attribute("id").value_or("")) + ")");
        // In a group of opacity 0.5, a child of opacity 0.5 would be drawn at 0.5 and not at 0.25,
        // so one path down the tree may have only one opacity.
        const bool fades = element.Attribute("opacity").has_value();
        EXPECT_FALSE(isFaint && fades) << element.place
                                       << ": the opacity replaces that of the group, and isn't multiplied";
        for (const Markup& child : element.children)
            Expect(child, isFaint || fades);
    }

private:
    std::set<std::string, std::less<>> gradients;
};

TEST_F(AssetTest, EverySpriteShowsSomething) {
    std::vector<std::string> paths = Resources::List("sprites", ".svg");
    ASSERT_FALSE(paths.empty());
    for (const std::string& path : BuiltBundles::Sprites())
        paths.push_back(AssetBundle::Place(path));
    for (const std::string& path : paths) {
        // A new check for each file, because gradients of one file mean nothing in the next.
        SvgCheck().Expect(*Resources::ReadMarkup(path + ".svg"));
        // Artwork is named from within the sprites folder, so the 8 characters of "sprites/" are
        // cut off. A path from a bundle stays whole.
        const auto artwork = Artwork::Load(path.starts_with("sprites/") ? path.substr(8) : path);
        if (!artwork->sheet.empty())
            continue; // it shows a part of that
        const Bitmap picture = artwork->Render(1);
        EXPECT_NE(picture, Bitmap(picture.width, picture.height)) << path;
    }
}

TEST_F(AssetTest, EveryTemplateAndClipLoads) {
    int templates = 0;
    for (const std::string& path : Resources::List("", ".xml")) {
        if (path.ends_with("/cell"))
            continue; // the build makes a template of it for each letter
        // The root element chooses the loader, and a root that isn't named below is passed over. A
        // cartoon's path loses its first folder: "a/b/c" is loaded as "b/c", and a path without a
        // slash stays as it is.
        const std::string kind = Resources::ReadMarkup(path + ".xml")->name;
        if (kind == "Object")
            templates += bool(Resources::LoadTemplate(path));
        else if (kind == "Clip")
            Resources::Require<AnimationClip>(path);
        else if (kind == "DravixThemeData")
            Resources::Require<Vexa::Theme::DravixThemeData>(path);
        else if (kind == "DravixThemeCatalog")
            Resources::Require<Vexa::Theme::DravixThemeCatalog>(path);
        else if (kind == "Cartoon")
            Resources::Require<Cartoon>(path.substr(path.find('/') + 1));
    }
    // Without this, an empty list of files would pass.
    EXPECT_GT(templates, 0);
}

TEST_F(AssetTest, EveryConfiguredAvatarHasItsSprite) {
    const auto players = nlohmann::json::parse(*Resources::ReadFile("config/players.json"));
    for (const auto& avatar : players.at("avatars"))
        EXPECT_TRUE(Resources::Load<Sprite>(avatar.at("path").get<std::string>())) << avatar;
}

} // namespace
} // namespace Quarrow::Gallery
