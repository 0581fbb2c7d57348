#include "runtime/drawing/Artwork.h"
#include "runtime/motion/AnimationClip.h"
#include "runtime/video/Cartoon.h"
#include "tests/gallery/BuiltBundles.h"
#include "tests/gallery/tests/GalleryTest.h"
#include "themes/framework/DravixThemeCatalog.h"
#include "themes/framework/DravixThemeData.h"

#include <nlohmann/json.hpp>

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;

class AssetTest : public GalleryTest {
    BuiltBundles bundles;
};

/// The image library passes over what it doesn't know, and misreads gradients that aren't given in percent.
void ExpectDrawable(const Markup& element) {
    EXPECT_NO_THROW(ParseChoice(element.name,
                                "svg defs g rect circle ellipse path line polygon linearGradient radialGradient stop"))
        << element.place;
    if (element.name.ends_with("Gradient") && !element.Attribute("gradientUnits")) {
        for (const auto& [name, value] : element.attributes)
            EXPECT_TRUE(name == "id" || value == "0" || value.ends_with('%')) << element.place << ": " << name;
    }
    for (const Markup& child : element.children)
        ExpectDrawable(child);
}

TEST_F(AssetTest, EverySpriteShowsSomething) {
    std::vector<std::string> paths = Resources::List("sprites", ".svg");
    ASSERT_FALSE(paths.empty());
    for (const std::string& path : BuiltBundles::Sprites())
        paths.push_back(AssetBundle::Place(path));
    for (const std::string& path : paths) {
        ExpectDrawable(*Resources::ReadMarkup(path + ".svg"));
        const Bitmap picture = Artwork::Load(path.starts_with("sprites/") ? path.substr(8) : path)->Render(1);
        EXPECT_NE(picture, Bitmap(picture.width, picture.height)) << path;
    }
}

TEST_F(AssetTest, EveryTemplateAndClipLoads) {
    int templates = 0;
    for (const std::string& path : Resources::List("", ".xml")) {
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
    EXPECT_GT(templates, 0);
}

TEST_F(AssetTest, EveryConfiguredAvatarHasItsSprite) {
    const auto players = nlohmann::json::parse(*Resources::ReadFile("config/players.json"));
    for (const auto& avatar : players.at("avatars"))
        EXPECT_TRUE(Resources::Load<Sprite>(avatar.at("path").get<std::string>())) << avatar;
}

} // namespace
} // namespace Quarrow::Gallery
