R"glsl(
#ifdef VERTEX

out vec3 worldPosition, worldNormal;
out vec2 mapUv;
out vec4 paint;
uniform vec4 _BaseMap_ST;  // = 1 1 0 0
#ifdef _WIND_ON
uniform vec4 _GlobalWindDirXZ;       // = 0.707 0.707 0 0
uniform float _GlobalWindAmplitude;  // = 0.5
uniform float _GlobalWindFrequency;  // = 0.5
uniform float _Sway;                 // = 0.1
#endif
#ifdef _STAINS_ON
out vec2 stainUv;
#endif

void main() {
    worldPosition = ToWorld(position);
#ifdef _STAINS_ON
    stainUv = (position.zy + position.x * 0.7) * 0.13;
#endif
#ifdef _WIND_ON
    // Gusts move along the wind; points bend more the higher they are above the object's base.
    float gust = time.x * _GlobalWindFrequency * 6.2831853 - dot(worldPosition.xz, _GlobalWindDirXZ.xy) * 0.15;
    float bend = 0.6 + 0.3 * sin(gust) + 0.1 * sin(gust * 2.3);
    worldPosition.xz += _GlobalWindDirXZ.xy * bend * _GlobalWindAmplitude * _Sway * max(worldPosition.y - placeY.w, 0.0);
#endif
    worldNormal = NormalToWorld(normal);
    mapUv = uv * _BaseMap_ST.xy + _BaseMap_ST.zw;
    paint = vec4(ToLinear(color.rgb), color.a);
    gl_Position = viewProjection * vec4(worldPosition, 1.0);
}

#else

in vec3 worldPosition, worldNormal;
in vec2 mapUv;
in vec4 paint;
uniform sampler2D _BaseMap;
uniform vec4 _BaseColor;    // = 1 1 1 1
uniform vec4 _Emission;     // = 0 0 0 0
uniform float _Smoothness;  // = 0.25
uniform float _ReceiveShadows;  // = 1
// Additional fog of this material. _FakeFogFade: distance of the start and of the full density, then the height up to
// which it is densest and at which it ends. The offset is added to the distance.
uniform float _HasFakeFog;              // = 0
uniform vec4 _FakeFogColor;             // = 0.72 0.87 0.96 1
uniform vec4 _FakeFogFade;              // = 0 300 0 60
uniform float _FakeFogFadeDepthOffset;  // = 0
#ifdef _LIGHTMAP_ON
uniform sampler2D _Lightmap;  // = clear
uniform vec4 _Lightmap_ST;    // = 1 1 0 0
#else
uniform vec4 _gProbeRed;    // = 0 0 0 1
uniform vec4 _gProbeGreen;  // = 0 0 0 1
uniform vec4 _gProbeBlue;   // = 0 0 0 1
#endif
#ifdef _PAINT_ON
uniform sampler2D _PaintMap;
uniform vec4 _ShipColor;    // = 1 1 1 1
uniform vec4 _PaintColor;   // = 1 1 1 1
uniform vec4 _PaintTiling;  // = 1 1 0 0
#endif
#ifdef _SHIP_ON
uniform vec4 _gShipLight;  // = 0 0 0 0
#endif
#ifdef _DISSOLVE_ON
// _Dissolve is the remaining share.
uniform sampler2D _DissolveMap;  // = noise
uniform float _Dissolve;         // = 1
#endif
#ifdef _STAINS_ON
// Glowing stains that move over the surface. _Fade limits them to the holes of a surface that is dissolving at the same
// time.
in vec2 stainUv;
uniform sampler2D _StainMap;  // = noise
uniform vec4 _StainColor;     // = 0.5 0.8 0.12 1
uniform float _Fade;          // = 1
#endif

void main() {
    vec4 base = texture(_BaseMap, mapUv);
    vec3 surface = ToLinear(base.rgb) * paint.rgb * ToLinear(_BaseColor.rgb);
    vec3 glow = ToLinear(_Emission.rgb);
    // Vertex alpha: 1 for painted parts, 0.5 for unpainted ones, 0 for lamps.
#ifdef _PAINT_ON
    vec4 pattern = texture(_PaintMap, mapUv * _PaintTiling.xy + _PaintTiling.zw);
    vec3 coat = mix(ToLinear(_ShipColor.rgb), ToLinear(pattern.rgb) * ToLinear(_PaintColor.rgb), pattern.a * _PaintColor.a);
    surface = mix(surface, coat * (0.7 + 0.6 * paint.g), step(0.75, paint.a));
#endif
#ifdef _LAMPS_ON
    glow += surface * step(paint.a, 0.25);
    surface *= step(0.25, paint.a);
#endif
#ifdef _DISSOLVE_ON
    float left = texture(_DissolveMap, worldPosition.xz * 0.11 + worldPosition.y * 0.07).r - (1.0 - _Dissolve);
    if (left < 0.0) discard;
    glow += vec3(3.0, 0.9, 0.15) * smoothstep(0.06, 0.0, left) * step(_Dissolve, 0.999);
#endif
#ifdef _STAINS_ON
    float blot = texture(_StainMap, stainUv + vec2(0.0, time.x * 0.02)).r;
    if (texture(_StainMap, worldPosition.xz * 0.11 + worldPosition.y * 0.07).r > _Fade) discard;
    float stain = smoothstep(0.6, 0.68, blot) * _StainColor.a;
    surface = mix(surface * (1.0 - 0.75 * smoothstep(0.5, 0.6, blot)), ToLinear(_StainColor.rgb) * 0.6, stain);
    glow += ToLinear(_StainColor.rgb) * stain * 0.2;
#endif
    vec3 n = normalize(worldNormal);
    vec3 toCamera = normalize(cameraPosition.xyz - worldPosition);
    float facing = dot(n, sunDirection.xyz);
    float sun = smoothstep(-0.12, 1.0, facing) * (_ReceiveShadows > 0.5 ? SunReach(worldPosition, n, kSoftShadows) : 1.0);
    vec3 halfway = normalize(toCamera + sunDirection.xyz);
    float shine = pow(max(dot(n, halfway), 0.0), 48.0) * _Smoothness * step(0.0, facing);
    float rim = pow(1.0 - max(dot(n, toCamera), 0.0), 4.0) * _Smoothness;
#ifdef _LIGHTMAP_ON
    vec4 baked = texture(_Lightmap, mapUv * _Lightmap_ST.xy + _Lightmap_ST.zw);
    vec3 ambient = AmbientLight(n) * (1.0 - baked.a) + baked.rgb * baked.rgb * 2.0;
#else
    vec3 ambient = AmbientLight(n) * max(vec4(n, 1.0) * mat3x4(_gProbeRed, _gProbeGreen, _gProbeBlue), 0.0);
#endif
#ifdef _SHIP_ON
    // At night and in storms, ships have additional light that does not affect the sea: softly from above, and along
    // their edges to make each ship distinguishable. Its alpha is the brightness of the edges.
    vec3 own = ToLinear(_gShipLight.rgb);
    float edge = pow(1.0 - max(dot(n, toCamera), 0.0), 2.5) * clamp(0.4 + n.y, 0.0, 1.0);
    ambient += own * (0.75 + 0.25 * n.y);
    glow += own * edge * _gShipLight.a;
#endif
    vec3 light = surface * (ambient + sunColor.rgb * sun) + sunColor.rgb * shine * sun + ambientSky.rgb * rim * 0.5;
    if (_HasFakeFog > 0.5) {
        vec2 place = vec2(distance(cameraPosition.xyz, worldPosition) + _FakeFogFadeDepthOffset, worldPosition.y);
        vec2 share = clamp((place - _FakeFogFade.xz) / max(_FakeFogFade.yw - _FakeFogFade.xz, 0.001), 0.0, 1.0);
        light = mix(light, ToLinear(_FakeFogColor.rgb), share.x * (1.0 - share.y) * _FakeFogColor.a);
    }
    result = vec4(ToScreen(Fogged(light + glow, worldPosition)), base.a * _BaseColor.a);
}

#endif
)glsl"
