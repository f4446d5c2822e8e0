// What is seen of a thing behind another: its own colours, flat and see-through.
layout(location = 0) in vec3 aPlace;
layout(location = 2) in vec4 aColour;
layout(location = 3) in vec4 aExtra;
uniform samplerBuffer uThings; // as in thing.vert
uniform int uFirst;
flat out vec3 vColour;

void main() {
  int i = (uFirst + gl_InstanceID) * 4;
  vec4 q = vec4(aPlace, 1);
  vec3 p = vec3(dot(texelFetch(uThings, i), q), dot(texelFetch(uThings, i + 1), q), dot(texelFetch(uThings, i + 2), q));
  float bytes = texelFetch(uThings, i + 3).y;
  vec3 side = fract(vec3(bytes, floor(bytes / 256.), floor(bytes / 65536.)) / 256.);
  vColour = mix(aColour.rgb, side, aExtra.w);
  gl_Position = uView * vec4(p, 1);
}
