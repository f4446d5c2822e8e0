// Six corners a thing, all in one draw: an instance for each would cost a processor more than its two triangles.
uniform samplerBuffer uThings;        // as in thing.vert
uniform int uFirst;
uniform vec4 uMiddle, uExtents;       // the mesh's bounds
out vec2 vCorner;
flat out float vStrength;

const float LOW = .35;                // a foot below this is on the land; above it, on high ground
const float HIGH = .9;                // what is higher flies, or is a part of something
const float SUNK = -.55;              // what is lower swims

void main() {
  int i = (uFirst + gl_VertexID / 6) * 4, k = gl_VertexID % 6;
  vec2 corner = vec2(52 >> k & 1, 22 >> k & 1) * 2. - 1.; // (-1, -1), (-1, 1), (1, 1); (-1, -1), (1, 1), (1, -1)
  vec4 x = texelFetch(uThings, i), y = texelFetch(uThings, i + 1), z = texelFetch(uThings, i + 2), q = vec4(uMiddle.xyz, 1);
  vec3 p = vec3(dot(x, q), dot(y, q), dot(z, q));
  float up = dot(abs(y.xyz), uExtents.xyz), foot = p.y - up;
  float radius = .5 * (length(x.xyz * uExtents.xyz) + length(z.xyz * uExtents.xyz));
  vec2 away = -uSun.xz / max(length(uSun.xz), 1e-3);
  float reach = min(up * .7 * length(uSun.xz) / max(uSun.y, .4), 1.2); // it leans away from the sun
  p.xz += away * (reach + corner.y * (radius * 1.2 + reach)) + vec2(away.y, -away.x) * corner.x * radius * 1.2;
  p.y = (foot < LOW ? min(max(y.w, foot), 0.) : foot) + .06;
  vCorner = corner;
  vStrength = smoothstep(SUNK, SUNK + .2, foot) * (1. - smoothstep(HIGH - .15, HIGH, foot)); // what bobs must not flicker
  gl_Position = vStrength == 0. ? vec4(0, 0, 2, 1) : uView * vec4(p, 1);
}
