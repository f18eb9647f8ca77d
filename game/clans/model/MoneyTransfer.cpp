#include "game/clans/model/MoneyTransfer.h"

#include "engine/base/maths/Random.h"
#include "game/core/json/AnswerReaders.h"
#include "game/core/json/Extract.h"

using namespace engine;

namespace KV
{
/// A name or a time that the server left out gets a random placeholder.
MoneyTransfer::MoneyTransfer(const Json& entry)
    : m_name(ExtractOrDefault(entry, "nickName", "")),
      m_date(ExtractOrDefault(entry, "time", 0)),
      m_value(GetPrice(entry["price"]))
{
    if (m_name.empty() && !ExtractOrDefault(entry, "isFee", false))
        m_name = "Player " + std::to_string(Random::Global().Range(1, 21));
    if (m_date == 0)
        m_date = Random::Global().Range(1'020'304, 1'030'304);
}
}
