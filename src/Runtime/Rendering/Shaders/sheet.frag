in vec3 vPlace;
in vec4 vColour;
in vec2 vPoint;
uniform sampler2D uPicture;
uniform vec4 uHole;    // nothing is shown nearer to this place than w
uniform vec4 uTexture; // x: its first row is the lowest; y: its colours are multiplied by their alpha
out vec4 oColour;

void main() {
  vec2 point = vPoint - floor(vPoint) * vec2(notEqual(clamp(vPoint, 0., 1.), vPoint)); // textures repeat
  vec4 colour = texture(uPicture, vec2(point.x, mix(point.y, 1. - point.y, uTexture.x)));
  if (uTexture.y > 0.) colour.rgb /= max(colour.a, 1e-3);
  oColour = distance(vPlace, uHole.xyz) < uHole.w ? vec4(0) : colour * vColour;
}
