// The mesh edit mode, in the real window.

#include "dialogs/mesh/MeshOperationDialogs.h"
#include "editing/mesh/CMeshSubController.h"
#include "editing/mesh/MeshClipboard.h"
#include "editing/mesh/operations/MeshTopology.h"
#include "materials/CTexFabrik.h"
#include "materials/CTextureDoc.h"
#include "materials/nodes/patterns/PictureNodes.h"
#include "model/subdivision/MeshSubdivider.h"
#include "support/Solids.h"
#include "support/TestImages.h"
#include "support/VectorMatchers.h"
#include "support/window/AppDriver.h"
#include "support/window/FormDriver.h"
#include "views/input/PaneMenu.h"

#include <QApplication>
#include <QCheckBox>
#include <QClipboard>
#include <QLabel>
#include <QListWidget>
#include <QMimeData>
#include <QToolBar>

#include <fstream>
#include <random>

namespace zelto::test {
namespace {

using enum CommandId;
using testing::DoubleNear;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pointwise;

struct MeshEditing : testing::Test {
    MeshEditing()
    {
        app.Create(CreateCube);
        app.Run(ConvertToMesh);
        mesh = &dynamic_cast<Mesh&>(*app.Editor().GetSelectedObject());
        app.Run(EditTab);
        for (const ViewType type : {ViewType::Top, ViewType::Front, ViewType::Side})
            app.Pane(type).FitWindow(Vector3(-4), Vector3(4));
        app.Editor().GetUndoStack().Clear();
        app.Document().SetModified(false);
    }

    CMainViewController& Panes() { return app.Frame().GetView().GetMainViewController(); }
    CMeshSubController& Mode() { return dynamic_cast<CMeshSubController&>(Panes().GetCurrentSubController()); }
    const MeshData& Data() { return mesh->GetControlMesh(); }
    BaseView& Top() { return app.Pane(ViewType::Top); }
    double Pixel() { return Top().GetProjection().GetPixelSize(); }
    QPoint InTop(const Vector3& point) { return *Top().GetProjection().WorldToScreen(point); }
    int CountUndos() { return app.Editor().GetUndoStack().GetCount(); }
    std::string Marked() { return TextOf(app.Frame(), "marked"); }
    void MarkTop() { app.Click(ViewType::Top, {0.3, 0.2, 0}, Qt::ShiftModifier); }
    PointBounds MarkedBounds() { return *Mode().GetSelection().GetSelectionBounds(Data()); }

    void Press(const QString& key)
    {
        Click(app.Frame(), key);
        app.Settle();
    }

    /// In the pixels that the pane shows now.
    int Count(BaseView& pane, const char* color)
    {
        const QColor wanted = QColor::fromRgb(app.Editor().GetState().GetColor("MeshEditor", color));
        const QImage picture = pane.grabFramebuffer();
        int count = 0;
        for (int y = 0; y < picture.height(); ++y)
            for (int x = 0; x < picture.width(); ++x)
                count += picture.pixelColor(x, y) == wanted;
        return count;
    }

    AppDriver app;
    Mesh* mesh;
};

TEST_F(MeshEditing, FacesAreExtrudedAndInsetWithTheMouse)
{
    const MeshData cube = Data();
    MarkTop();
    EXPECT_EQ(Marked(), "1/6");
    EXPECT_FALSE(app.Document().IsModified());
    app.PressKey(Qt::Key_E);
    app.Drag(ViewType::Front, {0, 0, 1}, {1, 0, 1.5});
    EXPECT_EQ(Marked(), "1/10");
    EXPECT_THAT(MarkedBounds().max, IsNear(Vector3(1, 1, 1.5), 2 * Pixel()));
    EXPECT_TRUE(Measure(Data()).IsClosed());

    Press("inset");
    app.Drag(ViewType::Side, {0, 0, 0}, {0, -0.25, 0});
    EXPECT_THAT(MarkedBounds().max, IsNear(Vector3(0.75, 0.75, 1.5), 2 * Pixel()));
    EXPECT_THAT(app.State(Undo).text.toStdString(), HasSubstr("Undo Edit Mesh"));
    app.Run(Undo);
    app.Run(Undo);
    EXPECT_EQ(Data(), cube);
    EXPECT_EQ(Marked(), "1/6");
}

TEST_F(MeshEditing, FacesAreMovedAlongTheirNormalAndScaledWithoutNewOnes)
{
    MarkTop();
    Press("moveAlongNormal");
    app.Drag(ViewType::Front, {0, 0, 1}, {1, 0, 2});
    EXPECT_THAT(MarkedBounds().max, IsNear(Vector3(1, 1, 2), 2 * Pixel()));
    Press("scaleFaces");
    app.Drag(ViewType::Front, {0, 0, 2}, {0.5, 0, 2});
    EXPECT_THAT(MarkedBounds().max, IsNear(Vector3(0.5, 0.5, 2), 2 * Pixel()));
    EXPECT_EQ(Marked(), "1/6");
    EXPECT_EQ(CountUndos(), 2);
}

TEST_F(MeshEditing, FacesOfAStretchedMeshAreShapedAsThePanesShowThem)
{
    app.Run(ModifyTab);
    app.Create(CreateCamera);
    app.Editor().SelectObject(mesh);
    app.Run(EditTab);
    MeshData wedge = Data();
    for (Vector3& vertex : wedge.vertices)
        vertex.z += vertex.x * vertex.z / 3;

    const struct {
        const char* name;
        CommandId command;
        ViewType pane;
        Vector3 to;
    } cases[] = {
        {"flatten", MeshFlattenFaces, ViewType::Top, {}},
        {"N-Move", MeshMoveAlongNormal, ViewType::Front, {0, 0, 1}},
        {"extrude", MeshExtrude, ViewType::Perspective, {0.5, 0, 0}},
        {"N-Scale", MeshScaleFaces, ViewType::Side, {0, -0.3, 0}},
        {"inset", MeshInset, ViewType::Front, {0.2, 0, 0}},
    };
    const auto shape = [&](const auto& how, const Vector3& scale, const Vector3& rotate) {
        app.Editor().Edit(mesh, Change::Transform, [&] {
            mesh->SetScale(scale);
            mesh->SetRotate(rotate);
        });
        MeshData own = wedge;
        own.Transform(mesh->GetInverseMatrix());
        app.Editor().Edit(mesh, Change::Shape, [&] { mesh->SetControlMesh(own); });
        MarkTop();
        app.Click(ViewType::Side, {}, Qt::ShiftModifier);
        app.Run(how.command);
        if (how.to != Vector3())
            app.Drag(how.pane, {}, how.to);
        EXPECT_NE(Data().vertices, own.vertices) << how.name;

        MeshData shown = Data();
        shown.Transform(mesh->GetEffectiveMatrix());
        const auto [min, max] = *Mode().GetSelection().GetSelectionBounds(shown);
        return std::array{Measure(shown).volume, Measure(shown).area, min.x, min.y, min.z, max.x, max.y, max.z};
    };
    for (const auto& how : cases)
        EXPECT_THAT(shape(how, {-2.2, 0.9, 0.5}, {20, 30, 40}),
                    Pointwise(DoubleNear(1e-6), shape(how, Vector3(1.0), {})))
            << how.name;
}

TEST_F(MeshEditing, FacesTurnAsOnePieceExceptThoseThatStandApart)
{
    app.Run(ModeRotate);
    for (const double x : {-1, 1}) // the left and the right side
        app.Drag(ViewType::Top, {x - 0.2, -0.2, 0}, {x + 0.2, 0.2, 0}, Qt::ShiftModifier);
    EXPECT_EQ(Marked(), "2/6");
    app.Drag(ViewType::Top, {2, 0, 0}, {0, 2, 0});
    EXPECT_THAT(MarkedBounds().max, IsNear(Vector3(0, 2, 1), 2 * Pixel()));
    app.Run(Undo);

    app.Run(MeshMarkAll);
    app.Drag(ViewType::Top, {2, 0, 0}, {2, 2, 0});
    EXPECT_THAT(MarkedBounds().max, IsNear(Vector3(std::sqrt(2.0), std::sqrt(2.0), 1), 2 * Pixel()));
}

TEST_F(MeshEditing, AHiddenFaceIsLeftOutOfTheSmoothSurfaceUntilTheModeEnds)
{
    const auto paintedQuads = [&] {
        Top().grabFramebuffer();
        return Top().GetLastFrame().paintedQuads;
    };
    Mode().SetEditSubdivisionLevel(2);
    const int whole = paintedQuads();
    MarkTop();
    app.Run(MeshHideMarked);
    EXPECT_EQ(paintedQuads(), whole - 16);
    app.Editor().Edit(mesh, Change::Shape, [&] { mesh->SetControlMesh(MeshData(Data())); });
    app.Settle();
    EXPECT_EQ(paintedQuads(), whole - 16);
    const MeshData& surface = mesh->GetWire(1).GetMesh();
    for (const WireFace& face : surface.faces) {
        const Vector3 centre = surface.GetFaceCentre(face);
        EXPECT_EQ(bool(face.flags & WireFace::kHidden), centre.z > std::max(std::abs(centre.x), std::abs(centre.y)));
    }
    app.Run(ModifyTab);
    EXPECT_EQ(paintedQuads(), whole);
}

TEST_F(MeshEditing, DragsThatChangeNothingOrAreCancelledLeaveNoTrace)
{
    const MeshData cube = Data();
    app.Run(MeshMarkAll);
    app.Run(MeshExtrude);
    app.Drag(ViewType::Top, {}, {2, 0, 0});
    app.Run(MeshUnmarkAll);
    ASSERT_EQ(Mode().StartDrag(Top().GetProjection(), InTop({})), DragAnswer::Started);
    EXPECT_EQ(Data().faces.size(), 10u);
    Mode().Drag(InTop({1, 0, 0}), {});
    Mode().CancelDrag();
    app.Run(MeshMoveAlongNormal);
    app.Click(ViewType::Top, {});
    app.Drag(ViewType::Top, {}, {2, 0, 0}); // along the face
    EXPECT_EQ(Data(), cube);
    EXPECT_EQ(Marked(), "0/6");
    EXPECT_EQ(CountUndos(), 0);
    EXPECT_FALSE(app.Document().IsModified());
}

TEST_F(MeshEditing, TheModeLetsGoOfAMeshThatLeavesDuringADrag)
{
    const auto* bar = app.Frame().findChild<QToolBar*>("Meshbar");
    EXPECT_TRUE(bar->isVisible());
    app.Run(MeshExtrude);
    QTest::mousePress(&Top(), Qt::LeftButton, {}, InTop({}));
    DragTo(Top(), InTop({1, 0, 0}));
    app.Editor().DeleteObject(*mesh);
    DragTo(Top(), InTop({2, 0, 0}));
    QTest::mouseRelease(&Top(), Qt::LeftButton, {}, InTop({2, 0, 0}));
    EXPECT_FALSE(bar->isVisible());
    app.Run(Undo);
    app.Run(Undo);
    EXPECT_EQ(Data().faces.size(), 6u);
}

TEST_F(MeshEditing, APointIsPickedWithinFifteenPixelsAndFollowsTheMouse)
{
    app.Run(MeshPoints);
    const QPointF corner = *Top().GetProjection().Project({1, 1, 0});
    const auto click = [&](int distance) {
        const QPoint pixel(int(std::ceil(corner.x())) + distance, qRound(corner.y()));
        Mode().MarkInRect(Top(), {pixel.x() - 4, pixel.y() - 4, pixel.x() + 4, pixel.y() + 4});
        return Marked();
    };
    EXPECT_EQ(click(15), "0/8");
    EXPECT_EQ(click(13), "1/8");

    app.Editor().Edit(mesh, Change::Transform, [&] {
        mesh->SetScale({2, 1, 1});
        mesh->SetRotate({0, 0, 90});
    });
    for (const CommandId frame : {MeshWorldCoordinates, MeshLocalCoordinates}) {
        app.Run(frame);
        const auto shown = [&] { return MarkedBounds().min * Mode().GetEditMatrix(); };
        const Vector3 target = shown() + Vector3(1, -0.5, 0);
        app.Drag(ViewType::Top, shown(), target);
        EXPECT_THAT(shown(), IsNear(target, 2 * Pixel()));
    }
}

TEST_F(MeshEditing, ThePageFollowsWhatIsMarked)
{
    app.PressKey(Qt::Key_Delete);
    ASSERT_EQ(app.Editor().GetSelectedObject(), mesh);
    MarkTop();
    EXPECT_TRUE(IsEnabled(app.Frame(), "flip"));
    for (const char* key : {"flatten", "merge", "generate", "corners", "crease"})
        EXPECT_FALSE(IsEnabled(app.Frame(), key)) << key;

    for (const char* key : {"faces", "marked", "setMaterial"}) {
        const QWidget& row = FindEditor(app.Frame(), key);
        EXPECT_EQ(row.visibleRegion().boundingRect(), row.rect()) << key << " needs scrolling";
    }

    const QWidget& flip = FindEditor(app.Frame(), "flip");
    app.Frame().findChild<CDlgMeshFaceOps*>()->Collapse();
    EXPECT_FALSE(flip.isVisible());
    Press("faces");
    EXPECT_TRUE(flip.isVisible());
    Press("edges");
    EXPECT_FALSE(flip.isVisible());
    EXPECT_EQ(Marked(), "4/12");
    EXPECT_FALSE(IsEnabled(app.Frame(), "split"));
    Press("crease");
    app.Run(MeshMarkAll);
    EXPECT_EQ(FindEditor<QCheckBox>(app.Frame(), "crease").checkState(), Qt::PartiallyChecked);
    app.Run(MeshUnmarkAll);
    app.Click(ViewType::Top, {1, 0.3, 0}, Qt::ShiftModifier);
    EXPECT_TRUE(IsEnabled(app.Frame(), "split"));

    Press("points");
    Press("corners");
    EXPECT_TRUE(IsChecked(app.Frame(), "corners"));
    app.Run(MeshMarkAll);
    Press("corners");
    EXPECT_FALSE(IsChecked(app.Frame(), "corners")) << "one click clears mixed ones";

    app.Type("editLevel", "2.6");
    app.Type("renderLevel", "9");
    EXPECT_EQ(mesh->GetCurrentWire().GetMesh().faces.size(), 6u * 64);
    EXPECT_EQ(mesh->GetRenderSubdivisionLevel(), 6);
}

TEST_F(MeshEditing, DeletingAsksAboutOrphansAndWeldingShowsItsCounts)
{
    app.Run(MeshPoints);
    app.Drag(ViewType::Top, {0.5, 0.5, 0}, {2, 2, 0}, Qt::ShiftModifier);
    app.AnswerDialog([](QDialog& dialog) {
        EXPECT_EQ(TextOf(dialog, "centers"), "2");
        Fill(dialog, "radius", "1.1");
        EXPECT_EQ(TextOf(dialog, "centers"), "1");
        dialog.accept();
    });
    Press("weldPoints");
    EXPECT_EQ(Marked(), "0/7");

    app.Run(MeshFaces);
    app.Run(MeshMarkAll);
    app.AnswerMessage(MessageAnswer::Yes);
    app.PressKey(Qt::Key_Delete);
    EXPECT_THAT(app.TakeMessages(), ElementsAre("Delete 7 orphaned vertices?"));
    EXPECT_TRUE(Data().vertices.empty());
}

TEST_F(MeshEditing, AnIrregularMeshIsReportedOnceForTheSameFaces)
{
    MeshData finned = Data();
    finned.vertices.push_back({5, 5, 5});
    finned.AddFace(finned.edges[0].from, finned.edges[0].to, 8);
    app.Editor().Edit(mesh, Change::Shape, [&] { mesh->SetControlMesh(finned); });
    app.Type("editLevel", "1");
    EXPECT_THAT(app.TakeMessages(), ElementsAre(HasSubstr("Irregular")));
    app.Run(MeshMarkAll);
    app.Drag(ViewType::Top, {}, {1, 0, 0});
    EXPECT_THAT(app.TakeMessages(), ElementsAre());
    app.Run(MeshKeepFacesTogether);
    app.Run(MeshExtrude);
    app.Drag(ViewType::Top, {}, {1, 0, 0});
    app.Settle();
    EXPECT_THAT(app.TakeMessages(), ElementsAre(HasSubstr("Irregular")));
}

TEST_F(MeshEditing, CopiedFacesArePastedIntoTheMeshOrAsANewOne)
{
    mesh->SetSubTextureNames({"Clay"});
    MarkTop();
    app.Click(ViewType::Front, {}, Qt::ShiftModifier);
    app.Run(Copy);
    mesh->SetSubTextureNames({"Wood"});
    app.Run(MeshPoints);
    app.Run(Paste);
    EXPECT_EQ(Marked(), "2/8");
    EXPECT_THAT(mesh->GetSubTextureNames(), ElementsAre("Wood", "Clay"));
    app.Run(Undo);
    EXPECT_THAT(mesh->GetSubTextureNames(), ElementsAre("Wood"));

    app.Run(ModifyTab);
    app.Run(Paste);
    const auto& pasted = dynamic_cast<Mesh&>(*app.Editor().GetSelectedObject());
    EXPECT_EQ(pasted.GetControlMesh().vertices.size(), 6u);
    EXPECT_THAT(app.State(Undo).text.toStdString(), HasSubstr("Undo Paste"));

    auto* damaged = new QMimeData;
    damaged->setData(kMeshClipboardFormat,
                     QApplication::clipboard()->mimeData()->data(kMeshClipboardFormat).chopped(9));
    QApplication::clipboard()->setMimeData(damaged);
    app.Run(Paste);
    EXPECT_EQ(app.Document().GetObjectList().size(), 2u);
}

TEST_F(MeshEditing, UndoFindsMaterialsAgainWhenOneHasLeftTheList)
{
    for (const auto& [removed, left] : {std::pair{0, "Ash"}, {1, "Oak"}}) {
        mesh->SetSubTextureNames({"Oak", "Ash", "Elm"});
        app.Run(MeshUnmarkAll);
        MarkTop();
        Mode().SetMaterialOfMarked("Ash");
        app.Run(MeshMirrorX);
        mesh->RemoveSubTextureAt(removed);
        mesh->AddSubTextureName("Fir");
        app.Run(Undo);
        for (const WireFace& face : Data().faces)
            EXPECT_EQ(mesh->GetSubTextureNames()[face.material], left);
    }
}

TEST_F(MeshEditing, OnlyFacesWithAPointThatHasMovedBecomeFlat)
{
    const auto ownNormal = [](const Vector3& point) { return Vector3(point.x, point.y, 9).Normalized(); };
    MeshData sheet;
    for (int y = -3; y <= 3; ++y) {
        for (int x = -3; x <= 3; ++x) {
            const int here = int(sheet.vertices.size());
            sheet.vertices.emplace_back(x, y, 0);
            sheet.normals.push_back(ownNormal(sheet.vertices.back()));
            if (x < 3 && y < 3) {
                WireFace& face = sheet.AddFace(here, here + 1, here + 8, here + 7);
                face.normals = face.vertices;
            }
        }
    }
    app.Editor().Edit(mesh, Change::Shape, [&] { mesh->SetControlMesh(sheet); });
    app.Settle();
    const auto mark = [&](CommandId mode, const std::vector<Vector3>& places) {
        app.Run(mode);
        for (const Vector3& place : places)
            app.Click(ViewType::Top, place, Qt::ShiftModifier);
    };
    const auto drag = [&] { app.Drag(ViewType::Top, {1, 1, 0}, {1.4, 1.2, 0}); };
    const auto lockAxes = [&](bool locked) {
        app.Editor().GetTools().Change([&](ToolSwitches& tools) { tools.axisEnabledX = tools.axisEnabledY = !locked; });
    };
    const struct {
        const char* name;
        std::function<void()> run;
        int flatFaces;
    } steps[] = {
        {"a drag along locked axes",
         [&] {
             app.Run(MeshPoints);
             lockAxes(true);
             drag();
             lockAxes(false);
         },
         0},
        {"a drag there and back",
         [&] {
             ASSERT_EQ(Mode().StartDrag(Top().GetProjection(), InTop({1, 1, 0})), DragAnswer::Started);
             for (const Vector3& place : {Vector3(1.4, 1.2, 0), Vector3(1, 1, 0)})
                 Mode().Drag(InTop(place), {});
             Mode().EndDrag();
         },
         0},
        {"a drag", drag, 4},
        {"collapse",
         [&] {
             mark(MeshPoints, {{0, 1, 0}, {1, 1, 0}});
             app.Run(MeshCollapsePoints);
         },
         6},
        {"weld",
         [&] {
             mark(MeshPoints, {{0, 1, 0}, {1, 1, 0}});
             Mode().PreviewWeld(WeldTarget::Points, 1);
             Mode().EndWeld(true);
         },
         6},
        {"mirror",
         [&] {
             mark(MeshFaces, {{0.5, 0.5, 0}});
             app.Run(MeshMirrorX); // about the origin
         },
         6},
        {"extrude",
         [&] {
             mark(MeshFaces, {{0.5, 0.5, 0}});
             app.Run(MeshExtrude);
             app.Drag(ViewType::Front, {0.5, 0, 0}, {0.5, 0, 1});
         },
         5},
    };
    const auto isFlat = [&](const WireFace& face) {
        for (int corner = 0; corner < face.CornerCount(); ++corner)
            if (Data().normals[face.normals[corner]] != ownNormal(Data().vertices[face.vertices[corner]]))
                return true;
        return false;
    };
    const MeshData before = Data();
    for (const auto& [name, run, flatFaces] : steps) {
        SCOPED_TRACE(name);
        app.Run(MeshUnmarkAll);
        app.Editor().GetUndoStack().Clear();
        run();
        EXPECT_EQ(std::ranges::count_if(Data().faces, isFlat), flatFaces);
        EXPECT_EQ(app.Run(Undo), flatFaces > 0);
        EXPECT_EQ(Data(), before);
    }
}

TEST_F(MeshEditing, WhatMovesNoPointLeavesASmoothMeshSmooth)
{
    MeshData smooth = Data();
    ASSERT_TRUE(MeshSubdivider::AnalyzeMesh(smooth));
    app.Editor().Edit(mesh, Change::Shape, [&] { mesh->SetControlMesh(smooth); });
    mesh->SetSubTextureNames({"Oak", "Ash"});

    // A round corner looks along the line from the middle of the cube, to the side that its face shows.
    const auto isRound = [&](const WireFace& face, int corner) {
        const Vector3 normal = face.normals[corner] < 0 ? Vector3() : Data().normals[face.normals[corner]];
        return DotProduct(normal, Data().GetFaceNormal(face)) > 0 &&
               std::abs(DotProduct(normal, Data().vertices[face.vertices[corner]].Normalized())) > 0.9999;
    };
    const auto countFlat = [&] {
        return std::ranges::count_if(Data().faces, [&](const WireFace& face) {
            return !isRound(face, 0) || !isRound(face, 1) || !isRound(face, 2) ||
                   (face.CornerCount() == 4 && !isRound(face, 3));
        });
    };
    const auto markOnly = [&](CommandId mode, ViewType pane, const std::vector<Vector3>& places) {
        app.Run(mode);
        app.Run(MeshUnmarkAll);
        for (const Vector3& place : places)
            app.Click(pane, place, Qt::ShiftModifier);
        EXPECT_EQ(Mode().GetSelection().CountMarked(), std::ssize(places));
    };
    const auto runOnAll = [&](CommandId mode, CommandId command) {
        app.Run(mode);
        app.Run(MeshMarkAll);
        app.Run(command);
    };
    const std::pair<const char*, std::function<void()>> steps[] = {
        {"material",
         [&] {
             markOnly(MeshFaces, ViewType::Top, {{}});
             Mode().SetMaterialOfMarked("Ash");
         }},
        {"crease", [&] { runOnAll(MeshEdges, MeshCrease); }},
        {"corners", [&] { runOnAll(MeshPoints, MeshCorners); }},
        {"flip",
         [&] {
             markOnly(MeshFaces, ViewType::Top, {{}});
             app.Run(MeshFlipFaces);
         }},
        {"unify", [&] { app.Run(MeshUnify); }},
        {"paste",
         [&] {
             app.Run(Copy);
             app.Run(Paste);
         }},
        {"delete",
         [&] {
             app.AnswerMessage(MessageAnswer::Yes);
             app.Run(MeshDeleteFaces);
             EXPECT_THAT(app.TakeMessages(), ElementsAre("Delete 4 orphaned vertices?"));
         }},
        {"split",
         [&] {
             markOnly(MeshEdges, ViewType::Front, {{0.3, 0, 1}});
             app.Run(MeshSplitEdge);
         }},
        {"merge",
         [&] {
             markOnly(MeshFaces, ViewType::Top, {{}, {-0.9, 0, 0}});
             app.Run(MeshMergeTriangles);
         }},
        {"invert", [&] { app.Run(MeshInvert); }},
    };
    for (const auto& [name, run] : steps) {
        const MeshData before = Data();
        run();
        EXPECT_NE(Data(), before) << name;
        EXPECT_EQ(countFlat(), 0) << name;
        MeshData tidy = Data();
        RemoveOrphans(tidy, kMeshNormals);
        EXPECT_EQ(tidy.normals.size(), Data().normals.size()) << name;
    }

    app.Run(MeshPoints); // those of the merged quad
    app.Run(MeshCreateFaces);
    EXPECT_EQ(countFlat(), 1) << "the new one";
}

TEST_F(MeshEditing, CopyAndPasteShowTheWaitCursor)
{
    MarkTop();
    bool whileCopying = false, whilePasting = false;
    const QObject listener;
    QObject::connect(QApplication::clipboard(), &QClipboard::dataChanged, &listener,
                     [&] { whileCopying = QApplication::overrideCursor() != nullptr; });
    app.Run(Copy);
    QObject::connect(&Mode(), &CSubController::changed, &listener,
                     [&] { whilePasting |= QApplication::overrideCursor() != nullptr; });
    app.Run(Paste);
    EXPECT_TRUE(whileCopying);
    EXPECT_TRUE(whilePasting);
    EXPECT_FALSE(QApplication::overrideCursor());
}

TEST_F(MeshEditing, UVCoordinatesAreDraggedInTheUVPane)
{
    MarkTop();
    Press("mapping0");
    Press("generate");
    BaseView& pane = app.Pane(ViewType::Side);
    ASSERT_TRUE(BuildPaneMenu(pane, true, {}).Find(PaneUV));
    Panes().OnPopupChosen(pane, PaneUV);
    pane.FitWindow(Vector3(-1), Vector3(2));
    const auto vertices = Data().vertices;

    app.Drag(ViewType::UV, {1, 1, 0}, {1.5, 1.25, 0});
    EXPECT_THAT(Mode().GetSelection().GetUVBounds(Data())->max, IsNear(Vector3(1.5, 1.25, 0), Pixel()));
    EXPECT_EQ(TextOf(app.Frame(), "markedUVs"), "0");
    EXPECT_GT(Count(pane, "UVNodes"), 0);
    app.Run(Undo);

    Panes().OnPopupChosen(pane, MeshMarkAll);
    app.Run(ModeRotate);
    app.Drag(ViewType::UV, {1.5, 0.5, 0}, {1.5, 1.5, 0});
    EXPECT_NEAR(Mode().GetSelection().GetUVBounds(Data())->max.x, 0.5 + std::sqrt(0.5), Pixel());
    EXPECT_EQ(Data().vertices, vertices);
    EXPECT_EQ(Marked(), "1/6");
}

TEST_F(MeshEditing, TheUVPaneShowsTheImageOfTheMarkedFacesAndTheWeldRadius)
{
    const std::string file = app.Home().File("Halves.tga");
    std::ofstream(file) << MakeTarga(8, 8, [](int, int y) { return y < 4 ? 0x0000ff : 0xff0000; });
    const TreeItemPtr image = CTexFabrik::CreateItem(NodeKind::Imagemap, {});
    static_cast<tdImagemap&>(image->GetData()).values.fileName = file;
    CTextureDoc& materials = *AsTextureDoc(app.Document().GetMaterials());
    materials.AddSimpleMaterial("Halves");
    const_cast<CTreeItem*>(materials.GetModel().CollectItemsOfKind(NodeKind::Pigment, nullptr).back())->AddChild(image);
    mesh->SetSubTextureNames({"Plain", "Halves"});
    MarkTop();
    Mode().GenerateUVs(UVMapping::XY);
    BaseView& pane = app.Pane(ViewType::Side);
    Panes().OnPopupChosen(pane, PaneUV);
    pane.FitWindow(Vector3(-0.1), Vector3(1.1));
    const auto at = [&](double u, double v) {
        return pane.grabFramebuffer().pixelColor(*pane.GetProjection().WorldToScreen({u, v, 0}));
    };
    EXPECT_LT(at(0.3, 0.27).blue(), 100);
    Mode().SetMaterialOfMarked("Halves");
    EXPECT_GT(at(0.3, 0.27).blue(), 150);
    EXPECT_GT(at(0.3, 0.73).red(), 150);

    Panes().OnPopupChosen(pane, MeshMarkAll);
    const QColor onRing = at(0.29, 0.05), outside = at(0.28, 0.28);
    Mode().PreviewWeld(WeldTarget::UVs, 0.305);
    EXPECT_NE(at(0.29, 0.05), onRing);
    EXPECT_EQ(at(0.28, 0.28), outside);
}

TEST_F(MeshEditing, TheMaterialsEditorTellsOfTheListOfMaterials)
{
    const auto shows = [](const QString& text) {
        return std::ranges::any_of(QApplication::allWidgets(), [&](const QWidget* widget) {
            const auto* label = qobject_cast<const QLabel*>(widget);
            return label && label->text() == text;
        });
    };
    app.Run(MaterialEditor);
    for (const auto& [material, text] :
         {std::pair("Gold", "Mesh001 uses Gold."), {"Jade", "Mesh001 has a list of 2 materials."}}) {
        app.Editor().AssignMaterial(*mesh, material);
        app.Settle();
        EXPECT_TRUE(shows(text)) << text;
    }
}

TEST_F(MeshEditing, TheMaterialsEditorSelectsTheOnlyMaterialOfAMesh)
{
    CTextureDoc& materials = *AsTextureDoc(app.Document().GetMaterials());
    for (const char* name : {"Amber", "Jade"})
        materials.AddSimpleMaterial(name);
    const auto current = [&] {
        const CTextureModel& model = materials.GetModel();
        return model.HasCurrentPosition() ? model.GetCurrentItem() : nullptr;
    };
    app.Editor().AssignMaterial(*mesh, "Amber");
    app.Run(MaterialEditor);
    EXPECT_EQ(current(), materials.GetModel().FindTopLevelItem("Amber"));
    app.AnswerDialog([](QDialog& question) {
        const auto selected = FindEditor<QListWidget>(question, "materials").selectedItems();
        EXPECT_TRUE(selected.size() == 1 && selected[0]->text() == "Amber");
    });
    app.Run(AssignMaterial);
    app.Editor().AssignMaterial(*mesh, "Jade");
    app.Editor().SelectObject(nullptr);
    app.Editor().SelectObject(mesh);
    EXPECT_EQ(current(), nullptr) << "of two, none";
}

TEST_F(MeshEditing, AMarkedQuadShowsItsCreaseAndAHiddenOneNothing)
{
    MeshData quad;
    quad.vertices = {{-2, -2, 0}, {2, -2, 0}, {2, 2, 0}, {-2, 2, 0}};
    quad.AddFace(0, 1, 2, 3).sideTags[0] = WireFace::kSharpSide;
    app.Editor().Edit(mesh, Change::Shape, [&] { mesh->SetControlMesh(quad); });
    Panes().OnPopupChosen(Top(), PaneWireframe);
    app.Run(MeshMarkAll);
    const int creased = Count(Top(), "EdgeCreases");
    EXPECT_NEAR(creased, 4 / Pixel(), 10);
    EXPECT_NEAR(Count(Top(), "FaceNodesSelected"), 3 * creased, 40);
    app.Run(MeshHideMarked);
    for (const char* color : {"EdgeCreases", "FaceNodesSelected", "FaceNodes"})
        EXPECT_EQ(Count(Top(), color), 0) << color;
}

TEST_F(MeshEditing, RandomCommandsKeepTheMarksInStepAndCanBeUndone)
{
    constexpr CommandId kCommands[] = {MeshPoints,         MeshEdges,     MeshFaces,     MeshToggleMarks,
                                       MeshMirrorX,        MeshExtrude,   MeshInset,     MeshFlipFaces,
                                       MeshFlattenFaces,   MeshCrease,    MeshCorners,   MeshCollapsePoints,
                                       MeshCreateFaces,    MeshSplitEdge, MeshUnify,     MeshUnmarkAll,
                                       MeshMergeTriangles, ModeRotate,    ModeTranslate, ModeScale};
    std::mt19937 random(15);
    const auto somewhere = [&] { return InTop({random() % 30 / 10.0 - 1.5, random() % 30 / 10.0 - 1.5, 0}); };
    CMeshSubController& mode = Mode();
    for (int step = 0; step < 300; ++step) {
        const MeshData before = Data();
        app.Editor().GetUndoStack().Clear();
        const QPoint point = somewhere();
        mode.MarkInRect(Top(), {point.x() - 4, point.y() - 4, point.x() + 4, point.y() + 4});
        mode.OnZeltoCommand(kCommands[random() % std::size(kCommands)]);
        if (CountUndos() == 0 && mode.StartDrag(Top().GetProjection(), point) == DragAnswer::Started) {
            mode.Drag(point + QPoint(3, 2), {});
            mode.EndDrag();
        }
        const size_t counts[] = {Data().vertices.size(), Data().edges.size(), Data().faces.size()};
        ASSERT_EQ(size_t(mode.GetSelection().GetElementCount()), counts[int(mode.GetSelectMode()) - 1]) << step;
        if (step % 3 != 0 || Data().faces.size() > 200) {
            app.Editor().Undo();
            ASSERT_EQ(Data(), before) << step;
        }
    }
    app.TakeMessages();
}

} // namespace
} // namespace zelto::test
