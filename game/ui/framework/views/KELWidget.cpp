/*
 * Wraps one image or text of the scene and shows values on it, with the value's type choosing the
 * effect. Set is the main way in: it applies colours and sizes at once, stores other values in
 * m_value and hands over to SetText, SetImage or SetFill, which read the stored value. For texts,
 * m_key keeps the untranslated key, so that Localize can start from it again, while the markup
 * flag tells translatable texts from typed ones. The free functions turn values into sprites or
 * numbers and collect the widgets below a scene object.
 */
#include "game/ui/framework/views/KELWidget.h"

#include "engine/render/Texture.h"
#include "engine/resources/Resources.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/PriceTag.h"
#include "game/ui/framework/views/DeliberatePress.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
namespace
{
/// A file name from a server or a player must not lead out of the folder of pictures.
bool IsPlainName(const std::string& name)
{
    // Passes icons/gold, but refuses /gold, ../gold and also a..b, as two dots are refused
    // wherever they stand.
    return !name.empty() && name[0] != '/' && name.find("..") == std::string::npos;
}

Ref<Sprite> SpriteFor(const Value& value)
{
    if (value.Is<Sprite>())
        return value.As<Sprite>();
    if (value.Is<Texture>())
        return Sprite::Make(value.As<Texture>());
    if (value.Is<std::vector<uint8_t>>())
    {
        auto bytes = value.As<std::vector<uint8_t>>();
        return Sprite::Decode({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    }
    // An empty name gives null without a warning; a refused name or a file that can't be loaded
    // gives null with one.
    std::string name = value.Or<std::string>("");
    Ref<Sprite> sprite = IsPlainName(name) ? Resources::Load<Sprite>(KELGUI::TexturesPath() + "/" + name) : nullptr;
    if (!sprite && !name.empty())
        KELDebug::Warning(KELDebug::Source::Widget, "Missing sprite {0}", name);
    return sprite;
}

bool IsPicture(const Value& value)
{
    return value.Is<Sprite>() || value.Is<Texture>() || value.Is<std::vector<uint8_t>>() || value.Is<std::string>();
}

// A float gives nullopt here, because SetFill reads it beforehand as a fraction, while these types
// are per cent.
std::optional<double> Number(const Value& value)
{
    if (value.Is<double>())
        return value.As<double>();
    if (value.Is<int>())
        return value.As<int>();
    if (value.Is<int64_t>())
        return double(value.As<int64_t>());
    return std::nullopt;
}

// Goes depth first, so a widget comes before those below it. An object with both an image and a
// text yields just the image. The parent itself is not looked at.
void CollectFreeWidgets(SceneObject& parent, std::vector<Ref<KELWidget>>& widgets)
{
    parent.ForEachChild([&](SceneObject& child) {
        if (child.Get<KELView>())
            return;   // a nested view owns the widgets below it
        if (Ref<Image> image = child.Get<Image>())
            widgets.push_back(New<KELWidget>(*image));
        else if (Ref<Text> text = child.Get<Text>())
            widgets.push_back(New<KELWidget>(*text));
        CollectFreeWidgets(child, widgets);
    });
}
}

std::vector<Ref<KELWidget>> KELTools::GetFreeWidgets(SceneObject& parent)
{
    std::vector<Ref<KELWidget>> widgets;
    CollectFreeWidgets(parent, widgets);
    return widgets;
}

// Each constructor sets one of m_text and m_image, which Widget relies on when it falls back to
// the image.
KELWidget::KELWidget(engine::Image& image) : m_image(image), m_name(image.Here().Name) {}
KELWidget::KELWidget(engine::Text& text) : m_text(text), m_name(text.Here().Name) {}

Graphic& KELWidget::Widget() const { return m_text ? static_cast<Graphic&>(*m_text) : *m_image; }
LayoutRect& KELWidget::Rect() const { return Widget().Rect(); }

void KELWidget::Set(const engine::Value& value, bool setNativeSize)
{
    if (value.IsEmpty())
        return;
    if (value.Is<Colour>())
        return SetColor(value.As<Colour>());
    if (value.Is<Vec2>())
        return SetSize(value.As<Vec2>());
    m_value = value;
    // A string on a filled image names a sprite; other values there go to SetFill as an amount.
    if (IsText())
        SetText();
    else if (m_image->Filled() == FillKind::None || value.Is<std::string>())
        SetImage(setNativeSize);
    else
        SetFill();
}

void KELWidget::SetText()
{
    if (!IsText())
        return KELDebug::Error(KELDebug::Source::Widget, "SetText: component should be of type Text ({0})", m_name);
    // Markup also marks the text as translatable, because Localize skips a text without it.
    m_text->SetMarkup(true);
    // A price puts a DeliberatePress on the view above, which PriceTag::Press looks for before it
    // gathers prices.
    if (const Ref<KELView> button = m_value.Is<PriceTag>() ? m_text->Here().GetAbove<KELView>() : nullptr)
        button->Here().GetOrAdd<DeliberatePress>();
    // The key is stored before translation, so that Localize can use it again in another language.
    m_key = m_value.IsEmpty() ? "" : m_value.Is<PriceTag>() ? m_value.As<PriceTag>()->Text() : m_value.Text();
    m_text->SetContent(std::string(Trimmed(KELGUI::Localize(m_key))));
}

// Needs a text widget, as m_text is used unchecked. m_key stays as it was; switching the markup
// off is what keeps Localize from replacing the typed text.
void KELWidget::SetPlain(const std::string& text)
{
    m_value = text;
    m_text->SetMarkup(false);
    m_text->SetContent(text);
}

void KELWidget::SetImage(bool setNativeSize)
{
    if (!IsImage())
        return KELDebug::Log(KELDebug::Source::Widget, "SetImage: component should be of type Image({0})", m_name);
    // Another type, such as a number on an unfilled image, leaves the sprite as it is.
    if (IsPicture(m_value))
        m_image->SetSprite(SpriteFor(m_value));
    if (setNativeSize)
        m_image->SetNativeSize();
}

void KELWidget::SetFill()
{
    if (!IsImage() || m_image->Filled() == FillKind::None)
        KELDebug::Error(KELDebug::Source::Widget,
            "SetFill: no component of type 'Image' found, or it's type is not 'Filled' ({0})", m_name);
    else if (m_value.Is<float>())
        m_image->SetFillAmount(m_value.As<float>());
    else if (std::optional<double> percent = Number(m_value))
        m_image->SetFillAmount(float(*percent / 100));
    else
        KELDebug::Error(KELDebug::Source::Widget, "SetFill: '{0}' is no number ({1})", m_value, m_name);
}

// Takes the shown text as the key if none is stored, so it must run before SetContent writes
// something else, or that text becomes the key.
const std::string& KELWidget::Key()
{
    if (m_key.empty())
        m_key = Content();
    return m_key;
}

void KELWidget::Localize()
{
    if (!IsText() || !m_text->HasMarkup())   // somebody has typed it
        return;
    const std::string text = KELGUI::Localize(Key());   // also logs a missing key
    // Other texts stay, because a window may have written to its label since, as the battle's score does.
    if (KELGUI::CanLocalize(Key()))
        m_text->SetContent(std::string(Trimmed(Replaced(text, "\\n", "\n"))));
}

std::string KELWidget::Content() const { return IsText() ? m_text->Content() : "component is not of type Text"; }
float KELWidget::Fill() const { return IsImage() && m_image->Filled() != FillKind::None ? m_image->FillAmount() : 0; }

Ref<Font> KELWidget::Font() const
{
    if (IsText())
        return m_text->Font();
    KELDebug::Error(KELDebug::Source::Widget, "GetFont: component should be of type Text ({0})", m_name);
    return {};
}

void KELWidget::SetFont(const Ref<engine::Font>& font)
{
    if (IsText())
        m_text->SetFont(font);
    else
        KELDebug::Error(KELDebug::Source::Widget, "SetFont: component should be of type Text ({0})", m_name);
}

float KELWidget::Alpha() const { return Color().a; }
void KELWidget::SetAlpha(float alpha) { Widget().SetTint(KELTools::SetAlpha(Color(), alpha)); }
Colour KELWidget::Color() const { return Widget().Tint(); }

// Without withAlpha the current alpha stays, so a widget hidden by Hide stays hidden.
void KELWidget::SetColor(Colour color, bool withAlpha)
{
    Widget().SetTint(withAlpha ? color : KELTools::SetAlpha(color, Alpha()));
}

void KELWidget::SetActiveChildren(bool active)
{
    for (const Ref<SceneObject>& child : Widget().Here().Children())
        child->SetActive(active);
}

Vec3 KELWidget::Position() const { return Rect().AnchoredPosition3(); }

void KELWidget::SetPos(Vec3 position, bool relative)
{
    if (relative)
        position += Position();
    // z is put to 0 for a relative move too.
    Rect().SetAnchoredPosition3({position.x, position.y, 0});
}

void KELWidget::SetPosX(float x, bool relative)
{
    Vec2 position = Rect().AnchoredPosition();
    Rect().SetAnchoredPosition({relative ? position.x + x : x, position.y});
}

void KELWidget::SetPosY(float y, bool relative)
{
    Vec2 position = Rect().AnchoredPosition();
    Rect().SetAnchoredPosition({position.x, relative ? position.y + y : y});
}

Vec3 KELWidget::Scale() const { return Widget().Here().LocalScale(); }

void KELWidget::SetScale(Vec2 scale, bool relative)
{
    if (relative)
        scale += Vec2{Scale().x, Scale().y};
    // Negative results become 0, so a scale can't mirror the widget: 1 plus a relative -3 gives 0.
    Widget().Here().SetLocalScale({std::max(scale.x, 0.f), std::max(scale.y, 0.f), 1});
}

Vec2 KELWidget::Size() const { return Rect().SizeDelta(); }

void KELWidget::SetSize(Vec2 size, bool relative)
{
    if (relative)
        size += Size();
    Rect().SetSizeDelta({std::max(size.x, 0.f), std::max(size.y, 0.f)});
}

Vec3 KELWidget::Rotation() const { return Widget().Here().Angles(); }

void KELWidget::SetRot(Vec3 angles, bool relative)
{
    Widget().Here().SetLocalAngles(relative ? Rotation() + angles : angles);
}

// The separator must be one character, since one is skipped behind each match. With "|", "a|b"
// gives before "a" and value "b", while "a|b|c|d" gives "a", "b" and the whole rest "c|d" as
// after.
KELWidget::Bordered KELWidget::GetBordered(const std::string& text, const std::string& separator)
{
    size_t first = text.find(separator);
    if (first == std::string::npos)
        return {"", text, ""};
    size_t second = text.find(separator, first + 1);
    if (second == std::string::npos)
        return {text.substr(0, first), text.substr(first + 1), ""};
    return {text.substr(0, first), text.substr(first + 1, second - first - 1), text.substr(second + 1)};
}
}
