#pragma once

#include "engine/base/Object.h"
#include "engine/base/TypeName.h"

#include <string_view>
#include <vector>

namespace engine
{
class Services;

/// A member that the container fills. It notes itself while the engine makes its object.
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

template<class T> int ContractOf()
{
    static const int number = ContractNumber(FullTypeName<T>());
    return number;
}
}

struct OptionalInjection
{
};
/// For what may be unbound: no error line, and the member reads none.
inline constexpr OptionalInjection Optional;

/// A collaborator: there before the creation step. T needs only be declared.
template<class T> class Injected final : public InjectedBase
{
public:
    Injected() : Injected("") {}
    explicit Injected(OptionalInjection) : InjectedBase(detail::ContractOf<T>(), "", true) {}
    /// The binding with that id; a text that lives as long as the program.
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

/// Collects the injected members of what is made while it stands.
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
