#pragma once

#include "engine/base/objects/Object.h"
#include "engine/base/text/Json.h"
#include "game/interfaces/chat/ActionButtonType.h"

namespace KV
{
/// A button of a server notification.
class ActionButton : public engine::Object
{
public:
    /// From { "button": the kind's name, "action": { … } }.
    static engine::Ref<ActionButton> Create(const engine::Json& button);

    virtual ActionButtonType Type() const { return m_type; }
    void SetType(ActionButtonType type) { m_type = type; }
    const std::string& Title() const { return m_title; }   // a text key
    virtual void Apply() {}
    virtual void Init(const engine::Json& action) {}

private:
    ActionButtonType m_type = ActionButtonType::None;
    std::string m_title;
};

/// Accepts the notification. The server acts on the report.
class AcquireButton final : public ActionButton
{
};

class CloseButton final : public ActionButton
{
};

/// Opens a web page in the browser.
class URLButton final : public ActionButton
{
public:
    ActionButtonType Type() const override { return ActionButtonType::Proceed; }
    void Apply() override;
    void Init(const engine::Json& action) override;

private:
    std::string m_url;
};
}
