// A slanted band of light that crosses the mesh, along uv2, and then pauses.
uniform float _SheenTime, _SheenDelay, _SheenStrength;

vec4 Paint() {
    vec4 painted = texture(_MainTex, uv) * tint;
    // So that the band has one slant and width on a long button and on a round badge, it is measured in heights.
    float aspect = fwidth(uv2.y) / max(fwidth(uv2.x), 1e-6);
    float progress = mod(_Time, _SheenTime + _SheenDelay) / _SheenTime;
    float behind = mix(-0.7, aspect + 1.0, progress) - (uv2.x * aspect - 0.4 * (uv2.y - 0.5));
    float edge = fwidth(behind);
    float band = 1.0 - smoothstep(-edge, edge, min(abs(behind) - 0.25, abs(behind - 0.45) - 0.07));
    return vec4(mix(painted.rgb, vec3(painted.a), band * _SheenStrength), painted.a);
}
