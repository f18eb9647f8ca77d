/*
 * Lists the saved fields of an opacity group after its base's, and holds the class entries for it
 * and Clip.
 */
#include "engine/widgets/OpacityGroup.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Clip.h"

namespace engine
{
ENGINE_CLASS(OpacityGroup)
ENGINE_CLASS(Clip)

void OpacityGroup::Fields(FieldList& fields)
{
    RectPart::Fields(fields);
    fields("alpha", m_alpha)("catchesPointer", m_catchesPointer);
}
}
