uniform float _RampOffset;

vec4 Paint() {
  float gray = dot(texture(picture, uv).rgb, vec3(0.3, 0.59, 0.11));
  return vec4(vec3(gray + _RampOffset), 1);
}
