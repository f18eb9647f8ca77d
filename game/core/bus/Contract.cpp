/*
 * Compares the values of a message with the forms noted beside its enum member. ReadAll turns the
 * notes into contracts; Begin checks the values and puts the delivery on a shared stack, and End
 * takes it off. In between, a hook notices receivers that ask for a value which no form has.
 * Mismatches are logged and don't stop the delivery. The stack and the caches have no lock, so
 * checked deliveries belong on one thread.
 */
#include "game/core/bus/Contract.h"

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/objects/TypeName.h"
#include "game/core/bus/Message.h"

#include <set>
#include <unordered_set>

using namespace engine;

namespace KV
{
namespace
{
// Owns neither object; both must live until End.
struct RunningDelivery
{
    const Contract* contract;
    const ValueList* values;
};

std::vector<RunningDelivery> running;   // the last one is the innermost

/// A message may be sent in every frame, so each mistake is logged once.
void Complain(const std::string& mistake)
{
    static Global<std::set<std::string>> known;
    if (known->insert(mistake).second)
        Log::Error(mistake);
}

/// "std::vector<engine::Ref<KV::IUnit>, std::allocator<…> >" is written as "vector<Ref<IUnit>>".
std::string Written(const Class& type)
{
    std::string name = type.FullName();
    // The order counts: "std::__cxx11::" goes before "std::", or "__cxx11::" would remain, and the
    // spaces go last because the first entry contains one.
    for (const char* noise : {"(anonymous namespace)::", "std::__cxx11::", "std::", "engine::", "KV::", " "})
        name = Replaced(name, noise, "");
    // Must precede the loop, which would cut the allocator out of this pattern.
    name = Replaced(name, "basic_string<char,char_traits<char>,allocator<char>>", "string");
    while (true)
    {
        const size_t begin = name.find(",allocator<");
        if (begin == std::string::npos)
            return name;
        // Walks to the bracket that closes the allocator, counting nested ones.
        // "vector<Ref<IUnit>,allocator<Ref<IUnit>>>" becomes "vector<Ref<IUnit>>".
        size_t end = name.find('<', begin) + 1;
        for (int depth = 1; depth > 0; ++end)
            depth += (name[end] == '<') - (name[end] == '>');
        name.erase(begin, end - begin);
    }
}

bool IsCalled(const Class& type, std::string_view name)
{
    // IsA also accepts the name of a base class; the written form serves templates such as
    // "vector<int>".
    return type.IsA(std::string(name)) || Written(type) == Replaced(std::string(name), " ", "");
}

/// Whether each value from the first on finds a parameter of its own, and only optional ones are left over.
bool Fits(const MessageForm& form, const ValueList& values, size_t first, std::vector<bool>& taken)
{
    // An empty value takes no parameter, so it can't stand for a required one.
    while (first < values.size() && values[first].IsEmpty())
        ++first;
    const std::vector<MessageForm::Parameter>& parameters = form.parameters;
    if (first == values.size())
        return std::ranges::all_of(parameters, [&](const MessageForm::Parameter& parameter) {
            // Group 0 marks a required parameter.
            return parameter.group != 0 || taken[&parameter - parameters.data()];
        });

    for (size_t i = 0; i < parameters.size(); ++i)
        if (!taken[i] && IsCalled(values[first].ClassOf(), parameters[i].type))
        {
            // The choice is undone if the rest doesn't fit. With parameters (Base, Derived) and
            // values (Derived, Base), the first value takes Base, the second finds nothing, and
            // the retry gives Derived its own place.
            taken[i] = true;
            if (Fits(form, values, first + 1, taken))
                return true;
            taken[i] = false;
        }
    return form.isOpen && Fits(form, values, first + 1, taken);
}

std::string TypesOf(const ValueList& values)
{
    std::vector<std::string> types;
    for (const Value& value : values)
        types.push_back(value.IsEmpty() ? "nothing" : Written(value.ClassOf()));
    return "(" + Join(types, ", ") + ")";
}
}

#ifdef DUSTLINE_DEVELOPMENT
const bool Contract::Delivery::isChecked = true;
#else
const bool Contract::Delivery::isChecked = false;
#endif

void Contract::Delivery::Begin(const Contract& contract, const ValueList& values)
{
    contract.Check(values);
    running.push_back({&contract, &values});
    detail::onMissedValue = [](const ValueList& values, const Class& wanted, int index) {
        // The hook is shared by nested deliveries, so it finds its own by the address of the value
        // list. Lists outside a delivery are ignored.
        auto delivery = std::ranges::find(running, &values, &RunningDelivery::values);
        if (delivery != running.end() && !delivery->contract->MayHold(wanted, index))
            Complain(delivery->contract->m_name + " never carries " + Written(wanted) + " number " +
                std::to_string(index) + ", for which a receiver asks");
    };
}

void Contract::Delivery::End()
{
    // Deliveries end in reverse order, so the last entry is the one ending. The hook stays while
    // outer ones run.
    running.pop_back();
    if (running.empty())
        detail::onMissedValue = nullptr;
}

void Contract::Check(const ValueList& values) const
{
    // The key combines the contract with the class of each value in order, so a combination that
    // was accepted once skips the search.
    size_t types = std::hash<const void*>()(this);
    for (const Value& value : values)
        types = types * 31 + std::hash<const void*>()(value.IsEmpty() ? nullptr : &value.ClassOf());
    static std::unordered_set<size_t> accepted;
    if (accepted.contains(types))
        return;
    auto fits = [&](const MessageForm& form) {
        std::vector<bool> taken(form.parameters.size());
        return Fits(form, values, 0, taken);
    };
    if (std::ranges::any_of(m_forms, fits))
        accepted.insert(types);
    else
        Complain(m_name + TypesOf(values) + " is none of the forms that its vocabulary gives it");
}

bool Contract::MayHold(const Class& type, int index) const
{
    // The index counts from 0 within one form: asking for int number 1 needs a form with at least
    // two matching parameters.
    return std::ranges::any_of(m_forms, [&](const MessageForm& form) {
        return form.isOpen || std::ranges::count_if(form.parameters, [&](const MessageForm::Parameter& parameter) {
            return IsCalled(type, parameter.type);
        }) > index;
    });
}

// Reading the notes

std::map<int, Contract> Contract::ReadAll(std::string_view vocabulary, const EnumTable& table)
{
    std::map<int, Contract> contracts;
    for (const EnumTable::Member& member : table.Members())
    {
        Contract& contract = contracts[member.value];
        contract.m_name = std::string(vocabulary) + "::" + member.name;
        contract.Read(member.note);
    }
    return contracts;
}

const Contract& Contract::Find(const std::map<int, Contract>& contracts, int member)
{
    // Has no forms, so Check reports any message with such a value, even an empty one.
    static const Contract unknown = [] {
        Contract contract;
        contract.m_name = "a value without a member";
        return contract;
    }();
    auto found = contracts.find(member);
    return found == contracts.end() ? unknown : found->second;
}

void Contract::Read(std::string_view notes)
{
    ForEachForm(notes, [this](std::string_view form) {
        // "Message::Hit" yields "Hit", whose forms replace those read so far. Message's own notes
        // can't use this, as Of would re-enter the initialisation of its static map.
        if (form.starts_with("Message::"))
            m_forms = Of(engine::Parse<Message>(form.substr(form.rfind(':') + 1)).value()).m_forms;
        else
            m_forms.emplace_back(form);
    });
}
}
