/*
 * Copies an enumeration's class name and its member names, in the order of its table, into a plain
 * object, so that tabs can be handled without a template on the enumeration.
 */
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/objects/Class.h"
#include "engine/base/objects/Object.h"

namespace KV
{
/// The members of an enumeration as the tabs of a PanelTitle.
struct TitleTabs final : engine::Object
{
    template<engine::NamedEnum E> static engine::Ref<TitleTabs> Of()
    {
        auto tabs = engine::New<TitleTabs>();
        tabs->type = engine::Class::Of<E>().Name();
        for (const engine::EnumTable::Member& member : engine::TableOf<E>().Members())
            tabs->names.push_back(member.name);
        return tabs;
    }

    std::string type;
    std::vector<std::string> names;
};
}
