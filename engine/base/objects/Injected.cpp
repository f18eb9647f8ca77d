/*
 * Numbers the injected types and hands each injected member to the InjectionNotes that are open
 * while it is constructed. The open notes form a stack through m_outer, and only the innermost
 * receives members, so notes must be destroyed in reverse order of construction.
 */
#include "engine/base/objects/Injected.h"

#include "engine/base/Log.h"

namespace engine
{
namespace
{
InjectionNotes* openNotes = nullptr;

struct Contracts
{
    std::vector<std::string> names;
    std::unordered_map<std::string, int> numbers;
};

Contracts& TheContracts()
{
    static Contracts contracts;
    return contracts;
}
}

int detail::ContractNumber(std::string_view fullTypeName)
{
    Contracts& contracts = TheContracts();
    // The number is the index that the name is about to get in names: the third type gets 2. For a
    // known type it is discarded.
    auto [entry, isNew] = contracts.numbers.emplace(fullTypeName, int(contracts.names.size()));
    if (isNew)
        contracts.names.emplace_back(fullTypeName);
    return entry->second;
}

const std::string& detail::ContractName(int contract) { return TheContracts().names[contract]; }

InjectedBase::InjectedBase(int contract, std::string_view id, bool isOptional)
    : m_contract(contract),
      m_isOptional(isOptional),
      m_id(id)
{
    if (openNotes)
        openNotes->m_members.push_back(this);
    else
        Log::Error("an object with an injected " + detail::ContractName(contract) +
            " was made by New, which leaves it empty: use Services::Make");
}

InjectionNotes::InjectionNotes() : m_outer(openNotes) { openNotes = this; }

InjectionNotes::~InjectionNotes() { openNotes = m_outer; }
}
