in vec2 vCorner;
flat in float vStrength;
out vec4 oColour;

void main() {
  oColour = vec4(.07, .1, .24, .4 * vStrength * (1. - smoothstep(.3, 1., dot(vCorner, vCorner))));
}
