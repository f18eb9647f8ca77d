#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <iosfwd>

/// x right, y up, z forward, left-handed. Angles are in degrees: positive yaw turns z towards x, positive pitch looks
/// down. Single precision throughout.
namespace engine
{
constexpr float pi = 3.14159265358979f;
constexpr float toRadians = pi / 180;
constexpr float toDegrees = 180 / pi;

struct Vec2
{
    float x = 0, y = 0;

    constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vec2 operator-() const { return {-x, -y}; }
    constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
    constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
    constexpr Vec2 operator/(float f) const { return {x / f, y / f}; }
    constexpr Vec2 operator/(Vec2 o) const { return {x / o.x, y / o.y}; }
    constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    constexpr Vec2& operator*=(float f) { return *this = *this * f; }
    constexpr bool operator==(const Vec2&) const = default;
};

struct Vec3
{
    float x = 0, y = 0, z = 0;

    static const Vec3 Zero, One, Up, Right, Forward;

    constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vec3 operator-() const { return {-x, -y, -z}; }
    constexpr Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr Vec3 operator*(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; }
    constexpr Vec3 operator/(float f) const { return {x / f, y / f, z / f}; }
    constexpr Vec3& operator+=(Vec3 o) { return *this = *this + o; }
    constexpr Vec3& operator-=(Vec3 o) { return *this = *this - o; }
    constexpr Vec3& operator*=(float f) { return *this = *this * f; }
    constexpr bool operator==(const Vec3&) const = default;
};

inline constexpr Vec3 Vec3::Zero{0, 0, 0};
inline constexpr Vec3 Vec3::One{1, 1, 1};
inline constexpr Vec3 Vec3::Up{0, 1, 0};
inline constexpr Vec3 Vec3::Right{1, 0, 0};
inline constexpr Vec3 Vec3::Forward{0, 0, 1};

struct Vec4
{
    float x = 0, y = 0, z = 0, w = 0;

    constexpr bool operator==(const Vec4&) const = default;
};

constexpr Vec2 operator*(float f, Vec2 v) { return v * f; }
constexpr Vec3 operator*(float f, Vec3 v) { return v * f; }

constexpr float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
constexpr float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr Vec3 Cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
constexpr float SqrLength(Vec2 v) { return Dot(v, v); }
constexpr float SqrLength(Vec3 v) { return Dot(v, v); }
inline float Length(Vec2 v) { return std::sqrt(Dot(v, v)); }
inline float Length(Vec3 v) { return std::sqrt(Dot(v, v)); }
inline float Distance(Vec2 a, Vec2 b) { return Length(a - b); }
inline float Distance(Vec3 a, Vec3 b) { return Length(a - b); }

/// Returns the zero vector for a length of 0.00001 or less.
Vec2 Normalised(Vec2 v);
Vec3 Normalised(Vec3 v);
/// Clamps the vector's length.
Vec2 Limited(Vec2 v, float length);
Vec3 Limited(Vec3 v, float length);
/// Projects v onto the plane with this normal.
Vec3 OnPlane(Vec3 v, Vec3 normal);
/// In degrees, 0 for a zero vector.
float Angle(Vec2 a, Vec2 b);
float Angle(Vec3 a, Vec3 b);
/// The angle from a to b about the axis, in degrees.
float SignedAngle(Vec3 a, Vec3 b, Vec3 axis);

struct Rotation
{
    float x = 0, y = 0, z = 0, w = 1;

    /// (pitch, yaw, roll) in degrees; roll is applied first, yaw last.
    static Rotation FromAngles(Vec3 angles);
    static Rotation About(Vec3 axis, float degrees);
    /// Looks along forward; identity for a zero vector.
    static Rotation Facing(Vec3 forward, Vec3 up = Vec3::Up);
    /// The shortest rotation from one direction to the other.
    static Rotation Between(Vec3 from, Vec3 to);

    /// (pitch, yaw, roll), each in 0..360.
    Vec3 Angles() const;
    constexpr Rotation Inverse() const { return {-x, -y, -z, w}; }
    constexpr Rotation operator*(Rotation o) const
    {
        return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y + y * o.w + z * o.x - x * o.z,
            w * o.z + z * o.w + x * o.y - y * o.x, w * o.w - x * o.x - y * o.y - z * o.z};
    }
    constexpr Vec3 operator*(Vec3 v) const
    {
        const Vec3 q{x, y, z};
        const Vec3 t = Cross(q, v) * 2;
        return v + t * w + Cross(q, t);
    }
    constexpr bool operator==(const Rotation&) const = default;
};

Rotation Normalised(Rotation r);
float Dot(Rotation a, Rotation b);
/// In degrees.
float Angle(Rotation a, Rotation b);
Rotation Lerp(Rotation a, Rotation b, float t);   // spherical interpolation, by the shortest arc

/// Practically equal: vectors by a squared distance below 1e-10, rotations by a dot product above 0.999999.
constexpr bool SameAs(Vec2 a, Vec2 b) { return SqrLength(a - b) < 1e-10f; }
constexpr bool SameAs(Vec3 a, Vec3 b) { return SqrLength(a - b) < 1e-10f; }
inline bool SameAs(Rotation a, Rotation b) { return Dot(a, b) > 0.999999f; }

struct Colour
{
    float r = 1, g = 1, b = 1, a = 1;

    static const Colour White, Black, Clear, Red, Green, Blue, Yellow;

    constexpr Colour operator*(float f) const { return {r * f, g * f, b * f, a * f}; }
    constexpr Colour operator*(Colour o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr Colour operator+(Colour o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
    constexpr bool operator==(const Colour&) const = default;
};

inline constexpr Colour Colour::White{1, 1, 1, 1};
inline constexpr Colour Colour::Black{0, 0, 0, 1};
inline constexpr Colour Colour::Clear{0, 0, 0, 0};
inline constexpr Colour Colour::Red{1, 0, 0, 1};
inline constexpr Colour Colour::Green{0, 1, 0, 1};
inline constexpr Colour Colour::Blue{0, 0, 1, 1};
inline constexpr Colour Colour::Yellow{1, 0.92f, 0.016f, 1};

constexpr float Limit(float x, float low, float high) { return x < low ? low : x > high ? high : x; }
constexpr int Limit(int x, int low, int high) { return x < low ? low : x > high ? high : x; }
constexpr float Limit01(float x) { return Limit(x, 0.f, 1.f); }

/// t is limited to 0..1.
constexpr float Lerp(float a, float b, float t) { return a + (b - a) * Limit01(t); }
constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * Limit01(t); }
constexpr Vec3 Lerp(Vec3 a, Vec3 b, float t) { return a + (b - a) * Limit01(t); }
constexpr Colour Lerp(Colour a, Colour b, float t) { return a * (1 - Limit01(t)) + b * Limit01(t); }
/// Inverse lerp: where x lies between a and b, in 0..1. Returns 0 when a equals b.
constexpr float Share(float a, float b, float x) { return a == b ? 0 : Limit01((x - a) / (b - a)); }

/// Moves towards the goal by at most a distance or an angle, without overshooting.
float StepTowards(float from, float goal, float most);
Vec2 StepTowards(Vec2 from, Vec2 goal, float most);
Vec3 StepTowards(Vec3 from, Vec3 goal, float most);
Vec3 TurnTowards(Vec3 from, Vec3 goal, float mostDegrees, float mostLength);
Rotation TurnTowards(Rotation from, Rotation goal, float mostDegrees);

/// A critically damped spring: the next place on the way to the goal, which is reached after about `time` seconds.
float Approach(float from, float goal, float& speed, float time, float step);
Vec2 Approach(Vec2 from, Vec2 goal, Vec2& speed, float time, float step);
Vec3 Approach(Vec3 from, Vec3 goal, Vec3& speed, float time, float step);

/// The signed difference between two angles, in (-180, 180].
float AngleDifference(float from, float to);
/// Wraps x into 0..length, also for negative x.
float Repeat(float x, float length);

/// Rounds half to even. Values out of range are clamped.
int Rounded(double x);
/// Truncates towards zero. Values out of range are clamped, and NaN gives 0.
int Cut(double x);
int64_t CutLong(double x);

/// An axis-aligned bounding box.
struct Bounds
{
    Vec3 Min, Max;

    static constexpr Bounds Around(Vec3 centre, Vec3 size) { return {centre - size / 2, centre + size / 2}; }
    constexpr Vec3 Centre() const { return (Min + Max) / 2; }
    constexpr Vec3 Size() const { return Max - Min; }
    constexpr Vec3 Extents() const { return (Max - Min) / 2; }
    constexpr Bounds With(Vec3 point) const { return With(Bounds{point, point}); }
    constexpr Bounds With(const Bounds& o) const
    {
        return {{std::min(Min.x, o.Min.x), std::min(Min.y, o.Min.y), std::min(Min.z, o.Min.z)},
            {std::max(Max.x, o.Max.x), std::max(Max.y, o.Max.y), std::max(Max.z, o.Max.z)}};
    }
    bool Contains(Vec3 point) const;
    bool Touches(const Bounds& other) const;
    Vec3 ClosestPoint(Vec3 point) const;
    constexpr bool operator==(const Bounds&) const = default;
};

struct Rectangle
{
    float x = 0, y = 0, width = 0, height = 0;   // from the lower left corner

    constexpr Vec2 Min() const { return {x, y}; }
    constexpr Vec2 Max() const { return {x + width, y + height}; }
    constexpr Vec2 Centre() const { return {x + width / 2, y + height / 2}; }
    constexpr Vec2 Size() const { return {width, height}; }
    constexpr bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
    bool Touches(const Rectangle& other) const;
    constexpr bool operator==(const Rectangle&) const = default;
};

std::ostream& operator<<(std::ostream& out, Vec2 v);   // tests print them
std::ostream& operator<<(std::ostream& out, Vec3 v);
std::ostream& operator<<(std::ostream& out, Rotation r);
std::ostream& operator<<(std::ostream& out, Colour c);
}
