out vec2 vAt; // one triangle over all of the view, at the far plane

void main() {
  vAt = vec2(gl_VertexID == 1 ? 3 : -1, gl_VertexID == 2 ? 3 : -1);
  gl_Position = vec4(vAt, 1, 1);
}
