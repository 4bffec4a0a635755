// For a sprite whose picture goes round and round, so many times a second, under waves that MyUVOffset moves.
uniform vec4 _Rect;
uniform float _Time;
uniform float _SpeedX;
uniform float _SpeedY;
uniform float _Offset;
uniform vec2 _OffsetMap;

const float Turn = 6.2831853;

vec4 Paint() {
  vec2 size = _Rect.zw - _Rect.xy, at = (uv - _Rect.xy) / size;
  vec2 wave = (at + _OffsetMap) * Turn;
  at += vec2(sin(3.0 * wave.y + wave.x), sin(2.0 * wave.x + 2.0 * wave.y)) * _Offset / 2.0;
  return texture(picture, _Rect.xy + fract(at + vec2(_SpeedX, _SpeedY) * _Time) * size) * color;
}
