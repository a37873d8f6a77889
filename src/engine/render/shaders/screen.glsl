R"glsl(
// Passes over a whole image: a copy, or the effect selected by the keyword.
#ifdef VERTEX

out vec2 place;
uniform vec4 _MainTex_ST;  // = 1 1 0 0

void main() {
    gl_Position = vec4(ScreenCorner(), 0.0, 1.0);
    place = (gl_Position.xy * 0.5 + 0.5) * _MainTex_ST.xy + _MainTex_ST.zw;
}

#else

in vec2 place;
uniform sampler2D _MainTex;
uniform sampler2D sceneColor;

vec3 SceneLight(vec2 at) { return pow(clamp(texture(sceneColor, at).rgb, 0.0, 8.0), vec3(2.2)); }

#if defined(BLUR)

uniform float _Pass;

// Blurs nine texels with five samples.
void main() {
    vec2 texel = vec2(_Pass == 1.0, _Pass == 2.0) / vec2(textureSize(_MainTex, 0));
    result = texture(_MainTex, place) * 0.227027 +
             (texture(_MainTex, place + texel * 1.384615) + texture(_MainTex, place - texel * 1.384615)) * 0.316216 +
             (texture(_MainTex, place + texel * 3.230769) + texture(_MainTex, place - texel * 3.230769)) * 0.070270;
}

#elif defined(BRIGHT)

uniform float _Threshold;

// Returns half of the light above the threshold, averaged over sixteen texels. Without a float target, nothing is
// brighter than white.
void main() {
    vec2 texel = 1.0 / vec2(textureSize(sceneColor, 0));
    float threshold = time.y > 0.5 ? _Threshold : min(_Threshold, 0.85);
    vec3 sum = vec3(0.0);
    for (int i = 0; i < 4; ++i) {
        vec3 light = SceneLight(place + (vec2(i % 2, i / 2) * 2.0 - 1.0) * texel);
        float most = max(light.r, max(light.g, light.b));
        sum += light * max(most - threshold, 0.0) / max(most, 0.001);
    }
    result = vec4(sum / 8.0, 1.0);
}

#elif defined(EFFECTS)

uniform sampler2D _NearGlow;  // = clear
uniform sampler2D _WideGlow;  // = clear
uniform float _Bloom;         // = 0
uniform float _Vignette;      // = 0

void main() {
    vec3 light = SceneLight(place) + (texture(_NearGlow, place).rgb + texture(_WideGlow, place).rgb) * _Bloom;
    if (time.y > 0.5) light = RolledOff(light);
    light *= 1.0 - _Vignette * smoothstep(0.3, 0.72, length(place - 0.5));
    result = vec4(pow(max(light, 0.0), vec3(1.0 / 2.2)), texture(sceneColor, place).a);
}

#else

void main() { result = texture(_MainTex, place); }

#endif
#endif
)glsl"
