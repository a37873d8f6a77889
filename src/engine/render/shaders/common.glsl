R"glsl(
layout(std140) uniform Frame {
    mat4 viewProjection;
    mat4 shadowMatrix[4];  // one per cascade
    vec4 shadowOffset;    // one per cascade: distance from the surface at which the shadow map is sampled
    vec4 cameraPosition;
    vec4 sunDirection;    // towards the sun; w: strength of the shadows
    vec4 sunColor;        // multiplied by the intensity
    vec4 ambientSky, ambientEquator, ambientGround;
    vec4 skyColor;
    vec4 fogColor;        // also the horizon's colour; w: 0 without fog, else the FogMode
    vec4 fogRange;        // start, end, density; w: number of cascades
    vec4 time;            // seconds; y: 1 if the target can store more than white
    vec4 view;            // near plane, far plane, width and height in pixels
};

vec3 ToLinear(vec3 color) { return color * (color * (color * 0.305306011 + 0.682171111) + 0.012522878); }

// Converts light to a displayable range: only the brightest parts are compressed.
vec3 RolledOff(vec3 light) {
    vec3 over = max(light - 0.8, 0.0);
    return min(light, 0.8) + over / (1.0 + over * 5.0);
}

// A float target keeps the full range, because the effects compress it at the end.
vec3 ToScreen(vec3 light) { return pow(max(time.y > 0.5 ? light : RolledOff(light), 0.0), vec3(1.0 / 2.2)); }

vec3 SkyLight(vec3 direction) {
    float height = max(direction.y, 0.0);
    vec3 color = mix(fogColor.rgb, skyColor.rgb, 1.0 - exp(-height * 3.6));
    float sun = max(dot(direction, sunDirection.xyz), 0.0);
    float glow = pow(sun, 5.0) * 0.08 + pow(sun, 40.0) * 0.16;
    return color + sunColor.rgb * glow;
}

#ifdef VERTEX

layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 color;
layout(location = 4) in vec4 placeX;  // rows of the object's matrix
layout(location = 5) in vec4 placeY;
layout(location = 6) in vec4 placeZ;

invariant gl_Position;  // an overlay must have exactly the same depth as the mesh below

// Corner of a triangle that covers the whole screen.
vec2 ScreenCorner() { return vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0); }

vec3 ToWorld(vec3 point) {
    vec4 p = vec4(point, 1.0);
    return vec3(dot(placeX, p), dot(placeY, p), dot(placeZ, p));
}

vec3 NormalToWorld(vec3 n) {
    vec3 x = vec3(placeX.x, placeY.x, placeZ.x), y = vec3(placeX.y, placeY.y, placeZ.y), z = vec3(placeX.z, placeY.z, placeZ.z);
    // Dividing by the squared scale gives correct normals for stretched objects.
    return normalize(x * (n.x / dot(x, x)) + y * (n.y / dot(y, y)) + z * (n.z / dot(z, z)));
}

#else

out vec4 result;

uniform highp sampler2DShadow shadowMap;

#ifdef SOFT_SHADOWS
const bool kSoftShadows = true;
#else
const bool kSoftShadows = false;
#endif

// Returns 1 in the light, 0 in the shadow.
float SunReach(vec3 point, vec3 n, bool isSoft) {
    if (sunDirection.w <= 0.0) return 1.0;
    // Use the nearest cascade that contains the point, except close to its border.
    int cascade = 0, last = int(fogRange.w) - 1;
    vec3 place = (shadowMatrix[0] * vec4(point + n * shadowOffset.x, 1.0)).xyz;
    for (int i = 1; i < 4; ++i) {
        if (i > last || max(abs(place.x), abs(place.y)) < 0.98) break;
        cascade = i;
        place = (shadowMatrix[i] * vec4(point + n * shadowOffset[i], 1.0)).xyz;
    }
    float border = max(abs(place.x), abs(place.y));
    if (border >= 1.0 || place.z >= 1.0) return 1.0;
    place = place * 0.5 + 0.5;
    if (last > 0) place.xy = (place.xy + vec2(cascade % 2, cascade / 2)) * 0.5;
    float lit = texture(shadowMap, place);
    if (isSoft) {
        float texel = 1.0 / float(textureSize(shadowMap, 0).x);
        lit += texture(shadowMap, place + vec3(1.2, 0.5, 0.0) * texel) + texture(shadowMap, place + vec3(-0.5, 1.2, 0.0) * texel) +
               texture(shadowMap, place + vec3(-1.2, -0.5, 0.0) * texel) + texture(shadowMap, place + vec3(0.5, -1.2, 0.0) * texel);
        lit /= 5.0;
    }
    float fade = cascade == last ? smoothstep(0.85, 1.0, border) : 0.0;
    return mix(1.0, lit, sunDirection.w * (1.0 - fade));
}

vec3 AmbientLight(vec3 n) {
    return n.y > 0.0 ? mix(ambientEquator.rgb, ambientSky.rgb, n.y) : mix(ambientEquator.rgb, ambientGround.rgb, -n.y);
}

vec3 Fogged(vec3 light, vec3 point) {
    if (fogColor.w < 0.5) return light;
    vec3 way = point - cameraPosition.xyz;
    float distance = length(way);
    float clear = fogColor.w < 1.5 ? (fogRange.y - distance) / max(fogRange.y - fogRange.x, 0.001)
                : fogColor.w < 2.5 ? exp(-distance * fogRange.z)
                                   : exp(-pow(distance * fogRange.z, 2.0));
    vec3 direction = way / max(distance, 0.001);
    return mix(SkyLight(vec3(direction.x, max(direction.y, 0.0), direction.z)), light, clamp(clear, 0.0, 1.0));
}

#endif
)glsl"
