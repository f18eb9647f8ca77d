/*
 * Draws a sprite from a JSON list of shapes at whatever pixel size is asked for. Draw maps the
 * drawing's canvas to the raster, and DrawInto goes through the shapes in order, so later ones
 * cover or erase earlier ones. A shape becomes an outline in canvas units, which is copied to each
 * of its places and then moved to pixels. A shape with "use" draws another sprite's drawing
 * instead, recursively, with a Frame that carries the transform, the inherited colour and the
 * chain of users.
 */
#include "engine/widgets/drawing/SpriteDrawing.h"

#include "engine/base/Log.h"
#include "engine/base/text/Text.h"
#include "engine/resources/Resources.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/drawing/Shapes.h"
#include "engine/widgets/drawing/TextLayout.h"

namespace engine
{
namespace
{
constexpr float naturalSize = 64;   // of a picture that names neither size nor canvas

float NumberAt(const Json& list, size_t place, float fallback = 0)
{
    return place < list.Count() ? float(list.Items()[place].Number(fallback)) : fallback;
}

Vec2 PointOf(const Json& list, Vec2 fallback = {})
{
    return list.IsList() ? Vec2{NumberAt(list, 0), NumberAt(list, 1)} : fallback;
}

/// One number for all, or four.
std::array<float, 4> FourOf(const Json& json)
{
    if (!json.IsList())
        return {float(json.Number()), float(json.Number()), float(json.Number()), float(json.Number())};
    return {NumberAt(json, 0), NumberAt(json, 1), NumberAt(json, 2), NumberAt(json, 3)};
}

Contour PointsOf(const Json& list)
{
    Contour points;
    for (const Json& point : list.Items())
        points.push_back(PointOf(point));
    return points;
}

/// Moves, turns, scales and mirrors points.
struct Placing
{
    Vec2 right{1, 0}, down{0, 1}, origin;

    Vec2 operator*(Vec2 point) const { return right * point.x + down * point.y + origin; }
    // The right operand is applied first. `right` and `down` are directions, so the origin that
    // the product adds to them is taken off again.
    Placing operator*(const Placing& first) const
    {
        return {*this * first.right - origin, *this * first.down - origin, *this * first.origin};
    }
    static Placing Turn(float degrees, Vec2 about)
    {
        float c = std::cos(degrees * toRadians), s = std::sin(degrees * toRadians);
        Placing turn{{c, s}, {-s, c}, {}};
        // Chosen so that `about` stays where it is. A quarter turn about (32, 32) gets origin (64,
        // 0) and takes the top point (32, 0) to (64, 32), clockwise on the screen.
        turn.origin = about - turn * about;
        return turn;
    }
};

/// Every place where a shape stands: turned, then repeated, then mirrored.
std::vector<Placing> PlacesOf(const Json& shape, Vec2 middle)
{
    Vec2 pivot = PointOf(shape["pivot"], middle);
    Placing turned = Placing::Turn(float(shape["turn"].Number()), pivot);
    const Json& repeat = shape["repeat"];
    std::vector<Placing> places;
    // "repeat" holds a count, a step in x and y, and a turn. Copy i gets i times the step and the
    // turn, so a count of 3 with step 10 stands at 0, 10 and 20. Without it there is one copy.
    for (int i = 0; i < std::max(int(NumberAt(repeat, 0)), 1); ++i)
    {
        Placing copy = Placing::Turn(NumberAt(repeat, 3) * float(i), pivot) * turned;
        copy.origin += Vec2{NumberAt(repeat, 1), NumberAt(repeat, 2)} * float(i);
        places.push_back(copy);
    }
    // The count is taken before the loop, as the list grows while it runs. Mirroring about the
    // pivot's x takes 10 to 54 when the pivot is at 32. It also reverses the winding, which the
    // rasteriser accepts.
    for (size_t i = 0, count = places.size(); shape["mirror"].Bool() && i < count; ++i)
        places.push_back(Placing{{-1, 0}, {0, 1}, {2 * pivot.x, 0}} * places[i]);
    return places;
}

/// `at` is the middle, `height` that of the capitals.
std::vector<Contour> TextOutline(const std::string& text, Vec2 at, float height)
{
    std::vector<Contour> outline;
    Ref<Font> font = Font::Default();
    const FontFile* main = font ? font->MainFile(Face::Heading) : nullptr;
    if (!main)
        return outline;
    // Measures how high an H is at size 1, to find the size that gives capitals the wanted height:
    // if it is 0.7, a height of 14 needs size 20.
    float capital = 0;
    for (const Contour& contour : main->Outline(main->GlyphOf('H')))
        for (Vec2 corner : contour)
            capital = std::max(capital, corner.y);

    TextLayout laid(text, {font, Face::Heading, height / std::max(capital, 0.01f)});
    for (const TextLayout::Letter& letter : laid.Lines()[0].letters)
        for (Contour& contour : letter.glyph.file->Outline(letter.glyph.number))
        {
            // Font outlines have y upwards from the baseline, so y is flipped and the baseline put
            // half the height below the middle. Half of the text's width is taken off to centre
            // it.
            for (Vec2& corner : contour)
                corner = at +
                    Vec2{letter.x - laid.Width() / 2 + corner.x * letter.size, height / 2 - corner.y * letter.size};
            outline.push_back(std::move(contour));
        }
    return outline;
}

std::vector<Contour> OutlineOf(const Json& shape)
{
    float from = shape["part"].IsList() ? NumberAt(shape["part"], 0) : 0;
    float to = shape["part"].IsList() ? NumberAt(shape["part"], 1) : 360;
    float stroke = float(shape["stroke"].Number());
    std::vector<Contour> outline;
    // The first key found in this order decides the shape; with none of them the outline stays
    // empty and nothing is drawn. A line returns at once because its stroke is its width, and
    // needs two points for shapes::Line.
    if (const Json* box = shape.Find("box"))
    {
        Rectangle place{NumberAt(*box, 0), NumberAt(*box, 1), NumberAt(*box, 2), NumberAt(*box, 3)};
        float radius = float(shape["round"].Number());
        outline = {radius > 0 ? shapes::RoundBox(place, radius) : shapes::Box(place, FourOf(shape["cut"]))};
    }
    else if (const Json* circle = shape.Find("circle"))
        outline = {shapes::Circle(PointOf(*circle), NumberAt(*circle, 2), from, to)};
    else if (const Json* ring = shape.Find("ring"))
        outline = shapes::Ring(PointOf(*ring), NumberAt(*ring, 2), NumberAt(*ring, 3), from, to);
    else if (const Json* poly = shape.Find("poly"))
        outline = {PointsOf(*poly)};
    else if (const Json* line = shape.Find("line"); line && line->Count() > 1)
        return {shapes::Line(PointsOf(*line), stroke)};
    else if (const Json* text = shape.Find("text"))
        outline = TextOutline(
            text->IsText() ? text->Text() : text->NumberText(), PointOf(shape["at"]), float(shape["height"].Number()));
    // For the other shapes a stroke replaces the filled area by a band centred on the outline,
    // half inside and half outside.
    if (stroke <= 0)
        return outline;

    std::vector<Contour> edges;
    for (const Contour& contour : outline)
        for (Contour& edge : shapes::Edge(contour, stroke))
            edges.push_back(std::move(edge));
    return edges;
}
}

struct SpriteDrawing::Frame
{
    const SpriteDrawing& drawing;
    Placing toPixels;
    Colour colour;   // of shapes that have none of their own
    const Frame* user = nullptr;   // of the drawing that uses this one
    int depth = 0;   // of uses

    // Follows the users up to the outermost drawing. Each Frame lives on the stack of the call
    // that made it, so the pointers hold while the inner drawing runs.
    bool IsWithin(const SpriteDrawing& other) const { return &drawing == &other || (user && user->IsWithin(other)); }
};

SpriteDrawing::SpriteDrawing(const Json& description, const std::string& file)
    : m_shapes(description["shapes"]),
      m_file(file)
{
    // A sprite of "/resources/UI/Textures+signs.sprites.json" belongs to the folder "/resources/UI/Textures/".
    m_folder = file.substr(0, file.find_first_of("+.", file.rfind('/'))) + "/";
    const Json& canvas = description["canvas"];
    const Json& size = description["size"];
    // Size and canvas stand in for each other: a size of 128 by 32 alone gives a canvas of 128 by
    // 32, and with neither both are 64 by 64.
    m_canvas = PointOf(canvas, PointOf(size, {naturalSize, naturalSize}));
    m_size = PointOf(size, m_canvas);
    auto [left, top, right, bottom] = FourOf(description["border"]);
    m_border = {left, top, right, bottom};
}

std::vector<uint8_t> SpriteDrawing::Draw(int width, int height) const
{
    Raster raster(width, height);
    // Each axis has its own scale: a canvas of 64 by 64 drawn at 128 by 32 is stretched by 2 and
    // 0.5.
    Placing toPixels{{float(width) / m_canvas.x, 0}, {0, float(height) / m_canvas.y}, {}};
    DrawInto(raster, {*this, toPixels, Colour::White});
    return raster.Pixels();
}

void SpriteDrawing::DrawInto(Raster& raster, const Frame& frame) const
{
    for (const Json& shape : m_shapes.Items())
    {
        if (shape.Find("use"))
            DrawOther(raster, frame, shape);
        else
            DrawShape(raster, frame, shape);
    }
}

void SpriteDrawing::DrawShape(Raster& raster, const Frame& frame, const Json& shape) const
{
    std::vector<Contour> outline = OutlineOf(shape);
    Colour colour = Palette::Find(shape["fill"].Text()).value_or(frame.colour);
    float hole = float(shape["hole"].Number());
    // Each place is blended on its own, so translucent copies add up where they overlap. A hole
    // erases from all that the raster holds so far, not just from the shape before it.
    for (const Placing& place : PlacesOf(shape, m_canvas / 2))
    {
        Placing toPixels = frame.toPixels * place;
        std::vector<Contour> placed = outline;
        for (Contour& contour : placed)
            for (Vec2& corner : contour)
                corner = toPixels * corner;
        if (hole > 0)
            raster.CutOut(placed, hole);
        else
            raster.Fill(placed, colour);
    }
}

void SpriteDrawing::DrawOther(Raster& raster, const Frame& frame, const Json& shape) const
{
    const std::string& name = shape["use"].Text();
    Ref<Sprite> other = Resources::Load<Sprite>(name.find('/') == std::string::npos ? m_folder + name : name);
    const SpriteDrawing* drawing = other ? other->Drawing() : nullptr;
    if (!drawing)
        return Log::Error(m_file + ": there is no drawing " + name);
    // Refused before drawing, since following a circle of uses would never end. The depth limit
    // below also bounds chains in which no drawing is found twice.
    if (frame.IsWithin(*drawing))
        return Log::Error(m_file + ": " + name + " uses itself");
    constexpr int deepest = 20;   // six times as deep as any of the game's
    if (frame.depth == deepest)
        return Log::Error(m_file + ": drawings use each other without end, as " + name);

    float scale = float(shape["scale"].Number(1));
    // Puts the middle of the other drawing's canvas at "at". With "at" (32, 32), scale 0.5 and a
    // canvas of 64, the origin is 16 and the drawing spans 16 to 48.
    Placing moved{{scale, 0}, {0, scale}, PointOf(shape["at"], m_canvas / 2) - drawing->m_canvas * (scale / 2)};
    Colour colour = Palette::Find(shape["fill"].Text()).value_or(frame.colour);
    float hole = float(shape["hole"].Number());
    for (const Placing& place : PlacesOf(shape, m_canvas / 2))
    {
        Frame inner{*drawing, frame.toPixels * place * moved, colour, &frame, frame.depth + 1};
        // Without holes, drawing straight into the raster gives the same result as laying a
        // finished picture over it, and saves a raster. As a hole, the whole drawing is needed
        // first, because its combined alpha says how much to erase.
        if (hole <= 0 && !drawing->HasHoles())
        {
            drawing->DrawInto(raster, inner);
            continue;
        }
        // A separate raster, so that its holes don't erase other shapes.
        Raster whole(raster.Width(), raster.Height());
        drawing->DrawInto(whole, inner);
        if (hole > 0)
            raster.CutOut(whole, hole);
        else
            raster.Lay(whole);
    }
}

bool SpriteDrawing::HasHoles() const
{
    // Looks at this drawing's own shapes. Holes in drawings that it uses are kept apart by
    // DrawOther one level further down.
    return std::ranges::any_of(m_shapes.Items(), [](const Json& shape) { return shape.Find("hole"); });
}
}
