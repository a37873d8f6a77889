R"glsl(
#ifdef VERTEX

out vec2 mapUv;
out vec4 paint;
uniform vec4 _BaseMap_ST;  // = 1 1 0 0

void main() {
    mapUv = uv * _BaseMap_ST.xy + _BaseMap_ST.zw;
    paint = color;
    gl_Position = viewProjection * vec4(ToWorld(position), 1.0);
}

#else

in vec2 mapUv;
in vec4 paint;
uniform sampler2D _BaseMap;
uniform vec4 _BaseColor;  // = 1 1 1 1

void main() { result = texture(_BaseMap, mapUv) * _BaseColor * paint; }

#endif
)glsl"
