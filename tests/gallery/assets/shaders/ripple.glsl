// A picture upside down in moving water.
vec4 Paint() {
    float depth = 1.0 - uv.y;
    float sway = sin(depth * 40.0 - _Time * 4.0) * 0.012 * depth;
    return texture(_MainTex, vec2(uv.x + sway, depth)) * tint * uv.y;
}
