#pragma once

#include "engine/base/OrderedMap.h"
#include "game/core/values/CurrencyValue.h"

namespace KV
{
/// A balance of several currencies. It hands out its own CurrencyValues, so changing one changes the balance. Reading
/// and affordability use an index over the list, which is rebuilt when their lengths differ.
class Currency final : public engine::Object
{
public:
    using Value = engine::Ref<CurrencyValue>;

    Currency() = default;
    Currency(const Currency& other);
    Currency& operator=(const Currency& other);

    int Count() const { return int(m_balanceList.size()); }
    const std::vector<Value>& ToList() const { return m_balanceList; }
    CurrencyValue& Item(int index) const { return *m_balanceList.at(index); }
    CurrencyValue& Item(CurrencyType type);   // adds the currency with 0 when it is missing

    /// Sets the amount of the currency, replacing any amount it had.
    void Add(CurrencyType type, int64_t amount);

    int64_t Silver() { return Whole(CurrencyType::Silver); }
    int64_t Gold() { return Whole(CurrencyType::Gold); }
    int64_t Expa() { return Whole(CurrencyType::Exp); }
    int64_t Camouflages() { return Whole(CurrencyType::Cams); }
    int64_t Decals() { return Whole(CurrencyType::Decals); }
    void SetSilver(int64_t amount) { SetWhole(CurrencyType::Silver, amount); }
    void SetGold(int64_t amount) { SetWhole(CurrencyType::Gold, amount); }
    void SetExpa(int64_t amount) { SetWhole(CurrencyType::Exp, amount); }
    void SetCamouflages(int64_t amount) { SetWhole(CurrencyType::Cams, amount); }
    void SetDecals(int64_t amount) { SetWhole(CurrencyType::Decals, amount); }

    /// Does not rebuild the index. Returns false for a currency that the index lacks, even for a price of 0.
    bool HasEnough(const CurrencyValue& price) const;

    bool Inited() const { return m_balanceDict.Count() == m_balanceList.size() && !m_balanceList.empty(); }
    void Init();
    void Clear();
    engine::Ref<Currency> Clone() const { return engine::New<Currency>(*this); }

private:
    friend void ReadField(const engine::FieldSource& from, Currency& to);

    Value Find(CurrencyType type) const;
    int64_t Whole(CurrencyType type);
    void SetWhole(CurrencyType type, int64_t amount);

    std::vector<Value> m_balanceList;   // the authority; m_balanceDict is its index
    engine::OrderedMap<CurrencyType, Value> m_balanceDict;
};

/// In content, a Currency is a list of CurrencyValues.
void ReadField(const engine::FieldSource& from, Currency& to);
engine::Json WriteField(const Currency& value);
}
