/*
 * Binds the keys of a mesh file to the fields of a part and of the whole description. Plain values
 * go straight into their fields, while keys with several spellings pass through a setter that
 * brings them into one form. The shape keys are read first, as the kind of body follows from which
 * of them is there.
 */
#include "engine/meshes/MeshPart.h"

#include "engine/resources/Fields.h"

namespace engine
{
namespace
{
using Numbers = MeshPart::Numbers;

/// Reads a short list of numbers into separate fields. Missing trailing ones keep their values.
void ReadNumbers(FieldList& fields, std::string_view name, std::initializer_list<float*> into)
{
    fields(
        name, [] { return Numbers(); },
        [&](const Numbers& numbers) {
            // Numbers and fields are paired in order, and surplus numbers are ignored. For
            // "repeat", [3, 2] sets the copies to 3 and CopyStep.x to 2 and leaves the other three
            // fields alone.
            auto from = numbers.begin();
            for (float* field : into)
                if (from != numbers.end())
                    *field = *from++;
        });
}
}

void MeshPart::Fields(FieldList& fields)
{
    // The key itself names the body and its value gives the size, so a later shape key would
    // replace an earlier one.
    for (const char* body : {"box", "wedge", "cylinder", "cone", "wheel", "sheet", "ground"})
        fields(
            body, [] { return Numbers(); }, [&](const Numbers& size) { Body = body, Size = size; });
    for (const char* body : {"lathe", "tube", "prism", "hull"})
        fields(
            body, [] { return std::vector<Numbers>(); },
            [&](const std::vector<Numbers>& points) { Body = body, Points = points; });
    fields("parts", Parts)("use", File);
    // Needs File, so it has to follow the line above. A part without a shape key refers to another
    // mesh if it names a file, and is a group otherwise.
    if (Body.empty())
        Body = File.empty() ? "parts" : "use";

    // ReadNumbers only fills floats, so the count takes a detour through one. It starts at 1 to
    // keep a single copy without the key.
    float copies = 1;
    ReadNumbers(fields, "repeat", {&copies, &CopyStep.x, &CopyStep.y, &CopyStep.z, &CopyTurn});
    Copies = Cut(copies);
    fields("at", At)("rotation", Turn)("open", Open)("loose", Loose)("fine", Fine);
    fields(
        "mirror", [] { return Json(); },
        [&](const Json& json) {
            Joined = json == Json("join");
            Mirrored = json.Bool();
        });

    fields(
        "color", [] { return Json(); },
        [&](const Json& json) {
            // An entry is a list of names or a single name; both become a list.
            auto names = [](const Json& entry) {
                std::vector<std::string> list;
                for (const Json& name : entry.Items())
                    list.push_back(name.Text());
                return list.empty() ? std::vector{entry.Text()} : list;
            };
            Colours.clear();
            for (const Json& entry : json.Items())
                Colours.push_back(names(entry));
            // A single colour is wrapped twice: "red" becomes {{"red"}}, while ["red", ["blue",
            // "grey"]] becomes {{"red"}, {"blue", "grey"}}.
            if (!json.IsList())
                Colours = {names(json)};
        });
    fields("paint", Paint)("glow", Glow)("vary", Vary)("rough", Rough);

    fields(
        "taper", [] { return Json(); },
        [&](const Json& json) {
            // One number tapers both directions alike; a list gives each its own.
            Taper.x = float((json.IsList() ? json.Items().at(0) : json).Number(1));
            Taper.y = json.IsList() ? float(json.Items().at(1).Number(1)) : Taper.x;
        });
    fields("bevel", Bevel)("end", End)("radius", Radius)("width", Width)("sides", Sides)("uneven", Uneven);
    float folds = 0;
    ReadNumbers(fields, "folds", {&folds, &FoldDepth});
    Folds = Cut(folds);

    fields("cell", Cell)("relief", Relief)("flat", Flat)("bank", Bank)("around", Around);
    ReadNumbers(fields, "rim", {&RimWidth, &RimHeight});
}

void MeshDescription::Fields(FieldList& fields)
{
    fields("seed", Seed)("paint", Paint)("parts", Parts);
    ReadNumbers(fields, "dust", {&DustHeight, &DustShare});
}
}
