/*
 * Lists the fields that graphics share, and limits a tint to 0..1 when code sets it.
 */
#include "engine/widgets/Graphic.h"

#include "engine/resources/Fields.h"

namespace engine
{
void Graphic::Fields(FieldList& fields)
{
    RectPart::Fields(fields);
    fields("color", m_colour)("takesPointer", m_takesPointer)("onTop", m_isOnTop);
}

void Graphic::SetTint(Colour colour)
{
    m_colour = {Limit01(colour.r), Limit01(colour.g), Limit01(colour.b), Limit01(colour.a)};
}
}
