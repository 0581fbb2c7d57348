// A small screen on which one unit of the world is one pixel, from its lower left corner.
#pragma once

#include "runtime/drawing/Camera.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Testing {

class PixelTest : public StageTest {
protected:
    static constexpr Runtime::Color red{1, 0, 0}, green{0, 1, 0}, blue{0, 0, 1}, white{1, 1, 1}, black{0, 0, 0};

    PixelTest() : StageTest({64, 64}) {
        WriteSprite("square", R"(width="8" height="8")", R"(<rect width="8" height="8" fill="#fff"/>)");
    }

    void WriteSprite(const std::string& name, const std::string& attributes, const std::string& shapes) {
        resources.Write("sprites/" + name + ".svg", "<svg " + attributes + ">" + shapes + "</svg>");
    }

    /// The XML of an object with a sprite of that size, and with more attributes of its renderer.
    static std::string Shown(const std::string& sprite, const std::string& at, const std::string& size,
                             const std::string& more = "") {
        return "<Object at='" + at + "'><SpriteRenderer sprite='" + sprite + "' size='" + size + "' " + more
               + "/></Object>";
    }

    static testing::AssertionResult Is(Runtime::Color actual, Runtime::Color expected, float tolerance = 0.02f) {
        const auto numbers = [](Runtime::Color c) { return Runtime::Vector4(c.r, c.g, c.b, c.a); };
        return Near(numbers(actual), numbers(expected), tolerance);
    }

    Ref<Runtime::Camera> camera =
        Make(R"(<Object tag="MainCamera" at="32 32 -10"> <Camera orthographicSize="32"/> </Object>)")
            ->GetComponent<Runtime::Camera>();
};

} // namespace Quarrow::Testing
