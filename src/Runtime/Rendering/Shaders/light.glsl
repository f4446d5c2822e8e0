// Stands before every shader of the scene. PLAIN: without a shadow map, and lit by corners.
layout(std140) uniform Frame {   // one for the sun's view and one for the player's
  mat4 uView, uSunView;          // world to screen; world to shadow map, 0..1
  vec4 uEye;                     // place, w seconds
  vec4 uSun;                     // direction to the sun, w night 0..1
  vec4 uSunColour;               // w 0.9 / size of the shadow map
  vec4 uSky, uBounce;            // light from above, w saturation; light from below, w exposure
  vec4 uHaze, uZenith;           // horizon, w density; sky above, w number of lamps
  vec4 uLamp[8], uLampColour[8]; // place, w reach: blasts, muzzle flashes, lightning
};
uniform sampler2DShadow uShadow;

// 1 in the sun, 0 in shade; four filtered taps make a soft edge.
float sunlight(vec3 p, vec3 n) {
#ifdef PLAIN
  return 1.;
#else
  vec3 s = (uSunView * vec4(p + n * .07, 1)).xyz;
  vec2 o = vec2(uSunColour.w, .4 * uSunColour.w);
  return .25 * (texture(uShadow, s + vec3(-o.x, -o.y, 0)) + texture(uShadow, s + vec3(o.y, -o.x, 0))
              + texture(uShadow, s + vec3(o.x, o.y, 0)) + texture(uShadow, s + vec3(-o.y, o.x, 0)));
#endif
}

vec3 lamp(vec4 place, vec3 colour, vec3 p, vec3 n) {
  vec3 d = place.xyz - p;
  float far = dot(d, d), k = max(0., 1. - far / max(place.w * place.w, 1e-4));
  return colour * k * k * (.35 + .65 * max(dot(n, d) * inversesqrt(far + 1e-6), 0.));
}

// A software renderer runs a loop even when it is empty, and reads its arrays lane by lane: PLAIN takes the newest three.
vec3 lamps(vec3 p, vec3 n) {
#ifdef PLAIN
  return lamp(uLamp[0], uLampColour[0].rgb, p, n) + lamp(uLamp[1], uLampColour[1].rgb, p, n) + lamp(uLamp[2], uLampColour[2].rgb, p, n);
#else
  vec3 sum = vec3(0);
  for (int i = 0; i < int(uZenith.w); i++) sum += lamp(uLamp[i], uLampColour[i].rgb, p, n);
  return sum;
#endif
}

// open: how much sky a corner sees, baked.
vec3 lit(vec3 colour, vec3 p, vec3 n, float open, float sun) {
  vec3 soft = mix(uBounce.rgb, uSky.rgb, dot(n, vec3(.15, .85, -.5)) * .5 + .5) * open; // the sky leans to the right: shade keeps its form
  return colour * (soft + lamps(p, n) + uSunColour.rgb * max(dot(n, uSun.xyz), 0.) * sun * mix(.55, 1., open));
}

// Haze, saturation, soft white, gamma 2.
vec3 finish(vec3 c, vec3 p) {
  vec3 d = p - uEye.xyz;
  c = mix(c, uHaze.rgb, 1. - exp(-dot(d, d) * uHaze.w)) * uBounce.w;
  c = max(mix(vec3(dot(c, vec3(.3, .55, .15))), c, uSky.w), 0.);
  float top = max(c.r, max(c.g, c.b)), bend = max(0., .41 - abs(top - 1.));
  float soft = min(top, 1.) - bend * bend * .6; // straight up to 0.7, then a shoulder
  return sqrt(mix(c * (soft / max(top, 1e-4)), vec3(soft), .25 * smoothstep(.9, 1.8, top))); // bright paint keeps its colour
}

// A place on a thing as it is seen. glow: 1 is a window, lit at night; less shines in its own colour.
vec3 shade(vec3 colour, vec3 p, vec3 n, float open, float glow, vec4 flash) {
  vec3 own = glow > .99 ? vec3(1.1, .62, .2) * uSun.w : colour * glow * max(uSun.w, .16);
  return finish(mix(lit(colour, p, n, open, sunlight(p, n)) + own * 1.6, flash.rgb * flash.rgb, flash.a), p);
}
