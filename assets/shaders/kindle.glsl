// A silhouette that takes light from its foot up. The green channel of its colour says how far: at 0 it has the colour
// _Dark all over, and at 1 the colour _Lit.
uniform vec4 _Dark, _Lit;

vec4 Paint() {
    vec4 shade = mix(_Dark, _Lit, clamp(2.0 * color.g - uv2.y, 0.0, 1.0));
    float alpha = texture(_MainTex, uv).a * shade.a * color.a;
    return vec4(shade.rgb * alpha, alpha);
}
