R"glsl(
// A sea of up to ten Gerstner waves. WaterBox sets all values without a default.
uniform float _WaveCount;
#ifdef USE_STRUCTURED_BUFFER
// Six numbers per wave: amplitude, direction, wavelength, origin x and z, and how much it spreads from the origin.
layout(std140) uniform _WaveDataBuffer { vec4 waveWords[15]; };
float WaveWord(int index) { return waveWords[index / 4][index % 4]; }
vec4 WaveShape(int i) { return vec4(WaveWord(i * 6), WaveWord(i * 6 + 1), WaveWord(i * 6 + 2), WaveWord(i * 6 + 5)); }
vec2 WaveOrigin(int i) { return vec2(WaveWord(i * 6 + 3), WaveWord(i * 6 + 4)); }
#else
uniform vec4 waveData[20];
vec4 WaveShape(int i) { return waveData[i]; }
vec2 WaveOrigin(int i) { return waveData[10 + i].xy; }
#endif

// Returns the displacement of the water, and its slope. Short waves fade with the distance.
vec3 Waves(vec2 place, float distance, out vec2 slope) {
    vec3 moved = vec3(0.0);
    slope = vec2(0.0);
    for (int i = 0; i < int(_WaveCount); ++i) {
        vec4 wave = WaveShape(i);
        if (wave.x == 0.0 || wave.z <= 0.0) continue;
        vec2 origin = WaveOrigin(i);
        float k = 6.28318 / wave.z, angle = radians(wave.y);
        vec2 heading = normalize(mix(vec2(sin(angle), cos(angle)), place - origin, wave.w) + 1e-6);
        float phase = k * dot(heading, place - wave.w * origin) - sqrt(9.8 * k) * time.x;
        float share = (1.0 - smoothstep(6.0, 16.0, distance / wave.z)) / _WaveCount;
        moved.xz += heading * (0.8 / k * cos(phase) * share);
        moved.y += wave.x * sin(phase) * share;
        slope -= heading * (wave.x * k * cos(phase) * share);
    }
    return moved;
}

#ifdef VERTEX

out vec3 worldPosition;
out vec2 restingPlace, coarseSlope;

void main() {
    worldPosition = ToWorld(position);
    restingPlace = worldPosition.xz;
    worldPosition += Waves(restingPlace, distance(restingPlace, cameraPosition.xz), coarseSlope);
    gl_Position = viewProjection * vec4(worldPosition, 1.0);
}

#else

in vec3 worldPosition;
in vec2 restingPlace, coarseSlope;
uniform highp sampler2D sceneDepth;
uniform sampler2D _SurfaceMap;  // = waves
uniform sampler2D _FoamMap;     // = noise
uniform sampler2D _AbsorptionScatteringRamp;
uniform highp sampler2D _WaterDepthMap;
uniform vec4 _DorvikWater_DepthCamParams;  // = 0 0 0 0
uniform float _WaveHeight;
uniform float _MaxWaveHeight;
uniform float _MaxDepth;  // = 40
#ifdef _REFLECTION_CUBEMAP
uniform samplerCube _CubemapTexture;
#endif
#ifdef _REFLECTION_PLANARREFLECTION
uniform sampler2D _PlanarReflectionTexture;  // = clear
#endif

// Rows: light that remains after this depth of water, scattered light, foam.
vec3 Ramp(float row, float share) {
    return ToLinear(textureLod(_AbsorptionScatteringRamp, vec2(clamp(share, 0.004, 0.996), (row + 0.5) / 4.0), 0.0).rgb);
}

float DepthToDistance(float depth) { return view.x * view.y / (view.y - depth * (view.y - view.x)); }

// Returns the depth down to the ground, as far as the depth map reaches.
float FloorDepth() {
    vec2 camera = _DorvikWater_DepthCamParams.xy;  // height, and half of the visible width
    if (max(abs(restingPlace.x), abs(restingPlace.y)) >= camera.y) return _MaxDepth;
    float depth = textureLod(_WaterDepthMap, restingPlace / camera.y * 0.5 + 0.5, 0.0).r * (_MaxDepth + 4.0) - (camera.x - _WaveHeight);
    // Ignore land, which hides the water anyway. Ships' guns are in the same layer as the ground, and would leave surf
    // behind them.
    return depth < -0.2 ? _MaxDepth : depth;
}

void main() {
    vec3 way = cameraPosition.xyz - worldPosition;
    float distance = length(way);
    vec3 toCamera = way / distance;

    vec2 ripples = texture(_SurfaceMap, restingPlace * 0.11 + time.x * vec2(0.03, 0.02)).xy - 0.5;
    vec2 swell = texture(_SurfaceMap, restingPlace.yx * 0.019 - time.x * vec2(0.007, 0.004)).xy - 0.5;
    vec2 slope = coarseSlope;
#ifdef GERSTNER_WAVES
    // Distort distant crests, which would otherwise look like straight lines.
    Waves(restingPlace + swell * 14.0 * smoothstep(25.0, 80.0, distance), distance * 0.65, slope);
#endif
    vec2 fine = texture(_SurfaceMap, restingPlace.yx * 0.37 - time.x * vec2(0.05, 0.07)).xy - 0.5;
    slope = slope * 0.9 + (ripples * 0.3 + fine * 0.25) * exp(-distance * 0.012) + swell * 0.18;
    vec3 n = normalize(vec3(slope.x, 1.0, slope.y));

    // Length of the light's path through the water, to the object behind it.
    vec2 screen = gl_FragCoord.xy / view.zw;
    float behind = texture(sceneDepth, screen).r;
    float through = (DepthToDistance(behind) / DepthToDistance(gl_FragCoord.z) - 1.0) * distance;
    if (through < 0.0 || behind > 0.9999) through = 1000.0;
    float depth = min(through * max(toCamera.y, 0.1), FloorDepth());
    float crest = (worldPosition.y - _WaveHeight + 0.25) / max(_MaxWaveHeight, 0.001);

    vec3 sun = sunColor.rgb * SunReach(worldPosition + vec3(slope.x, 0.0, slope.y), vec3(0.0, 1.0, 0.0), false);
    vec3 light = Ramp(1.0, depth / _MaxDepth) * (ambientSky.rgb * 0.8 + sun * 0.5);
    light *= 1.0 + dot(slope, normalize(sunDirection.xz + 0.001)) * 0.9;
    light += Ramp(1.0, 0.06) * sun * smoothstep(-0.2, 0.9, crest) * (0.06 + 0.7 * max(dot(slope, toCamera.xz), 0.0));

    vec3 mirrored = reflect(-toCamera, n);
    mirrored.y = abs(mirrored.y);
    vec3 reflection = SkyLight(mirrored) * vec3(0.8, 1.0, 0.92);
#ifdef _REFLECTION_CUBEMAP
    reflection = ToLinear(texture(_CubemapTexture, mirrored).rgb);
#endif
    float fresnel = 0.03 + 0.8 * pow(1.0 - max(dot(n, toCamera), 0.0), 5.0);
    light = mix(light, reflection, fresnel);
#ifdef _REFLECTION_PLANARREFLECTION
    // Drawn on a transparent background.
    vec4 planar = texture(_PlanarReflectionTexture, screen + slope * vec2(0.05, 0.12));
    light = mix(light, ToLinear(planar.rgb / max(planar.a, 0.01)) * vec3(0.45, 0.62, 0.7), planar.a * min(0.3 + fresnel, 0.6));
#endif
    float glitter = max(dot(normalize(toCamera + sunDirection.xyz), n), 0.0);
    light += sun * (pow(glitter, 900.0) * 6.0 + pow(glitter, 70.0) * 0.18);

    // Foam on the highest crests, and where the water touches objects.
    vec2 froth = texture(_FoamMap, restingPlace * 0.31 + time.x * 0.02).rg;
    float churned = max(smoothstep(0.45, 1.1, crest) * 0.8, smoothstep(0.3, 0.0, depth));
    float foam = Ramp(2.0, smoothstep(0.0, 0.6, churned - mix(froth.r, froth.g, 0.5) * 0.8)).r * step(0.01, churned);
    light = mix(light, ambientSky.rgb * 0.8 + sun * 0.75, foam * 0.85);

    float clear = dot(Ramp(0.0, through / _MaxDepth), vec3(0.333));
    result = vec4(ToScreen(Fogged(light, worldPosition)), max(foam, 1.0 - clear * (1.0 - fresnel)));
}

#endif
)glsl"
