/*
 * Keeps an amount for each currency type in a list, with a dictionary beside it for lookup by
 * type. The list is what gets copied, read and written; Init() fills the dictionary from it, and
 * both refer to the same CurrencyValue objects, so a changed amount shows in both. Whole() and
 * SetWhole() call Init() themselves, but HasEnough() is const and looks only in the dictionary, so
 * Init() must have run before it.
 */
#include "game/core/values/Currency.h"

#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
Currency::Currency(const Currency& other)
{
    // Clones each entry, since a shared one would let a change in the copy alter the original.
    for (const Value& value : other.m_balanceList)
        m_balanceList.push_back(value->Clone());
}

Currency& Currency::operator=(const Currency& other)
{
    // Copying first makes self-assignment work and leaves this object unchanged if cloning throws.
    Currency copy(other);
    m_balanceList.swap(copy.m_balanceList);
    // The dictionary still refers to the entries that were swapped out.
    m_balanceDict.Clear();
    return *this;
}

Currency::Value Currency::Find(CurrencyType type) const
{
    auto found = std::ranges::find_if(m_balanceList, [&](const Value& value) { return value->Type() == type; });
    return found == m_balanceList.end() ? nullptr : *found;
}

CurrencyValue& Currency::Item(CurrencyType type)
{
    if (Value found = Find(type))
        return *found;
    if (!m_balanceDict.Has(type))
    {
        // A type that isn't held gets an entry of 0 in both containers. Even reading it with
        // Whole() therefore adds an entry that WriteField() will write.
        m_balanceList.push_back(New<CurrencyValue>(type, 0));
        m_balanceDict.Set(type, m_balanceList.back());
    }
    return *m_balanceDict.At(type);
}

void Currency::Add(CurrencyType type, int64_t amount)
{
    // Replaces the amount of an existing entry: adding 3 and then 5 leaves 5.
    if (Value found = Find(type))
        found->SetAmount(amount);
    else
        m_balanceList.push_back(New<CurrencyValue>(type, amount));
}

int64_t Currency::Whole(CurrencyType type)
{
    Init();
    return Item(type).AmountWhole();
}

void Currency::SetWhole(CurrencyType type, int64_t amount)
{
    Init();
    Item(type).SetAmount(amount);
}

bool Currency::HasEnough(const CurrencyValue& price) const
{
    const Value* held = m_balanceDict.Find(price.Type());
    // A type without an entry is never enough, even for a price of 0.
    return held && (*held)->Amount() >= price.Amount();
}

void Currency::Init()
{
    if (Inited())
        return;
    m_balanceDict.Clear();
    for (const Value& value : m_balanceList)
        m_balanceDict.Set(value->Type(), value);
}

void Currency::Clear()
{
    m_balanceList.clear();
    m_balanceDict.Clear();
}

void ReadField(const FieldSource& from, Currency& to)
{
    // Reading replaces the old balance instead of adding to it.
    to.Clear();
    for (const Json& item : from.json.Items())
    {
        to.m_balanceList.push_back(New<CurrencyValue>());
        ReadField(from.Part(item, "[]"), *to.m_balanceList.back());
    }
}

Json WriteField(const Currency& value)
{
    Json list = Json::List();
    for (const Currency::Value& amount : value.ToList())
        list.Add(WriteField(*amount));
    return list;
}
}
