R"glsl(
// Tinted, unlit and two-sided images. _Slider is the visible share, from the left. Beams and trails run along u and
// have soft edges across v.
#ifdef VERTEX

out vec3 worldPosition;
out vec2 ownUv;
out vec4 paint;

void main() {
    worldPosition = ToWorld(position);
    ownUv = uv;
    paint = vec4(ToLinear(color.rgb), color.a);
    gl_Position = viewProjection * vec4(worldPosition, 1.0);
}

#else

in vec3 worldPosition;
in vec2 ownUv;
in vec4 paint;
#ifdef BEAM
uniform sampler2D _BeamNoise;  // = noise
#endif
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;   // = 1 1 0 0
uniform vec4 _TintColor;    // = 1 1 1 1
uniform float _Intensity;   // = 1
uniform float _Slider;      // = 1
#ifdef TRAIL
uniform vec4 _StartPos;     // = 0 -100000 0 0
uniform float _StartFade;   // = 6
#endif

void main() {
    vec2 mapUv = ownUv * _MainTex_ST.xy + _MainTex_ST.zw;
    vec4 base = texture(_MainTex, mapUv);
    vec3 light = ToLinear(base.rgb) * paint.rgb * ToLinear(_TintColor.rgb) * _Intensity;
    float cover = base.a * paint.a * _TintColor.a * (_Slider >= 1.0 || ownUv.x < _Slider ? 1.0 : 0.0);
    float middle = max(1.0 - abs(ownUv.y * 2.0 - 1.0), 0.0);
#ifdef BEAM
    float flicker = texture(_BeamNoise, mapUv * vec2(1.0, 0.15)).r;
    light += pow(min(middle + (flicker - 0.5) * 0.3, 1.0) * 0.5 + 0.5, 24.0) * 2.0 * _Intensity;  // white in the middle
    cover *= smoothstep(0.0, 0.9, middle * (0.55 + flicker));
#endif
#ifdef TRAIL
    // The trail starts at a distance from the muzzle, because it would hide the gun.
    cover *= smoothstep(0.0, 0.6, middle) * smoothstep(0.0, _StartFade, distance(worldPosition, _StartPos.xyz));
#endif
    result = vec4(ToScreen(Fogged(light, worldPosition)), cover);
}

#endif
)glsl"
