// Plays a film from a sheet (see data-frame in Sprite.h): it begins with the sprite's own frame, and goes on to the right.
// The sprite's shaderData are its frames per second and its start, as a share of the round from 0 to 1.
uniform vec4 _AtlasInfo; // x, y, width and height of the sprite's own frame, as shares of the sheet
uniform float _Rest;     // for how many frames the film rests on its first one before it begins again

vec4 Paint() {
    const float sharpness = 0.5;
    float frames = floor((1.0 - _AtlasInfo.x) / _AtlasInfo.z + 0.5), round = frames + _Rest;
    float frame = floor(mod(_Time * uv2.x + uv2.y * round, round));
    float right = frame < frames ? frame * _AtlasInfo.z : 0.0;
    return texture(_MainTex, uv + vec2(right, 0.0), -sharpness) * tint;
}
