R"glsl(
#ifdef VERTEX

out vec3 worldPosition;
out vec2 mapUv;
out vec4 paint;

void main() {
    worldPosition = ToWorld(position);
    mapUv = uv;
    paint = vec4(ToLinear(color.rgb), color.a);
    gl_Position = viewProjection * vec4(worldPosition, 1.0);
}

#else

in vec3 worldPosition;
in vec2 mapUv;
in vec4 paint;
uniform sampler2D _BaseMap;  // = puff
uniform vec4 _TintColor;     // = 1 1 1 1
uniform float _Lit;          // = 1
uniform float _SeaFade;      // height above the sea in which it fades, to avoid a hard edge at the water
uniform float _SeaLevel;     // height of the sea
uniform float _NearFade;     // distance from the camera in which it fades, so that no drop covers the view

void main() {
    vec4 base = texture(_BaseMap, mapUv);
    vec3 light = ToLinear(base.rgb) * paint.rgb * ToLinear(_TintColor.rgb);
    light *= mix(vec3(1.0), ambientSky.rgb * 0.8 + sunColor.rgb * 0.55, _Lit);
    float above = _SeaFade > 0.0 ? smoothstep(0.0, _SeaFade, worldPosition.y - _SeaLevel) : 1.0;
    float away = _NearFade > 0.0 ? smoothstep(0.4, 1.0, distance(worldPosition, cameraPosition.xyz) / _NearFade) : 1.0;
    result = vec4(ToScreen(Fogged(light, worldPosition)), base.a * paint.a * _TintColor.a * above * away);
}

#endif
)glsl"
