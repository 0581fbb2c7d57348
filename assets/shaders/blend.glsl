// Blends two pictures: with a _Blend of 1 the sprite itself shows, and with 0 the texture _OtherTex.
uniform float _Blend;
uniform sampler2D _OtherTex;

vec4 Paint() {
    return mix(texture(_OtherTex, uv2), texture(_MainTex, uv), _Blend) * tint;
}
