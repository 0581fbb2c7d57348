/*
 * Builds a graphics program around a shader's `Paint` function and feeds its uniforms. The vertex
 * stage is the same for all shaders, while the fragment stage joins a fixed start to the shader's
 * source or to a plain `Paint`. The constructor compiles, links and lists the active uniforms
 * once; `Use` then walks that list and fills each entry from the texture, the matrix, the clock or
 * the material.
 */
#include "runtime/drawing/Program.h"

#include "runtime/core/Time.h"

#include <GLES3/gl3.h>
#include <glm/gtc/type_ptr.hpp>

#include <array>
#include <cmath>

namespace Quarrow::Runtime {
namespace {

// The clock wraps at this value before it becomes a float. Just below 3600 a float still has steps
// of about 0.00024, but they would grow coarser if the time ran on.
constexpr double timePeriod = 3600;

// The locations 0 to 3 have to match `Program::Attribute`. Shaders get `color` with plain alpha
// and `tint` with its rgb already multiplied by alpha.
constexpr const char* vertexSource = R"(#version 300 es
layout(location = 0) in vec3 vertexPosition;
layout(location = 1) in vec2 vertexUv;
layout(location = 2) in vec2 vertexUv2;
layout(location = 3) in vec4 vertexColor;
uniform mat4 _WorldToClip;
uniform vec4 _Color;
out vec2 uv, uv2;
out vec4 color, tint;
out vec3 position;
void main() {
    uv = vertexUv;
    uv2 = vertexUv2;
    color = vertexColor * _Color;
    tint = vec4(color.rgb * color.a, color.a);
    position = vertexPosition;
    gl_Position = _WorldToClip * vec4(vertexPosition, 1.0);
})";

// The version has to be the very first line, so the text starts right behind the bracket. `Paint`
// is declared here because its body is appended later, and the `#line` makes error messages count
// from the first line of the shader's own source.
constexpr const char* fragmentStart = R"(#version 300 es
precision highp float;
uniform sampler2D _MainTex;
uniform float _Time;
in vec2 uv, uv2;
in vec4 color, tint;
in vec3 position;
out vec4 paintedColor;
vec4 Paint();
void main() { paintedColor = Paint(); }
#line 1
)";

constexpr const char* plainPaint = "vec4 Paint() { return texture(_MainTex, uv) * tint; }";

/// Gives the compiler's complaints.
std::string Attach(GLuint program, GLenum stage, const std::string& source) {
    const GLuint shader = glCreateShader(stage);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    std::array<char, 2048> log{};
    glGetShaderInfoLog(shader, log.size(), nullptr, log.data());
    glAttachShader(program, shader);
    // This only marks the shader for deletion. It lives on while it is attached, and goes with the
    // program.
    glDeleteShader(shader);
    return log.data();
}

void SetNumbers(GLint location, GLenum type, Vector4 value) {
    const auto set = type == GL_FLOAT        ? glUniform1fv
                     : type == GL_FLOAT_VEC2 ? glUniform2fv
                     : type == GL_FLOAT_VEC3 ? glUniform3fv
                                             : glUniform4fv;
    set(location, 1, glm::value_ptr(value));
}

} // namespace

Program::Program(const Shader* shader) : id(glCreateProgram()) {
    std::string complaints = Attach(id, GL_VERTEX_SHADER, vertexSource);
    complaints += Attach(id, GL_FRAGMENT_SHADER, fragmentStart + (shader ? shader->source : plainPaint));
    glLinkProgram(id);
    GLint linked = 0;
    glGetProgramiv(id, GL_LINK_STATUS, &linked);
    if (!linked) {
        std::array<char, 2048> log{};
        glGetProgramInfoLog(id, log.size(), nullptr, log.data());
        // The destructor does not run for an object whose constructor throws, so the program has
        // to be deleted here. A stage that failed to compile ends up here too, since it cannot be
        // linked.
        glDeleteProgram(id);
        throw Exception("The shader \"" + (shader ? shader->name : "") + "\" is broken: " + complaints + log.data());
    }
    FindUniforms();
}

Program::~Program() {
    glDeleteProgram(id);
}

void Program::FindUniforms() {
    GLint count = 0;
    glGetProgramiv(id, GL_ACTIVE_UNIFORMS, &count);
    for (GLuint index = 0; index < GLuint(count); ++index) {
        std::array<char, 128> name{};
        GLint size = 0;
        GLenum type = 0;
        glGetActiveUniform(id, index, name.size(), nullptr, &size, &type, name.data());
        // The index in the list of active uniforms is not the location, so that is looked up by
        // name.
        uniforms.push_back({name.data(), type, glGetUniformLocation(id, name.data())});
    }
}

void Program::Use(const Material& material, const Texture* texture, const Matrix4& worldToClip,
                  const Bind& bind) const {
    glUseProgram(id);
    int unit = 0;
    // The order of the tests matters. Samplers and matrices are told apart by type, and `_Time` is
    // taken before the material is asked. A material without a `_Color` gets white, which leaves
    // the vertex colours as they are.
    for (const auto& [name, type, location] : uniforms)
        if (type == GL_SAMPLER_2D) {
            bind(unit, texture && name == "_MainTex" ? texture : material.GetTexture(name).get());
            glUniform1i(location, unit++);
        } else if (type == GL_FLOAT_MAT4)
            glUniformMatrix4fv(location, 1, GL_FALSE,
                               glm::value_ptr(name == "_WorldToClip" ? worldToClip : material.GetMatrix(name)));
        else if (name == "_Time")
            glUniform1f(location, float(std::fmod(Time::Now(), timePeriod)));
        else
            SetNumbers(location, type, name == "_Color" && !material.Has(name) ? Vector4(1) : material.GetVector(name));
}

} // namespace Quarrow::Runtime
