// A band of light runs up the picture while the colour goes from white to black, and what it has passed glows on. At
// both ends the picture is as it was drawn.
uniform float _Brightness; // what the band adds, as a multiple of the picture

vec4 Paint() {
    const float width = 0.03, overrun = 1.2;
    float progress = 1.0 - color.r;
    float behind = mix(-width, overrun, progress) - uv2.y;
    float light = behind < 0.0 ? max(0.0, 1.0 + behind / width) : exp(-6.0 * behind);
    light *= 1.0 - progress * progress;
    return min(texture(_MainTex, uv) * (1.0 + _Brightness * light), 1.0) * color.a;
}
