layout(location = 0) in vec3 aPlace;
out vec3 vPlace;

void main() {
  vPlace = aPlace;
  gl_Position = uView * vec4(aPlace, 1);
}
