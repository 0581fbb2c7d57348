// Plays the frames of a sheet (see data-frame in Sprite.h), row by row from the upper left one, times the colour. The
// sprite's shaderData are its frames per second and its start, as a share of the round from 0 to 1.
uniform vec4 _AtlasInfo; // x, y, width and height of the sprite's own frame, as shares of the sheet

vec4 Paint() {
    vec2 frames = floor(1.0 / _AtlasInfo.zw + 0.5);
    float count = frames.x * frames.y;
    float frame = floor(mod(_Time * uv2.x + uv2.y * count, count));
    vec2 place = vec2(mod(frame, frames.x), frames.y - 1.0 - floor(frame / frames.x));
    return texture(_MainTex, uv + place * _AtlasInfo.zw - _AtlasInfo.xy) * tint;
}
