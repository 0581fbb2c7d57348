// Adds the colour to the texture, as add-color does, and lets bubbles rise through the lower half of the mesh. Each mesh
// in the world is at another point of their way.
float Bubble(vec2 start, float speed, float radius) {
    const float bottom = 0.08, surface = 0.56;
    vec2 corner = position.xy - uv2;
    float way = fract(start.y + _Time * speed + dot(corner, vec2(0.31, 0.17)));
    vec2 middle = vec2(start.x + 0.02 * sin(way * 12.0), mix(bottom, surface, way));
    float size = radius * (0.5 + 0.5 * way), pixel = fwidth(uv2.y);
    float cover = 1.0 - smoothstep(size - pixel, size + pixel, distance(uv2, middle));
    return cover * (1.0 - smoothstep(0.9, 1.0, way));
}

vec4 Paint() {
    vec4 texel = texture(_MainTex, uv);
    float light = 0.3 * max(Bubble(vec2(0.77, 0.1), 0.45, 0.07), Bubble(vec2(0.3, 0.6), 0.31, 0.055));
    return vec4(min(texel.rgb + (color.rgb + light) * texel.a, texel.a), texel.a) * color.a;
}
