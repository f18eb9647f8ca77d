#pragma once

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/resources/Asset.h"

namespace KV
{
class KELView;

/// The part of the UI that writes a log line.
ENGINE_ENUM(KELDebugSource, Animation = 0, Controller = 1, Core = 2, Editor = 3, Events = 4, Input = 5, Manager = 6,
    Model = 7, Params = 8, Registration = 9, Setup = 10, Sound = 11, Temp = 12, View = 13, ViewAnimation = 14,
    ViewEvent = 15, ViewState = 16, Widget = 17, NIMBOInput = 18, Logic = 19)

/// The UI's debug log. A data asset sets the enabled sources, their colours, and the text filters.
class KELDebug final : public engine::Asset
{
public:
    using Source = KELDebugSource;

    /// The settings of one source.
    struct Item
    {
        Source type = Source::Core;
        bool enabled = false;
        engine::Colour color{0.565f, 0.565f, 0.565f, 1};

        void Fields(engine::FieldList& fields);
    };

    /// The text takes up to ten values, as "{0}" to "{9}". It is formatted only if the line will be written. A pointer
    /// to a parameter bag is shown as the bag's contents.
    template<class... A> static void Log(Source source, std::string_view text, const A&... values)
    {
        Write(engine::LogKind::Info, source, text, {engine::Value(values)...});
    }
    template<class... A> static void Log(Source source, const KELView& view, std::string_view text, const A&... values)
    {
        Write(engine::LogKind::Info, source, view, text, {engine::Value(values)...});
    }
    template<class... A> static void Warning(Source source, std::string_view text, const A&... values)
    {
        Write(engine::LogKind::Warning, source, text, {engine::Value(values)...});
    }
    template<class... A>
    static void Warning(Source source, const KELView& view, std::string_view text, const A&... values)
    {
        Write(engine::LogKind::Warning, source, view, text, {engine::Value(values)...});
    }
    template<class... A> static void Error(Source source, std::string_view text, const A&... values)
    {
        Write(engine::LogKind::Error, source, text, {engine::Value(values)...});
    }

    /// Returns whether plain lines of this source are written, so callers can skip building an expensive text.
    static bool IsHeard(Source source);

    /// Loads the asset. Before that the log is silent.
    static void GetInstance();
    static std::string GetStringFormat(std::string_view text, const engine::ValueList& values);

    bool HasFilter() const;
    void Fields(engine::FieldList& fields) override;

private:
    static void Write(engine::LogKind kind, Source source, std::string_view text, const engine::ValueList& values);
    static void Write(engine::LogKind kind, Source source, const KELView& view, std::string_view text,
        const engine::ValueList& values);
    const Item* Find(Source source) const;
    bool Passes(std::string_view text, std::string_view viewID) const;
    void Print(engine::LogKind kind, Source source, const std::string& text, const std::string& viewID) const;

    bool m_enabled = true;
    std::string m_force = ">>>";   // a text that contains it passes every filter
    std::vector<std::string> m_filter;   // if set, only texts that contain one of these pass
    std::vector<std::string> m_ignore;   // texts that contain one of these don't pass
    engine::Colour m_mainColor{0, 0.5f, 0.5f, 1};
    engine::Colour m_contextColor{0.565f, 0.565f, 0.565f, 1};
    bool m_alwaysShowWarnings = false;
    bool m_alwaysShowErrors = true;
    std::vector<Item> m_items;

    static inline engine::Global<engine::Ref<KELDebug>> m_instance;
};
}
