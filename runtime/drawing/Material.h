// How a mesh is painted: a shader, a way of blending, and named values.
//
//     <Material shader="water" blend="additive">
//       <Float name="_Glow">0.5</Float>  <Vector name="_Flow">1 0 0 0</Vector>  <Color name="_Color">sun</Color>
//       <Texture name="_MaskTex" offset="0.8 0">themes/waves</Texture>  <Matrix name="_Turn">16 numbers</Matrix>
//     </Material>
//
// These materials are ready-made:
//
//     sprite           multiplies the texture by the colour, as drawing without a material does
//     additive         the same, but adds the result to what is behind, as light does
//     cell-add         adds the colour to the texture, so that black changes nothing
//     cell-multiply    multiplies the texture by the colour, so that white changes nothing
#pragma once

#include "runtime/core/Color.h"
#include "runtime/drawing/Texture.h"

#include <memory>
#include <string>
#include <string_view>
#include <variant>

namespace Quarrow::Runtime {

/// A shader from shaders/<path>.glsl. It is written in GLSL ES 3.00 and defines `vec4 Paint()`, which returns the
/// colour of a pixel, multiplied by its alpha. These names are declared for it:
///
///     sampler2D _MainTex   the texture of the mesh, multiplied by alpha too
///     vec2 uv, uv2         of the vertices
///     vec4 color           the colour of the vertices times the material's "_Color"
///     vec4 tint            the same, multiplied by its alpha
///     vec3 position        in the world
///     float _Time          scaled seconds; starts again every hour
///
/// Every uniform that the shader declares itself (float, vec2, vec3, vec4, mat4, sampler2D) gets the material's value
/// of that name. The offset of the texture "_MaskTex" is `vec2 _MaskTexOffset`. If a shader doesn't compile, the error
/// is logged, and nothing is drawn with it.
struct Shader {
    static std::shared_ptr<Shader> Load(const std::string& path);

    std::string name, source;
};

enum class Blend { Normal, Additive, Multiply, Screen, Replace };

/// A material from materials/<path>.xml, which all who load it share. A copy is a material of its own. While there is a
/// window, loading also compiles the shader. That can take several frames, so load materials before a game begins.
class Material {
public:
    /// If this is null, the texture is multiplied by the colours.
    std::shared_ptr<const Shader> shader;
    Blend blend = Blend::Normal;

    static std::shared_ptr<Material> Load(const std::string& path);

    void Set(std::string_view name, float value) { Store(name, Vector4(value, 0, 0, 0)); }
    void Set(std::string_view name, Vector4 value) { Store(name, value); }
    void Set(std::string_view name, Color value) { Store(name, Vector4(value.r, value.g, value.b, value.a)); }
    void Set(std::string_view name, const Matrix4& value) { Store(name, value); }
    void Set(std::string_view name, std::shared_ptr<const Texture> value) { Store(name, std::move(value)); }
    void SetTextureOffset(std::string_view name, Vector2 offset);

    // A value that was never set is zero, white, the identity or null. A shader sees a null texture as white.
    bool Has(std::string_view name) const;
    float GetFloat(std::string_view name) const { return GetVector(name).x; }
    Vector4 GetVector(std::string_view name) const;
    Color GetColor(std::string_view name) const;
    Matrix4 GetMatrix(std::string_view name) const;
    std::shared_ptr<const Texture> GetTexture(std::string_view name) const;
    Vector2 GetTextureOffset(std::string_view name) const;

    bool operator==(const Material&) const = default;

private:
    using Value = std::variant<Vector4, Matrix4, std::shared_ptr<const Texture>>;

    void Store(std::string_view name, Value value);
    template <class T>
    T Get(std::string_view name, T otherwise = {}) const;

    std::vector<std::pair<std::string, Value>> values;
};

} // namespace Quarrow::Runtime
