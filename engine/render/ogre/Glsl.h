#pragma once

/// The texts of all shaders. Switches come as preprocessor definitions.
namespace engine::glsl
{
/// Everything that has a place in the scene. Light is linear: a sun, two ambient colours and a few lamps. One curve
/// then does gamma and contrast, and the haze is mixed into the result.
constexpr const char* surfaceVertex = R"(#version 330
in vec3 vertex;
in vec3 normal;
in vec4 colour;            // and how much of it is paint
in vec4 secondary_colour;  // glow, gloss, dust, lines

uniform mat4 viewProjection;
uniform mat4 world;
uniform mat4 shadowMap;
uniform vec3 eye;
uniform vec4 paintShift;   // from the paint in the vertices to the material's, and how strong its patches are
uniform vec4 numbers;      // exposure of this thing alone; the shift of paint that is seen at a flat angle

uniform vec3 toSun;
uniform vec3 sunColour;
uniform vec3 fromAbove;
uniform vec3 fromBelow;
uniform vec3 haze;         // from where on, thickness, most
uniform vec3 hazeToSun;
uniform vec3 hazeAway;
uniform vec4 sand;         // and how much of it lies on things
uniform vec4 lamps[16];    // place and reach, then colour
uniform int lampCount;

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

void main()
{
    vec3 place = (world * vec4(vertex, 1)).xyz;
    vec3 n = normalize(mat3(world) * normal);
    gl_Position = viewProjection * vec4(place, 1);

    vec3 way = place - eye;
    float far = length(way);
#ifdef GLOSS
    float edge = 1 - abs(dot(way / far, n));
    vec3 base = clamp(colour.rgb + mix(paintShift.rgb, numbers.yzw, edge) * colour.a, 0, 1);
#else
    vec3 base = colour.rgb;
#endif
    base = mix(base, sand.rgb, secondary_colour.z * sand.a);
    base *= base * numbers.x;

    vec3 light = mix(fromBelow, fromAbove, n.y * 0.5 + 0.5);
    for (int i = 0; i < lampCount; ++i)
    {
        vec3 toLamp = lamps[i * 2].xyz - place;
        float squared = dot(toLamp, toLamp);
        float reach = lamps[i * 2].w;
        light += lamps[i * 2 + 1].rgb *
                 (0.8 * max(dot(n, toLamp) * inversesqrt(squared) + 0.25, 0) / (1 + squared / (reach * reach)));
    }
    float glow = secondary_colour.x;
    shade = base * (light * (1 - glow) + glow * 5);
    sun = base * sunColour * (max(dot(n, toSun), 0) * (1 - glow));

    mist.a = haze.z * (1 - exp(-max(far - haze.x, 0) * haze.y));
    mist.rgb = mix(hazeAway, hazeToSun, pow(0.5 + 0.5 * dot(way / far, toSun), 3));

    // Looking a little above the surface keeps it out of its own shadow; the flatter the sun, the higher.
    float facing = dot(n, toSun);
    vec4 lookedUp = shadowMap * vec4(place + n * (0.015 + 0.11 * sqrt(max(1 - facing * facing, 0))), 1);
    shadowPlace = vec3(lookedUp.xy, lookedUp.z * 0.5 + 0.5);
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
    patches = vec3(spread / 3, colour.a * paintShift.w);
#endif
}
)";

constexpr const char* surfaceFragment = R"(#version 330
uniform sampler2DShadow shadows;
uniform vec3 sunColour;
uniform float exposure;

centroid in vec3 shade;
centroid in vec3 sun;
centroid in vec4 mist;
centroid in vec3 shadowPlace;
#ifdef GLOSS
centroid in vec4 gleam;
centroid in vec3 patches;
uniform sampler2D paint;
#endif
#ifdef LINES
centroid in vec3 lines;
uniform sampler2D ground;
#endif
out vec4 fragment;

float Lit()
{
#if SHADOWS == 0
    return 1.0;
#elif SHADOWS == 1
    return texture(shadows, shadowPlace);
#else
    // A turned square: along an edge in any direction each of the four falls elsewhere.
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
    fragment = vec4(c, dot(c, vec3(0.3, 0.59, 0.11)));
}
)";

constexpr const char* casterVertex = R"(#version 330
in vec3 vertex;
uniform mat4 worldViewProjection;
void main() { gl_Position = worldViewProjection * vec4(vertex, 1); }
)";

constexpr const char* casterFragment = R"(#version 330
out vec4 fragment;
void main() { fragment = vec4(1); }
)";

/// Darkens what lies below it by its own colours; haze makes it fade.
constexpr const char* marksVertex = R"(#version 330
in vec3 vertex;
in vec4 colour;
uniform mat4 viewProjection;
uniform mat4 world;
uniform vec3 eye;
uniform vec3 haze;
uniform vec4 numbers; // opacity
out vec3 mark;
void main()
{
    vec3 place = (world * vec4(vertex, 1)).xyz;
    gl_Position = viewProjection * vec4(place, 1);
    float mist = haze.z * (1 - exp(-max(length(place - eye) - haze.x, 0) * haze.y));
    mark = mix(vec3(1), colour.rgb, (1 - mist) * numbers.x);
}
)";

constexpr const char* marksFragment = R"(#version 330
in vec3 mark;
out vec4 fragment;
void main() { fragment = vec4(mark, 1); }
)";

/// A ring on the ground that fills with a colour.
constexpr const char* gaugeVertex = R"(#version 330
in vec3 vertex;
uniform mat4 worldViewProjection;
out vec2 place;
void main()
{
    gl_Position = worldViewProjection * vec4(vertex, 1);
    place = vertex.xz;
}
)";

constexpr const char* gaugeFragment = R"(#version 330
in vec2 place;
uniform vec4 tint;
uniform vec4 numbers; // share that is full, direction
out vec4 fragment;
void main()
{
    float turn = fract(atan(place.x, -place.y) / 6.2831853 * numbers.y);
    fragment = vec4(tint.rgb, turn < numbers.x ? tint.a : 0.0);
}
)";

constexpr const char* skyVertex = R"(#version 330
in vec3 vertex;
in vec4 colour;
uniform mat4 viewProjection;
uniform vec3 eye;
out vec3 tint;
void main()
{
    gl_Position = (viewProjection * vec4(vertex + eye, 1)).xyww; // behind everything
    tint = colour.rgb;
}
)";

constexpr const char* skyFragment = R"(#version 330
in vec3 tint;
out vec4 fragment;
void main() { fragment = vec4(tint, dot(tint, vec3(0.3, 0.59, 0.11))); }
)";

constexpr const char* spriteVertex = R"(#version 330
in vec3 vertex;
in vec4 colour;
in vec2 uv0;
uniform mat4 viewProjection;
out vec4 tint;
out vec2 picture;
void main()
{
    gl_Position = viewProjection * vec4(vertex, 1);
    tint = colour;
    picture = uv0;
}
)";

constexpr const char* spriteFragment = R"(#version 330
in vec4 tint;
in vec2 picture;
uniform sampler2D sprites;
out vec4 fragment;
void main() { fragment = tint * texture(sprites, picture).r; }
)";

constexpr const char* copyVertex = R"(#version 330
in vec2 vertex;
out vec2 picture;
void main()
{
    gl_Position = vec4(vertex, 0, 1);
    picture = vertex * vec2(0.5, -0.5) + 0.5;
}
)";

/// Shows the finished scene, whose alpha holds the brightness. Where that jumps it blends along the edge, which smooths
/// steps at a fraction of what several samples for each pixel would cost.
constexpr const char* copyFragment = R"(#version 330
in vec2 picture;
uniform sampler2D scene;
uniform vec4 size; // z and w: of one pixel
uniform float smoothing;
out vec4 fragment;

void main()
{
    ivec2 place = ivec2(picture * size.xy);
    vec4 middle = texelFetch(scene, place, 0);
    fragment = vec4(middle.rgb, 1);
    if (smoothing == 0)
        return;
    float nw = texelFetch(scene, place + ivec2(-1, -1), 0).a;
    float ne = texelFetch(scene, place + ivec2(1, -1), 0).a;
    float sw = texelFetch(scene, place + ivec2(-1, 1), 0).a;
    float se = texelFetch(scene, place + ivec2(1, 1), 0).a;
    float low = min(middle.a, min(min(nw, ne), min(sw, se)));
    float high = max(middle.a, max(max(nw, ne), max(sw, se)));
    if (high - low < max(0.04, high * 0.1))
        return;

    vec2 along = vec2(sw + se - nw - ne, nw + sw - ne - se);
    along /= min(abs(along.x), abs(along.y)) + max((nw + ne + sw + se) * 0.03, 0.008);
    along = clamp(along, -6, 6) * size.zw;
    vec4 near = 0.5 * (textureLod(scene, picture - along / 6, 0) + textureLod(scene, picture + along / 6, 0));
    vec4 far = 0.5 * near + 0.25 * (textureLod(scene, picture - along / 2, 0) + textureLod(scene, picture + along / 2, 0));
    fragment.rgb = far.a < low || far.a > high ? near.rgb : far.rgb;
}
)";

constexpr const char* overlayVertex = R"(#version 330
in vec2 vertex;
in vec4 colour;
in vec2 uv0;
uniform vec4 size; // of the picture in pixels
uniform float flipping; // -1 for a picture that is no window
out vec4 tint;
out vec2 picture;
void main()
{
    gl_Position = vec4(vertex.x / size.x * 2 - 1, (1 - vertex.y / size.y * 2) * flipping, 0, 1);
    tint = colour;
    picture = uv0;
}
)";

constexpr const char* overlayFragment = R"(#version 330
in vec4 tint;
in vec2 picture;
uniform sampler2D sprites;
out vec4 fragment;
void main() { fragment = tint * texture(sprites, picture); }
)";
}
