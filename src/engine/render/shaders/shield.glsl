R"glsl(
// A dome of glowing cells around the object's origin. _born raises it out of the water, from 0 to 1; _break_volum is
// its remaining strength, from 10 down to 0.
#ifdef VERTEX

out vec3 worldPosition, ownPosition, outwards;

void main() {
    worldPosition = ToWorld(position);
    ownPosition = position;
    outwards = NormalToWorld(position);  // looks round even with few faces
    gl_Position = viewProjection * vec4(worldPosition, 1.0);
}

#else

in vec3 worldPosition, ownPosition, outwards;
uniform sampler2D _CrackMap;  // = noise
uniform vec4 _Color;          // = 0.25 0.7 1 1
uniform vec4 _CrackColor;     // = 1 0.55 0.2 1
uniform float _born;          // = 1
uniform float _break_volum;   // = 10

// Returns 0 in the centre of a hexagon, 1 at its border.
float Cell(vec2 place) {
    const vec2 period = vec2(1.0, 1.7320508);
    vec2 a = mod(place, period) - period * 0.5, b = mod(place - period * 0.5, period) - period * 0.5;
    vec2 off = abs(dot(a, a) < dot(b, b) ? a : b);
    return 2.0 * max(off.x, dot(off, period * 0.5));
}

void main() {
    vec3 d = normalize(ownPosition);
    float risen = _born * 1.06 - max(d.y, 0.0);
    if (risen <= 0.0) discard;
    vec2 place = d.xz / (1.0 + abs(d.y));  // flattened so that the cells keep their shape
    vec3 n = normalize(outwards);
    float rim = pow(1.0 - min(abs(dot(n, normalize(cameraPosition.xyz - worldPosition))), 1.0), 2.5);
    float cells = smoothstep(0.82, 0.98, Cell(place * 7.0)) * (0.6 + 0.4 * sin(d.y * 9.0 - time.x * 3.0));
    float front = 1.0 - smoothstep(0.0, 0.06, risen);

    float broken = 1.0 - clamp(_break_volum / 10.0, 0.0, 1.0);
    float line = 1.0 - smoothstep(0.0, 0.025, abs(texture(_CrackMap, place * 0.6).r - 0.5));
    float crack = line * step(texture(_CrackMap, place * 0.23 + 0.4).r, broken * 0.9) * step(0.01, broken);

    vec3 light = mix(ToLinear(_Color.rgb) * (1.0 + cells + front * 3.0), ToLinear(_CrackColor.rgb) * 2.0, crack);
    float cover = (0.1 + rim * 0.55 + cells * 0.35) * (1.0 - broken * 0.5) + front + crack;
    result = vec4(ToScreen(Fogged(light, worldPosition)), clamp(cover, 0.0, 1.0) * _Color.a);
}

#endif
)glsl"
