// A light that crosses water as _MaskTexOffset falls. The waves of the texture _WaveTex, which lies _Repeats times across
// the sprite, catch it where the mask _MaskTex is bright. The sprite sees a fifth of the mask's width, along a slant.
uniform sampler2D _WaveTex, _MaskTex;
uniform vec2 _Repeats, _MaskTexOffset;

vec4 Paint() {
    vec2 seen = vec2(0.17 * uv2.x + 0.03 * uv2.y, 0.5) + _MaskTexOffset;
    return texture(_WaveTex, uv2 * _Repeats) * texture(_MainTex, uv).a * texture(_MaskTex, seen).a * tint;
}
