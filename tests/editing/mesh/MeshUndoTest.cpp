#include "editing/mesh/CMeshSubController.h"
#include "editing/undo/StoredMesh.h"
#include "model/subdivision/MeshSubdivider.h"
#include "support/Dice.h"
#include "support/window/EditorFixture.h"
#include "views/projection/PaneProjection.h"

#include <malloc.h>

namespace zelto::test {
namespace {

using enum CommandId;

struct MeshUndo : EditorFixture {
    /// A square of quads, 40 wide.
    void EditSheet(int side, bool smooth = false)
    {
        MeshData sheet;
        for (int row = 0; row <= side; ++row) {
            for (int column = 0; column <= side; ++column) {
                sheet.vertices.push_back({40.0 * column / side - 20, 40.0 * row / side - 20, 0});
                if (const int here = row * (side + 1) + column; row < side && column < side)
                    sheet.AddFace(here, here + 1, here + side + 2, here + side + 1).material = int16_t(row % 3);
            }
        }
        if (smooth) {
            ASSERT_TRUE(MeshSubdivider::AnalyzeMesh(sheet));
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
    Dice dice(5);
    Mesh& mesh = mode.GetMesh();
    const SceneStructure structure(session);
    const auto anyPlace = [&] { return dice.Below(std::ssize(mesh.GetSubTextureNames())); };
    const auto anyMaterial = [&] { return dice.Pick({"Ash", "Elm", "Oak", "Fir", "Yew"}); };
    const auto anyPixel = [&] { return dice.PointIn({0, 0, 510, 510}); };

    struct State {
        std::vector<std::string> materials;
        MeshData mesh;
        std::optional<MeshSelection> marks;
    };
    const auto getState = [&] {
        return State{mesh.GetSubTextureNames(), mesh.GetControlMesh(),
                     mode.GetObject() ? std::optional(mode.GetSelection()) : std::nullopt};
    };
    std::vector<State> before; // one for each record
    const auto undo = [&] {
        const bool isMeshEdit = Stack().GetTop()->GetType() == UndoType::MeshEdit;
        ASSERT_TRUE(session.Undo());
        const State& expected = before.back();
        const MeshData& present = mesh.GetControlMesh();
        ASSERT_EQ(mesh.GetSubTextureNames(), expected.materials);
        ASSERT_TRUE(
            std::ranges::equal(present.faces, expected.mesh.faces, {}, &WireFace::material, &WireFace::material));
        if (isMeshEdit) { // others leave hidden what was hidden since
            ASSERT_TRUE(present.vertices == expected.mesh.vertices && present.faces == expected.mesh.faces);
        }
        if (isMeshEdit && mode.GetObject() && expected.marks) {
            ASSERT_TRUE(present == expected.mesh && mode.GetSelection() == *expected.marks);
        }
        before.pop_back();
    };
    for (int step = 0; step < 600; ++step) {
        SCOPED_TRACE(step);
        if (dice.OneIn(mode.GetObject() ? 40 : 4))
            mode.AttachObject(mode.GetObject() ? nullptr : &mesh);
        session.Flush(); // the mode hears of what others have changed
        State present = getState();
        switch (dice.Below(mode.GetObject() ? 13 : 5)) {
        case 0: structure.AssignMaterial(mesh, anyMaterial()); break;
        case 1:
            if (!mesh.GetSubTextureNames().empty())
                structure.RemoveMaterial(mesh, anyPlace());
            break;
        case 2:
            if (!mesh.GetSubTextureNames().empty())
                structure.MoveMaterial(mesh, anyPlace(), anyPlace());
            break;
        case 3:
        case 4:
            if (!before.empty()) {
                ASSERT_NO_FATAL_FAILURE(undo());
            }
            break;
        case 5: mode.SetMaterialOfMarked(anyMaterial()); break;
        case 6: mode.SelectByMaterial(anyMaterial()); break;
        case 7:
        case 8: Drag(anyPixel(), anyPixel()); break;
        default:
            if (const CommandId command = dice.Pick(kCommands); mode.Query(command)->enabled)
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

TEST_F(MeshUndo, AMaterialComesBackAlthoughALaterOneStaysAway)
{
    auto& mesh = Create<Mesh>(ObjectType::Mesh);
    MeshData row;
    row.vertices = {{0, 0, 0}, {1, 0, 0}, {0, 1, 0}};
    for (const int material : {0, 1, 2, 3})
        row.AddFace(0, 1, 2).material = int16_t(material);
    for (std::vector<std::string> names{"Oak", "Ash", "Elm", "Fir"}; names.size() > 1; names.pop_back()) {
        row.faces.resize(names.size());
        for (int pair = 0; pair < std::ssize(names) * (std::ssize(names) - 1); ++pair) {
            const int back = pair / (int(names.size()) - 1), away = pair % (int(names.size()) - 1);
            SCOPED_TRACE(testing::Message() << names.size() << ": " << back << ", then " << away);
            mesh.SetSubTextureNames(names);
            mesh.SetControlMesh(row);
            mode.AttachObject(&mesh);
            mode.EditPoints([&] { mesh.GetFirstWire().EditMesh().vertices[0].z = 1; });
            SceneStructure(session).RemoveMaterial(mesh, back);
            const std::string lost = mesh.GetSubTextureNames().at(away);
            mesh.RemoveSubTextureAt(away); // as a plugin does

            std::vector<std::string> rest = names;
            std::erase(rest, lost);
            const auto shown = [&](int face) { return rest.at(mesh.GetControlMesh().faces[face].material); };
            session.Undo();
            EXPECT_EQ(mesh.GetSubTextureNames(), rest);
            for (int face = 0; face < std::ssize(names); ++face)
                EXPECT_TRUE(shown(face) == names[face] || names[face] == lost) << names[face];
            session.Undo();
            for (int face = 0; face < std::ssize(names); ++face)
                EXPECT_EQ(shown(face), names[face] == lost ? rest.front() : names[face]);
            EXPECT_EQ(mesh.GetControlMesh().vertices[0].z, 0);
        }
    }
}

TEST_F(MeshUndo, ARecordCostsOnlyWhatItsEditHasChanged)
{
    Stack().SetCapacity(UndoStack::kMaxCapacity);
    const auto getHeap = [] {
        const auto heap = mallinfo2();
        return int64_t(heap.uordblks + heap.hblkhd);
    };
    for (const bool smooth : {false, true}) {
        EditSheet(150, smooth);
        mode.OnZeltoCommand(MeshPoints);
        int64_t start = 0;
        for (int record = 0; record < 40; ++record) {
            if (record == 10)
                start = getHeap();
            Drag({60 + 10 * record, 200}, {60 + 10 * record, 205});
        }
        EXPECT_EQ(Stack().GetCount(), 40);
        EXPECT_LT(getHeap() - start, int64_t(2 * sizeof(WireFace) * mode.GetControlMesh().faces.size())) << smooth;
    }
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
