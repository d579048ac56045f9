#include "editing/mesh/CMeshSubController.h"
#include "editing/undo/StoredMesh.h"
#include "editing/undo/UndoRemoveMaterial.h"
#include "support/window/EditorFixture.h"
#include "views/projection/PaneProjection.h"

#include <malloc.h>
#include <random>

namespace zelto::test {
namespace {

using enum CommandId;

struct MeshUndo : EditorFixture {
    /// A square of quads, 40 wide.
    void EditSheet(int side)
    {
        MeshData sheet;
        for (int row = 0; row <= side; ++row) {
            for (int column = 0; column <= side; ++column) {
                sheet.vertices.push_back({40.0 * column / side - 20, 40.0 * row / side - 20, 0});
                if (const int here = row * (side + 1) + column; row < side && column < side)
                    sheet.AddFace(here, here + 1, here + side + 2, here + side + 1).material = int16_t(row % 3);
            }
        }
        auto& mesh = Create<Mesh>(ObjectType::Mesh);
        mesh.SetSubTextureNames({"Ash", "Elm", "Oak"});
        mesh.SetControlMesh(std::move(sheet));
        session.SelectObject(&mesh);
        mode.AttachObject(&mesh);
        ForgetHistory();
    }

    /// From above, a pixel being a tenth of a unit. What lies there is picked when nothing is marked.
    void Drag(QPoint from, QPoint to)
    {
        PaneProjection pane;
        pane.type = ViewType::Top;
        pane.width = pane.height = 510;
        pane.window.SetWindowCentre({});
        mode.StartDrag(pane, from);
        mode.Drag(to, {});
        mode.EndDrag();
    }

    CMeshSubController mode{session};
};

TEST_F(MeshUndo, EveryStepOfAnyRunOfEditsIsTakenBackExactly)
{
    constexpr CommandId kCommands[] = {MeshPoints,     MeshEdges,       MeshFaces,    MeshUnmarkAll, MeshToggleMarks,
                                       MeshFlipFaces,  MeshMirrorX,     MeshMirrorY,  MeshCorners,   MeshCrease,
                                       MeshHideMarked, MeshShowAll,     MeshInvert,   MeshUnify,     MeshFlattenFaces,
                                       MeshExtrude,    MeshDeleteFaces, MeshSplitEdge};
    EditSheet(30);
    Stack().SetCapacity(UndoStack::kMaxCapacity);
    std::mt19937 random(5);
    Mesh& mesh = mode.GetMesh();
    const auto anyPlace = [&] { return int(random() % mesh.GetSubTextureNames().size()); };
    const auto anyMaterial = [&] { return mesh.GetSubTextureNames()[anyPlace()]; };
    const auto anyPixel = [&] { return QPoint(int(random() % 510), int(random() % 510)); };

    std::vector<std::pair<MeshData, MeshSelection>> before; // one for each record
    const auto undo = [&] {
        const bool bringsMarks = Stack().GetTop()->GetType() == UndoType::MeshEdit;
        ASSERT_TRUE(session.Undo());
        ASSERT_TRUE(mode.GetControlMesh() == before.back().first);
        ASSERT_TRUE(!bringsMarks || mode.GetSelection() == before.back().second);
        before.pop_back();
    };
    for (int step = 0; step < 400; ++step) {
        SCOPED_TRACE(step);
        std::pair present(mode.GetControlMesh(), mode.GetSelection());
        switch (random() % 10) {
        case 0: mode.SetMaterialOfMarked(anyMaterial()); break;
        case 1: mode.SelectByMaterial(anyMaterial()); break;
        case 2:
        case 3: Drag(anyPixel(), anyPixel()); break;
        case 4:
            if (!before.empty()) {
                ASSERT_NO_FATAL_FAILURE(undo());
            }
            break;
        case 5:
            if (const int place = anyPlace(); mesh.GetSubTextureNames().size() > 1)
                session.Edit(&mesh, Change::Shape, std::make_unique<UndoRemoveMaterial>(mesh, place),
                             [&] { mesh.RemoveSubTextureAt(place); });
            break;
        default:
            if (const CommandId command = kCommands[random() % std::size(kCommands)]; mode.Query(command)->enabled)
                mode.OnZeltoCommand(command);
        }
        if (Stack().GetCount() > std::ssize(before))
            before.push_back(std::move(present));
        ASSERT_EQ(Stack().GetCount(), std::ssize(before));
    }
    EXPECT_GT(before.size(), 20u);
    while (!before.empty())
        ASSERT_NO_FATAL_FAILURE(undo());
    EXPECT_THAT(mesh.GetSubTextureNames(), testing::ElementsAre("Ash", "Elm", "Oak"));
}

TEST_F(MeshUndo, ARecordCostsOnlyWhatItsEditHasChanged)
{
    EditSheet(150);
    Stack().SetCapacity(UndoStack::kMaxCapacity);
    const auto getHeap = [] {
        const auto heap = mallinfo2();
        return int64_t(heap.uordblks + heap.hblkhd);
    };
    mode.OnZeltoCommand(MeshPoints);
    int64_t start = 0;
    for (int record = 0; record < 40; ++record) {
        if (record == 10)
            start = getHeap();
        Drag({60 + 10 * record, 200}, {60 + 10 * record, 205});
    }
    EXPECT_EQ(Stack().GetCount(), 40);
    EXPECT_LT(getHeap() - start, int64_t(2 * sizeof(WireFace) * mode.GetControlMesh().faces.size()));
}

TEST(StoredMesh, TellsMinusZeroFromZero)
{
    MeshData mesh;
    mesh.vertices.emplace_back();
    const StoredMesh older(mesh, {});
    mesh.vertices[0] = Vector3(-0.0);
    EXPECT_TRUE(std::signbit(StoredMesh(mesh, older).Restore().vertices[0].x));
}

} // namespace
} // namespace zelto::test
