in vec2 vAt;
out vec4 oColour;
uniform mat4 uBack; // screen to world; drawn last, where nothing else is

void main() {
  vec4 q = uBack * vec4(vAt, 1, 1);
  vec3 d = normalize(q.xyz / q.w - uEye.xyz);
  float s = max(dot(d, uSun.xyz), 0.);
  vec3 sky = mix(uHaze.rgb, uZenith.rgb, smoothstep(-.02, .45, d.y)) + uSunColour.rgb * (2. * pow(s, 900.) + .1 * pow(s, 24.));
  oColour = vec4(finish(sky, uEye.xyz), 1);
}
