#pragma once

#include "engine/base/Enum.h"
#include "engine/resources/Asset.h"
#include "engine/widgets/drawing/FontFile.h"

#include <array>

namespace engine
{
ENGINE_ENUM(Face, Heading, Text, Bold)

/// A font with three faces, so that code can set one font for all texts of a view and each keeps its face. A face is a
/// list of font files; later ones are fallbacks for missing glyphs.
class Font final : public Asset
{
public:
    struct Glyph
    {
        const FontFile* file = nullptr;
        int number = 0;
    };
    /// Returns the glyph, or the main file's missing-glyph sign when no file has it.
    Glyph Find(Face face, char32_t letter) const;
    /// The file that gives the lines of a face their height; none when the system lacks the font.
    const FontFile* MainFile(Face face) const;

    /// The project's font, for texts that name none.
    static Ref<Font> Default();
    static void SetDefault(const std::string& path);

    void Fields(FieldList& fields) override;
    void StepLoad() override;

private:
    struct LoadedFace
    {
        std::vector<std::string> names;
        std::vector<const FontFile*> files;
        mutable std::unordered_map<char32_t, Glyph> glyphs;
    };
    std::array<LoadedFace, 3> m_faces;
};
}
