// The components of the page "Drawing".
#include "runtime/canvas/RawImage.h"
#include "runtime/core/Screen.h"
#include "runtime/core/Time.h"
#include "runtime/drawing/Camera.h"
#include "runtime/drawing/MeshRenderer.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;

/// Swings its object along each axis, at `speed` radians per second.
class Swing : public Component {
public:
    static void Fields(FieldList& f) { f("reach", &Swing::reach)("speed", &Swing::speed)("phase", &Swing::phase); }

private:
    void Update() override {
        phase += speed * Time::Delta();
        Object().SetAnchoredPosition(reach * Vector2(std::cos(phase.x), std::sin(phase.y)));
    }

    Vector2 reach, speed, phase;
};

/// Darkens the vertices of its mesh near an object, and brightens them again when the object has gone.
class GlowAround : public Component {
public:
    static void Fields(FieldList& f) { f("source", &GlowAround::source); }

private:
    void LateUpdate() override {
        constexpr float radius = 2;
        const Vector3 center = Object().ToLocal(source->Position());
        for (Vertex& vertex : Object().GetComponent<MeshRenderer>()->OwnMesh().vertices) {
            const float rest =
                std::min({1.0f, vertex.color.r + Time::Delta(), glm::distance(vertex.position, center) / radius});
            vertex.color = {rest, rest, rest};
        }
    }

    Ref<SceneObject> source;
};

/// Shows the picture of the camera on its object in one image, and in another the same picture, changed by a material.
class Reflection : public Component {
public:
    static void Fields(FieldList& f) {
        f("picture", &Reflection::picture)("water", &Reflection::water)("material", &Reflection::material);
    }

private:
    void OnCreate() override {
        camera = Object().GetComponent<Camera>();
        camera->OnBeforeCulling.Add(this, &Reflection::FitTextures);
        camera->OnAfterRendering.Add(this, [this] { reflected->Draw(camera->target.get(), *material); });
        FitTextures();
    }

    void FitTextures() {
        const glm::ivec2 size =
            glm::clamp(glm::round(picture->Object().Size() * Screen::Size().x / 320.0f), 1.0f, 2048.0f);
        if (reflected && reflected->Size() == Vector2(size))
            return;
        picture->texture = camera->target = std::make_shared<RenderTexture>(size.x, size.y);
        water->texture = reflected = std::make_shared<RenderTexture>(size.x, size.y);
    }

    Ref<RawImage> picture, water;
    std::shared_ptr<Material> material;
    Ref<Camera> camera;
    std::shared_ptr<RenderTexture> reflected;
};

const Registered<Swing, GlowAround, Reflection> registeredDrawing;

} // namespace
} // namespace Quarrow::Gallery
