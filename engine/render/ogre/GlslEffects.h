#pragma once

/// The texts of the shaders for marks, decals, cards, outlines and the sky dome. MaterialValues.cpp says what ownTint,
/// numbers and more hold for each.
namespace engine::glsl
{
/// Darkens what lies below it by its own colours; haze makes it fade.
constexpr const char* marksVertex = R"(
in vec3 vertex;
in vec4 colour;
out vec3 mark;

void main()
{
    vec3 place = (world * vec4(vertex, 1)).xyz;
    gl_Position = viewProjection * vec4(place, 1);
    mark = mix(vec3(1), colour.rgb, (1 - Mist(place - eye).a) * numbers.x);
}
)";

constexpr const char* marksFragment = R"(
in vec3 mark;
out vec4 fragment;
void main() { fragment = vec4(mark, 1); }
)";

/// A ring on the ground that fills with a colour.
constexpr const char* gaugeVertex = R"(
in vec3 vertex;
out vec2 place;

void main()
{
    gl_Position = worldViewProjection * vec4(vertex, 1);
    place = vertex.xz;
}
)";

constexpr const char* gaugeFragment = R"(
in vec2 place;
out vec4 fragment;

void main()
{
    float turn = fract(atan(place.x, -place.y) / 6.2831853 * numbers.y);
    fragment = vec4(ownTint.rgb, turn < numbers.x ? ownTint.a : 0.0);
}
)";

/// For cards, tracks and unlit things.
constexpr const char* texturedVertex = R"(
in vec3 vertex;
in vec4 uv0; // of a card also: the width of a view, and the share of the next one
in vec4 uv5; // of tracks: alpha is their strength
out vec4 picture;
out vec4 mist;

void main()
{
    vec3 place = (world * vec4(vertex, 1)).xyz;
    gl_Position = viewProjection * vec4(place, 1);
    picture = vec4(uv0.xy * more.xy + more.zw, uv0.zw);
    picture.y = 1 - picture.y;
    mist = Mist(place - eye);
#ifdef TRACKS
    mist.a = (1 - mist.a) * uv5.a;
#endif
}
)";

constexpr const char* unlitFragment = R"(
in vec4 picture;
in vec4 mist;
uniform sampler2D mainTexture;
out vec4 fragment;

void main()
{
    vec4 c = texture(mainTexture, picture.xy) * ownTint;
    fragment = vec4(mix(c.rgb, mist.rgb, mist.a), c.a * numbers.x);
}
)";

constexpr const char* tracksFragment = R"(
in vec4 picture;
in vec4 mist;
uniform sampler2D mainTexture;
out vec4 fragment;
void main() { fragment = vec4(mix(vec3(1), ownTint.rgb, texture(mainTexture, picture.xy).r * mist.a * ownTint.a), 1); }
)";

constexpr const char* cardFragment = R"(
in vec4 picture;
in vec4 mist;
uniform vec3 daylight; // the scene's light, as a share of that in which the pictures were taken
uniform sampler2D mainTexture;
out vec4 fragment;

void main()
{
    vec4 c = mix(texture(mainTexture, picture.xy), texture(mainTexture, picture.xy + vec2(picture.z, 0)), picture.w * numbers.y);
    if (c.a < 0.3) // low, or thin branches vanish in the smaller mipmaps
        discard;
    fragment = Solid(mix(c.rgb * daylight, mist.rgb, mist.a));
}
)";

/// The ground's own triangles once more, a little nearer to the camera.
constexpr const char* decalVertex = R"(
in vec3 vertex;
out vec2 place; // in radii from the middle

void main()
{
    vec3 onGround = (world * vec4(vertex, 1)).xyz;
    gl_Position = viewProjection * vec4(onGround + normalize(eye - onGround) * 0.03, 1);
    place = (onGround.xz - numbers.xy) / numbers.z;
}
)";

constexpr const char* decalFragment = R"(
in vec2 place;
out vec4 fragment;

void main()
{
    float squared = dot(place, place);
    float share = (0.12 + 0.88 * squared * squared * squared) * clamp((1 - squared) * 40, 0, 1);
    fragment = vec4(ownTint.rgb, ownTint.a * numbers.w * share);
}
)";

/// The mesh, widened on the screen along its smoothed normals. The width is in pixels of a picture 720 high.
constexpr const char* outlineVertex = R"(
in vec3 vertex;
in vec4 uv3;
in vec4 uv4;

void main()
{
    vec3 place = (world * vec4(vertex, 1)).xyz;
    place += normalize(eye - place) * (numbers.y + 0.01);
    gl_Position = viewProjection * vec4(place, 1);
    vec3 outwards = mat3(world) * ((numbers.z == 0 ? uv3.xyz : uv4.xyz) * vec3(1, 1, -1));
    vec2 onScreen = (viewProjection * vec4(outwards, 0)).xy * size.xy;
    gl_Position.xy += onScreen / max(length(onScreen), 0.0001) * vec2(size.y / size.x, 1) * (numbers.x / 360 * gl_Position.w);
}
)";

constexpr const char* outlineFragment = R"(
out vec4 fragment;
void main() { fragment = ownTint; }
)";

constexpr const char* domeVertex = R"(
in vec3 vertex;
in vec4 uv0;
in vec4 uv1; // the way in which the picture flows
out vec4 picture;
out vec4 horizon; // colour of the haze, and the height above the horizon

void main()
{
    vec3 place = (world * vec4(vertex, 1)).xyz;
    gl_Position = (viewProjection * vec4(place, 1)).xyww; // behind everything
    picture = vec4(uv0.x, 1 - uv0.y, uv1.x, -uv1.y);
    horizon = vec4(Mist(place - eye).rgb, normalize(place - eye).y);
}
)";

/// A flow map: two copies of the texture drift and cross-fade, so the sky moves endlessly.
constexpr const char* domeFragment = R"(
in vec4 picture;
in vec4 horizon;
uniform sampler2D mainTexture;
uniform float time;
out vec4 fragment;

void main()
{
    float phase = fract(time * numbers.x * 0.05);
    vec3 c = mix(texture(mainTexture, picture.xy - picture.zw * phase).rgb,
                 texture(mainTexture, picture.xy - picture.zw * fract(phase + 0.5)).rgb, abs(phase * 2 - 1));
    float fog = 1 - clamp((horizon.a - ownTint.x) / max(1 - ownTint.y, 0.001), 0, 1);
    fragment = Solid(mix(c * numbers.y, horizon.rgb, fog * fog * ownTint.z));
}
)";
}
