R"glsl(
// The spots of a LensFlare. The normal contains the spot's place, its size, and 1 for a ring.
#ifdef VERTEX

out vec3 spot;
out vec4 paint;
uniform highp sampler2D sceneDepth;

void main() {
    vec4 clip = viewProjection * vec4(sunDirection.xyz, 0.0);
    vec2 sun = clip.xy / max(clip.w, 0.001), shape = vec2(view.w / view.z, 1.0);
    float free = 0.0;  // visible share of the sun
    for (int i = 0; i < 9; ++i) {
        vec2 place = sun * 0.5 + 0.5 + vec2(i % 3 - 1, i / 3 - 1) * shape * 0.012;
        free += step(0.999999, textureLod(sceneDepth, place, 0.0).r) / 9.0;
    }
    float inView = step(0.0, clip.w) * (1.0 - smoothstep(0.9, 1.1, max(abs(sun.x), abs(sun.y))));
    spot = vec3(uv, normal.z);
    paint = vec4(color.rgb * min(sunColor.rgb, 1.0), color.a * free * inView * step(0.0, sunDirection.y));
    gl_Position = paint.a > 0.0 ? vec4(sun * (1.0 - normal.x) + uv * shape * normal.y, -0.999, 1.0) : vec4(2.0, 2.0, 2.0, 1.0);
}

#else

in vec3 spot;
in vec4 paint;

void main() {
    float reach = min(length(spot.xy), 1.0);
    float glow = (1.0 - reach) * (1.0 - reach);
    float ring = (0.35 + 0.65 * smoothstep(0.55, 0.9, reach)) * (1.0 - smoothstep(0.9, 1.0, reach));
    result = vec4(paint.rgb, paint.a * mix(glow, ring, spot.z));
}

#endif
)glsl"
