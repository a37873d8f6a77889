R"glsl(
// A bank of mist seen from above. It is thin within an ellipse (centre x and z, then the radii) and closed outside.
#ifdef VERTEX

out vec3 worldPosition;

void main() {
    worldPosition = ToWorld(position);
    gl_Position = viewProjection * vec4(worldPosition, 1.0);
}

#else

in vec3 worldPosition;
uniform highp sampler2D sceneDepth;
uniform sampler2D _MistMap;    // = noise
uniform vec4 _FogColorTint;    // = 1 1 1 1
uniform float _FogTideHeight;  // range in which its top rises and falls
uniform float _FogTideSpeed;
uniform float _MistSize;       // = 600
uniform float _Softness;       // = 10
uniform vec4 _Clearing;        // = 0 0 1 1

float DepthToDistance(float depth) { return view.x * view.y / (view.y - depth * (view.y - view.x)); }

void main() {
    vec2 place = worldPosition.xz / _MistSize, drift = vec2(0.01, 0.004) * time.x * _FogTideSpeed;
    float mist = texture(_MistMap, place + drift).r * 0.7 + texture(_MistMap, place.yx * 2.7 - drift).r * 0.3;
    float outside = length((worldPosition.xz - _Clearing.xy) / _Clearing.zw);
    float cover = smoothstep(0.45, 1.25, mist + smoothstep(0.6, 1.5, outside) * 0.65);

    // Fade around objects that rise out of the mist, to avoid hard edges.
    float behind = DepthToDistance(texture(sceneDepth, gl_FragCoord.xy / view.zw).r);
    float above = (behind / DepthToDistance(gl_FragCoord.z) - 1.0) * abs(cameraPosition.y - worldPosition.y);
    float tide = _FogTideHeight * (0.5 + 0.5 * sin(time.x * _FogTideSpeed + mist * 9.0));
    cover *= smoothstep(0.0, _Softness + tide, above);
    result = vec4(ToScreen(ToLinear(_FogColorTint.rgb) * (0.7 + 0.4 * mist)), cover * _FogColorTint.a);
}

#endif
)glsl"
