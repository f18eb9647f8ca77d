#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <utility>

namespace engine
{
class Object;

namespace detail
{
/// The control block that an object's references share. It outlives the object while any of them exists.
struct Life
{
    Object* object;
    uint32_t holders = 0;   // number of Refs; a record is deleted with the last
    uint32_t watchers = 1;   // number of Weaks, plus 1 for the object
    bool isRecord = false;
};

Life& LifeOf(Object& object);
Life& LifeOf(Object* object, const char* signature);
void Release(Life& life);
void Unwatch(Life& life);
void MakeRecord(Object& object);
[[noreturn]] void ThrowNone(const char* signature);

/// Where a class has its base class or interface: the cache entry of a dynamic_cast.
struct Way
{
    const void* table;   // the class
    const void* cast;   // a static variable of the cast
    std::ptrdiff_t offset;
};
extern thread_local constinit Way ways[4096];

/// A dynamic_cast that caches the pointer offset for each class. Returns null when the object is no `To`.
template<class To, class From> To* Cross(From* from)
{
    constexpr std::ptrdiff_t noWay = PTRDIFF_MIN;
    static constexpr char cast = 0;

    const void* table = *reinterpret_cast<const void* const*>(from);
    Way& way = ways[((reinterpret_cast<uintptr_t>(table) >> 3) + reinterpret_cast<uintptr_t>(&cast)) % std::size(ways)];
    if (way.table != table || way.cast != &cast)
    {
        To* to = dynamic_cast<To*>(from);
        way = {table, &cast, to ? reinterpret_cast<char*>(to) - reinterpret_cast<char*>(from) : noWay};
    }
    return way.offset == noWay ? nullptr : reinterpret_cast<To*>(reinterpret_cast<char*>(from) + way.offset);
}
}

/// The base class of everything that a Ref can point to. An object belongs to one thread.
class Object
{
public:
    Object();
    Object(const Object&);
    Object& operator=(const Object&) { return *this; }
    virtual ~Object();

    /// A unique id that is never reused, for map keys that outlive the object.
    uint64_t Serial() const { return m_serial; }

private:
    friend detail::Life& detail::LifeOf(Object&);

    uint64_t m_serial;
    detail::Life* m_life = nullptr;
};

/// Casts to the class or interface T. Returns null when the object is no T.
template<class T, class From> T* Cast(From* from)
{
    if constexpr (std::is_convertible_v<From*, T*>)
        return from;
    else
        return from ? detail::Cross<T>(from) : nullptr;
}

/// The game's only pointer type. T may be an interface, and may be incomplete. It keeps a record alive. A Ref to an
/// owned object (scene object, component, service, asset) becomes null when its owner destroys it.
template<class T> class Ref
{
public:
    using Target = T;

    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T& target) : Ref(&target) {}
    Ref(T* target)
    {
        if (target)
            Hold(target, &detail::LifeOf(Cast<Object>(target), __PRETTY_FUNCTION__));
    }

    Ref(const Ref& other) { Hold(other.m_target, other.m_life); }
    Ref(Ref&& other) noexcept
        : m_target(std::exchange(other.m_target, nullptr)),
          m_life(std::exchange(other.m_life, nullptr))
    {
    }
    template<class U>
    requires(!std::is_same_v<T, U> && std::is_convertible_v<U*, T*>) Ref(const Ref<U>& other)
    {
        Hold(other ? static_cast<T*>(other.m_target) : nullptr, other.m_life);
    }
    ~Ref()
    {
        if (m_life)
            detail::Release(*m_life);
    }

    Ref& operator=(Ref other) noexcept
    {
        std::swap(m_target, other.m_target);
        std::swap(m_life, other.m_life);
        return *this;
    }

    explicit operator bool() const { return m_life && m_life->object; }
    /// Dereferencing a null Ref throws. The step or delivery that did it is aborted and logged.
    T* operator->() const { return &**this; }
    T& operator*() const
    {
        if (!*this)
            detail::ThrowNone(__PRETTY_FUNCTION__);
        return *m_target;
    }

    /// Casts to another class or interface. Returns null when the object is no U.
    template<class U> Ref<U> As() const { return *this ? Ref<U>(Cast<U>(m_life->object)) : Ref<U>(); }

    /// Tells a reference that was never set from one whose object is gone.
    bool WasSet() const { return m_life; }

    template<class U> bool operator==(const Ref<U>& other) const { return Living() == other.Living(); }
    bool operator==(std::nullptr_t) const { return !*this; }

    /// An identity for hashing that stays the same after the object is destroyed.
    const void* Identity() const { return m_life; }

    /// Makes a Ref to an incomplete T. `target` points to the object's T subobject.
    static Ref FromParts(void* target, Object& object)
    {
        Ref ref;
        ref.Hold(static_cast<T*>(target), &detail::LifeOf(object));
        return ref;
    }

private:
    template<class U> friend class Ref;
    template<class U> friend class Weak;

    void Hold(T* target, detail::Life* life)
    {
        m_target = target;
        m_life = life;
        if (life)
            ++life->holders;
    }
    const detail::Life* Living() const { return *this ? m_life : nullptr; }

    T* m_target = nullptr;
    detail::Life* m_life = nullptr;
};

/// A weak reference to a record. Use it to break cycles between records.
template<class T> class Weak
{
public:
    Weak() = default;
    Weak(const Ref<T>& target) : m_target(target.m_target), m_life(target.m_life) { Watch(); }
    Weak(T& target) : Weak(Ref<T>(target)) {}
    Weak(T* target) : Weak(Ref<T>(target)) {}
    Weak(const Weak& other) : m_target(other.m_target), m_life(other.m_life) { Watch(); }
    Weak(Weak&& other) noexcept
        : m_target(std::exchange(other.m_target, nullptr)),
          m_life(std::exchange(other.m_life, nullptr))
    {
    }
    ~Weak()
    {
        if (m_life)
            detail::Unwatch(*m_life);
    }
    Weak& operator=(Weak other) noexcept
    {
        std::swap(m_target, other.m_target);
        std::swap(m_life, other.m_life);
        return *this;
    }

    explicit operator bool() const { return m_life && m_life->object; }
    Ref<T> Lock() const
    {
        Ref<T> ref;
        if (*this)
            ref.Hold(m_target, m_life);
        return ref;
    }
    bool WasSet() const { return m_life; }

private:
    void Watch()
    {
        if (m_life)
            ++m_life->watchers;
    }

    T* m_target = nullptr;
    detail::Life* m_life = nullptr;
};

/// Makes a record: it lives as long as a Ref to it.
template<class T, class... A> Ref<T> New(A&&... arguments)
{
    T* made = new T(std::forward<A>(arguments)...);
    detail::MakeRecord(*made);
    return Ref<T>(made);
}

/// Makes every reference to the object null. Owners call it before they delete the object.
void Forget(Object& object);

struct ForgetAndDelete
{
    void operator()(Object* object) const
    {
        Forget(*object);
        delete object;
    }
};

/// The unique owner of an object, like std::unique_ptr.
template<class T> using Owned = std::unique_ptr<T, ForgetAndDelete>;

/// Turns a record into an owned object, which references no longer keep alive.
Owned<Object> TakeOver(Object& record);

template<class T, class... A> Owned<T> MakeOwned(A&&... arguments)
{
    return Owned<T>(new T(std::forward<A>(arguments)...));
}
}

template<class T> struct std::hash<engine::Ref<T>>
{
    size_t operator()(const engine::Ref<T>& ref) const { return std::hash<const void*>()(ref.Identity()); }
};
