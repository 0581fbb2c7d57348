// A shader that has been compiled for the graphics card.
#pragma once

#include "runtime/drawing/Material.h"

#include <functional>

namespace Quarrow::Runtime {

class Program {
public:
    /// The attribute locations of a vertex's parts.
    enum Attribute { Position, Uv, Uv2, Tint };
    /// Binds a texture to a texture unit. Null stands for a white texture.
    using Bind = std::function<void(int unit, const Texture*)>;

    /// Null stands for the shader that multiplies the texture by the colours. Throws the compiler's error messages.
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
