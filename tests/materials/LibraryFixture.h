/*
 * Turns short lists of names and reds into models and library files, and a model back into one
 * line of text, so that tests can state contents before and after in the same terms. Tests derive
 * from the fixture, which gives each its own folder and a user that records messages.
 */
#pragma once

#include "Trees.h"
#include "materials/library/LibraryFile.h"
#include "support/RecordingUser.h"
#include "support/TestFiles.h"

#include <fmt/format.h>

namespace zelto::test {

/// Names, each with the red of its color.
using Shades = std::vector<std::pair<std::string, double>>;

inline void Fill(CTextureModel& model, const Shades& shades)
{
    for (const auto& [name, red] : shades)
        model.AddTopItem(MakePlainMaterial(name, {.color = {red, 0, 0}}));
}

/// As in "Wood:1 Iron:2".
inline std::string Listed(const CTextureModel& model)
{
    std::string text;
    for (const TreeItemPtr& item : model.GetRoot().GetChildren())
        text +=
            fmt::format("{}{}:{}", text.empty() ? "" : " ", GetItemNode(*item).GetName(), GetDisplayColor(*item)->red);
    return text;
}

class LibraryFixture : public testing::Test {
protected:
    // Puts an empty file in place first, so the library is written over an existing one. Returns
    // the full path.
    std::string Store(const std::string& name, const Shades& shades) const
    {
        CTextureModel model;
        Fill(model, shades);
        WriteFile(folder.File(name), "");
        EXPECT_TRUE(WriteTextureLibrary(folder.File(name), model));
        return folder.File(name);
    }

    const TempFolder folder;
    RecordingUser user;
};

} // namespace zelto::test
