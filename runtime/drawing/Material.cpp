/*
 * Loads shaders and materials from resource files and keeps a material's values in a small list
 * searched by name. Floats, vectors and colours are all stored as a Vector4, so only matrices and
 * textures are types of their own. Reading a value falls back to a default rather than failing,
 * whereas an unknown name in a material file throws.
 */
#include "runtime/drawing/Material.h"

#include "runtime/drawing/Gpu.h"
#include "runtime/scene/FieldList.h"

#include <glm/gtc/type_ptr.hpp>

#include <algorithm>

namespace Quarrow::Runtime {
namespace {

std::string OffsetName(std::string_view texture) {
    return std::string(texture) + "Offset";
}

// Matrix numbers are read column by column, so the first four are the first column.
void ReadValue(const Markup& element, Material& material) {
    const std::optional<std::string_view> name = element.Attribute("name");
    if (!name)
        throw Exception("a value needs a name");
    if (element.name == "Float")
        material.Set(*name, Parse<float>(element.text));
    else if (element.name == "Vector") {
        std::vector<float> numbers = ParseNumbers(element.text, 2, 4);
        // Fills up with zeros: "1 2" becomes (1, 2, 0, 0).
        numbers.resize(4);
        material.Set(*name, glm::make_vec4(numbers.data()));
    } else if (element.name == "Color")
        material.Set(*name, Parse<Color>(element.text));
    else if (element.name == "Matrix")
        material.Set(*name, glm::make_mat4(ParseNumbers(element.text, 16, 16).data()));
    else if (element.name == "Texture") {
        material.Set(*name, Parse<std::shared_ptr<const Texture>>(element.text));
        material.SetTextureOffset(*name, Parse<Vector2>(element.Attribute("offset").value_or("0")));
    } else
        throw Exception("a material has no " + element.name);
}

void ReadSettings(const Markup& root, Material& material) {
    for (const auto& [name, text] : root.attributes)
        if (name == "shader")
            material.shader = Resources::Require<Shader>(text);
        else if (name == "blend")
            material.blend = Parse<Blend>(text);
        else
            throw Exception("a material has no " + name);
}

} // namespace

// Only reads the source. It is compiled when the Gpu first needs a program for it.
std::shared_ptr<Shader> Shader::Load(const std::string& path) {
    const std::optional<std::string> source = Resources::ReadFile("shaders/" + path + ".glsl");
    return source ? std::make_shared<Shader>(Shader{path, *source}) : nullptr;
}

std::shared_ptr<Material> Material::Load(const std::string& path) {
    const std::optional<Markup> root = Resources::ReadMarkup("materials/" + path + ".xml");
    if (!root)
        return nullptr;
    auto material = std::make_shared<Material>();
    root->Reading([&] { ReadSettings(*root, *material); });
    for (const Markup& element : root->children)
        element.Reading([&] { ReadValue(element, *material); });
    // Comes last because rehearsing uses the shader and the values read above.
    if (Gpu::Exists())
        Gpu::Current().Rehearse(*material);
    return material;
}

// A new value replaces the old one even if its type differs. It keeps its place in the list, and
// the order counts when two materials are compared.
void Material::Store(std::string_view name, Value value) {
    const auto found = std::ranges::find(values, name, &decltype(values)::value_type::first);
    if (found == values.end())
        values.emplace_back(name, std::move(value));
    else
        found->second = std::move(value);
}

// A value of another type counts as not set: asking for the vector of a name that holds a matrix
// gives zero.
template <class T>
T Material::Get(std::string_view name, T otherwise) const {
    for (const auto& [key, value] : values)
        if (key == name && std::holds_alternative<T>(value))
            return std::get<T>(value);
    return otherwise;
}

bool Material::Has(std::string_view name) const {
    return std::ranges::any_of(values, [&](const auto& value) { return value.first == name; });
}

// The offset is an ordinary vector under a name of its own, so a shader can declare it like any
// other uniform.
void Material::SetTextureOffset(std::string_view name, Vector2 offset) {
    Set(OffsetName(name), Vector4(offset, 0, 0));
}

Vector4 Material::GetVector(std::string_view name) const {
    return Get<Vector4>(name);
}

Color Material::GetColor(std::string_view name) const {
    const Vector4 value = Get(name, Vector4(1));
    return {value.x, value.y, value.z, value.w};
}

Matrix4 Material::GetMatrix(std::string_view name) const {
    return Get(name, Matrix4(1));
}

std::shared_ptr<const Texture> Material::GetTexture(std::string_view name) const {
    return Get<std::shared_ptr<const Texture>>(name);
}

Vector2 Material::GetTextureOffset(std::string_view name) const {
    return GetVector(OffsetName(name));
}

} // namespace Quarrow::Runtime
