// A ring of light that runs outward through the picture and pushes it aside where it passes. It starts at a
// _PulseOffset of 0, below which there is none, and fades as it widens.
uniform float _PulseOffset;
uniform float _DistortionIntensity; // how far the ring pushes the picture, as a share of _Reach
uniform float _FlashBoost;          // brightens the whole picture by this share
uniform vec4 _Center;               // where in the world the ring starts
uniform float _Reach;               // the ring's radius in the world at an offset of 1
uniform float _RingWidth;           // as a share of _Reach
uniform vec4 _RingColor;            // its alpha is the ring's strength

vec4 Paint() {
    vec2 away = (position.xy - _Center.xy) / _Reach;
    float far = length(away), behind = (far - _PulseOffset) / _RingWidth;
    float slope = max(1.0 - 0.25 * behind * behind, 0.0); // its cube is like a bell, and quick to work out
    float strength = smoothstep(0.0, 0.15, _PulseOffset) * (1.0 - smoothstep(0.4, 1.1, _PulseOffset));
    float ring = slope * slope * slope * strength;

    // The texture's coordinates for each unit of the world.
    vec2 perUnit = vec2(dFdx(uv.x) / dFdx(position.x), dFdy(uv.y) / dFdy(position.y));
    vec2 push = away / max(far, 0.001) * ring * _DistortionIntensity * _Reach;
    vec4 painted = texture(_MainTex, uv - push * perUnit) * tint;
    vec3 light = painted.rgb * _FlashBoost + _RingColor.rgb * _RingColor.a * ring * painted.a;
    return vec4(min(painted.rgb + light, painted.a), painted.a);
}
