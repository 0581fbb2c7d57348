// A disc grows from the middle of the mesh until it fills it, while _Phase goes from 0 to 1. Then it opens from there,
// until nothing is left at 2.
uniform float _Phase;

vec4 Paint() {
    float distance = length(uv2 - 0.5) * 2.0;
    float pixel = fwidth(distance);
    float within = smoothstep(-pixel, pixel, min(_Phase, 1.0) - distance);
    float open = smoothstep(-pixel, pixel, _Phase - 1.0 - distance);
    return tint * within * (1.0 - open);
}
