R"glsl(
#ifdef VERTEX

out vec3 direction;
uniform mat4 screenToWorld;

void main() {
    // One triangle over the whole screen, at the far end.
    vec2 corner = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    gl_Position = vec4(corner, 1.0, 1.0);
    vec4 far = screenToWorld * vec4(corner, 1.0, 1.0);
    direction = far.xyz / far.w - cameraPosition.xyz;
}

#else

in vec3 direction;
uniform sampler2D _CloudMap;    // = noise
uniform float _Clouds;          // = 0.5
uniform vec4 _CloudColor;       // = 1 0.98 0.95 1

void main() {
    vec3 d = normalize(direction);
    vec3 light = SkyLight(d);
    float sun = max(dot(d, sunDirection.xyz), 0.0);
    light += sunColor.rgb * smoothstep(0.9994, 0.9997, sun) * 6.0;
    if (d.y > 0.0 && _Clouds > 0.0) {
        vec2 place = d.xz / (d.y + 0.12);
        vec2 drift = vec2(time.x * 0.0012, time.x * 0.0005);
        float shape = texture(_CloudMap, place * 0.055 + drift).r * 0.7 + texture(_CloudMap, place * 0.19 + drift * 2.3).r * 0.3;
        float cover = smoothstep(1.0 - _Clouds * 0.95, 1.12 - _Clouds * 0.8, shape) * smoothstep(0.0, 0.16, d.y);
        // A little darker away from the sun, as if it had a thickness.
        float thick = texture(_CloudMap, place * 0.055 + drift + normalize(sunDirection.xz + 0.001) * 0.006).r;
        vec3 cloud = ToLinear(_CloudColor.rgb) * (ambientSky.rgb * 0.55 + sunColor.rgb * (0.36 - 0.22 * thick));
        light = mix(light, cloud, cover * 0.85 * _CloudColor.a);
    }
    result = vec4(ToScreen(light), 1.0);
}

#endif
)glsl"
