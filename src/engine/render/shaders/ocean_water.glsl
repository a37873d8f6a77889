R"glsl(
uniform vec4 _WaveDirAndDisplacement;  // = 1 1 0.1 2
uniform float _WaveSpeed;              // = 1

#ifdef VERTEX

out vec3 worldPosition;

void main() {
    worldPosition = ToWorld(position);
#ifdef _WATER_WAVE_ON
    vec2 heading = normalize(_WaveDirAndDisplacement.xy);
    float near = exp(-length(worldPosition.xz - cameraPosition.xz) * 0.004);
    float phase = dot(worldPosition.xz, heading) * 0.5 + time.x * _WaveSpeed;
    float cross = dot(worldPosition.xz, vec2(-heading.y, heading.x)) * 0.5 + time.x * _WaveSpeed * 0.7;
    worldPosition.y += (sin(phase) + 0.5 * sin(cross)) * _WaveDirAndDisplacement.z * near;
    worldPosition.xz += heading * cos(phase) * _WaveDirAndDisplacement.w * 0.1 * near;
#endif
    gl_Position = viewProjection * vec4(worldPosition, 1.0);
}

#else

in vec3 worldPosition;
uniform highp sampler2D sceneDepth;
uniform sampler2D _BumpMap;  // = waves
uniform sampler2D _FoamMap;  // = noise
uniform sampler2D _PlanarReflectionTexture;      // = clear
uniform sampler2D _WavePlanarReflectionTexture;  // = clear
#ifdef _REFLECTION_CUBEMAP
uniform samplerCube _CubemapTexture;
#endif
uniform vec4 _gEffectFadeCameraHeight;  // = 100 150 0 0
uniform vec4 _Color;         // = 0.02 0.36 0.57 1
uniform vec4 _ShallowColor;  // = 0.24 0.80 0.78 1
uniform vec4 _BumpSpeeds;    // = 0.02 0.013 -0.017 0.021
uniform float _BumpFresnelPow;          // = 5
uniform vec4 _LightDirection;           // = 0 0 0 0
uniform float _EdgeIntensity;           // = 1
uniform float _ReflectionPower;         // = 1
uniform float _ReflectionFresnelPower;  // = 5
uniform float _DepthScale;              // = 1

float Distance(float depth) {
    float z = depth * 2.0 - 1.0;
    return 2.0 * view.x * view.y / (view.y + view.x - z * (view.y - view.x));
}

// Returns the depth of the water above the object drawn there, or a negative value if that is in front of the water. On
// a map, where islands are small, _DepthScale increases the depth.
float Below(float depth, float distance, vec3 toCamera) {
    float surface = Distance(gl_FragCoord.z);
    return (Distance(depth) - surface) / surface * distance * max(toCamera.y, 0.05) * _DepthScale;
}

void main() {
    vec3 way = cameraPosition.xyz - worldPosition;
    float distance = length(way);
    vec3 toCamera = way / distance;

    // Ripples of two sizes that move across each other, and get calmer towards the horizon.
    vec2 place = worldPosition.xz;
    vec2 fine = texture(_BumpMap, place * 0.173 + time.x * _BumpSpeeds.zy * 3.0).xy - 0.5;
    vec2 small = texture(_BumpMap, place * 0.043 + time.x * _BumpSpeeds.xy).xy +
                 texture(_BumpMap, place.yx * 0.061 + time.x * _BumpSpeeds.zw).xy - 1.0;
    vec2 large = texture(_BumpMap, place * 0.0071 + time.x * _BumpSpeeds.zw * 0.22).xy - 0.5;
    float calm = exp(-distance * 0.0035);
    vec2 slope = small * (0.03 + 0.30 * calm) + large * (0.10 + 0.22 * calm);
    slope += fine * 0.22 * exp(-distance * 0.012);
    vec3 n = normalize(vec3(slope.x, 1.0, slope.y));

    vec2 screen = gl_FragCoord.xy / view.zw;
    float facing = max(dot(n, toCamera), 0.0);
    vec3 mirrored = reflect(-toCamera, n);
    mirrored.y = abs(mirrored.y);
    vec3 reflection = SkyLight(mirrored);
#ifdef _REFLECTION_CUBEMAP
    reflection = ToLinear(texture(_CubemapTexture, mirrored).rgb);
#endif
    float fresnel = 0.03 + 0.97 * pow(1.0 - facing, _BumpFresnelPow);

    // Images of the mirrored cameras: objects above the water, and wakes. They are not visible from high above.
    float effects = 1.0 - smoothstep(_gEffectFadeCameraHeight.x, _gEffectFadeCameraHeight.y, cameraPosition.y);
    vec4 planar = texture(_PlanarReflectionTexture, screen + slope * 0.06);
    // Removes dark outlines caused by the transparent background.
    planar.rgb = min(planar.rgb / max(planar.a, 0.01), 1.0);
    float mirror = planar.a * smoothstep(0.0, 0.15, max(planar.r, max(planar.g, planar.b))) * effects *
                   clamp((0.2 + pow(1.0 - facing, _ReflectionFresnelPower)) * _ReflectionPower, 0.0, 1.0);
    // The reflection is drawn without fog, but must not be clearer than the reflected object, which is farther away
    // than the water.
    if (fogColor.w == 1.0) mirror *= clamp(1.0 - (distance * 2.2 - fogRange.x) / max(fogRange.y - fogRange.x, 0.001), 0.0, 1.0);
    vec4 wakes = texture(_WavePlanarReflectionTexture, screen + slope * 0.015);
    float wake = max(wakes.r, max(wakes.g, wakes.b)) * effects;

    // Objects below: the water gets darker with its depth, down to the visible ground.
    float behind = texture(sceneDepth, screen).r;
    float depth = Below(behind, distance, toCamera);
    if (depth < 0.0) {  // at an outline, where the pixel is only partly water, use the pixel above or below
        vec2 step = vec2(0.0, 1.0 / view.w);
        depth = max(Below(texture(sceneDepth, screen + step).r, distance, toCamera),
                    Below(texture(sceneDepth, screen - step).r, distance, toCamera));
        if (depth < 0.0) depth = 100.0;
    }
    // Thin piles must not make the water look shallow.
    vec2 aside = vec2(0.012, 0.0);
    float bed = max(depth, max(Below(texture(sceneDepth, screen - aside).r, distance, toCamera),
                               Below(texture(sceneDepth, screen + aside).r, distance, toCamera)));
    float shallow = exp(-bed * 0.42);
    vec3 body = mix(ToLinear(_Color.rgb), ToLinear(_ShallowColor.rgb), shallow);
    vec3 sun = sunColor.rgb * SunReach(worldPosition + vec3(slope.x, 0.0, slope.y), vec3(0.0, 1.0, 0.0), false);
    vec3 light = body * (ambientSky.rgb * 0.8 + sun * 0.5);
    // Light that shines through the crests.
    light += ToLinear(_ShallowColor.rgb) * sun * max(slope.x * toCamera.x + slope.y * toCamera.z, 0.0) * 0.45;
    // Caustics under the surface.
    float net = texture(_FoamMap, place * 0.06 + slope * 0.1 + time.x * _BumpSpeeds.xy * 0.4).g;
    light += body * sun * smoothstep(0.62, 0.38, net) * calm * 0.35;
    light *= 1.0 + dot(slope, normalize(sunDirection.xz + 0.001)) * 0.9;
    light = mix(light, reflection, clamp(fresnel, 0.0, 1.0));
    light = mix(light, ToLinear(planar.rgb), mirror);

    vec3 toSun = dot(_LightDirection.xyz, _LightDirection.xyz) > 0.01 ? normalize(_LightDirection.xyz) : sunDirection.xyz;
    float glitter = max(dot(normalize(toCamera + toSun), n), 0.0);
    light += sun * (pow(glitter, 1400.0) * 10.0 + pow(glitter, 90.0) * 0.22);

    // Foam where the water touches objects, in lines that move to the shore.
    float edge = smoothstep(0.4, 0.0, depth - net * 0.35);
    // From close by it is only thin froth, because it would look like a white board along a hull.
    float froth = texture(_FoamMap, place * 0.45 + time.x * _BumpSpeeds.xy * 2.0).g;
    float afar = smoothstep(40.0, 75.0, distance);
    edge = mix(smoothstep(0.14, 0.0, depth - (froth - 0.5) * 0.3) * 0.8, edge, afar);
    float lines = smoothstep(0.72, 0.95, sin(bed * 3.4 + time.x * 0.9 + net * 4.0) * 0.5 + 0.5) * exp(-bed * 0.9) * net * 1.3;
    float foam = clamp((edge + lines) * _EdgeIntensity, 0.0, 1.0) * step(behind, 0.9999);
    foam = max(foam, wake);
    light = mix(light, (ambientSky.rgb * 0.8 + sun * 0.75), foam * 0.9);

    float cover = max(foam, clamp(1.0 - exp(-depth * mix(12.0, 1.6, afar)) + fresnel, 0.0, 1.0));
    result = vec4(ToScreen(Fogged(light, worldPosition)), mix(cover, 1.0, step(0.9999, behind)));
}

#endif
)glsl"
