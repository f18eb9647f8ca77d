/*
 * Keeps the shell entries and finds them by name or id through one linear search. Reading the
 * asset also rebuilds the list of names and reports duplicate ids.
 */
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Asset.h"
#include "engine/resources/Fields.h"
#include "game/interfaces/vehicles/IShellItemHolder.h"
#include "game/vehicles/shells/ShellItem.h"

using namespace engine;

namespace KV
{
/// The shell database, a data asset.
class ShellItemHolder final : public Asset, public virtual IShellItemHolder
{
public:
    const std::vector<std::string>& GetNames() const override { return m_names; }

    Ref<ShellItem> GetByName(const std::string& name) const override { return Find(name, &ShellItem::name); }
    Ref<ShellItem> GetById(int id) const override { return Find(id, &ShellItem::id); }

    void Fields(FieldList& fields) override
    {
        Asset::Fields(fields);
        fields("content", m_content)("maxId", m_maxId)("freeIds", m_freeIds);
        // The names are derived from the content, so they are rebuilt only after reading, and
        // cleared first so that a second reading doesn't double them.
        if (!fields.IsReading())
            return;
        m_names.clear();
        for (const ShellItem& item : m_content)
        {
            m_names.push_back(item.name);
            // The search returns the first match. With the ids 3, 5, 3 the lookup for the last
            // entry finds the first one, and the differing address reveals the duplicate.
            if (&*GetById(item.id) != &item)
                Log::Error(Format("The shell database has the id {0} twice", item.id));
        }
    }

private:
    template<class Key> Ref<ShellItem> Find(const Key& key, Key ShellItem::*member) const
    {
        if (m_content.empty())
            return {};
        auto found = std::ranges::find(m_content, key, member);
        // An unknown key yields the first entry, not an empty reference. Only an empty database
        // gives none.
        return found == m_content.end() ? m_content.front() : *found;
    }

    mutable std::vector<ShellItem> m_content;   // entries carry run-time values
    std::vector<std::string> m_names;
    int m_maxId = 0;   // these two are notes for whoever adds entries
    std::vector<int> m_freeIds;
};

ENGINE_CLASS(ShellItemHolder)
}
