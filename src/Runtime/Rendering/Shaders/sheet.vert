layout(location = 0) in vec3 aPlace;
layout(location = 1) in vec4 aColour;
layout(location = 2) in vec2 aPoint;
out vec3 vPlace;
out vec4 vColour;
out vec2 vPoint;

void main() {
  vPlace = aPlace;
  vColour = aColour;
  vPoint = aPoint;
  gl_Position = uView * vec4(aPlace, 1);
}
