#include "runtime/scene/Resources.h"
#include "tests/runtime/drawing/PixelTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Runtime;

class Materials : public PixelTest {
protected:
    void WriteMaterial(const std::string& name, const std::string& shader, const std::string& values = "") {
        resources.Write("shaders/" + name + ".glsl", shader);
        resources.Write("materials/" + name + ".xml", "<Material shader='" + name + "'>" + values + "</Material>");
    }
};

TEST_F(Materials, BlendAsTheySay) {
    WriteSprite("gray", R"(width="8" height="8")", R"(<rect width="8" height="8" fill="#808080"/>)");
    resources.Write("materials/multiply.xml", "<Material blend='multiply'/>");
    resources.Write("materials/screen.xml", "<Material blend='screen'/>");
    resources.Write("materials/red.xml", "<Material><Color name='_Color'>1 0 0 .5</Color></Material>");
    camera->clearColor = {0, 0.4f, 0.8f};
    const struct {
        std::string material, color;
        Color result;
    } cases[] = {{"sprite", "1 1 1 .5", {0.25f, 0.45f, 0.65f}},   {"additive", "1 1 1 .5", {0.25f, 0.65f, 1}},
                 {"multiply", "1 1 1", {0, 0.2f, 0.4f}},          {"screen", "1 1 1", {0.5f, 0.7f, 0.9f}},
                 {"cell-multiply", "1 1 0", {0.5f, 0.5f, 0}},     {"cell-add", "0 0 0", {0.5f, 0.5f, 0.5f}},
                 {"cell-add", "1 .2 0 .5", {0.5f, 0.55f, 0.65f}}, {"red", "1 1 1", {0.25f, 0.2f, 0.4f}}};
    for (const auto& [material, color, result] : cases) {
        const auto object = Make(Shown("gray", "32 32", "8", "material='" + material + "' color='" + color + "'"));
        EXPECT_TRUE(Is(Screenshot().At(32, 32), result)) << material << " " << color;
        object->SetActive(false);
    }
}

TEST_F(Materials, GiveTheirValuesToTheShaderAndACopyKeepsItsOwn) {
    WriteSprite("half", R"(width="8" height="8")", R"(<rect x="4" width="4" height="8" fill="#fff"/>)");
    WriteMaterial("values", R"(
        uniform float _Glow; uniform vec2 _MaskTexOffset; uniform sampler2D _MaskTex; uniform mat4 _Turn;
        vec4 Paint() { return vec4(_Glow, texture(_MaskTex, uv2 + _MaskTexOffset).a, _Turn[3].x * _Time, 1.0); })",
                  R"(<Float name="_Glow">.25</Float> <Texture name="_MaskTex" offset=".25 0">half</Texture>)");
    const auto make = [&](const char* at) {
        return Make(Shown("square", at, "8", "material='values'"))->GetComponent<SpriteRenderer>();
    };
    const auto shared = make("10 10"), own = make("30 10");
    own->OwnMaterial();
    EXPECT_EQ(DrawnFrame(0.25).drawCalls, 1);

    own->OwnMaterial().Set("_Glow", own->OwnMaterial().GetFloat("_Glow") * 4);
    own->OwnMaterial().SetTextureOffset("_MaskTex", {0.75f, 0});
    own->OwnMaterial().Set("_Turn", Pose{{2, 0, 0}, {}}.Matrix());
    const Bitmap picture = Screenshot();
    EXPECT_TRUE(Is(picture.At(10, 10), {0.25f, 1, 0}));
    EXPECT_TRUE(Is(picture.At(30, 10), {1, 0, 0.5f}));

    own->material = nullptr;
    EXPECT_TRUE(Is(Screenshot().At(30, 10), white));
}

TEST_F(Materials, OfFlipbooksShowEachSpriteInItsOwnFrameWithOneDrawCall) {
    WriteSprite("films", R"(width="16" height="16")",
                R"(<rect width="8" height="8" fill="#f00"/> <rect x="8" width="8" height="8" fill="#0f0"/>
                   <rect y="8" width="8" height="8" fill="#00f"/> <rect x="8" y="8" width="8" height="8" fill="#fff"/>)");
    WriteSprite("upper", R"(width="16" height="16" data-sheet="films" data-frame="0 0 8 8")", "");
    WriteSprite("lower", R"(width="16" height="16" data-sheet="films" data-frame="0 8 8 8")", "");
    resources.Write("materials/film.xml", R"(<Material shader="flipbook"> <Vector name="_AtlasInfo">0 0 .5 .5</Vector>
                                               <Float name="_Rest">2</Float> </Material>)");
    int x = 0;
    for (const char* film : {"upper", "lower"})
        for (const char* start : {"0 0", "0 .3", "0 .6"})
            Make(Shown(film, std::to_string(x += 10) + " 10", "8",
                       std::string("material='film' shaderData='") + start + "'"));
    EXPECT_EQ(DrawnFrame().drawCalls, 1);
    const Bitmap picture = Screenshot();
    x = 0;
    for (const Color& color : {red, green, red, blue, white, blue})
        EXPECT_TRUE(Is(picture.At(x += 10, 10), color)) << x;
}

TEST_F(Materials, BlendTwoPicturesAndErodeOne) {
    WriteSprite("sea", R"(width="8" height="8")", R"(<rect width="8" height="8" fill="#00f"/>)");
    resources.Write("materials/sky.xml", "<Material shader='blend'><Texture name='_OtherTex'>sea</Texture></Material>");
    const auto sky = Make(Shown("square", "10 10", "8", "material='sky'"))->GetComponent<SpriteRenderer>();
    const auto flash = Make(Shown("square", "40 40", "20", "material='erode'"))->GetComponent<SpriteRenderer>();
    const auto left = [&](const Bitmap& picture) {
        int pixels = 0;
        for (int i = 0; i < 400; ++i)
            pixels += picture.At(30 + i % 20, 30 + i / 20).r > 0.5f;
        return pixels;
    };
    EXPECT_TRUE(Is(Screenshot().At(10, 10), blue));
    EXPECT_EQ(left(Screenshot()), 400);
    sky->OwnMaterial().Set("_Blend", 1);
    flash->OwnMaterial().Set("_Erode", 5);
    EXPECT_TRUE(Is(Screenshot().At(10, 10), white));
    EXPECT_NEAR(left(Screenshot()), 200, 60);
    flash->OwnMaterial().Set("_First", Vector4(0, 0, 1, 0.5f));
    EXPECT_NEAR(left(Screenshot()), 100, 40) << "the lower half must be gone by now";
    flash->OwnMaterial().Set("_Erode", 10);
    EXPECT_EQ(left(Screenshot()), 0);
}

TEST_F(Materials, CanRedrawATextureFromItself) {
    WriteMaterial("shift", R"(vec4 Paint() { return uv.x > 0.75 ? tint : texture(_MainTex, uv + vec2(0.25, 0.0)); })");
    const auto bar = std::make_shared<RenderTexture>(4, 2);
    Material shift = *Resources::Require<Material>("shift");
    shift.Set("_MainTex", bar);
    OpenWindow();
    for (const Color& color : {red, green, blue}) {
        shift.Set("_Color", color);
        bar->Draw(nullptr, shift);
    }
    const Bitmap picture = bar->Read();
    for (int x = 0; const Color& color : {Color::Clear(), red, green, blue})
        EXPECT_TRUE(Is(picture.At(x++, 1), color));
}

TEST_F(Materials, WithABrokenShaderAreReportedOnceAndLeftOut) {
    WriteMaterial("broken", "vec4 Paint() { return nothing; }");
    Make(Shown("square", "10 10", "8", "material='broken'"));
    Make(Shown("square", "30 10", "8"));
    Screenshot();
    EXPECT_TRUE(Is(Screenshot().At(30, 10), white));
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(Materials, OfTheGameAllCompile) {
    const auto renderer = Make(Shown("square", "10 10", "8"))->GetComponent<SpriteRenderer>();
    for (const std::string& path : Resources::List("materials", ".xml")) {
        renderer->material = Resources::Require<Material>(path.substr(path.find('/') + 1));
        Screenshot();
    }
    EXPECT_TRUE(renderer->material);
}

} // namespace
} // namespace Quarrow::Testing
