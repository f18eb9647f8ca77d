#pragma once

#include "engine/base/Value.h"

namespace engine
{
class Font;
class Graphic;
class Image;
class LayoutRect;
class Text;
}

namespace KV
{
/// A named image or text of a view. The type of the value that is set decides how it is shown.
class KELWidget final : public engine::Object
{
public:
    explicit KELWidget(engine::Image& image);
    explicit KELWidget(engine::Text& text);

    const std::string& Name() const { return m_name; }
    bool IsText() const { return bool(m_text); }
    bool IsImage() const { return bool(m_image); }
    engine::Ref<engine::Text> Text() const { return m_text; }
    engine::Ref<engine::Image> Image() const { return m_image; }
    engine::Graphic& Widget() const;
    engine::LayoutRect& Rect() const;

    /// A colour and a size (two numbers) change just that. A text shows any other value, as a key of the localisation
    /// when it is one. A picture shows a sprite, a texture, bytes of a picture, or the sprite of that name. One that is
    /// filled takes a number: a float is the share, any other kind per cent.
    void Set(const engine::Value& value, bool setNativeSize = false);
    const engine::Value& Value() const { return m_value; }   // the last one that is no colour and no size
    /// Of a text: what it shows in every language.
    const std::string& Key();
    void SetKey(const std::string& key) { m_key = key; }

    /// Shows a player's text as typed, without translating it or applying markup.
    void SetPlain(const std::string& text);
    /// Shows its key in the present language.
    void Localize();
    std::string Content() const;   // of a text, as it is seen
    float Fill() const;   // 0 for a picture that isn't filled
    engine::Ref<engine::Font> Font() const;
    void SetFont(const engine::Ref<engine::Font>& font);

    float Alpha() const;
    void SetAlpha(float alpha);
    engine::Colour Color() const;
    void SetColor(engine::Colour color, bool withAlpha = true);
    void Show() { SetAlpha(1); }
    void Hide() { SetAlpha(0); }
    /// The objects on its own one.
    void SetActiveChildren(bool active);

    // What is relative is added to the present value.
    engine::Vec3 Position() const;   // anchored
    void SetPos(engine::Vec3 position, bool relative = false);
    void SetPosX(float x, bool relative = false);
    void SetPosY(float y, bool relative = false);
    engine::Vec3 Scale() const;
    void SetScale(engine::Vec2 scale, bool relative = false);
    engine::Vec2 Size() const;   // the size delta
    void SetSize(engine::Vec2 size, bool relative = false);
    engine::Vec3 Rotation() const;   // degrees, in the world
    void SetRot(engine::Vec3 angles, bool relative = false);

    struct Bordered
    {
        std::string before, value, after;
    };
    /// The parts of "before|value|after". Without separators all of it is the value.
    static Bordered GetBordered(const std::string& text, const std::string& separator);

private:
    void SetText();
    void SetImage(bool setNativeSize);
    void SetFill();

    engine::Ref<engine::Text> m_text;
    engine::Ref<engine::Image> m_image;
    std::string m_name;
    std::string m_key;   // empty until it is needed
    engine::Value m_value;
    bool m_isPlain = false;
};
}
