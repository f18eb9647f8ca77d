/*
 * Holds GLSL sources as pieces to be joined. The preamble must come first because of its version
 * line; bodies that use viewProjection or Mist need vertexCommon before them, and those that call
 * Solid need fragmentCommon. The surface shader computes light, haze and shadow place per vertex,
 * and leaves the shadow lookup, pictures and tone curve to the fragment stage. Solid stores a
 * helper value in alpha, which copyFragment later reads as luminance or as blur. Outputs of a
 * vertex stage must match the inputs of its partner in name and type.
 */
#pragma once

/// The texts of the shaders for the world, the sky, sprites and the screen. Switches come as preprocessor definitions.
namespace engine::glsl
{
/// The preamble of every shader.
constexpr const char* common = R"(#version 330
uniform vec4 ownTint; // these three come from the thing that is drawn; see Shaders::Own
uniform vec4 numbers;
uniform vec4 more;
uniform vec4 size;    // of the picture in pixels; z and w: of one pixel
)";

// Mist blends two haze colours by direction: the share of hazeToSun is 1 towards the sun, 0.125 at
// a right angle and 0 away from it. Its opacity is 0 up to the start distance and then nears the
// maximum: with start 100, density 0.01 and maximum 0.9, a point at 200 gets 0.57. The vector must
// not have zero length, since it is divided by it. Turned rotates by the quaternion in uv2, with
// the scalar part in w, and needs it to be of unit length. The sets uv1 to uv4 must keep the order
// in which Geometry::AddInstances writes them.
constexpr const char* vertexCommon = R"(
uniform mat4 viewProjection;
uniform mat4 worldViewProjection;
uniform mat4 world;
uniform vec3 eye;
uniform vec3 toSun;
uniform vec3 haze;    // start distance, density, maximum
uniform vec3 hazeToSun;
uniform vec3 hazeAway;

// Returns the haze's colour and opacity for a vector from the eye.
vec4 Mist(vec3 way)
{
    float far = length(way);
    float towards = 0.5 + 0.5 * dot(way / far, toSun);
    return vec4(mix(hazeAway, hazeToSun, towards * towards * towards), haze.z * (1 - exp(-max(far - haze.x, 0) * haze.y)));
}

#ifdef INSTANCED
in vec4 uv1; // the instance's position, rotation, scale and colour
in vec4 uv2;
in vec4 uv3;
in vec4 uv4;

vec3 Turned(vec3 v) { return v + 2 * cross(uv2.xyz, cross(uv2.xyz, v) + uv2.w * v); }
#endif
)";

// Solid picks what alpha carries. With focus.z at 0 it is the luminance, for the edge filter. With
// 1 it is the blur: 1 / gl_FragCoord.w gives the depth in front of the camera, and the result is 0
// or less within the range. For a distance of 10 and a range of 5, a depth of 20 gives 1 and a
// depth of 12 gives -0.6. With other values alpha is 1.
constexpr const char* fragmentCommon = R"(
uniform vec3 focus; // distance, range, and what alpha is to hold; see Shaders::Alpha

vec4 Solid(vec3 c)
{
    if (focus.z == 0)
        return vec4(c, dot(c, vec3(0.3, 0.59, 0.11)));
    return vec4(c, focus.z == 1 ? abs(1 / gl_FragCoord.w - focus.x) / focus.y - 1 : 1.0);
}
)";

/// Everything that has a place in the scene. Light is linear: a sun, two ambient colours and a few lamps. One curve
/// then does gamma and contrast, and the haze is mixed into the result. numbers.x is the exposure of this thing alone.
/// Cars: ownTint leads from the paint in the vertices to the material's, and says how strong its patches are;
/// numbers.yzw does the same for paint that is seen at a flat angle. See MaterialValues.cpp for the others.
constexpr const char* surfaceVertex = R"(
in vec3 vertex;
in vec3 normal;
in vec4 colour;            // and how much of it is paint
in vec4 secondary_colour;  // glow, gloss, dust, lines

uniform mat4 shadowMap;
uniform vec3 sunColour;
uniform vec3 fromAbove;
uniform vec3 fromBelow;
uniform vec4 sand;         // and how much of it lies on things
uniform vec4 lamps[32];    // place and reach, then colour and faintest share; more.yz: the range for this thing

out vec3 shade;
out vec3 sun;
out vec4 mist;
out vec3 shadowPlace;
#ifdef GLOSS
out vec4 gleam;
out vec3 patches; // place in their picture, and how dark they are
#endif
#ifdef LINES
out vec3 lines; // place in the picture, which of its lines
#endif

#ifdef WIND
in vec4 uv5;          // z: how much it bends, w: how much it flutters
uniform vec3 windWay;
uniform vec3 gusts;   // both: phase, amplitude, frequency
uniform vec3 flutter;
uniform sampler2D windMap;

vec3 Sway(vec3 place, vec2 factors)
{
    vec2 downwind = place.xz * gusts.z - windWay.xz * gusts.x * 0.2;
    float gust = textureLod(windMap, downwind, 0).r * (1 + 0.5 * sin(gusts.x * 9 + place.x * 0.3));
    return windWay * (gust * gusts.y * 20 * factors.x) + sin(flutter.x + place.zxy * flutter.z) * (flutter.y * 0.3 * factors.y);
}
#endif

void main()
{
#ifdef INSTANCED
    vec3 grown = vertex * uv3.xyz * clamp((ownTint.x - distance(uv1.xyz, eye)) / ownTint.y * 3, 0, 1);
    vec3 place = uv1.xyz + Turned(grown);
    vec3 n = Turned(normalize(mix(normal, vec3(0, 1, 0), numbers.w)));
    place += Sway(place, vec2(grown.y * grown.y, length(grown)) * numbers.y);
#else
    vec3 place = (world * vec4(vertex, 1)).xyz;
    vec3 n = normalize(mat3(world) * normal);
#ifdef WIND
    place += Sway(place, uv5.zw);
#endif
#endif
    gl_Position = viewProjection * vec4(place, 1);

    vec3 way = place - eye;
    float far = length(way);
#ifdef GLOSS
    float edge = 1 - abs(dot(way / far, n));
    vec3 base = clamp(colour.rgb + mix(ownTint.rgb, numbers.yzw, edge) * colour.a, 0, 1);
    float glow = secondary_colour.x;
#else
#ifdef INSTANCED
    vec3 base = mix(colour.rgb, uv4.rgb, numbers.z * uv4.a);
    float glow = secondary_colour.x;
#else
    vec3 base = colour.rgb;
    float glow = max(secondary_colour.x, numbers.y * 0.5);
#endif
#endif
    base = mix(base, sand.rgb, secondary_colour.z * sand.a);
    base *= base * numbers.x;

    vec3 light = mix(fromBelow, fromAbove, n.y * 0.5 + 0.5);
    for (int i = int(more.y); i < int(more.z); ++i)
    {
        vec3 toLamp = lamps[i * 2].xyz - place;
        float squared = dot(toLamp, toLamp);
        float reach = lamps[i * 2].w;
        vec4 lamp = lamps[i * 2 + 1];
        light += lamp.rgb * (0.8 * max(dot(n, toLamp) * inversesqrt(squared) + 0.25, 0) *
                             max(1 / (1 + squared / (reach * reach)) - lamp.a, 0));
    }
    shade = base * (light * (1 - glow) + glow * 5);
    sun = base * sunColour * (max(dot(n, toSun), 0) * (1 - glow));

    mist = Mist(way);

    // Normal offset against shadow acne; it grows as the sun gets lower.
    float facing = dot(n, toSun);
    vec4 lookedUp = shadowMap * vec4(place + n * (0.015 + 0.11 * sqrt(max(1 - facing * facing, 0))), 1);
    shadowPlace = vec3(lookedUp.xy, (lookedUp.z * 0.5 + 0.5) * (1 - more.x));
#ifdef LINES
    lines = vec3(vertex.xz / 24, secondary_colour.w * 2 - 1);
#endif
#ifdef GLOSS
    // Sheet metal shows the bright sky at flat angles, and a wide spot of sun.
    float gloss = secondary_colour.y;
    gleam.rgb = fromAbove * (gloss * 0.25 * edge * edge * edge);
    gleam.a = gloss * pow(max(dot(reflect(way / far, n), toSun), 0), 12) * 0.3;

    // Patches run round the car from the sides over the top.
    vec2 spread = abs(normal.z) > 0.7 ? vertex.xy : vec2(vertex.z, vertex.y - abs(vertex.x));
    patches = vec3(spread / 3, colour.a * ownTint.w);
#endif
}
)";

// The shadow dims just the sun's share, so ambient and lamp light remain. Lookups are averaged
// with weights that add up to 1. A line value below 0 selects the red channel, above 0 the green
// one, and at 0 neither shows. Negative colours, which extrapolation can produce, are cut off
// before the curve, whose divisor would reach zero at -0.155. The curve maps 0.155 to 0.51 and 1
// to 0.88, and passes 1 at about 8.2. Haze is mixed in after it, so the haze colours are final
// screen colours that neither exposure nor curve changes.
constexpr const char* surfaceFragment = R"(
uniform sampler2DShadow shadows;
uniform vec3 sunColour;
uniform float exposure;

// With multisampling, values are extrapolated beyond the edges of small triangles. The ground has none, and covers too
// many pixels to pay for the correction.
#ifdef LINES
#define INSIDE in
#else
#define INSIDE centroid in
#endif
INSIDE vec3 shade;
INSIDE vec3 sun;
INSIDE vec4 mist;
INSIDE vec3 shadowPlace;
#ifdef GLOSS
centroid in vec4 gleam;
centroid in vec3 patches;
uniform sampler2D paint;
#endif
#ifdef LINES
in vec3 lines;
uniform sampler2D ground;
#endif
out vec4 fragment;

float Lit()
{
#if SHADOWS == 0
    return 1.0;
#elif SHADOWS == 1
    return texture(shadows, shadowPlace);
#elif SHADOWS == 2
    const vec3 a = vec3(0.8, 0.6, 0) / 2048.0;
    return 0.5 * (texture(shadows, shadowPlace + a) + texture(shadows, shadowPlace - a));
#else
    // A rotated grid, so that the four samples differ along an edge of any direction.
    const vec2 a = vec2(0.6, 1.6) / 2048.0;
    const vec2 b = vec2(1.6, -0.6) / 2048.0;
    return 0.25 * (texture(shadows, shadowPlace + vec3(a, 0)) + texture(shadows, shadowPlace - vec3(a, 0)) +
                   texture(shadows, shadowPlace + vec3(b, 0)) + texture(shadows, shadowPlace - vec3(b, 0)));
#endif
}

void main()
{
    float lit = Lit();
    vec3 c = shade + sun * lit;
#ifdef LINES
    vec2 drawn = texture(ground, lines.xy).rg * max(vec2(-lines.z, lines.z), 0);
    c *= 1 - vec3(0.5, 0.58, 0.64) * max(drawn.r * 0.7, drawn.g);
#endif
#ifdef GLOSS
    c *= 1 - vec3(0.66, 0.7, 0.74) * (texture(paint, patches.xy).r * patches.z);
    c += gleam.rgb + sunColour * (gleam.a * lit);
#endif
    c = max(c, 0) * exposure;
    c = c / (c + 0.155) * 1.019;
    c = mix(c, mist.rgb, clamp(mist.a, 0, 1));
    fragment = Solid(c);
}
)";

// Scale, turn and move are applied in the same order as in surfaceVertex, or the shadow would part
// from its object. Wind and shrinking with distance are not applied here. Position is the one
// vertex attribute it reads, since the buffer from Geometry::Caster holds nothing else.
constexpr const char* casterVertex = R"(
in vec3 vertex;
#ifdef INSTANCED
void main() { gl_Position = viewProjection * vec4(uv1.xyz + Turned(vertex * uv3.xyz), 1); }
#else
void main() { gl_Position = worldViewProjection * vec4(vertex, 1); }
#endif
)";

// The colour is a constant, because shadow lookups compare depth, which is written without help
// from the shader.
constexpr const char* casterFragment = R"(
out vec4 fragment;
void main() { fragment = vec4(1); }
)";

// Taking the 3 by 3 part of the world matrix drops its position, and adding the eye keeps the sky
// centred on the camera, so one never gets nearer to it. Using w for z makes the depth exactly 1
// after the division. With a depth buffer cleared to 1, the depth test must therefore let equal
// values pass.
constexpr const char* skyVertex = R"(
in vec3 vertex;
in vec4 colour;
out vec3 tint;
void main()
{
    gl_Position = (viewProjection * vec4(mat3(world) * vertex + eye, 1)).xyww; // behind everything
    tint = colour.rgb;
}
)";

// The tint is shown as it is, without exposure, curve or haze, but goes through Solid so that
// alpha suits the filters. The depth used for blur is that of the sky's own mesh: w was not
// altered, so the size of the mesh decides how blurred it gets.
constexpr const char* skyFragment = R"(
in vec3 tint;
out vec4 fragment;
void main() { fragment = Solid(tint); }
)";

/// The pictures of sprites hold facets: a normal, and how opaque they are. The colours are multiplied by their alpha.
constexpr const char* spriteVertex = R"(
in vec3 vertex;
in vec3 normal; // to the light, on the picture
in vec4 colour;
in vec4 secondary_colour;
in vec2 uv0;
out vec4 lit;
out vec4 shaded;
out vec3 toLight;
out vec2 picture;
void main()
{
    gl_Position = viewProjection * vec4(vertex, 1);
    lit = colour;
    shaded = secondary_colour;
    toLight = normal;
    picture = uv0;
}
)";

// The picture stores normals as 0 to 1, which are spread to -1 to 1 here. A facet towards the
// light gets 1, one at a right angle 0.35, and one turned well away 0, for a soft change from
// shaded to lit. Multiplying all four channels by the facet's opacity keeps the colour
// premultiplied, so blending must add it without multiplying by alpha again.
constexpr const char* spriteFragment = R"(
in vec4 lit;
in vec4 shaded;
in vec3 toLight;
in vec2 picture;
uniform sampler2D sprites;
out vec4 fragment;
void main()
{
    vec4 facet = texture(sprites, picture);
    float light = clamp(dot(facet.xyz * 2 - 1, toLight) * 0.65 + 0.35, 0, 1);
    fragment = mix(shaded, lit, light) * facet.a;
}
)";

// The vertices are already in clip space. The corner (-1, 1) gets the picture place (0, 0) and (1,
// -1) gets (1, 1), so y runs downwards in the picture. Flipping changes the position but not the
// picture place, which turns the image over; it also reverses the winding, which matters if back
// faces are culled.
constexpr const char* copyVertex = R"(
uniform float flipping; // -1 for an offscreen target
in vec2 vertex;
out vec2 picture;
void main()
{
    gl_Position = vec4(vertex.x, vertex.y * flipping, 0, 1);
    picture = vertex * vec2(0.5, -0.5) + 0.5;
}
)";

/// Shows the finished scene with its post-processing.
constexpr const char* copyFragment = R"(
in vec2 picture;
uniform sampler2D scene;
uniform vec4 grade; // contrast, saturation, vignette, blur
out vec4 fragment;

// Post-process anti-aliasing: blends along edges in the luminance, which alpha holds. It is much cheaper than
// multisampling.
vec3 Smoothed(ivec2 place, vec4 middle)
{
    float nw = texelFetch(scene, place + ivec2(-1, -1), 0).a;
    float ne = texelFetch(scene, place + ivec2(1, -1), 0).a;
    float sw = texelFetch(scene, place + ivec2(-1, 1), 0).a;
    float se = texelFetch(scene, place + ivec2(1, 1), 0).a;
    float low = min(middle.a, min(min(nw, ne), min(sw, se)));
    float high = max(middle.a, max(max(nw, ne), max(sw, se)));
    if (high - low < max(0.04, high * 0.1))
        return middle.rgb;

    vec2 along = vec2(sw + se - nw - ne, nw + sw - ne - se);
    along /= min(abs(along.x), abs(along.y)) + max((nw + ne + sw + se) * 0.03, 0.008);
    along = clamp(along, -6, 6) * size.zw;
    vec4 near = 0.5 * (textureLod(scene, picture - along / 6, 0) + textureLod(scene, picture + along / 6, 0));
    vec4 far = 0.5 * near + 0.25 * (textureLod(scene, picture - along / 2, 0) + textureLod(scene, picture + along / 2, 0));
    return far.a < low || far.a > high ? near.rgb : far.rgb;
}

// Alpha holds how far the pixel is out of focus.
vec3 Blurred(vec4 middle)
{
    vec2 reach = vec2(size.y / size.x, 1) * (middle.a * grade.w / 720);
    vec2 a = vec2(2.6, 1.1) * reach;
    vec2 b = vec2(-1.1, 2.6) * reach;
    return 0.2 * (middle + textureLod(scene, picture + a, 0) + textureLod(scene, picture - a, 0) +
                  textureLod(scene, picture + b, 0) + textureLod(scene, picture - b, 0)).rgb;
}

void main()
{
    ivec2 place = ivec2(picture * size.xy);
    vec4 middle = texelFetch(scene, place, 0);
#if FILTER == 1
    vec3 c = Smoothed(place, middle);
#elif FILTER == 2
    vec3 c = Blurred(middle);
#else
    vec3 c = middle.rgb;
#endif
    c += (c - dot(c, vec3(0.3, 0.59, 0.11))) * grade.y;
    c += (c - 0.6) * grade.x;
    vec2 outwards = picture - 0.5;
    float corner = 2 * dot(outwards, outwards);
    fragment = vec4(c * (1 - grade.z * corner * corner), 1);
}
)";

// Vertices are in pixels from the top left corner. At a size of 1280 by 720, the vertex (640, 180)
// lands at (0, 0.5), halfway between the centre and the top edge. The size must be that of the
// target, or the overlay is stretched.
constexpr const char* overlayVertex = R"(
in vec2 vertex;
in vec4 colour;
in vec2 uv0;
uniform float flipping; // -1 for an offscreen target
out vec4 tint;
out vec2 picture;
void main()
{
    gl_Position = vec4(vertex.x / size.x * 2 - 1, (1 - vertex.y / size.y * 2) * flipping, 0, 1);
    tint = colour;
    picture = uv0;
}
)";

// Tint and picture are multiplied in all four channels, so an opaque white tint shows the picture
// unchanged.
constexpr const char* overlayFragment = R"(
in vec4 tint;
in vec2 picture;
uniform sampler2D sprites;
out vec4 fragment;
void main() { fragment = tint * texture(sprites, picture); }
)";
}
