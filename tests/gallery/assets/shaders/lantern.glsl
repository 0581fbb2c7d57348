// Lights the particles that are near the middle of their system, and those in the upper half of the view more warmly.
uniform vec3 _Center;
uniform vec3 _Scaling;
uniform mat4 _Camera;
uniform mat4 _CameraInv;

vec4 Paint() {
    vec4 seen = _Camera * vec4(position, 1.0);
    vec3 warm = mix(vec3(0.45, 0.87, 0.71), vec3(1.0, 0.81, 0.24), smoothstep(-3.0, 3.0, seen.y));
    float far = length((_CameraInv * seen).xy - _Center.xy) / _Scaling.x;
    float light = 0.12 + 0.88 * smoothstep(110.0, 20.0, far);
    return texture(_MainTex, uv) * vec4(warm, 1.0) * tint.a * light;
}
