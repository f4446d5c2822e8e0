in vec3 vPlace;
out vec4 oColour;
uniform sampler2D uMap;    // 4 texels a tile. r: units to the shore, land above 0; g: path; b: contact shade; a: lamp light
uniform sampler2D uNoise;  // repeats, with mipmaps. r: soft clouds, g: web of light, b: grain
uniform vec4 uMapRect;     // the map's corner, 1 / its size
uniform vec4 uPaint[11];   // lawn, light, dark, worn; beach, dark; path; shallow, lagoon, sea, deep

// PLAIN takes the light and the broad patches from the corners: in software, the ground's pixels are most of a frame.
#ifdef PLAIN
in vec3 vLight;
in float vBig;
vec3 light(float open, float sun) { return vLight * mix(.25, 1., open); }
float patches() { return vBig; }
#else
vec3 light(float open, float sun) { return lit(vec3(1), vPlace, vec3(0, 1, 0), open, sun); }
float patches() { return texture(uNoise, vPlace.xz * .021).r; }
#endif

// Lawn in broad patches, and worn paths with a dark rim; beside them sand, as far as lawn is below 1.
vec3 land(vec4 m, float big, vec3 mid, float lawn, float wet, float sun) {
  vec3 grass = mix(mix(uPaint[0].rgb, uPaint[1].rgb, smoothstep(.35, .7, big)), uPaint[2].rgb, smoothstep(.55, .75, mid.b) * .5);
  float path = m.g + (mid.b - .5) * .1;
  grass = mix(grass, uPaint[3].rgb, smoothstep(.34, .42, path) * .55);
  vec3 c = mix(mix(uPaint[4].rgb, uPaint[5].rgb, smoothstep(.4, .7, mid.r)), grass, lawn);
  c = mix(c, uPaint[6].rgb * (.94 + .12 * mid.b), smoothstep(.46, .54, path)) * mix(1., .72, wet);
  return c * (light(1. - m.b * .62, sun) + vec3(1.5, .75, .22) * m.a * uSun.w);
}

// Four depths, a web of light, and foam.
vec3 sea(vec4 m, float big, float foam, float sun) {
  vec2 w = vPlace.xz;
  float t = uEye.w, deep = -m.r + (big - .5) * 3. * smoothstep(1., 6., -m.r);
  float web = texture(uNoise, w * .11 + t * vec2(.012, .008)).g * texture(uNoise, w * .13 - t * vec2(.010, -.006)).g;
  vec3 shallow = mix(uPaint[7].rgb, uPaint[8].rgb, smoothstep(.2, 2.6, deep));
  vec3 c = mix(shallow, mix(uPaint[9].rgb, uPaint[10].rgb, smoothstep(7., 20., deep)), smoothstep(2.5, 7., deep));
  c += web * mix(.34, .07, smoothstep(0., 7., deep)) * smoothstep(150., 50., distance(vPlace, uEye.xyz));
  return mix(c, vec3(.97, 1, .96), foam) * light(1. - m.b * .4, mix(1., sun, .55));
}

#if defined(PLAIN) && defined(LAWN)
in vec3 vGrass, vDark, vWorn, vPath, vLamps;

// The same as land(), from finished colours.
void main() {
  vec4 m = texture(uMap, (vPlace.xz - uMapRect.xy) * uMapRect.zw);
  float grain = textureLod(uNoise, vPlace.xz * .09 + vec2(uEye.w * .006, 0), 0.).b, path = m.g + (grain - .5) * .1;
  vec3 c = mix(mix(vGrass, vDark, smoothstep(.55, .75, grain) * .5), vWorn, smoothstep(.34, .42, path) * .55);
  c = mix(c, vPath * (.98 + .04 * grain), smoothstep(.46, .54, path));
  oColour = vec4(c * sqrt(1. - m.b * .465 + vLamps * m.a), 1);
}
#else
void main() {
  vec2 w = vPlace.xz;
  float t = uEye.w, sun = sunlight(vPlace, vec3(0, 1, 0));
  vec4 m = texture(uMap, (w - uMapRect.xy) * uMapRect.zw);
  float big = patches();
  vec3 mid = texture(uNoise, w * .09 + vec2(t * .006, 0)).rgb;
#if defined(LAWN)
  vec3 c = land(m, big, mid, 1., 0., sun);
#elif defined(SEA)
  vec3 c = sea(m, big, 0., sun);
#else
  float d = m.r, edge = d + .18 * sin(t * .9 + big * 18.) + (mid.b - .5) * .35; // the shoreline breathes
  float run = fract(t * .09 + big * 2.); // one wave that runs in
  float wave = smoothstep(.16, .05, abs(-d - 2.6 * (1. - run) + (mid.r - .5) * .9)) * smoothstep(0., .3, run) * smoothstep(.42, .5, mid.b);
  float lawn = smoothstep(2.9, 3.3, d + (big - .5) * 2.4 + (mid.r - .5) * 1.2);
  vec3 c = mix(sea(m, big, max(smoothstep(-.42, -.30, edge), wave * .75), sun),
               land(m, big, mid, lawn, smoothstep(.55, .05, d), sun), smoothstep(-.02, .10, edge));
#endif
  oColour = vec4(finish(c, vPlace), 1);
}
#endif
