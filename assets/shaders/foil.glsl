// A slanted band of light crosses the sprite, whose brighter print shines in _ShineColor as it passes. It is outside at
// a _LevelShineProgress of 0 and of 1.
uniform float _LevelShineProgress;
uniform vec4 _ShineColor;

vec4 Paint() {
    const float width = 0.16, slant = 0.35;
    vec4 painted = texture(_MainTex, uv) * tint;
    if (_LevelShineProgress <= 0.0)
        return painted;
    float place = mix(-width, 1.0 + slant + width, _LevelShineProgress) - uv2.y - slant * uv2.x;
    float print = max(dot(painted.rgb, vec3(1.6, 0.8, 0.4)) - 0.3, 0.0);
    vec3 light = _ShineColor.rgb * smoothstep(width, 0.0, abs(place)) * (0.14 + 2.6 * print) * painted.a;
    return vec4(min(painted.rgb + light, painted.a), painted.a);
}
