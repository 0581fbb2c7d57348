// A shader as the graphics card runs it.
#pragma once

#include "runtime/drawing/Material.h"

#include <functional>

namespace Quarrow::Runtime {

class Program {
public:
    /// The places of a vertex's parts.
    enum Attribute { Position, Uv, Uv2, Tint };
    /// Puts a texture, or white for null, on a texture unit.
    using Bind = std::function<void(int unit, const Texture*)>;

    /// Null is the shader of no material. Throws the compiler's words.
    explicit Program(const Shader* shader);
    Program(const Program&) = delete;
    ~Program();

    void Use(const Material& material, const Texture* texture, const Matrix4& worldToClip, const Bind& bind) const;

private:
    struct Uniform {
        std::string name;
        unsigned type;
        int location;
    };

    void FindUniforms();

    unsigned id;
    std::vector<Uniform> uniforms;
};

} // namespace Quarrow::Runtime
