// Letters from a distance field. uv2.x is the way in the texture over which the field rises by 1.
uniform float _GlowPower;

const float edge = 0.75;

vec4 Paint() {
    float field = texture(_MainTex, uv).r;
    float pixel = max(length(dFdx(uv)), length(dFdy(uv)));
    float cover = clamp((field - edge) * uv2.x / pixel + 0.5, 0.0, 1.0);
    float near = min(field / edge, 1.0);
    return tint * mix(near * near * clamp(_GlowPower, 0.0, 1.0) * 0.7, 1.0, cover);
}
