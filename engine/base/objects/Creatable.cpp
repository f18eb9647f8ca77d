/*
 * Maps class names to their Creatable; static CreatableEntry objects fill the table and Find reads
 * it.
 */
#include "engine/base/objects/Creatable.h"

#include "engine/base/Log.h"

#include <string>
#include <unordered_map>

namespace engine
{
namespace
{
std::unordered_map<std::string_view, Creatable>& All()
{
    // Constructed on first use, so entries can register in whatever order the source files are
    // initialised.
    static std::unordered_map<std::string_view, Creatable> all;   // filled during static initialisation
    return all;
}
}

const Creatable* Creatable::Find(std::string_view name)
{
    auto found = All().find(name);
    return found == All().end() ? nullptr : &found->second;
}

detail::CreatableEntry::CreatableEntry(const Creatable& creatable)
{
    // emplace leaves an existing entry alone, so the first class registered under a name stays.
    if (!All().emplace(creatable.name, creatable).second)
        Log::Error("two classes are named " + std::string(creatable.name));
}
}
