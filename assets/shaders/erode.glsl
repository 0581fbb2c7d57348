// The sprite is eaten away in small squares: it is whole at an _Erode of 0, and gone at 10. A _Threshold does the same.
uniform float _Erode, _Threshold;
uniform vec4 _First; // the left, lower, right and upper edge of a part that goes faster, in shares of the sprite

float Order(vec2 square) {
    return fract(sin(dot(square, vec2(12.9898, 78.233))) * 43758.5453);
}

vec4 Paint() {
    const float squaresPerCell = 3.0;
    vec2 isFirst = step(_First.xy, uv2) * step(uv2, _First.zw);
    float gone = max(_Erode, _Threshold) / 10.0 * mix(1.0, 2.6, isFirst.x * isFirst.y);
    return Order(floor(position.xy * squaresPerCell)) < gone ? vec4(0.0) : texture(_MainTex, uv) * tint;
}
