R"glsl(
#ifdef VERTEX
void main() { gl_Position = viewProjection * vec4(ToWorld(position), 1.0); }
#else
void main() {}
#endif
)glsl"
