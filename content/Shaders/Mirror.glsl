// Water that shows upside down what a camera sees above it. The camera's lower left corner lies at the sprite's upper
// left one; _Ratio holds the sprite's size and an offset, both in heights of that camera's view.
uniform vec4 _Rect;
uniform float _Time;
uniform sampler2D _MirrorTex;
uniform sampler2D _AreaTex;
uniform vec4 _AreaRect = vec4(0, 0, 1, 1);
uniform float _MirAlpha = 1;
uniform vec4 _Ratio = vec4(1, 1, 0, 0);

const float Turn = 6.2831853;

vec4 Paint() {
  vec2 at = (uv - _Rect.xy) / (_Rect.zw - _Rect.xy), size = vec2(textureSize(_MirrorTex, 0));
  float depth = 1.0 - at.y, ripple = sin(depth * 60.0 - _Time * 0.35 * Turn) +
                                     sin(depth * 23.0 + at.x * 40.0 + _Time * 0.207 * Turn);
  vec2 seen = vec2((at.x * _Ratio.x + _Ratio.z) * size.y / size.x + ripple * depth * 0.005, depth * _Ratio.y - _Ratio.w);
  float area = texture(_AreaTex, mix(_AreaRect.xy, _AreaRect.zw, at)).a;
  return texture(_MirrorTex, seen) * color * area * _MirAlpha;
}
