layout(location = 0) in vec3 aPlace;
layout(location = 1) in vec4 aNormal;
layout(location = 2) in vec4 aColour;  // sRGB and open sky
layout(location = 3) in vec4 aExtra;   // sway, wave, glow, side
uniform samplerBuffer uThings;         // four texels a thing: the rows of its matrix; variation, side, flash, phase
uniform int uFirst;
uniform vec4 uTint;
out vec3 vColour;
#ifndef PLAIN
out vec3 vPlace;
flat out vec3 vNormal;
flat out vec4 vFlash;
out float vOpen, vGlow;
#endif

vec3 parts8(float f) { return fract(vec3(f, floor(f / 256.), floor(f / 65536.)) / 256.) * 256. / 255.; }
vec4 parts6(float f) { return fract(vec4(f, floor(f / 64.), floor(f / 4096.), floor(f / 262144.)) / 64.) * 64. / 63.; }

// Half of a strong colour, such as the red of a hit, would already hide the thing: a third of that is shown. White and black
// count in full, and so does a colour that is meant to cover.
vec4 flashOf(float f) {
  vec4 c = parts6(f);
  float strength = max(c.r, max(c.g, c.b)) - min(c.r, min(c.g, c.b));
  return vec4(c.rgb, c.a * mix(1., c.a * sqrt(c.a), strength));
}

void main() {
  int i = (uFirst + gl_InstanceID) * 4;
  vec4 x = texelFetch(uThings, i), y = texelFetch(uThings, i + 1), z = texelFetch(uThings, i + 2), look = texelFetch(uThings, i + 3);
  vec4 q = vec4(aPlace, 1);
  vec3 p = vec3(dot(x, q), dot(y, q), dot(z, q)), n = aNormal.xyz;
  float t = uEye.w;
  p.xz += aExtra.x * aPlace.y * aPlace.y * .03 * vec2(sin(t * 1.3 + p.x * .35 + p.z * .2), cos(t * 1.1 + p.z * .4)); // trees lean in the wind
  p += aExtra.y * vec3(x.z, y.z, z.z) * .13 * sin(t * 6. - aPlace.x * 5. - aPlace.y + look.w);                        // flags wave
  n = normalize(vec3(dot(x.xyz, n), dot(y.xyz, n), dot(z.xyz, n)));
  vec3 side = mix(aColour.rgb, parts8(look.y), aExtra.w) * uTint.rgb;
  float veiled = step(1., look.x);
  vColour = side * side * (1. + (look.x - 2. * veiled) * vec3(.22, .06, -.12)); // each tree a little warmer or cooler
  vec4 flash = mix(flashOf(look.z), parts6(look.z), veiled);
  float white = flash.a * min(flash.r, min(flash.g, flash.b)); // white lights a thing up: laid over it, it would turn it grey
  white *= 1. - veiled;                                        // but mist covers it
  vColour *= 1. + 1.7 * white;
  flash.a -= .96 * white;
#ifdef PLAIN
  vColour = shade(vColour, p, n, aColour.a, aExtra.z, flash);
#else
  vPlace = p;
  vNormal = n;
  vOpen = aColour.a;
  vGlow = aExtra.z;
  vFlash = flash;
#endif
  gl_Position = uView * vec4(p, 1);
}
