// Writes the libraries that come with the program into the current folder.

#include "Recipes.h"
#include "materials/CTextureModel.h"
#include "materials/library/LibraryFile.h"

#include <fmt/format.h>

using namespace zelto;
using namespace zelto::recipes;

// Stops at the first library that cannot be written and returns 1; those already written stay.
int main()
{
    const std::pair<const char*, Parts> libraries[] = {
        {"Woods.ztx", Woods()}, {"Stones.ztx", Stones()},     {"Metals.ztx", Metals()},           {"Glass.ztx", Glass()},
        {"Skies.ztx", Skies()}, {"Everyday.ztx", Everyday()}, {kTemplateLibrary, NewMaterials()},
    };
    for (const auto& [file, materials] : libraries) {
        // A new model for each library, or the materials of the earlier ones would be written
        // again.
        CTextureModel model;
        for (const TreeItemPtr& material : materials)
            model.AddTopItem(material);
        // Clears away the file of an earlier run. The result is ignored, as there may be none.
        std::remove(file);
        if (!WriteTextureLibrary(file, model)) {
            fmt::print(stderr, "Cannot write {}\n", file);
            return 1;
        }
    }
    return 0;
}
