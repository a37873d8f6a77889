R"glsl(
// An additional surface on a mesh, or its only one: selected, frozen, nearly invisible.
#ifdef VERTEX

out vec3 worldPosition, worldNormal, ownPosition;

void main() {
    worldPosition = ToWorld(position);
    worldNormal = NormalToWorld(normal);
    ownPosition = position;
    gl_Position = viewProjection * vec4(worldPosition, 1.0);
}

#else

in vec3 worldPosition, worldNormal, ownPosition;
uniform sampler2D _PatchMap;  // = noise
uniform vec4 _Color;          // = 0.3 0.8 1 0.35
uniform vec4 _RimColor;       // = 0.8 1 1 1
uniform float _RimPower;      // = 2
uniform float _Patches;       // = 0
uniform float _PatchSpeed;    // = 0
uniform float _Fade;          // = 1
// The outline of a ship under construction fades as it grows, and disappears when it is launched.
uniform float _splinter_grow;  // = 0
uniform float _dissipate;      // = 0

void main() {
    vec3 n = normalize(worldNormal);
    float rim = pow(1.0 - clamp(dot(n, normalize(cameraPosition.xyz - worldPosition)), 0.0, 1.0), _RimPower) * _RimColor.a;
    float noise = texture(_PatchMap, (ownPosition.zy + ownPosition.x * 0.7) * 0.09 + vec2(0.0, time.x * _PatchSpeed)).r;
    float cover = _Color.a * mix(1.0, smoothstep(0.45, 0.55, noise), _Patches);
    vec3 light = ToLinear(_Color.rgb) * (0.75 + 0.25 * dot(n, sunDirection.xyz));
    light = mix(light, ToLinear(_RimColor.rgb) * 1.3, rim);
    float strength = clamp(_Fade, 0.0, 1.0) * (1.0 - 0.8 * _splinter_grow) * (1.0 - _dissipate);
    result = vec4(ToScreen(Fogged(light, worldPosition)), clamp(cover + rim * (1.0 - cover), 0.0, 1.0) * strength);
}

#endif
)glsl"
