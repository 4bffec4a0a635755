uniform float _Stretch;

// The story is one night: around the middle grey, all of it would turn black.
const float Unchanged = 0.25;

vec4 Paint() { return vec4((texture(picture, uv).rgb - Unchanged) * (1.0 + _Stretch) + Unchanged, 1); }
