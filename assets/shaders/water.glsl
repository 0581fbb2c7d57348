// Waves that drift over the whole sprite. The texture _WaveTex lies _Repeats times across it, and moves by _Drift of
// itself in a second.
uniform sampler2D _WaveTex;
uniform vec2 _Repeats, _Drift;

vec4 Paint() {
    return texture(_WaveTex, uv2 * _Repeats + fract(_Time * _Drift)) * tint;
}
