#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Value.h"
#include "game/core/bus/MessageForm.h"

#include <map>

namespace KV
{
/// What a member of a vocabulary carries, as its notes say: `Hit = 3 CARRIES(IUnit victim, int damage, [bool isRam])`.
/// Types stand as in the code, without namespaces; PickByName reads by the names. [Brackets] mark what may be missing,
/// the last ones first; `...` anything more, several notes several forms. `CARRIES(Message::Hit)` is the same as there.
class Contract
{
public:
    template<class E> static const Contract& Of(E member)
    {
        static const std::map<int, Contract> contracts = ReadAll(engine::TypeName<E>(), engine::TableOf<E>());
        return Find(contracts, static_cast<int>(member));
    }

    /// Checks a message while it is delivered, in development builds. It must have a form of its contract, and
    /// receivers may only ask for what a form has. Each mistake is logged as an error once.
    class Delivery
    {
    public:
        template<class E> Delivery(E member, const engine::ValueList& values)
        {
            if (isChecked)
                Begin(Of(member), values);
        }
        Delivery(const Delivery&) = delete;
        ~Delivery()
        {
            if (isChecked)
                End();
        }

    private:
        static void Begin(const Contract& contract, const engine::ValueList& values);
        static void End();

        static const bool isChecked;
    };

private:
    static std::map<int, Contract> ReadAll(std::string_view vocabulary, const engine::EnumTable& table);
    static const Contract& Find(const std::map<int, Contract>& contracts, int member);
    void Read(std::string_view notes);
    void Check(const engine::ValueList& values) const;
    bool MayHold(const engine::Class& type, int index) const;

    std::string m_name;
    std::vector<MessageForm> m_forms;
};
}
