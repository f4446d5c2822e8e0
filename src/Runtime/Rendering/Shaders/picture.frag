in vec4 vColour;
in vec2 vPoint;
uniform sampler2D uPicture; // its colours are multiplied by their alpha
out vec4 oColour;

// What most sheets need of sheet.frag. In software, the fog's clouds are half of a frame.
void main() {
  oColour = texture(uPicture, vPoint) * vec4(vColour.rgb * vColour.a, vColour.a);
}
