/*
 * Checks the pages for meshes and triangle meshes. The first test follows a list of material names
 * through adding, moving, removing and undoing, and compares the names in the mesh after each
 * step. The second reads triangles from a file in the temporary folder and counts the edges in the
 * wire to see when the feature angle takes effect.
 */
#include "PanelFixture.h"
#include "model/objects/meshes/Mesh.h"
#include "model/objects/meshes/TriangleMesh.h"

#include <QListWidget>
#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using testing::ElementsAre;
using MeshPage = PanelFixture;

TEST_F(MeshPage, AddsOrdersAndRemovesMaterials)
{
    Doc().GetMaterials()->AddSimpleMaterial("Oak");
    Doc().GetMaterials()->AddSimpleMaterial("Ash");
    Mesh& mesh = Select<Mesh>(ObjectType::Mesh);
    mesh.SetSubTextureNames({"Oak"});
    InNextDialog([](QDialog& dialog) {
        auto& offered = FindEditor<QListWidget>(dialog, "materials");
        // Only Ash is offered, because the mesh already uses Oak.
        EXPECT_EQ(offered.count(), 1);
        EXPECT_FALSE(IsEnabled(dialog, "add"));
        offered.setCurrentRow(0);
        Click(dialog, "add");
        EXPECT_EQ(offered.count(), 0);
    });
    Click(panel, "addTexture");
    EXPECT_THAT(mesh.GetSubTextureNames(), ElementsAre("Oak", "Ash"));

    Doc().SetModified(false);
    EXPECT_FALSE(IsEnabled(panel, "removeTexture"));
    FindEditor<QListWidget>(panel, "textures").setCurrentRow(1);
    // Row 1 is the last, so it can't move down. Selecting a row must not modify the document
    // either.
    EXPECT_FALSE(IsEnabled(panel, "textureDown") || Doc().IsModified());
    Click(panel, "textureUp");
    EXPECT_THAT(mesh.GetSubTextureNames(), ElementsAre("Ash", "Oak"));
    EXPECT_TRUE(Doc().IsModified());
    // The selection has moved up with Ash, so Ash is removed and not the material now in row 1.
    Click(panel, "removeTexture");
    EXPECT_THAT(mesh.GetSubTextureNames(), ElementsAre("Oak"));
    editor.Undo();
    EXPECT_THAT(mesh.GetSubTextureNames(), ElementsAre("Ash", "Oak"));
    editor.Undo();
    EXPECT_THAT(mesh.GetSubTextureNames(), ElementsAre("Oak", "Ash"));

    Click(panel, "mesh2");
    EXPECT_FALSE(mesh.GetExportAsMesh2() || IsEnabled(panel, "useUVMapping"));
}

TEST_F(MeshPage, ReadsTrianglesAndFindsEdgesAtTheEndOfADrag)
{
    auto& mesh = Select<TriangleMesh>(ObjectType::TriangleMesh);
    const auto edgesShown = [&] { return mesh.GetCurrentWire().GetMesh().edges.size(); };
    EXPECT_FALSE(IsEnabled(panel, "read") || IsEnabled(panel, "featureAngle"));
    user.file = home.File("roof.raw");
    WriteFile(*user.file, "");
    Click(panel, "browse");
    // Browsing has changed the file name. The flag is reset so that the check below concerns the
    // failed reading alone.
    Doc().SetModified(false);
    Click(panel, "read");
    EXPECT_THAT(user.messages, ElementsAre("Cannot import RAW file."));
    EXPECT_FALSE(Doc().IsModified());

    // Two triangles that share the edge from (1,0,0) to (0,1,0): six sides, but five different
    // edges.
    WriteFile(*user.file, "0 0 0 1 0 0 0 1 0\n1 0 0 1 1 1 0 1 0\n");
    Click(panel, "read");
    EXPECT_TRUE(Doc().IsModified());
    EXPECT_EQ(edgesShown(), 5u);
    Enter(panel, "featureAngle", "120");
    EXPECT_EQ(mesh.GetFeatureAngle(), 90);
    // The entry of 120 was limited to 90. The bend at the shared edge is smaller than that, so
    // only the four outer edges remain.
    EXPECT_EQ(edgesShown(), 4u);

    Enter(panel, "featureAngle", "54.7"); // the roof bends by 54.74 degrees
    auto& angle = FindEditor<CNumericEdit>(panel, "featureAngle");
    QTest::mousePress(&angle, Qt::LeftButton, {}, UpperArrowOf(angle));
    // The press has already stepped the angle past the bend, but the shared edge goes only on
    // release, so edges aren't searched for during a drag.
    EXPECT_EQ(edgesShown(), 5u);
    QTest::mouseRelease(&angle, Qt::LeftButton, {}, UpperArrowOf(angle));
    EXPECT_EQ(edgesShown(), 4u);
}

} // namespace
} // namespace zelto::test
