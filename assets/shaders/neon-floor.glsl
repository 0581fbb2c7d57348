// A floor from the upper edge of the sprite, its horizon, to the viewer. Its lines glide nearer for ever. A wave rolls
// from the horizon at a _PulseOffset of 0 to the viewer at 1, and there is none at -0.1.
uniform float _PulseOffset;
uniform float _DistortionIntensity; // how high the wave is: it bends the lines by this share of their distance
uniform vec4 _Size;                 // of the sprite, in units of the world
uniform float _Vanishing;           // where on the horizon the lines meet, in units from the middle
uniform float _Reach;               // how far below the horizon the viewer stands, in the same units
uniform vec4 _Far;                  // the colours of the floor itself
uniform vec4 _Near;

vec4 Paint() {
    float near = max((1.0 - uv2.y) * _Size.y / _Reach, 0.001), raised = near, wave = 0.0;
    if (_PulseOffset > -0.1) {
        float behind = (near - _PulseOffset) / (0.05 + 0.2 * near), flank = behind * behind;
        float crest = max(1.0 - 0.4 * flank, 0.0);
        wave = crest * crest * min(5.0 * (_PulseOffset + 0.1), 1.0) * _DistortionIntensity;
        raised += near * wave * (1.2 - 2.8 * flank);
    }
    vec2 lines = vec2(((uv2.x - 0.5) * _Size.x - _Vanishing) * 3.0 / _Reach, 2.6) / raised + vec2(0.0, _Time * 0.5);
    vec2 width = fwidth(lines);
    vec2 seen = clamp(1.6 + 20.0 * wave - abs(fract(lines + 0.5) - 0.5) / width, 0.0, 1.0)
                * clamp(1.4 - 3.0 * width, 0.0, 1.0);
    float line = max(seen.x, seen.y) * (0.55 + 0.45 * near);
    vec3 light = mix(color.rgb, vec3(1.0), min(8.0 * wave, 0.6) * line);
    return vec4(mix(mix(_Far.rgb, _Near.rgb, min(near, 1.0)), light, min(line + 1.5 * wave, 1.0)), 1.0);
}
