in vec3 vPlace;
out vec4 oColour;
uniform sampler2D uMap;    // 4 texels a tile. r: units to the shore, land above 0; g: path; b: contact shade; a: lamp light
uniform sampler2D uNoise;  // repeats, with mipmaps. r: soft clouds, g: web of light, b: grain
uniform vec4 uMapRect;     // the map's corner, 1 / its size
uniform vec4 uPaint[11];   // lawn, light, dark, worn; beach, dark; path; shallow, lagoon, sea, deep

void main() {
  vec2 w = vPlace.xz;
  float t = uEye.w;
  vec3 up = vec3(0, 1, 0);
  // All textures are read outside the ifs: their neighbours decide which mipmap they take.
  vec4 m = texture(uMap, (w - uMapRect.xy) * uMapRect.zw);
  vec3 big = texture(uNoise, w * .021).rgb, mid = texture(uNoise, w * .09 + vec2(t * .006, 0)).rgb;
  float web = texture(uNoise, w * .11 + t * vec2(.012, .008)).g * texture(uNoise, w * .13 - t * vec2(.010, -.006)).g;
  float sun = sunlight(vPlace, up);
  float d = m.r, edge = d + .18 * sin(t * .9 + big.r * 18.) + (mid.b - .5) * .35; // the shoreline breathes
  vec3 land = vec3(0), sea = vec3(0);

  if (d > -1.5) { // lawn in broad patches, worn paths with a dark rim, sand, wet sand
    vec3 grass = mix(mix(uPaint[0].rgb, uPaint[1].rgb, smoothstep(.35, .7, big.r)), uPaint[2].rgb, smoothstep(.55, .75, mid.b) * .5);
    float path = m.g + (mid.b - .5) * .1, lawn = smoothstep(2.9, 3.3, d + (big.r - .5) * 2.4 + (mid.r - .5) * 1.2);
    grass = mix(grass, uPaint[3].rgb, smoothstep(.34, .42, path) * .55);
    land = mix(mix(uPaint[4].rgb, uPaint[5].rgb, smoothstep(.4, .7, mid.r)), grass, lawn);
    land = mix(land, uPaint[6].rgb * (.94 + .12 * mid.b), smoothstep(.46, .54, path)) * mix(1., .72, smoothstep(.55, .05, d));
    land = lit(land, vPlace, up, 1. - m.b * .62, sun) + land * vec3(1.5, .75, .22) * m.a * uSun.w;
  }
  if (d < .6) { // four depths, a web of light, the foam line, one wave that runs in
    float deep = -d + (big.r - .5) * 3. * smoothstep(1., 6., -d), run = fract(t * .09 + big.r * 2.);
    vec3 shallow = mix(uPaint[7].rgb, uPaint[8].rgb, smoothstep(.2, 2.6, deep));
    sea = mix(shallow, mix(uPaint[9].rgb, uPaint[10].rgb, smoothstep(7., 20., deep)), smoothstep(2.5, 7., deep));
    sea += web * mix(.34, .07, smoothstep(0., 7., deep)) * smoothstep(150., 50., distance(vPlace, uEye.xyz));
    float wave = smoothstep(.16, .05, abs(-d - 2.6 * (1. - run) + (mid.r - .5) * .9)) * smoothstep(0., .3, run) * smoothstep(.42, .5, mid.b);
    sea = lit(mix(sea, vec3(.97, 1, .96), max(smoothstep(-.42, -.30, edge), wave * .75)), vPlace, up, 1. - m.b * .4, mix(1., sun, .55));
  }
  oColour = vec4(finish(mix(sea, land, d > -1.5 ? smoothstep(-.02, .10, edge) : 0.), vPlace), 1);
}
