R"glsl(
#ifdef VERTEX

out vec3 direction;

#ifdef DOME

out vec3 domeDirection;

// A mesh around the camera, drawn behind everything else regardless of its size. Its image rotates with it.
void main() {
    direction = ToWorld(position) - cameraPosition.xyz;
    domeDirection = direction * mat3(placeX.x, placeY.x, placeZ.x, placeX.y, placeY.y, placeZ.y, placeX.z, placeY.z, placeZ.z);
    gl_Position = (viewProjection * vec4(ToWorld(position), 1.0)).xyww;
}

#else

uniform mat4 screenToWorld;

void main() {
    gl_Position = vec4(ScreenCorner(), 1.0, 1.0);  // at the far plane
    vec4 far = screenToWorld * gl_Position;
    direction = far.xyz / far.w - cameraPosition.xyz;
}

#endif

#else

in vec3 direction;
uniform sampler2D _CloudMap;  // = noise
uniform float _Clouds;        // = 0.38
uniform vec4 _CloudColor;     // = 1 1 1 1

// Density of the clouds near the horizon: puffs with a flat base, with a different size in each bank.
float Bank(vec2 place, float foot, float height, float size) {
    float turn = place.x * 6.2831853;
    float top = sin(turn * 3.0 + size) * 0.4 + sin(turn * 8.0 - size) * 0.35 + sin(turn * 17.0 + 2.0 * size) * 0.25 - 0.65 + _Clouds * 1.8;
    float puffs = textureLod(_CloudMap, vec2(place.x, place.y * 0.24) * size + foot, 0.0).g;
    float above = (place.y - foot) / height;
    return (top + puffs * 0.55 - 0.42 - above) * smoothstep(-0.05, 0.12, above + puffs * 0.1);
}

#ifdef DOME

in vec3 domeDirection;
// Panoramas around the horizon, up to the zenith. The sky is visible through their transparent parts.
uniform sampler2D _MainTex;    // = clear
uniform sampler2D _DeputyTex;  // = clear
uniform float _Lerp;           // = 0
uniform float _Brightness;     // = 1
uniform vec4 _UvDirAndSpeed;   // = 1 0 0 0
// A colour at the horizon that fades out between two heights, from 0 at the horizon to 1 at the zenith.
uniform vec4 _BlendColor;  // = 1 1 1 0
uniform float _StartPosY;  // = 0
uniform float _EndPosY;    // = 0.2

vec3 Painted(vec3 light, float height) {
    vec3 d = normalize(domeDirection);
    vec2 place = vec2(atan(d.x, d.z) / 6.2831853, clamp(1.0 - asin(clamp(d.y, 0.0, 1.0)) / 1.5707963, 0.01, 0.99));
    place += _UvDirAndSpeed.xy * _UvDirAndSpeed.z * time.x;
    vec4 paint = textureLod(_MainTex, place, 0.0);
    paint.rgb = ToLinear(paint.rgb) * paint.a;
#ifdef DEPUTY
    vec4 deputy = textureLod(_DeputyTex, place, 0.0);
    paint = mix(paint, vec4(ToLinear(deputy.rgb) * deputy.a, deputy.a), clamp(_Lerp, 0.0, 1.0));
#endif
    light = (light * (1.0 - paint.a) + paint.rgb) * _Brightness;
    float above = smoothstep(_StartPosY, max(_EndPosY, _StartPosY + 0.001), height);
    return mix(light, ToLinear(_BlendColor.rgb), (1.0 - above) * _BlendColor.a);
}

#endif

void main() {
    vec3 d = normalize(direction);
    vec3 light = SkyLight(d);
    float sun = max(dot(d, sunDirection.xyz), 0.0);
    light += sunColor.rgb * (smoothstep(0.9992, 0.9996, sun) * 6.0 + pow(sun, 400.0) * 0.5);
#ifdef DOME
    // Stars, where the sky is dark and clear.
    float night = 1.0 - smoothstep(0.003, 0.006, skyColor.r);
    if (night > 0.0) {
        vec3 cell = floor(d * 90.0);
        float chance = fract(sin(dot(cell, vec3(12.9898, 78.233, 37.719))) * 43758.5453);
        light += night * smoothstep(0.88, 1.0, chance) * smoothstep(0.2, 0.0, length(d * 90.0 - cell - 0.5)) * smoothstep(0.0, 0.1, d.y) * 2.0;
    }
#endif
    if (d.y > 0.0 && _Clouds > 0.0) {
        vec2 place = vec2(atan(d.z, d.x) / 6.2831853 + time.x * 0.00006, d.y);
        // Noise hides the steps between similar colours.
        float grain = (fract(sin(dot(gl_FragCoord.xy, vec2(12.9898, 78.233))) * 43758.5453) - 0.5) * 0.007;
        vec2 towardsSun = normalize(vec2(0.35, 1.0)) * 0.025;
        for (int i = 0; i < 2; ++i) {
            float foot = i == 0 ? 0.035 : 0.11, height = i == 0 ? 0.16 : 0.30, size = i == 0 ? 9.0 : 6.0;
            float thick = Bank(place, foot, height, size) + grain;
            float shade = clamp(thick - Bank(place + towardsSun, foot, height, size), -0.15, 0.4) * 1.4;
            vec3 cloud = ToLinear(_CloudColor.rgb) * (ambientSky.rgb * 0.75 + sunColor.rgb * (0.34 + shade * 0.7));
            cloud = mix(cloud, fogColor.rgb, i == 0 ? 0.45 : 0.2);
            light = mix(light, cloud, smoothstep(0.0, 0.07, thick) * 0.92 * _CloudColor.a);
        }
    }
#ifdef DOME
    light = Painted(light, d.y);
#endif
    result = vec4(ToScreen(light), 1.0);
}

#endif
)glsl"
