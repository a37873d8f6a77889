R"glsl(
// A course on a chart: dashes that move along a line, from its first point to its last.
#ifdef VERTEX

out vec2 along;
out vec4 paint;

void main() {
    along = uv;
    paint = color;
    gl_Position = viewProjection * vec4(ToWorld(position), 1.0);
}

#else

in vec2 along;
in vec4 paint;
uniform vec4 _main_color;  // = 1 1 1 1
uniform float _Dashes;     // = 9
uniform float _Speed;      // = 0.6

void main() {
    float place = abs(fract(along.x * _Dashes - time.x * _Speed) - 0.5);
    float dash = smoothstep(0.36, 0.28, place) * smoothstep(0.5, 0.36, abs(along.y - 0.5));
    result = vec4(_main_color.rgb, _main_color.a * dash) * paint;
}

#endif
)glsl"
