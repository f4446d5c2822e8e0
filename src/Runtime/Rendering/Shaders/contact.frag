in vec2 vCorner;
out vec4 oColour;

void main() {
  oColour = vec4(.07, .1, .24, .4 * smoothstep(1., .3, dot(vCorner, vCorner)));
}
