// Blends from a second texture, which is stretched over the place, to the sprite's own.
uniform float _Blend;
uniform sampler2D _NightTex;

vec4 Paint() {
    return mix(texture(_NightTex, uv2), texture(_MainTex, uv), _Blend) * tint;
}
