/*
 * Builds one Class for each type from the type_info layouts of the Itanium C++ ABI and keeps it in
 * a map. Of tries a cache of the calling thread, then the locked map; on a miss it runs the
 * constructor, which calls Of for the bases, so these are complete before the derived class is.
 * IsA and Interfaces then walk the base pointers recursively without a lock.
 */
#include "engine/base/objects/Class.h"

#include "engine/base/objects/TypeName.h"

#include <algorithm>
#include <cstdlib>
#include <cxxabi.h>
#include <memory>
#include <mutex>
#include <typeindex>
#include <unordered_map>

namespace engine
{
namespace
{
std::string Demangled(const std::type_info& type)
{
    if (type == typeid(std::string))
        return "std::string";   // not its whole template
    char* text = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
    std::string name = text ? text : type.name();
    // __cxa_demangle allocates with malloc and returns null on failure, which free accepts.
    std::free(text);
    return name;
}
}

const Class& Class::Of(const std::type_info& type)
{
    // Messages look up their parameters' classes constantly; this cache avoids the lock and the hashing.
    constexpr size_t cacheSize = 251;
    static thread_local constinit std::pair<const std::type_info*, const Class*> cache[cacheSize] = {};
    auto& [cachedType, cachedClass] = cache[reinterpret_cast<uintptr_t>(&type) % cacheSize];
    if (cachedType == &type)
        return *cachedClass;

    static std::recursive_mutex mutex;   // recursive: constructing a Class looks up its bases
    static std::unordered_map<std::type_index, std::unique_ptr<Class>> classes;

    std::lock_guard lock(mutex);
    // Constructing the Class inserts its bases into the same map. This reference survives that,
    // because a rehash of an unordered_map doesn't move its elements.
    std::unique_ptr<Class>& known = classes[type];
    if (!known)
        known.reset(new Class(type));
    // Set after construction, because looking up the bases may have filled this same slot. Both
    // halves must describe one type.
    cachedType = &type;
    cachedClass = known.get();
    return *known;
}

Class::Class(const std::type_info& type) : m_type(type), m_fullName(Demangled(type))
{
    m_name = WithoutNamespace(m_fullName);
    if (auto* single = dynamic_cast<const abi::__si_class_type_info*>(&type))
    {
        m_parent = &Of(*single->__base_type);
        m_bases.push_back(m_parent);
    }
    else if (auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&type))
    {
        for (unsigned i = 0; i < several->__base_count; ++i)
        {
            const abi::__base_class_type_info& base = several->__base_info[i];
            const Class& baseClass = Of(*base.__base_type);
            m_bases.push_back(&baseClass);
            if (base.__is_virtual_p())
                m_interfaces.push_back(&baseClass);
            else if (!m_parent)
                m_parent = &baseClass;
        }
    }
}

std::vector<const Class*> Class::Interfaces() const
{
    std::vector<const Class*> all = m_interfaces;
    for (const Class* base : m_bases)
        for (const Class* interface : base->Interfaces())
            if (std::find(all.begin(), all.end(), interface) == all.end())
                all.push_back(interface);
    return all;
}

bool Class::IsA(const Class& other) const
{
    if (this == &other)
        return true;
    for (const Class* base : m_bases)
        if (base->IsA(other))
            return true;
    return false;
}

bool Class::IsA(std::string_view name) const
{
    return m_name == name || std::ranges::any_of(m_bases, [&](const Class* base) { return base->IsA(name); });
}
}
