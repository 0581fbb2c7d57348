// The graphics card. Keeps copies of textures, meshes and shaders there, and draws with them.
#pragma once

#include "runtime/core/Service.h"
#include "runtime/drawing/DrawList.h"
#include "runtime/drawing/Program.h"
#include "runtime/drawing/RenderTexture.h"

#include <map>
#include <optional>

namespace Quarrow::Runtime {

/// Needs an OpenGL ES 3 context, which frees what is left when it ends. A copy is freed after its original is gone.
class Gpu : public Service<Gpu> {
public:
    /// The corner of the window from which the Screen's pixels count.
    glm::ivec2 screenCorner;
    /// What the window shows where nothing is drawn.
    Color background = Color::Black();

    /// If `visible` is false, whatever is drawn to a null target goes to a hidden texture instead of the window.
    explicit Gpu(bool visible);

    std::string Name() const;
    std::string Version() const;

    /// Clears the whole target to the background.
    void BeginFrame(const RenderTexture* target);
    void Draw(const DrawList& list, const RenderTexture* target, std::optional<Color> clearColor);
    void Fill(const RenderTexture& target, const Texture* source, const Material& material);
    /// Makes the driver compile the material's shader now, rather than in the middle of a game. Draws nothing.
    void Rehearse(const Material& material);
    Bitmap Read(const RenderTexture& target);
    /// Waits until the graphics card has drawn everything.
    void Finish();

private:
    struct TextureCopy {
        unsigned id = 0, framebuffer = 0;
        Vector2 size;
        std::optional<std::array<bool, 3>> sampling;
    };
    struct ListCopy {
        unsigned vertexArray = 0, buffers[2]{};
        std::int64_t version = -1;
    };
    template <class Copy>
    using Copies = std::map<std::weak_ptr<const void>, Copy, std::owner_less<>>;

    /// These bind the copy of a texture or of a list's geometry, and bring it up to date.
    TextureCopy& Bind(const Texture& texture);
    void Bind(ListCopy& copy, const DrawList::Geometry& geometry, std::int64_t version);
    /// Returns the corner from which the target's pixels count.
    glm::ivec2 BindTarget(const RenderTexture* target);

    void Upload(const Texture& texture);
    const Program* ProgramOf(const std::shared_ptr<const Shader>& shader);
    /// Returns false if the material's shader is broken.
    bool Use(const Material& material, const Texture* texture, const Matrix4& worldToClip, const Program::Bind& bind);
    void BindToUnit(int unit, const Texture* texture);
    /// Draws a rect of this size in the target's lower left corner.
    void Cover(glm::ivec2 size);
    void FreeOrphans();

    const bool visible;
    std::optional<RenderTexture> hiddenScreen;
    Copies<TextureCopy> textures;
    Copies<ListCopy> lists;
    std::map<std::shared_ptr<const Shader>, std::unique_ptr<Program>> programs; // null for a broken one
    ListCopy wholeTarget;
    Texture white{1, 1};
    const Material plain{};
};

} // namespace Quarrow::Runtime
