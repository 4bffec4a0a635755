// With a step it blurs in that direction; without one it adds what was blurred to the picture.
uniform vec2 _Step;
uniform float _Threshold;
uniform sampler2D _Glow;
uniform float _Intensity;

vec4 Paint() {
  if (_Step == vec2(0)) return vec4(texture(picture, uv).rgb + texture(_Glow, uv).rgb * _Intensity, 1);
  vec4 sum = vec4(0);
  for (float i = -6.0; i <= 6.0; ++i)
    sum += vec4(max(textureLod(picture, uv + _Step * i, 0.0).rgb - _Threshold, 0.0), 1) * (7.0 - abs(i));
  return sum / sum.a;
}
