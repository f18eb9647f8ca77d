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

    /// Shows a value. A Colour sets the colour and a Vec2 the size. A text widget shows any other value, translated if
    /// it is a key. An image takes a sprite, a texture, encoded image bytes or a sprite's name. A filled image also
    /// takes a number: a float is the fraction, other types are per cent.
    void Set(const engine::Value& value, bool setNativeSize = false);
    // These show the stored value again. On the wrong kind of widget they only write a log line.
    void SetText();
    void SetImage(bool setNativeSize = false);
    void SetFill();
    const engine::Value& Value() const { return m_value; }   // the last value set, except colours and sizes
    /// Returns a text widget's localisation key, which defaults to its initial text.
    const std::string& Key();
    void SetKey(const std::string& key) { m_key = key; }

    /// Shows a player's text as typed, without translating it or applying markup.
    void SetPlain(const std::string& text);
    /// Translates a text widget's key into the current language.
    void Localize();
    std::string Content() const;   // the displayed text
    float Fill() const;   // 0 unless it is a filled image
    engine::Ref<engine::Font> Font() const;
    void SetFont(const engine::Ref<engine::Font>& font);

    float Alpha() const;
    void SetAlpha(float alpha);
    engine::Colour Color() const;
    void SetColor(engine::Colour color, bool withAlpha = true);
    void Show() { SetAlpha(1); }
    void Hide() { SetAlpha(0); }
    /// Activates or deactivates the direct children of its object.
    void SetActiveChildren(bool active);

    // Geometry. With `relative`, the argument is added to the current value.
    engine::Vec3 Position() const;   // the anchored position
    void SetPos(engine::Vec3 position, bool relative = false);
    void SetPosX(float x, bool relative = false);
    void SetPosY(float y, bool relative = false);
    engine::Vec3 Scale() const;
    void SetScale(engine::Vec2 scale, bool relative = false);
    engine::Vec2 Size() const;   // the size delta
    void SetSize(engine::Vec2 size, bool relative = false);
    engine::Vec3 Rotation() const;   // Euler angles in world space
    void SetRot(engine::Vec3 angles, bool relative = false);

    struct Bordered
    {
        std::string before, value, after;
    };
    /// Splits "before|value|after". A text without separators is returned as the value.
    static Bordered GetBordered(const std::string& text, const std::string& separator);

private:
    engine::Ref<engine::Text> m_text;
    engine::Ref<engine::Image> m_image;
    std::string m_name;
    std::string m_key;   // empty until it is needed
    engine::Value m_value;
};
}
