in vec3 vColour;
#ifndef PLAIN
in vec3 vPlace;
flat in vec3 vNormal;
flat in vec4 vFlash;
in float vOpen, vGlow;
#endif
uniform vec4 uTint;
out vec4 oColour;

void main() {
#ifdef PLAIN
  oColour = vec4(vColour, uTint.a);
#else
  oColour = vec4(shade(vColour, vPlace, vNormal, vOpen, vGlow, vFlash), uTint.a);
#endif
}
