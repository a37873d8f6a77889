R"glsl(
#ifdef VERTEX

out vec3 worldPosition, worldNormal;
out vec2 mapUv;
out vec4 paint;
uniform vec4 _BaseMap_ST;  // = 1 1 0 0

void main() {
    worldPosition = ToWorld(position);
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
uniform vec4 _ShipColor;    // = 1 1 1 1
uniform vec4 _Emission;     // = 0 0 0 0
uniform float _Smoothness;  // = 0.25
#ifdef _PAINT_ON
uniform sampler2D _PaintMap;
uniform vec4 _PaintColor;   // = 1 1 1 1
uniform vec4 _PaintTiling;  // = 1 1 0 0
#endif
#ifdef _DISSOLVE_ON
uniform sampler2D _DissolveMap;  // = noise
uniform float _Dissolve;         // = 0
#endif

void main() {
    vec4 base = texture(_BaseMap, mapUv);
    vec3 surface = ToLinear(base.rgb) * paint.rgb * ToLinear(_BaseColor.rgb) * ToLinear(_ShipColor.rgb);
#ifdef _PAINT_ON
    vec4 pattern = texture(_PaintMap, mapUv * _PaintTiling.xy + _PaintTiling.zw);
    surface = mix(surface, ToLinear(pattern.rgb) * ToLinear(_PaintColor.rgb), pattern.a * _PaintColor.a);
#endif
    vec3 glow = ToLinear(_Emission.rgb);
#ifdef _DISSOLVE_ON
    float left = texture(_DissolveMap, worldPosition.xz * 0.11 + worldPosition.y * 0.07).r - _Dissolve;
    if (left < 0.0) discard;
    glow += vec3(3.0, 0.9, 0.15) * smoothstep(0.06, 0.0, left) * step(0.001, _Dissolve);
#endif
    vec3 n = normalize(worldNormal);
    vec3 toCamera = normalize(cameraPosition.xyz - worldPosition);
    float facing = dot(n, sunDirection.xyz);
    float sun = smoothstep(-0.12, 1.0, facing) * SunReach(worldPosition, n, kSoftShadows);
    vec3 halfway = normalize(toCamera + sunDirection.xyz);
    float shine = pow(max(dot(n, halfway), 0.0), 48.0) * _Smoothness * step(0.0, facing);
    float rim = pow(1.0 - max(dot(n, toCamera), 0.0), 4.0) * _Smoothness;
    vec3 light = surface * (AmbientLight(n) + sunColor.rgb * sun) + sunColor.rgb * shine * sun + ambientSky.rgb * rim * 0.5;
    result = vec4(ToScreen(Fogged(light + glow, worldPosition)), base.a * _BaseColor.a);
}

#endif
)glsl"
