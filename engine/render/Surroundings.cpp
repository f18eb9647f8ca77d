/*
 * Reads a scene's light from its file into one shared value, which other code gets through
 * Current(). The reader is registered during static initialisation.
 */
#include "engine/render/Surroundings.h"

#include "engine/base/Global.h"
#include "engine/resources/Fields.h"
#include "engine/scene/Scenes.h"

namespace engine
{
namespace
{
void Read(const Json& json, const std::string& file)
{
    Surroundings surroundings;
    if (!json.IsNull())
    {
        FieldContext context(file);
        FieldSource source(json, context, "light");
        FieldList fields(source);
        surroundings.Fields(fields);
        fields.CloseReading();
    }
    // Assigned for a null key too, so that such a scene gets the defaults and not the light of the
    // one before.
    Surroundings::Current() = surroundings;
}

const bool isRegistered = (Scenes::OnKey("light", Read), true);
}

Surroundings& Surroundings::Current()
{
    // Built at the first call, so it doesn't depend on the order in which static objects are
    // initialised.
    static Global<Surroundings> current;
    return *current;
}

void Surroundings::Fields(FieldList& fields)
{
    fields("sun", Sun)("sunColor", SunColour)("fromAbove", FromAbove)("fromBelow", FromBelow)("carLight", CarLight);
    fields("carSun", CarSun);
    fields("exposure", Exposure)("haze", Haze)("sky", Sky)("sand", Sand)("dust", Dust);
    fields("indoors", IsIndoors)("shadowSize", ShadowSize)("shadowAhead", ShadowAhead)("shadowPlace", ShadowPlace);
}

Vec3 Surroundings::SunDirection() const { return Rotation::FromAngles({Sun.x, Sun.y, 0}) * Vec3::Forward; }

Colour Surroundings::Shown(Colour colour, float sunlight, float upwards) const
{
    const Vec3 light = Lerp(FromBelow, FromAbove, upwards) + SunColour * sunlight;
    auto shown = [&](float part, float power) {
        // Squaring turns the colour as seen into roughly linear light.
        const float linear = part * part * power * Exposure;
        // Compresses bright light: a part of 1 with a power of 1 and an exposure of 0.6 gives 0.6
        // / 0.755 * 1.019, about 0.81. The limit is 1.019, so very strong light can exceed 1
        // slightly.
        return linear / (linear + 0.155f) * 1.019f;
    };
    return {shown(colour.r, light.x), shown(colour.g, light.y), shown(colour.b, light.z), colour.a};
}
}
