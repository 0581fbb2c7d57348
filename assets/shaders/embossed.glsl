// Paper with a relief and gilt in it. The sprite tells how strongly the paper shows the colour. The texture _Relief repeats
// every 6 units of the world: red edges are lit, green ones are in shade, and blue is gilt. The texture _Detail has the
// grains of gold that glitter now. All gold shines at a _Glow of 1.
uniform sampler2D _Relief, _Detail;
uniform vec2 _ReliefOffset, _DetailOffset;
uniform float _Glow;

vec4 Paint() {
    const vec3 gold = vec3(0.88, 0.69, 0.36), light = vec3(1.0, 0.96, 0.8);
    vec3 relief = texture(_Relief, position.xy / 6.0 + _ReliefOffset).rgb;
    float grain = texture(_Detail, position.xy / 5.0 + _DetailOffset).r;

    vec3 paper = mix(vec3(1.0), color.rgb, texture(_MainTex, uv).r);
    paper = min(paper * (1.0 + 0.12 * relief.r - 0.1 * relief.g), 1.0);
    paper = mix(paper, mix(gold, light, _Glow), relief.b * 0.8);
    return vec4(mix(paper, light, grain * (0.55 + 0.45 * _Glow)), 1.0);
}
