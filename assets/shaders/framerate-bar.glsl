// Moves a texture of so many segments one to the left, and paints the one that comes in from the right.
uniform float _Segments;

vec4 Paint() {
    float next = uv.x + 1.0 / _Segments;
    return next < 1.0 ? texture(_MainTex, vec2(next, uv.y)) : tint;
}
