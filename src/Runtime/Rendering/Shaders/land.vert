layout(location = 0) in vec3 aPlace;
uniform vec4 uOffset; // where the island stands
out vec3 vPlace;
#ifdef PLAIN
uniform sampler2D uNoise;
out vec3 vLight;
out float vBig;
#endif

void main() {
  vPlace = aPlace + uOffset.xyz;
#ifdef PLAIN
  vLight = lit(vec3(1), vPlace, vec3(0, 1, 0), 1., 1.);
  vBig = textureLod(uNoise, vPlace.xz * .021, 0.).r;
#endif
  gl_Position = uView * vec4(vPlace, 1);
}
