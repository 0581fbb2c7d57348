// The graphics card: its copies of textures, meshes and shaders, and the calls that draw with them.
#pragma once

#include "runtime/core/Service.h"
#include "runtime/drawing/DrawList.h"
#include "runtime/drawing/Program.h"
#include "runtime/drawing/RenderTexture.h"

#include <map>
#include <optional>

namespace Quarrow::Runtime {

/// Lives inside an OpenGL ES 3 context, which frees what is left at its end. A copy goes when its original has gone.
class Gpu : public Service<Gpu> {
public:
    /// Where the Screen lies in the window.
    glm::ivec2 screenCorner;

    /// No target is the window, or, when that isn't visible, a texture in its place.
    explicit Gpu(bool visible);

    std::string Name() const;
    std::string Version() const;

    /// Makes all of the target black.
    void BeginFrame(const RenderTexture* target);
    void Draw(const DrawList& list, const RenderTexture* target, std::optional<Color> clearColor);
    void Fill(const RenderTexture& target, const Texture* source, const Material& material);
    /// Draws nothing with it, so that the driver compiles what it needs now and not in the middle of a game.
    void Rehearse(const Material& material);
    Bitmap Read(const RenderTexture& target);
    /// Waits until all is drawn.
    void Finish();

private:
    struct TextureCopy {
        unsigned id = 0, framebuffer = 0;
        Vector2 size;
        std::optional<std::pair<bool, bool>> sampling;
    };
    struct ListCopy {
        unsigned vertexArray = 0, buffers[2]{};
        std::int64_t version = -1;
    };
    template <class Copy>
    using Copies = std::map<std::weak_ptr<const void>, Copy, std::owner_less<>>;

    /// These bind what they are given, and bring its copy up to date.
    TextureCopy& Bind(const Texture& texture);
    void Bind(ListCopy& copy, const DrawList::Geometry& geometry, std::int64_t version);
    /// Gives the corner from which its pixels count.
    glm::ivec2 BindTarget(const RenderTexture* target);

    void Upload(const Texture& texture);
    const Program* ProgramOf(const std::shared_ptr<const Shader>& shader);
    /// False when its shader is broken.
    bool Use(const Material& material, const Texture* texture, const Matrix4& worldToClip, const Program::Bind& bind);
    void BindToUnit(int unit, const Texture* texture);
    /// Covers the target's lower left corner, up to this size.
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
