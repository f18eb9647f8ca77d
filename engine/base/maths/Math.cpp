/*
 * Implements the vector, rotation, smoothing and rounding functions that are too long for the
 * header. The templates in the unnamed namespace hold a formula once, and the public overloads for
 * the single types forward to them. Rotations are quaternions that are expected to have length 1;
 * q and -q mean the same rotation, which Angle and Lerp take into account. Several functions test
 * for vectors without a direction first, since dividing by their length would give infinities or
 * NaN.
 */
#include "engine/base/maths/Math.h"

#include <algorithm>
#include <limits>
#include <ostream>

namespace engine
{
namespace
{
constexpr float shortest = 1e-5f;   // vectors up to this length have no direction

template<class V> V NormalisedVector(V v)
{
    float length = Length(v);
    return length > shortest ? v / length : V();
}

template<class V> V LimitedVector(V v, float length)
{
    float present = Length(v);
    return present > length ? v * (length / present) : v;
}

template<class V> float AngleBetween(V a, V b)
{
    // Multiplied as double, since the product of two squared lengths can leave the range of float.
    double lengths = std::sqrt(double(SqrLength(a)) * SqrLength(b));
    if (lengths < 1e-15)
        return 0;
    // Rounding can push the cosine of parallel vectors slightly past 1, where acos gives NaN.
    return float(std::acos(std::clamp(Dot(a, b) / lengths, -1.0, 1.0))) * toDegrees;
}

template<class V> V StepTowardsPoint(V from, V goal, float most)
{
    V way = goal - from;
    float length = Length(way);
    return length <= most || length == 0 ? goal : from + way * (most / length);
}

// Solves the spring equation exactly for the step, so long steps stay stable and, with a fixed
// goal, two steps of 0.1 end where one of 0.2 does, apart from rounding. `speed` carries the
// motion from call to call, so the caller must keep it and pass it in again.
template<class V> V ApproachPoint(V from, V goal, V& speed, float time, float step)
{
    // The lower bound prevents a division by 0 when `time` is 0.
    float w = 2 / std::max(time, 0.0001f);
    float e = std::exp(-w * step);
    V d = from - goal;
    V k = (speed + d * w) * step;
    speed = (speed - k * w) * e;
    return goal + (d + k) * e;
}

template<class Whole> Whole ToWhole(double x)
{
    constexpr double low = double(std::numeric_limits<Whole>::min());
    constexpr double high = double(std::numeric_limits<Whole>::max());
    // NaN fails both comparisons below and would reach the cast, which is undefined for it.
    if (std::isnan(x))
        return 0;
    if (x <= low)
        return std::numeric_limits<Whole>::min();
    // As a double the largest int64_t is rounded up to 2^63, which no longer fits, so equality
    // must be caught too.
    if (x >= high)
        return std::numeric_limits<Whole>::max();
    return Whole(x);
}
}

Vec2 Normalised(Vec2 v) { return NormalisedVector(v); }
Vec3 Normalised(Vec3 v) { return NormalisedVector(v); }
Vec2 Limited(Vec2 v, float length) { return LimitedVector(v, length); }
Vec3 Limited(Vec3 v, float length) { return LimitedVector(v, length); }

Vec3 OnPlane(Vec3 v, Vec3 normal)
{
    float sqr = SqrLength(normal);
    // Dividing by the squared length lets the normal have any length but almost 0, for which v is
    // returned unchanged.
    return sqr < 1e-12f ? v : v - normal * (Dot(v, normal) / sqr);
}

float Angle(Vec2 a, Vec2 b) { return AngleBetween(a, b); }
float Angle(Vec3 a, Vec3 b) { return AngleBetween(a, b); }

// Exact for an axis of length 1 that is perpendicular to both vectors. From Forward to Right about
// Up is +90.
float SignedAngle(Vec3 a, Vec3 b, Vec3 axis) { return std::atan2(Dot(axis, Cross(a, b)), Dot(a, b)) * toDegrees; }

Rotation Rotation::About(Vec3 axis, float degrees)
{
    Vec3 n = Normalised(axis);
    // A quaternion holds half the angle: 180 degrees about Up is (0, 1, 0, 0).
    float half = degrees * toRadians / 2;
    float s = std::sin(half);
    return {n.x * s, n.y * s, n.z * s, std::cos(half)};
}

Rotation Rotation::FromAngles(Vec3 angles)
{
    return About(Vec3::Up, angles.y) * About(Vec3::Right, angles.x) * About(Vec3::Forward, angles.z);
}

Rotation Rotation::Facing(Vec3 forward, Vec3 up)
{
    Vec3 f = Normalised(forward);
    if (f == Vec3())
        return {};
    Vec3 r = Normalised(engine::Cross(up, f));
    if (r == Vec3())
        return Between(Vec3::Forward, f);   // forward is parallel to up
    Vec3 u = engine::Cross(f, r);

    // Converts the matrix with the columns r, u, f to a quaternion, starting from its largest component.
    float trace = r.x + u.y + f.z;
    // The trace is 4w² - 1, so s is 4w here and four times the largest of x, y and z in the
    // branches below. That keeps the divisor well away from 0.
    if (trace > 0)
    {
        float s = std::sqrt(trace + 1) * 2;
        return {(u.z - f.y) / s, (f.x - r.z) / s, (r.y - u.x) / s, s / 4};
    }
    if (r.x > u.y && r.x > f.z)
    {
        float s = std::sqrt(1 + r.x - u.y - f.z) * 2;
        return {s / 4, (u.x + r.y) / s, (f.x + r.z) / s, (u.z - f.y) / s};
    }
    if (u.y > f.z)
    {
        float s = std::sqrt(1 + u.y - r.x - f.z) * 2;
        return {(u.x + r.y) / s, s / 4, (f.y + u.z) / s, (f.x - r.z) / s};
    }
    float s = std::sqrt(1 + f.z - r.x - u.y) * 2;
    return {(f.x + r.z) / s, (f.y + u.z) / s, s / 4, (r.y - u.x) / s};
}

Rotation Rotation::Between(Vec3 from, Vec3 to)
{
    Vec3 a = Normalised(from);
    Vec3 b = Normalised(to);
    float dot = engine::Dot(a, b);
    // For opposite directions the cross product vanishes and gives no axis, so any perpendicular
    // one serves. Right replaces Up when `a` is nearly vertical, as that product would vanish as
    // well.
    if (dot < -0.99999f)
    {
        Vec3 side = engine::Cross(a, std::abs(a.y) < 0.9f ? Vec3::Up : Vec3::Right);
        return About(side, 180);
    }
    Vec3 c = engine::Cross(a, b);
    // The cross product is the axis times the sine, and normalising with 1 + cosine halves the
    // angle. For 90 degrees both parts have length 1 and become 0.707, the sine and cosine of 45.
    return Normalised(Rotation{c.x, c.y, c.z, 1 + dot});
}

Vec3 Rotation::Angles() const
{
    auto positive = [](float degrees) { return Repeat(degrees, 360); };
    float sinPitch = 2 * (w * x - y * z);
    // The yaw takes the whole turn and the roll is set to 0. This case also keeps values rounded
    // past 1 away from asin.
    if (std::abs(sinPitch) > 0.99999f)   // gimbal lock: yaw and roll share one axis
        return {positive(std::copysign(90.f, sinPitch)), positive(2 * std::atan2(y, w) * toDegrees), 0};
    return {positive(std::asin(sinPitch) * toDegrees),
        positive(std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)) * toDegrees),
        positive(std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)) * toDegrees)};
}

Rotation Normalised(Rotation r)
{
    float length = std::sqrt(Dot(r, r));
    return length < 1e-6f ? Rotation() : Rotation{r.x / length, r.y / length, r.z / length, r.w / length};
}

float Dot(Rotation a, Rotation b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }

float Angle(Rotation a, Rotation b)
{
    float dot = std::min(std::abs(Dot(a, b)), 1.f);
    return dot > 0.999999f ? 0 : std::acos(dot) * 2 * toDegrees;
}

Rotation Lerp(Rotation a, Rotation b, float t)
{
    t = Limit01(t);
    float dot = Dot(a, b);
    // Flipping the sign of b keeps its rotation but takes the shorter way round.
    float sign = dot < 0 ? -1.f : 1.f;
    dot *= sign;
    float shareA = 1 - t;
    float shareB = t;
    // For nearly equal rotations the sine of the angle comes close to 0, so the plain linear
    // shares are kept; normalising at the end restores the length.
    if (dot < 0.9995f)
    {
        float angle = std::acos(dot);
        shareA = std::sin(shareA * angle) / std::sin(angle);
        shareB = std::sin(shareB * angle) / std::sin(angle);
    }
    shareB *= sign;
    return Normalised(Rotation{a.x * shareA + b.x * shareB, a.y * shareA + b.y * shareB, a.z * shareA + b.z * shareB,
        a.w * shareA + b.w * shareB});
}

float StepTowards(float from, float goal, float most)
{
    return std::abs(goal - from) <= most ? goal : from + std::copysign(most, goal - from);
}

Vec2 StepTowards(Vec2 from, Vec2 goal, float most) { return StepTowardsPoint(from, goal, most); }
Vec3 StepTowards(Vec3 from, Vec3 goal, float most) { return StepTowardsPoint(from, goal, most); }

// Changes direction and length independently, each within its own limit.
Vec3 TurnTowards(Vec3 from, Vec3 goal, float mostDegrees, float mostLength)
{
    float length = StepTowards(Length(from), Length(goal), mostLength);
    float angle = Angle(from, goal);
    // Without a usable direction in the goal, the vector shrinks along its own; without one in
    // `from`, it takes the goal's direction at once.
    if (angle < 1e-4f || Length(from) < shortest || Length(goal) < shortest)
        return Length(goal) < shortest ? Normalised(from) * length : Normalised(goal) * length;
    Rotation way = Lerp(Rotation(), Rotation::Between(from, goal), std::min(1.f, mostDegrees / angle));
    return Normalised(way * from) * length;
}

Rotation TurnTowards(Rotation from, Rotation goal, float mostDegrees)
{
    float angle = Angle(from, goal);
    return angle <= mostDegrees ? goal : Lerp(from, goal, mostDegrees / angle);
}

float Approach(float from, float goal, float& speed, float time, float step)
{
    return ApproachPoint(from, goal, speed, time, step);
}
Vec2 Approach(Vec2 from, Vec2 goal, Vec2& speed, float time, float step)
{
    return ApproachPoint(from, goal, speed, time, step);
}
Vec3 Approach(Vec3 from, Vec3 goal, Vec3& speed, float time, float step)
{
    return ApproachPoint(from, goal, speed, time, step);
}

float AngleDifference(float from, float to)
{
    // From 10 to 350 the difference is 340, which becomes -20; from 350 to 10 it is -340, which
    // wraps to 20.
    float difference = Repeat(to - from, 360);
    return difference > 180 ? difference - 360 : difference;
}

float Repeat(float x, float length)
{
    // floor rounds down for negative x too: -30 with length 360 gives -30 + 360 = 330.
    float rest = x - std::floor(x / length) * length;
    return rest >= length ? 0 : std::max(rest, 0.f);   // rounding may reach the length itself
}

// nearbyint follows the current rounding mode, by default half to even: 2.5 gives 2 and 3.5 gives
// 4.
int Rounded(double x) { return ToWhole<int>(std::nearbyint(x)); }

int Cut(double x) { return ToWhole<int>(x); }

int64_t CutLong(double x) { return ToWhole<int64_t>(x); }

// Points on the faces count as inside, because clamping leaves them unchanged.
bool Bounds::Contains(Vec3 p) const { return ClosestPoint(p) == p; }

bool Bounds::Touches(const Bounds& o) const
{
    // Boxes that share only a face or an edge touch, unlike the rectangles below.
    return Min.x <= o.Max.x && Max.x >= o.Min.x && Min.y <= o.Max.y && Max.y >= o.Min.y && Min.z <= o.Max.z &&
        Max.z >= o.Min.z;
}

Vec3 Bounds::ClosestPoint(Vec3 p) const
{
    return {Limit(p.x, Min.x, Max.x), Limit(p.y, Min.y, Max.y), Limit(p.z, Min.z, Max.z)};
}

bool Rectangle::Touches(const Rectangle& o) const
{
    // The strict comparisons keep neighbours apart: 0..1 and 1..2 do not touch.
    return x < o.x + o.width && o.x < x + width && y < o.y + o.height && o.y < y + height;
}

std::ostream& operator<<(std::ostream& out, Vec2 v) { return out << '(' << v.x << ", " << v.y << ')'; }
std::ostream& operator<<(std::ostream& out, Vec3 v) { return out << '(' << v.x << ", " << v.y << ", " << v.z << ')'; }
std::ostream& operator<<(std::ostream& out, Rotation r)
{
    return out << '(' << r.x << ", " << r.y << ", " << r.z << ", " << r.w << ')';
}
std::ostream& operator<<(std::ostream& out, Colour c)
{
    return out << '(' << c.r << ", " << c.g << ", " << c.b << ", " << c.a << ')';
}
}
