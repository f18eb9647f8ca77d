/*
 * Paints a sprite or a plain colour into the object's rectangle: whole, in nine slices, or cut to
 * a sector. For the straight fills the amount only shrinks the seen part, while the picture keeps
 * its full place, so it is revealed and not squeezed.
 */
#include "engine/widgets/Image.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/drawing/Painter.h"

namespace engine
{
ENGINE_CLASS(Image)

void Image::Fields(FieldList& fields)
{
    Graphic::Fields(fields);
    fields("sprite", m_sprite)("filled", m_filled)("amount", m_amount);
}

void Image::SetNativeSize()
{
    if (m_sprite)
        Rect().SetSize(m_sprite->Size());
}

void Image::Paint(Painter& painter) const
{
    Rectangle place = Rect().Rect();
    Rectangle seen = place;
    if (m_filled == FillKind::Horizontal)
        seen.width *= m_amount;
    else if (m_filled == FillKind::Vertical)
        seen.height *= m_amount;

    if (!m_sprite)
        return painter.Fill(seen, Shown());
    if (m_sprite->HasBorder() && m_filled != FillKind::Radial)
        return PaintSliced(painter, seen);
    // When only a part is shown, the whole sprite is needed larger: a part 0.25 wide on 50 units
    // asks for 200, times the detail.
    const Picture& whole = m_sprite->For(place.Size() / m_part.Size() * painter.Detail());
    Picture picture{whole.texture, whole.At(m_part.Min()), whole.At(m_part.Max())};
    if (m_filled == FillKind::Radial)
        PaintRadial(painter, picture);
    else
        painter.Fill(picture, place, Shown(), &seen);
}

/// Nine-slice: corners keep their size, edges are stretched one way, the middle both ways.
void Image::PaintSliced(Painter& painter, const Rectangle& seen) const
{
    const Picture& picture = m_sprite->For(m_sprite->Size() * painter.Detail());
    auto [left, top, right, bottom] = m_sprite->Border();
    Rectangle place = Rect().Rect();
    // Corners that don't fit shrink together: borders of 20 and 20 in a width of 30 give 0.75, so
    // each takes 15.
    float narrow =
        std::min({1.f, place.width / std::max(left + right, 0.01f), place.height / std::max(top + bottom, 0.01f)});
    float xs[] = {place.x, place.x + left * narrow, place.Max().x - right * narrow, place.Max().x};
    // From top to bottom, to match the picture's rows, though y grows upwards.
    float ys[] = {place.Max().y, place.Max().y - top * narrow, place.y + bottom * narrow, place.y};
    Vec2 size = m_sprite->Size();
    float us[] = {0, left / size.x, 1 - right / size.x, 1};
    float vs[] = {0, top / size.y, 1 - bottom / size.y, 1};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
        {
            Picture part{picture.texture, picture.At({us[column], vs[row]}), picture.At({us[column + 1], vs[row + 1]})};
            painter.Fill(
                part, {xs[column], ys[row + 1], xs[column + 1] - xs[column], ys[row] - ys[row + 1]}, Shown(), &seen);
        }
}

void Image::PaintRadial(Painter& painter, const Picture& picture) const
{
    constexpr Vec2 middle{0.5f, 0.5f};
    constexpr Vec2 corners[] = {{1, 1}, {1, 0}, {0, 0}, {0, 1}};   // clockwise, at 45, 135, 225 and 315 degrees
    std::vector<Vec2> seen{middle, {0.5f, 1}};
    // A corner joins once the sweep has passed it: 0.5 sweeps 180 degrees, which adds the two
    // right corners.
    for (int i = 0; i < 4 && m_amount * 360 > 45 + float(i) * 90; ++i)
        seen.push_back(corners[i]);
    Vec2 way{std::sin(m_amount * 2 * pi), std::cos(m_amount * 2 * pi)};
    // Lengthens the direction to the edge of the square: at 0.125 it ends in the corner (1, 1).
    seen.push_back(middle + way * (0.5f / std::max(std::abs(way.x), std::abs(way.y))));
    painter.Cut(picture, Rect().Rect(), seen, Shown());
}
}
