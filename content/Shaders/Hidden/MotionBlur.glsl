uniform sampler2D _Last;
uniform float _Amount;

vec4 Paint() {
  vec3 now = texture(picture, uv).rgb, left = (texture(_Last, uv).rgb - now) * _Amount;
  // Rounded towards the new picture, or a faint trace would stay for ever.
  return vec4(now + trunc(left * 255.0) / 255.0, 1);
}
