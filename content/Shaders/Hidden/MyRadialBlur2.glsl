// Pass 0 draws streaks towards a centre, pass 1 mixes them in.
uniform float _Pass;
uniform float _fSampleCenterX;
uniform float _fSampleCenterY;
uniform float _fSampleDist;
uniform float _fSampleStrength;
uniform sampler2D _BlurTex;

const float Samples = 10.0, Streak = 0.08;

vec4 Paint() {
  vec2 inward = vec2(_fSampleCenterX, _fSampleCenterY) - uv;
  if (_Pass == 1.0)
    return mix(texture(picture, uv), texture(_BlurTex, uv), clamp(length(inward) * _fSampleStrength, 0.0, 1.0));
  vec4 sum = vec4(0);
  for (float i = 0.0; i < Samples; ++i) sum += texture(picture, uv + inward * _fSampleDist * Streak * i / Samples);
  return sum / Samples;
}
