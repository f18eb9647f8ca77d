#pragma once

#include "engine/base/objects/Object.h"
#include "engine/base/objects/TypeName.h"

#include <string_view>
#include <vector>

namespace engine
{
class Services;

/// The base of injected members. It registers itself while the engine constructs its object.
class InjectedBase
{
public:
    InjectedBase(const InjectedBase&) = delete;
    InjectedBase& operator=(const InjectedBase&) = delete;

protected:
    InjectedBase(int contract, std::string_view id, bool isOptional);
    ~InjectedBase() = default;

private:
    friend class Services;
    friend class InjectionNotes;
    virtual void Fill(void* target, Object& object) = 0;

    int m_contract;
    bool m_isOptional;
    std::string_view m_id;
};

namespace detail
{
/// One number for each type that is bound or asked for.
int ContractNumber(std::string_view fullTypeName);
const std::string& ContractName(int contract);

template<class T> int ContractOf()
{
    static const int number = ContractNumber(FullTypeName<T>());
    return number;
}
}

struct OptionalInjection
{
};
/// Marks an optional dependency: when it is unbound the member is null and no error is logged.
inline constexpr OptionalInjection Optional;

/// An injected dependency, filled before StepCreate. T may be incomplete.
template<class T> class Injected final : public InjectedBase
{
public:
    Injected() : Injected("") {}
    explicit Injected(OptionalInjection) : InjectedBase(detail::ContractOf<T>(), "", true) {}
    /// Injects the binding with this id. The text must outlive the member.
    explicit Injected(std::string_view id) : InjectedBase(detail::ContractOf<T>(), id, false) {}
    Injected(std::string_view id, OptionalInjection) : InjectedBase(detail::ContractOf<T>(), id, true) {}

    T* operator->() const { return m_target.operator->(); }
    T& operator*() const { return *m_target; }
    explicit operator bool() const { return bool(m_target); }
    operator const Ref<T>&() const { return m_target; }
    const Ref<T>& TheRef() const { return m_target; }
    Injected& operator=(const Ref<T>& target)
    {
        m_target = target;
        return *this;
    }

private:
    void Fill(void* target, Object& object) override { m_target = Ref<T>::FromParts(target, object); }

    Ref<T> m_target;
};

/// Collects the injected members of the objects that are constructed during its lifetime.
class InjectionNotes
{
public:
    InjectionNotes();
    ~InjectionNotes();
    std::vector<InjectedBase*> Take() { return std::move(m_members); }

private:
    friend class InjectedBase;
    std::vector<InjectedBase*> m_members;
    InjectionNotes* m_outer;
};
}
