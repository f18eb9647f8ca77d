/*
 * Finds the font file and glyph for a letter in one of three faces. Loading turns the names of
 * each face into files, in order, and a lookup asks them one after another and stores its answer
 * with the face. The first file found stands in for letters that none has.
 */
#include "engine/widgets/Font.h"

#include "engine/base/Global.h"
#include "engine/base/objects/Creatable.h"
#include "engine/base/text/Text.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"

namespace engine
{
ENGINE_CLASS(Font)

void Font::Fields(FieldList& fields)
{
    Asset::Fields(fields);
    fields("heading", m_faces[0].names)("text", m_faces[1].names)("bold", m_faces[2].names);
}

void Font::StepLoad()
{
    for (LoadedFace& face : m_faces)
        for (const std::string& name : face.names)
            if (const FontFile* file = FontFile::Find(name))
                face.files.push_back(file);
}

namespace
{
Global<std::string> defaultPath;

char32_t Capital(char32_t letter) { return CodePoints(Upper(ToUtf8(std::u32string_view(&letter, 1))))[0]; }
}

Ref<Font> Font::Default() { return Resources::Load<Font>(*defaultPath); }

void Font::SetDefault(const std::string& path) { defaultPath = path; }

const FontFile* Font::MainFile(Face face) const
{
    const std::vector<const FontFile*>& files = m_faces[size_t(face)].files;
    return files.empty() ? nullptr : files[0];
}

Font::Glyph Font::Find(Face face, char32_t letter) const
{
    const LoadedFace& loaded = m_faces[size_t(face)];
    // The entry is made before the search, so a letter without a glyph is searched only once too.
    auto [known, isNew] = loaded.glyphs.try_emplace(letter);
    for (size_t i = 0; isNew && !known->second.file && i < loaded.files.size(); ++i)
    {
        if (int number = loaded.files[i]->GlyphOf(letter))
            known->second = {loaded.files[i], number};
        // The first file is asked for the letter as given, the later ones for its capital; the
        // stored key stays the given letter.
        if (face == Face::Heading)
            letter = Capital(letter);   // headings have capitals only, whatever file they come from
    }
    if (!known->second.file)
        known->second.file = MainFile(face);
    return known->second;
}
}
