// The sprite is eaten away in small squares: it is whole at an _Erode of 0, and gone at 10.
uniform float _Erode;

float Order(vec2 square) {
    return fract(sin(dot(square, vec2(12.9898, 78.233))) * 43758.5453);
}

vec4 Paint() {
    const float squaresPerCell = 3.0;
    return Order(floor(position.xy * squaresPerCell)) < _Erode / 10.0 ? vec4(0.0) : texture(_MainTex, uv) * tint;
}
