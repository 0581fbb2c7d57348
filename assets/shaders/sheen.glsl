// A slanted band of light that crosses the mesh, along uv2, and then pauses. Given the corner and size of a canvas in
// the world, it crosses that instead, and lights each mesh as it passes, unless it is individual.
uniform float _SheenTime, _SheenDelay, _SheenStrength, _Individual;
uniform vec4 _Canvas;

// How far the pixel is behind the band. It is measured in heights, of the mesh or of a usual button, so that the band
// has one slant and width on a long button and on a round badge.
float BehindOnMesh(float progress) {
    float aspect = fwidth(uv2.y) / max(fwidth(uv2.x), 1e-6);
    return mix(-0.7, aspect + 1.0, progress) - (uv2.x * aspect - 0.4 * (uv2.y - 0.5));
}

float BehindOnCanvas(float progress) {
    vec2 size = 7.0 * _Canvas.zw / _Canvas.z;
    vec2 place = size * (position.xy - _Canvas.xy) / _Canvas.zw;
    return mix(-0.7 - 0.4 * size.y, size.x + 1.0, progress) - (place.x - 0.4 * place.y);
}

vec4 Paint() {
    vec4 painted = texture(_MainTex, uv) * tint;
    float progress = mod(_Time, _SheenTime + _SheenDelay) / _SheenTime;
    float behind = _Individual < 0.5 && _Canvas.z > 0.0 ? BehindOnCanvas(progress) : BehindOnMesh(progress);
    float edge = fwidth(behind);
    float band = 1.0 - smoothstep(-edge, edge, min(abs(behind) - 0.25, abs(behind - 0.45) - 0.07));
    return vec4(mix(painted.rgb, vec3(painted.a), band * _SheenStrength), painted.a);
}
