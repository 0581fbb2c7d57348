// Adds the colour to the texture; its alpha is the opacity.
vec4 Paint() {
    vec4 texel = texture(_MainTex, uv);
    return vec4(min(texel.rgb + color.rgb * texel.a, texel.a), texel.a) * color.a;
}
