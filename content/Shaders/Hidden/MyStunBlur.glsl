// Seeing double: copies part along a direction, the more the farther from the centre, whose y counts from the top.
uniform float _fSampleCenterX;
uniform float _fSampleCenterY;
uniform float _fDirX;
uniform float _fDirY;
uniform float _fSampleStrength;

const float Apart = 0.008;

vec4 Paint() {
  float far = distance(uv, vec2(_fSampleCenterX, 1.0 - _fSampleCenterY));
  vec2 shift = vec2(_fDirX, _fDirY) * far * _fSampleStrength * Apart;
  vec4 sum = vec4(0);
  for (float i = -2.0; i <= 2.0; ++i) sum += texture(picture, uv + shift * i);
  return sum / 5.0;
}
