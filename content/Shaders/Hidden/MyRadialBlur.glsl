// Streaks towards a centre. Within the keep distance, a part of the screen, all stays sharp.
uniform float _fSampleCenterX;
uniform float _fSampleCenterY;
uniform float _fSampleDist;
uniform float _fSampleStrength;
uniform float _fSampleKeepDist;

const float Samples = 10.0, Streak = 0.08;

vec4 Paint() {
  vec2 inward = vec2(_fSampleCenterX, _fSampleCenterY) - uv;
  vec3 sum = vec3(0);
  for (float i = 0.0; i < Samples; ++i) sum += texture(picture, uv + inward * _fSampleDist * Streak * i / Samples).rgb;
  float blurred = clamp((length(inward) - _fSampleKeepDist) * _fSampleStrength * 2.0, 0.0, 1.0);
  return vec4(mix(texture(picture, uv).rgb, sum / Samples, blurred), 1);
}
