/*
 * Tries each code point up to 0x10ffff and collects those that the server accepts in a name but a
 * face of the default font has no glyph for.
 */
#include "engine/base/text/Text.h"
#include "engine/widgets/Font.h"
#include "server/Text.h"
#include "tests/EngineTest.h"

using namespace engine;

class NameLettersTest : public EngineTest
{
protected:
    NameLettersTest() { content = "content"; }
};

TEST_F(NameLettersTest, TheGamesFontHasAllLettersThatANameMayHave)
{
    Start();
    const Ref<Font> font = Font::Default();
    std::vector<uint32_t> missing;
    // The letter stands inside a name of six characters, so neither the length limits of 4 and 20
    // nor the trimming of blanks at the ends decides the result.
    for (char32_t letter = 1; letter <= 0x10ffff; ++letter)
        if (const std::string name = "Name" + ToUtf8({&letter, 1}) + "."; server::IsInFont(name))
            if (server::AcceptedName(name, 4, 20))
                for (Face face : Members<Face>())
                    if (font->Find(face, letter).number == 0)
                        missing.push_back(letter);
    EXPECT_EQ(missing, std::vector<uint32_t>());
}
