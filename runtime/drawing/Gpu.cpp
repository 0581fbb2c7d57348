/*
 * Draws lists, fills and rehearsals with OpenGL, from copies of textures and geometry that are
 * made or refreshed when they are bound. The copies are keyed by the lifetime of their originals,
 * and FreeOrphans deletes those whose original has expired. A draw binds its target first, then
 * the geometry, then the program with its textures and blending, and each step relies on the
 * OpenGL state that the one before it left. Colours are multiplied by their alpha throughout.
 */
#include "runtime/drawing/Gpu.h"

#include "runtime/core/Log.h"
#include "runtime/core/Screen.h"
#include "runtime/drawing/Renderer.h"

#include <GLES3/gl3.h>

#include <array>

namespace Quarrow::Runtime {
namespace {

/// For each Blend, the factors of the new and of the old colour. Light leaves the alpha below it alone.
struct BlendFactors {
    GLenum source, target, sourceAlpha, targetAlpha;
};
// Indexed by the value of Blend, so the rows must stay in the order of that enum. The normal row
// takes the new colour whole, because it is already multiplied by its alpha.
constexpr BlendFactors blendFactors[] = {
    {GL_ONE, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA},
    {GL_ONE, GL_ONE, GL_ZERO, GL_ONE},
    {GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE},
    {GL_ONE, GL_ONE_MINUS_SRC_COLOR, GL_ZERO, GL_ONE},
    {GL_ONE, GL_ZERO, GL_ONE, GL_ZERO},
};

void SetBlend(Blend blend) {
    const BlendFactors& factors = blendFactors[int(blend)];
    glBlendFuncSeparate(factors.source, factors.target, factors.sourceAlpha, factors.targetAlpha);
}

// Fractions are cut off, and the corner moves the box to where the target's pixels begin.
void SetBox(void (*set)(GLint, GLint, GLsizei, GLsizei), const Rect& box, glm::ivec2 corner = {}) {
    set(corner.x + GLint(box.min.x), corner.y + GLint(box.min.y), GLsizei(box.size.x), GLsizei(box.size.y));
}

void Clear(Color color) {
    // A white with alpha 0.5 is cleared to 0.5 in all four channels, to match the colours that
    // shaders return.
    glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
    glClear(GL_COLOR_BUFFER_BIT);
}

void SetSampling(bool smooth, bool repeats, bool shrinks) {
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, filter, smooth ? GL_LINEAR : GL_NEAREST);
    // Comes after the loop to replace the filter set there. Only the shrinking filter may use
    // mipmaps.
    if (shrinks)
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    for (const GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, wrap, repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE);
}

// With a buffer bound, OpenGL takes a byte offset in the form of a pointer.
const void* AsPointer(std::size_t offset) {
    return reinterpret_cast<const void*>(offset);
}

template <class Vertex>
void DescribeVertices() {
    // Types other than float are normalized, so a colour byte of 255 reaches the shader as 1. The
    // offsets apply to the array buffer that is bound at this moment, and the bound vertex array
    // records them.
    const auto describe = [](GLuint attribute, GLint count, GLenum type, std::size_t offset) {
        glEnableVertexAttribArray(attribute);
        glVertexAttribPointer(attribute, count, type, type != GL_FLOAT, sizeof(Vertex), AsPointer(offset));
    };
    describe(Program::Position, 3, GL_FLOAT, offsetof(Vertex, position));
    describe(Program::Uv, 2, GL_FLOAT, offsetof(Vertex, uv));
    describe(Program::Uv2, 2, GL_FLOAT, offsetof(Vertex, uv2));
    describe(Program::Tint, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
}

std::string Describe(GLenum what) {
    return reinterpret_cast<const char*>(glGetString(what));
}

} // namespace

Gpu::Gpu(bool visible) : visible(visible) {
    white.Write(0, 0, 1, 1, std::array<std::uint8_t, 4>{255, 255, 255, 255});
    glEnable(GL_BLEND);
    glEnable(GL_SCISSOR_TEST);
    glDisable(GL_DITHER);
    // Rows of gray pixels can have any length, while the default alignment expects each row to
    // start at a multiple of four bytes.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
}

std::string Gpu::Name() const {
    return Describe(GL_RENDERER);
}

std::string Gpu::Version() const {
    return Describe(GL_VERSION);
}

void Gpu::BeginFrame(const RenderTexture* target) {
    FreeOrphans();
    BindTarget(target);
    // Clearing obeys the scissor box, which would otherwise still be that of the last batch drawn.
    glDisable(GL_SCISSOR_TEST);
    Clear(background);
    glEnable(GL_SCISSOR_TEST);
}

void Gpu::Draw(const DrawList& list, const RenderTexture* target, std::optional<Color> clearColor) {
    const glm::ivec2 corner = BindTarget(target);
    SetBox(glViewport, list.viewport, corner);
    // Set before clearing, so that a camera clears only its own viewport and not the rest of the
    // target.
    SetBox(glScissor, list.viewport, corner);
    if (clearColor)
        Clear(*clearColor);
    Bind(lists[list.Life()], list.geometry, list.version);

    const Program::Bind bind = std::bind_front(&Gpu::BindToUnit, this);
    // Counts the indices of the batches before this one, which lie in the same buffer. After a
    // batch of 6, the next starts at byte 6 * 4 = 24.
    std::size_t first = 0;
    for (const DrawList::Batch& batch : list.Batches()) {
        SetBox(glScissor, batch.paint.clip, corner);
        if (Use(batch.paint.material ? *batch.paint.material : plain, batch.paint.texture, list.worldToClip, bind))
            glDrawElements(GL_TRIANGLES, GLsizei(batch.indices.size()), GL_UNSIGNED_INT,
                           AsPointer(first * sizeof(std::uint32_t)));
        // Also advances past a batch whose shader is broken, or the later batches would draw the
        // wrong triangles.
        first += batch.indices.size();
    }
}

// Runs the shader once for every pixel of the target. The material may read the target itself,
// either as the source or as one of its own textures.
void Gpu::Fill(const RenderTexture& target, const Texture* source, const Material& material) {
    const glm::ivec2 size = target.Size();
    BindTarget(&target);
    // Nothing can be read while it is written to, so the shader reads a copy.
    std::optional<RenderTexture> old;
    const auto bind = [&](int unit, const Texture* texture) {
        if (texture != &target)
            return BindToUnit(unit, texture);
        if (!old)
            old.emplace(target);
        BindToUnit(unit, &*old);
        // Copies from the bound framebuffer, which is still the target, into the texture that the
        // line above bound to the active unit.
        glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, size.x, size.y);
    };
    if (!Use(material, source, Matrix4(1), bind))
        return;
    // Must follow Use, which sets the material's own blending.
    SetBlend(Blend::Replace);
    Cover(size);
    // The copy has to expire before the sweep, or its texture would stay on the graphics card
    // until a later one.
    old.reset();
    FreeOrphans();
}

// Drivers may put off part of the compiling until the first draw call, so this makes one with an
// empty viewport.
void Gpu::Rehearse(const Material& material) {
    BindTarget(nullptr);
    if (Use(material, nullptr, Matrix4(1), std::bind_front(&Gpu::BindToUnit, this)))
        Cover({});
}

// Uses one triangle that is larger than the target. The uvs (0, 0), (2, 0) and (0, 2) become the
// clip positions (-1, -1), (3, -1) and (-1, 3), so the visible part has uvs from 0 to 1. The
// version stays 0, while a new copy has -1, so the triangle is uploaded just once.
void Gpu::Cover(glm::ivec2 size) {
    DrawList::Geometry triangle{{}, {0, 1, 2}};
    for (const Vector2& uv : {Vector2(0, 0), Vector2(2, 0), Vector2(0, 2)})
        triangle.vertices.push_back({{uv * 2.0f - 1.0f, 0}, uv, uv, {255, 255, 255, 255}});
    Bind(wholeTarget, triangle, 0);
    glViewport(0, 0, size.x, size.y);
    glScissor(0, 0, size.x, size.y);
    glDrawElements(GL_TRIANGLES, 3, GL_UNSIGNED_INT, nullptr);
}

Bitmap Gpu::Read(const RenderTexture& target) {
    BindTarget(&target);
    Bitmap bitmap(target.width, target.height);
    glReadPixels(0, 0, bitmap.width, bitmap.height, GL_RGBA, GL_UNSIGNED_BYTE, bitmap.bytes.data());
    return bitmap;
}

void Gpu::Finish() {
    glFinish();
}

// Binds to whichever texture unit is active. BindTarget comes through here too, so it must run
// before a program's textures are bound.
Gpu::TextureCopy& Gpu::Bind(const Texture& texture) {
    TextureCopy& copy = textures[texture.Life()];
    if (!copy.id)
        glGenTextures(1, &copy.id);
    glBindTexture(GL_TEXTURE_2D, copy.id);
    if (const std::array sampling{texture.smooth, texture.repeats, texture.shrinks};
        std::exchange(copy.sampling, sampling) != sampling)
        SetSampling(texture.smooth, texture.repeats, texture.shrinks);
    // A new copy or a changed size marks the whole texture as changed, which makes Upload allocate
    // storage of the right size.
    if (std::exchange(copy.size, texture.Size()) != texture.Size())
        texture.changed = {{}, texture.Size()};
    if (!texture.changed.IsEmpty())
        Upload(texture);
    return copy;
}

void Gpu::Upload(const Texture& texture) {
    texture.AwaitPixels();
    const Rect changed = std::exchange(texture.changed, {});
    const glm::ivec2 corner = changed.min, size = changed.size;
    const bool gray = texture.format == Texture::Format::Gray;
    const GLenum format = gray ? GL_RED : GL_RGBA;
    // A texture without bytes of its own, such as one that is only drawn to, starts out as zeros.
    // The offset of the row after the last is the size of the whole.
    const std::vector<std::uint8_t> zeros(texture.bytes.empty() ? texture.Offset(0, texture.height) : 0);
    const std::uint8_t* pixels = &(zeros.empty() ? texture.bytes : zeros)[texture.Offset(corner.x, corner.y)];

    // Lets OpenGL pick a box out of full rows. For a change 10 wide in a texture 100 wide, it
    // reads 10 pixels and then moves on 100 from the start of that row to the next.
    glPixelStorei(GL_UNPACK_ROW_LENGTH, texture.width);
    if (changed.size == texture.Size())
        glTexImage2D(GL_TEXTURE_2D, 0, gray ? GL_R8 : GL_RGBA8, size.x, size.y, 0, format, GL_UNSIGNED_BYTE, pixels);
    else
        glTexSubImage2D(GL_TEXTURE_2D, 0, corner.x, corner.y, size.x, size.y, format, GL_UNSIGNED_BYTE, pixels);
    // The smaller levels are made from the full one, so they would go stale after an upload.
    if (texture.shrinks)
        glGenerateMipmap(GL_TEXTURE_2D);
    if (zeros.empty()) {
        DrawCounters& counters = Renderer::Current().counters;
        ++counters.textureUploads;
        counters.uploadedBytes += size.x * size.y * texture.BytesPerPixel();
    }
}

// The vertex array remembers the index buffer and the layout of the vertices, so binding it is
// enough while the version is unchanged. It must be bound before the uploads, or another list's
// array would record them.
void Gpu::Bind(ListCopy& copy, const DrawList::Geometry& geometry, std::int64_t version) {
    if (!copy.vertexArray) {
        glGenVertexArrays(1, &copy.vertexArray);
        glGenBuffers(2, copy.buffers);
    }
    glBindVertexArray(copy.vertexArray);
    if (std::exchange(copy.version, version) == version)
        return;

    const auto upload = [](GLenum kind, GLuint buffer, std::span<const std::byte> bytes) {
        glBindBuffer(kind, buffer);
        glBufferData(kind, std::ssize(bytes), bytes.data(), GL_DYNAMIC_DRAW);
        DrawCounters& counters = Renderer::Current().counters;
        ++counters.bufferUploads;
        counters.uploadedBytes += std::ssize(bytes);
    };
    upload(GL_ARRAY_BUFFER, copy.buffers[0], std::as_bytes(std::span(geometry.vertices)));
    upload(GL_ELEMENT_ARRAY_BUFFER, copy.buffers[1], std::as_bytes(std::span(geometry.indices)));
    DescribeVertices<DrawList::PackedVertex>();
}

glm::ivec2 Gpu::BindTarget(const RenderTexture* target) {
    if (!target && visible) {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        return screenCorner;
    }
    // The hidden screen follows the Screen's size and is replaced when that changes.
    if (!target && (!hiddenScreen || hiddenScreen->Size() != Screen::Size()))
        hiddenScreen.emplace(Screen::Width(), Screen::Height());
    TextureCopy& copy = Bind(target ? *target : *hiddenScreen);
    const bool isNew = !copy.framebuffer;
    if (isNew)
        glGenFramebuffers(1, &copy.framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, copy.framebuffer);
    // Attached once. The copy keeps its texture id when it is resized, so the framebuffer stays
    // valid.
    if (isNew)
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, copy.id, 0);
    return {};
}

void Gpu::BindToUnit(int unit, const Texture* texture) {
    glActiveTexture(GL_TEXTURE0 + GLenum(unit));
    Bind(texture ? *texture : white);
}

const Program* Gpu::ProgramOf(const std::shared_ptr<const Shader>& shader) {
    // The entry is null until the program is built, so a shader that fails is remembered as broken
    // and isn't compiled again at each draw. The key shares ownership of the shader, so no later
    // shader can take its address and be given this program.
    const auto [entry, isNew] = programs.try_emplace(shader);
    if (isNew)
        Guarded("Shader", [&, entry = entry] { entry->second = std::make_unique<Program>(shader.get()); });
    return entry->second.get();
}

bool Gpu::Use(const Material& material, const Texture* texture, const Matrix4& worldToClip, const Program::Bind& bind) {
    const Program* program = ProgramOf(material.shader);
    if (!program)
        return false;
    program->Use(material, texture, worldToClip, bind);
    SetBlend(material.blend);
    return true;
}

// Needs the context to be current. The keys are ordered by owner, which still works after the
// original has gone. Deleting id 0, as for a texture that was never a target, does nothing.
void Gpu::FreeOrphans() {
    const auto sweep = [](auto& copies, auto free) {
        for (auto entry = copies.begin(); entry != copies.end();)
            if (entry->first.expired()) {
                free(entry->second);
                entry = copies.erase(entry);
            } else
                ++entry;
    };
    sweep(textures, [](const TextureCopy& copy) {
        glDeleteFramebuffers(1, &copy.framebuffer);
        glDeleteTextures(1, &copy.id);
    });
    sweep(lists, [](const ListCopy& copy) {
        glDeleteVertexArrays(1, &copy.vertexArray);
        glDeleteBuffers(2, copy.buffers);
    });
}

} // namespace Quarrow::Runtime
