in vec3 vPlace;
in vec4 vColour;
in vec2 vPoint;
uniform sampler2D uPicture;
uniform vec4 uHole; // nothing is shown nearer to this place than w
out vec4 oColour;

void main() {
  vec4 colour = texture(uPicture, vPoint) * vColour;
  oColour = distance(vPlace, uHole.xyz) < uHole.w ? vec4(0) : colour;
}
