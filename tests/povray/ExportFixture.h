#pragma once

#include "materials/CTextureDoc.h"
#include "materials/PlainMaterial.h"
#include "povray/export/SceneExport.h"
#include "support/TestScene.h"

#include <filesystem>
#include <gmock/gmock.h>

namespace zelto::test {

/// A scene with materials and an export folder.
struct ExportScene : TestScene {
    ExportScene() : TestScene(MakeSceneMaterials) { std::filesystem::create_directories(state.PrintPathPOV); }

    void AddMaterial(std::string_view name, const PlainLook& look = {})
    {
        AsTextureDoc(doc.GetMaterials())->GetModel().AddTopItem(MakePlainMaterial(name, look));
    }

    /// Exports as "Demo.mdl" and gives the scene file.
    std::string Export()
    {
        EXPECT_TRUE(ExportPovScene(doc, "Demo.mdl", false));
        return Exported("demo.pov");
    }

    std::string Exported(std::string_view name) const { return ReadFile(state.PrintPathPOV + std::string(name)); }
};

} // namespace zelto::test
