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
/// What references share of an object. It outlives the object for as long as anybody refers to it.
struct Life
{
    Object* object;
    uint32_t holders = 0;   // Refs: a record ends with the last one
    uint32_t watchers = 1;   // Weaks, and the object itself
    bool isRecord = false;
};

Life& LifeOf(Object& object);
Life& LifeOf(Object* object, const char* signature);
void Release(Life& life);
void Unwatch(Life& life);
void MakeRecord(Object& object);
[[noreturn]] void ThrowNone(const char* signature);

/// The same object as another class or interface, or none. Finding the way costs a walk through the compiler's type
/// information, so each way is found once for each class and kept.
template<class To, class From> To* Cross(From* from)
{
    struct Way
    {
        const void* table;
        std::ptrdiff_t offset;
    };
    constexpr std::ptrdiff_t noWay = PTRDIFF_MIN;
    static thread_local constinit Way ways[32] = {};

    const void* table = *reinterpret_cast<const void* const*>(from);
    Way& way = ways[(reinterpret_cast<uintptr_t>(table) >> 4) % 32];
    if (way.table != table)
    {
        To* to = dynamic_cast<To*>(from);
        way = {table, to ? reinterpret_cast<char*>(to) - reinterpret_cast<char*>(from) : noWay};
    }
    return way.offset == noWay ? nullptr : reinterpret_cast<To*>(reinterpret_cast<char*>(from) + way.offset);
}
}

/// Everything that others refer to. It belongs to one thread.
class Object
{
public:
    Object();
    Object(const Object&);
    Object& operator=(const Object&) { return *this; }
    virtual ~Object();

    /// Never used again: a map key that outlives the object.
    uint64_t Serial() const { return m_serial; }

private:
    friend detail::Life& detail::LifeOf(Object&);

    uint64_t m_serial;
    detail::Life* m_life = nullptr;
};

/// The object itself, seen as a T, or none. T is a class or an interface.
template<class T, class From> T* Cast(From* from)
{
    if constexpr (std::is_convertible_v<From*, T*>)
        return from;
    else
        return from ? detail::Cross<T>(from) : nullptr;
}

/// The game's only pointer. T may be an interface and needs only be declared. A record lives as long as a Ref to it;
/// what has an owner (scene objects, components, services, assets) reads none once it is gone.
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
    /// Using a reference that reads none throws; the step or delivery that did it ends with a log line.
    T* operator->() const { return &**this; }
    T& operator*() const
    {
        if (!*this)
            detail::ThrowNone(__PRETTY_FUNCTION__);
        return *m_target;
    }

    /// The same object under another class or interface, or none.
    template<class U> Ref<U> As() const { return *this ? Ref<U>(Cast<U>(m_life->object)) : Ref<U>(); }

    /// Tells a reference that was never set from one whose object is gone.
    bool WasSet() const { return m_life; }

    template<class U> bool operator==(const Ref<U>& other) const { return Living() == other.Living(); }
    bool operator==(std::nullptr_t) const { return !*this; }

    /// One value for each object, the same before and after its end.
    const void* Identity() const { return m_life; }

    /// For a T that is only declared: `target` is the object's T.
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

/// Refers to a record without keeping it: the way back between two records that know each other.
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

/// From now on every reference to the object reads none. Owners call it before they delete what they own.
void Forget(Object& object);

struct ForgetAndDelete
{
    void operator()(Object* object) const
    {
        Forget(*object);
        delete object;
    }
};

/// The one owner of an object that has one.
template<class T> using Owned = std::unique_ptr<T, ForgetAndDelete>;

/// Gives a record an owner: from now on its life is no matter of references.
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
