// Darkens all outside of a circle. Its centre counts from the middle of the screen; lengths are parts of the height.
uniform float _radius;
uniform float _centerX;
uniform float _centerY;
uniform float _lerpDis;
uniform float _alpha;

vec4 Paint() {
  vec2 size = vec2(textureSize(picture, 0));
  float far = distance((uv - 0.5) * size / size.y, vec2(_centerX, _centerY));
  float fog = smoothstep(_radius, _radius + max(_lerpDis, 0.001), far) * _alpha;
  return vec4(texture(picture, uv).rgb * (1.0 - fog), 1);
}
