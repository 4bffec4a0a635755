uniform sampler2D _Lookup;
uniform float _Saturation = 1;

vec4 Through(float shade) { return texelFetch(_Lookup, ivec2(shade * 255.0 + 0.5, 0), 0); }

vec4 Paint() {
  vec3 c = texture(picture, uv).rgb;
  c = vec3(Through(c.r).r, Through(c.g).g, Through(c.b).b);
  return vec4(mix(vec3(dot(c, vec3(0.3, 0.59, 0.11))), c, _Saturation), 1);
}
