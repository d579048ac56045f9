#pragma once

#include "TextureEd/MaterialEdits.h"
#include "materials/CTextureDoc.h"
#include "support/window/EditorFixture.h"

namespace zelto::test {

/// An empty scene, and what the materials editor does to its materials.
class MaterialEditsFixture : public testing::Test {
protected:
    TempFolder home;
    Preferences preferences{home.Path()};
    ScriptedUser user;
    FileSelector files{preferences.Get(), user};
    EditSession session{{preferences.Get(), files, user, MakeSceneMaterials}, preferences, user};
    MaterialEdits edits{session};
};

} // namespace zelto::test
