in vec3 vPlace;
in vec4 vColour;
in vec2 vPoint;
uniform sampler2D uPicture; // its colours are multiplied by their alpha
uniform vec4 uHole;         // nothing is shown nearer to this place than w
uniform int uTurned;        // 1 where the picture's first row is its lowest
out vec4 oColour;

void main() {
  vec2 point = vPoint - floor(vPoint) * vec2(notEqual(clamp(vPoint, 0., 1.), vPoint)); // textures repeat
  vec4 colour = texture(uPicture, vec2(point.x, uTurned == 1 ? 1. - point.y : point.y)) * vec4(vColour.rgb * vColour.a, vColour.a);
  oColour = distance(vPlace, uHole.xyz) < uHole.w ? vec4(0) : colour;
}
