in vec3 vPlace, vColour;
flat in vec3 vNormal;
flat in vec4 vFlash;
in float vOpen, vGlow;
uniform vec4 uTint;
out vec4 oColour;

void main() {
  vec3 glow = vGlow > .99 ? vec3(1.1, .62, .2) * uSun.w : vColour * vGlow * max(uSun.w, .16); // 1 is a window, lit at night; less shines in its own colour
  vec3 c = lit(vColour, vPlace, vNormal, vOpen, sunlight(vPlace, vNormal)) + glow * 1.6;
  oColour = vec4(finish(mix(c, vFlash.rgb * vFlash.rgb, vFlash.a), vPlace), uTint.a);
}
