uniform float _Intensity;
uniform float _Blur;
uniform float _Spread;
uniform float _Aberration;

const int Samples = 8;

vec4 Paint() {
  vec2 size = vec2(textureSize(picture, 0)), height = vec2(size.y / size.x, 1);
  vec2 outward = uv * 2.0 - 1.0;
  float corner = smoothstep(0.25, 1.35, length(outward));

  vec2 apart = outward * corner * height * _Aberration / 1000.0;
  vec3 sharp = vec3(texture(picture, uv + apart).r, texture(picture, uv).g, texture(picture, uv - apart).b);
  vec3 blurred = vec3(0);
  for (int i = 0; i < Samples; ++i) {  // along a spiral, which fills a disc evenly
    float angle = float(i) * 2.4, far = sqrt((float(i) + 0.5) / float(Samples));
    blurred += texture(picture, uv + vec2(cos(angle), sin(angle)) * far * corner * height * _Spread / 100.0).rgb;
  }
  vec3 c = mix(sharp, blurred / float(Samples), clamp(_Blur * corner, 0.0, 1.0));
  return vec4(c * max(1.0 - _Intensity * corner, 0.0), 1);
}
