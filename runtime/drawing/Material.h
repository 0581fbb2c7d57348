// How a mesh is painted: a shader, a way of blending, and named values.
#pragma once

#include "runtime/core/Color.h"
#include "runtime/drawing/Texture.h"

#include <memory>
#include <string>
#include <string_view>

namespace Quarrow::Runtime {

/// Loaded from materials/<path>.xml and shared by all who use it; a copy is a material of its own.
class Material {
public:
    static std::shared_ptr<Material> Load(const std::string& path);

    void Set(std::string_view name, float value);
    void Set(std::string_view name, Vector4 value);
    void Set(std::string_view name, Color value);
    /// 0 when it was never set.
    float GetFloat(std::string_view name) const;
};

} // namespace Quarrow::Runtime
