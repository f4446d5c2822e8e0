layout(location = 0) in vec3 aPlace;
uniform vec4 uOffset; // where the island stands
out vec3 vPlace;

void main() {
  vPlace = aPlace + uOffset.xyz;
  gl_Position = uView * vec4(vPlace, 1);
}
