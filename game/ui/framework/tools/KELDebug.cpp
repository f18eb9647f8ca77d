/*
 * Filters and colours the UI's log lines by the settings of one KELDebug asset, which GetInstance
 * loads into the shared m_instance. A line goes through Write, which first asks whether its source
 * is heard, then fills in the values, then lets Passes judge the finished text and the view's ID,
 * and at last has Print colour it and hand it to the engine's log. Until the asset is loaded,
 * Write drops its lines and IsHeard answers false.
 */
#include "game/interfaces/ui/KELDebug.h"

#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Prefs.h"
#include "engine/resources/Resources.h"
#include "game/core/log/Secrets.h"
#include "game/core/text/TextTools.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(KELDebug)

namespace
{
bool HasOneOf(std::string_view text, const std::vector<std::string>& parts)
{
    // Empty parts are skipped because find("") succeeds in any text, so one blank entry in the
    // asset would match every line.
    return std::ranges::any_of(
        parts, [&](const std::string& part) { return !part.empty() && text.find(part) != std::string_view::npos; });
}
}

void KELDebug::Item::Fields(FieldList& fields) { fields("enabled", enabled)("type", type)("color", color); }

void KELDebug::Fields(FieldList& fields)
{
    Asset::Fields(fields);
    fields("enabled", m_enabled)("force", m_force)("filter", m_filter)("ignore", m_ignore)("mainColor", m_mainColor)(
        "contextColor", m_contextColor)("alwaysShowWarnings", m_alwaysShowWarnings)(
        "alwaysShowErrors", m_alwaysShowErrors)("items", m_items);
}

void KELDebug::GetInstance()
{
    std::string path = Prefs::Text("KELDebugPath", "Entities/UI/KELDebug");
    m_instance = Resources::Load<KELDebug>(path);
    if (!*m_instance)
        return Error(Source::Core, "You need to setup KELDebug.asset");
    // The engine's log gets this line whatever the asset says; the next one is subject to the
    // switches just loaded.
    engine::Log::Info("KELDebug instance loaded at path: " + path);
    Log(Source::Core, "KELDebug instance loaded at path: {0}", path);
}

std::string KELDebug::GetStringFormat(std::string_view text, const ValueList& values)
{
    // Ten values still pass. The complaint goes straight to the engine's log, not back through
    // this class and its formatting.
    if (values.size() > 10)
    {
        engine::Log::Error("Unsupported number of params: " + std::to_string(values.size()));
        return "";
    }
    ValueList shown;
    // Parameter bags are turned into their own text first; other values go to the formatter as
    // they are.
    for (const Value& value : values)
        shown.push_back(value.Is<KELParams>() ? Value(value.As<KELParams>()->ToString()) : value);
    // Secrets are hidden after filling in, so that the ones brought by the values are covered as
    // well as those in the text.
    if (std::optional<std::string> filled = TryFormat(text, shown))
        return Secrets::Hidden(*filled);
    // The message has no placeholders, so formatting it needs no values and cannot fail for the
    // reason that led here.
    constexpr const char* failure = "KELDebug format exception";
    Error(Source::Core, failure);
    return failure;
}

bool KELDebug::HasFilter() const
{
    // A list of nothing but blank entries counts as no filter; otherwise it would hide every line,
    // as blanks match nothing.
    return std::ranges::any_of(m_filter, [](const std::string& part) { return !part.empty(); });
}

// Returns null for a source without an item, which IsHeard takes as silent and Print as a reason
// to use the context colour.
const KELDebug::Item* KELDebug::Find(Source source) const
{
    auto found = std::ranges::find(m_items, source, &Item::type);
    return found == m_items.end() ? nullptr : &*found;
}

bool KELDebug::IsHeard(Source source)
{
    const Ref<KELDebug>& log = *m_instance;
    const Item* item = log && log->m_enabled ? log->Find(source) : nullptr;
    return item && item->enabled;
}

void KELDebug::Write(LogKind kind, Source source, std::string_view text, const ValueList& values)
{
    const Ref<KELDebug>& log = *m_instance;
    if (!log)
        return;
    // The two overrides work even when the asset's master switch is off, since that switch is
    // checked only in IsHeard.
    bool always =
        (kind == LogKind::Warning && log->m_alwaysShowWarnings) || (kind == LogKind::Error && log->m_alwaysShowErrors);
    if (!always && !IsHeard(source))
        return;
    // Formatting waits until the source is known to be heard, and Passes needs the filled text, so
    // a filter can also match a value.
    std::string whole = GetStringFormat(text, values);
    if (always || log->Passes(whole, ""))
        log->Print(kind, source, whole, "");
}

/// For lines with a view, the master switch also silences warnings.
void KELDebug::Write(LogKind kind, Source source, const KELView& view, std::string_view text, const ValueList& values)
{
    const Ref<KELDebug>& log = *m_instance;
    if (!log || !log->m_enabled)
        return;
    // Errors have no override here: with a view they need a heard source and must get through
    // Passes.
    bool always = kind == LogKind::Warning && log->m_alwaysShowWarnings;
    if (!always && !IsHeard(source))
        return;
    std::string whole = GetStringFormat(text, values);
    if (always || log->Passes(whole, view.ID()))
        log->Print(kind, source, whole, view.ID());
}

// The order decides: the force mark beats the ignore list, and the ignore list beats the filter.
// With "Shop" ignored and "Price" in the filter, "Shop Price" is dropped, unless it also holds the
// force mark.
bool KELDebug::Passes(std::string_view text, std::string_view viewID) const
{
    if (HasOneOf(text, {m_force}) || HasOneOf(viewID, {m_force}))
        return true;
    if (HasOneOf(text, m_ignore) || HasOneOf(viewID, m_ignore))
        return false;
    return !HasFilter() || HasOneOf(text, m_filter) || HasOneOf(viewID, m_filter);
}

void KELDebug::Print(LogKind kind, Source source, const std::string& text, const std::string& viewID) const
{
    const Item* item = Find(source);
    // An override can bring a source without an item this far, hence the fallback colour.
    std::string line = FormatString("KEL" + NameOf(source) + ": ", m_mainColor) + (viewID.empty() ? "" : " ") +
        FormatString(text, item ? item->color : m_contextColor);
    if (!viewID.empty())
        line += " " + FormatString(viewID, m_contextColor);
    // The mark is a signal for Passes only, so it is taken out of the line before printing.
    if (!m_force.empty())
        line = Replaced(line, m_force, "");

    if (kind == LogKind::Error)
        engine::Log::Error(line);
    else if (kind == LogKind::Warning)
        engine::Log::Warning(line);
    else
        engine::Log::Info(line);
}
}
