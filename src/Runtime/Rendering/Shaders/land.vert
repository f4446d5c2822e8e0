layout(location = 0) in vec3 aPlace;
uniform vec4 uOffset; // where the island stands
out vec3 vPlace;
#ifdef PLAIN
uniform sampler2D uNoise;
out vec3 vLight;
out float vBig;
#ifdef LAWN
uniform vec4 uPaint[11];
out vec3 vGrass, vDark, vWorn, vPath; // as they reach the eye, so that a pixel only chooses between them
out vec3 vLamps;                      // the light of windows and lamps, as a share of the other light
#endif
#endif

void main() {
  vPlace = aPlace + uOffset.xyz;
#ifdef PLAIN
  vLight = lit(vec3(1), vPlace, vec3(0, 1, 0), 1., 1.);
  vBig = textureLod(uNoise, vPlace.xz * .021, 0.).r;
#ifdef LAWN
  vec3 grass = mix(uPaint[0].rgb, uPaint[1].rgb, smoothstep(.35, .7, vBig));
  vGrass = finish(grass * vLight, vPlace);
  vDark = finish(uPaint[2].rgb * vLight, vPlace);
  vWorn = finish(uPaint[3].rgb * vLight, vPlace);
  vLamps = vec3(1.5, .75, .22) * uSun.w / vLight;
  vPath = finish(uPaint[6].rgb * vLight, vPlace);
#endif
#endif
  gl_Position = uView * vec4(vPlace, 1);
}
