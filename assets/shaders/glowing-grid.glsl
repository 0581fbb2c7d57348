// The lines between the cells of a grid mesh, which light up where its vertices are dark. The material's "_Color" tints
// them all.
uniform vec4 _Color;
uniform vec4 _Rest;
uniform vec4 _Lit;
uniform float _Haze; // how strongly the cells between lit lines shine

vec4 Paint() {
    vec2 away = abs(fract(uv2 + 0.5) - 0.5) / fwidth(uv2);
    float line = clamp(1.2 - min(away.x, away.y), 0.0, 1.0);
    float glow = 1.0 - dot(color.rgb, vec3(1.0)) / dot(_Color.rgb, vec3(1.0));
    vec4 light = mix(_Rest, _Lit, glow) * _Color;
    return vec4(light.rgb, 1.0) * max(line * light.a, _Haze * glow * glow);
}
