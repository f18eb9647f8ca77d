#pragma once

#include "engine/base/Value.h"
#include "engine/base/maths/Math.h"

#include <span>

namespace KV
{
class EventFields;
enum class EventId : int;

/// The payload of a dispatcher event. A receiver picks the class by the event's number alone, so each range of numbers
/// has its own class; the range is noted beside it.
class EventInfo : public engine::Object
{
public:
    bool Cancelled() const { return m_cancelled; }
    /// Keeps the event from the handlers after this one.
    void CancelForNextPriority() const { m_cancelled = true; }

    /// Throws if the event is no T, which ends the handler with a log line.
    template<class T> const T& As() const { return dynamic_cast<const T&>(*this); }
    // Tests without throwing: the pointer cast gives null for another class, where the reference
    // cast in As throws std::bad_cast.
    template<class T> bool Is() const { return dynamic_cast<const T*>(this); }

    // The bytes need the event's number beside them, since CommonDeserialize asks for it
    // separately.
    std::vector<uint8_t> Serialize() const;
    std::string ToString() const;
    /// Returns none, with a log line, for an unknown number or bytes that do not fit.
    static engine::Ref<EventInfo> CommonDeserialize(EventId id, std::span<const uint8_t> bytes);

protected:
    /// Names the fields in the order and form in which they travel.
    virtual void Fields(EventFields& fields) = 0;

private:
    // Mutable because handlers hold the payload as const and must still be able to stop it. No
    // method clears the flag, so a cancelled object is still cancelled if it is sent again.
    mutable bool m_cancelled = false;
};

class EventInfo_SimpleEvent final : public EventInfo   // 10 to 99
{
    void Fields(EventFields& fields) override;
};

// Numbers on both sides of EventInfo_SimpleEvent's range come here: 5 and 100 mean one int, 10 and
// 99 mean no fields.
class EventInfo_I final : public EventInfo   // below 10, 100 to 199
{
public:
    EventInfo_I() = default;
    explicit EventInfo_I(int int1) : int1(int1) {}
    int int1 = 0;

private:
    void Fields(EventFields& fields) override;
};

// What the two ints mean depends on the event: UnitKilled puts the victim in int1 and the attacker
// in int2, CollectBonus the spawn point before the player.
class EventInfo_II final : public EventInfo   // 200 to 299
{
public:
    EventInfo_II() = default;
    EventInfo_II(int int1, int int2) : int1(int1), int2(int2) {}
    int int1 = 0, int2 = 0;

private:
    void Fields(EventFields& fields) override;
};

class EventInfo_IIV final : public EventInfo   // 300 to 399
{
public:
    EventInfo_IIV() = default;
    EventInfo_IIV(int int1, int int2, engine::Vec3 vector) : int1(int1), int2(int2), vector(vector) {}
    int int1 = 0, int2 = 0;
    engine::Vec3 vector;

private:
    void Fields(EventFields& fields) override;
};

class EventInfo_IV final : public EventInfo   // 400 to 499
{
public:
    EventInfo_IV() = default;
    EventInfo_IV(int int1, engine::Vec3 vector) : int1(int1), vector(vector) {}
    int int1 = 0;
    engine::Vec3 vector;

private:
    void Fields(EventFields& fields) override;
};

class EventInfo_III final : public EventInfo   // 500 to 599
{
public:
    EventInfo_III() = default;
    EventInfo_III(int int1, int int2, int int3) : int1(int1), int2(int2), int3(int3) {}
    int int1 = 0, int2 = 0, int3 = 0;

private:
    void Fields(EventFields& fields) override;
};

class EventInfo_IIIV final : public EventInfo   // 600 to 699
{
public:
    EventInfo_IIIV() = default;
    EventInfo_IIIV(int int1, int int2, int int3, engine::Vec3 vector)
        : int1(int1),
          int2(int2),
          int3(int3),
          vector(vector)
    {
    }
    int int1 = 0, int2 = 0, int3 = 0;
    engine::Vec3 vector;

private:
    void Fields(EventFields& fields) override;
};

class EventInfo_S final : public EventInfo   // 700 to 799
{
public:
    EventInfo_S() = default;
    explicit EventInfo_S(std::string str1) : str1(std::move(str1)) {}
    std::string str1;

private:
    void Fields(EventFields& fields) override;
};

class EventInfo_IIII final : public EventInfo   // 800 to 899
{
public:
    EventInfo_IIII() = default;
    EventInfo_IIII(int int1, int int2, int int3, int int4) : int1(int1), int2(int2), int3(int3), int4(int4) {}
    int int1 = 0, int2 = 0, int3 = 0, int4 = 0;

private:
    void Fields(EventFields& fields) override;
};

class EventInfo_B final : public EventInfo   // 900 to 999
{
public:
    EventInfo_B() = default;
    explicit EventInfo_B(bool bool1) : bool1(bool1) {}
    bool bool1 = false;

private:
    void Fields(EventFields& fields) override;
};

class EventInfo_IID final : public EventInfo   // 1000 to 1099
{
public:
    EventInfo_IID() = default;
    EventInfo_IID(int int1, int int2, double dbl1) : int1(int1), int2(int2), dbl1(dbl1) {}
    int int1 = 0, int2 = 0;
    double dbl1 = 0;

private:
    void Fields(EventFields& fields) override;
};

class EventInfo_IB final : public EventInfo   // 1100 to 1299
{
public:
    EventInfo_IB() = default;
    EventInfo_IB(int int1, bool bool1) : int1(int1), bool1(bool1) {}
    int int1 = 0;
    bool bool1 = false;

private:
    void Fields(EventFields& fields) override;
};

// ShellHit, number 1300, fills int1 with the victim, int2 with the damage, int3 with the attacker,
// int4 with the ShellType and vector with the point.
class EventInfo_IIIIV final : public EventInfo   // 1300 to 1399
{
public:
    EventInfo_IIIIV() = default;
    EventInfo_IIIIV(int int1, int int2, int int3, int int4, engine::Vec3 vector)
        : int1(int1),
          int2(int2),
          int3(int3),
          int4(int4),
          vector(vector)
    {
    }
    int int1 = 0, int2 = 0, int3 = 0, int4 = 0;
    engine::Vec3 vector;

private:
    void Fields(EventFields& fields) override;
};

// The bool leads the constructor here, while EventInfo_IB and EventInfo_IIB take it last. Ints and
// bools convert to each other silently, so arguments in the wrong order still compile.
class EventInfo_BIIII final : public EventInfo   // 1400 to 1499
{
public:
    EventInfo_BIIII() = default;
    EventInfo_BIIII(bool bool1, int int1, int int2, int int3, int int4)
        : bool1(bool1),
          int1(int1),
          int2(int2),
          int3(int3),
          int4(int4)
    {
    }
    bool bool1 = false;
    int int1 = 0, int2 = 0, int3 = 0, int4 = 0;

private:
    void Fields(EventFields& fields) override;
};

// Holds a list whose length and item types the class doesn't fix, so sender and receiver have to
// agree on them for each event. The buffId, for example, is item 2 in StartBuff but item 1 in
// StopBuff.
class EventInfo_U final : public EventInfo   // 1500 to 1699
{
public:
    EventInfo_U() = default;
    explicit EventInfo_U(engine::ValueList objects) : objects(std::move(objects)) {}
    engine::ValueList objects;

    const engine::Value& Item(int index) const { return objects.at(index); }
    int Length() const { return int(objects.size()); }

private:
    void Fields(EventFields& fields) override;
};

class EventInfo_IIB final : public EventInfo   // 1700 to 1799
{
public:
    EventInfo_IIB() = default;
    EventInfo_IIB(int int1, int int2, bool bool1) : int1(int1), int2(int2), bool1(bool1) {}
    int int1 = 0, int2 = 0;
    bool bool1 = false;

private:
    void Fields(EventFields& fields) override;
};
}
