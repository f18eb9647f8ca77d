#pragma once

#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace engine
{
/// Run-time type information. Names and base classes come from the compiler's RTTI, so no class has to declare them.
class Class
{
public:
    static const Class& Of(const std::type_info& type);
    template<class T> static const Class& Of()
    {
        static const Class& found = Of(typeid(T));
        return found;
    }

    const std::string& Name() const { return m_name; }   // without its namespace
    const std::string& FullName() const { return m_fullName; }   // with it
    const Class* Parent() const { return m_parent; }   // the class that it extends; interfaces don't count
    bool IsA(const Class& other) const;   // the same, or derived from it in any way
    bool IsA(std::string_view name) const;   // the same by name, without its namespace
    std::vector<const Class*> Interfaces() const;   // everything that is inherited with `virtual`, once each
    const std::type_info& Type() const { return m_type; }

private:
    explicit Class(const std::type_info& type);

    const std::type_info& m_type;
    std::string m_name;
    std::string m_fullName;
    const Class* m_parent = nullptr;
    std::vector<const Class*> m_bases;
    std::vector<const Class*> m_interfaces;   // of its bases, those with `virtual`
};
}
