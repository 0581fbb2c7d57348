// The lines between the cells of a grid mesh, which light up where its vertices are dark.
uniform vec4 _Rest;
uniform vec4 _Lit;

vec4 Paint() {
    vec2 away = abs(fract(uv2 + 0.5) - 0.5) / fwidth(uv2);
    float line = clamp(1.2 - min(away.x, away.y), 0.0, 1.0);
    float glow = 1.0 - color.r;
    return vec4(mix(_Rest.rgb, _Lit.rgb, glow), 1.0) * max(line * mix(_Rest.a, 1.0, glow), 0.3 * glow * glow);
}
