// The panes take shortcuts that nobody may see. A user at random works four panes here, and their pictures are compared
// with those of panes that draw everything. For a longer run:
//     ZELTO_WALK_SEED=77 ZELTO_WALK_STEPS=5000 editing_windows_tests --gtest_filter='*Shortcuts*/0'

#include "editing/CMainViewController.h"
#include "editing/MouseTools.h"
#include "editing/mesh/CMeshSubController.h"
#include "model/objects/meshes/Mesh.h"
#include "support/Dice.h"
#include "support/ImageMaterials.h"
#include "support/window/EditorFixture.h"
#include "support/window/PaneComparison.h"
#include "views/PaneHooks.h"
#include "views/layout/PaneArrangement.h"
#include "views/layout/ViewLayout.h"

#include <QMouseEvent>
#include <QTest>

namespace zelto::test {
namespace {

/// A plugin that draws a square behind the scene.
struct Square : PaneHooks {
    // A size of 0 turns the square off, which is also how a walk starts.
    bool WantsToDraw(Moment moment) const override { return size > 0 && moment == Moment::BeforeScene; }
    void OnPluginDraw(BaseView&, Moment) override { glRectd(-size, -size, size, size); }
    int size = 0;
};

// Owns a whole editing session with its panes and makes one random move per Step. Every choice
// here is thrown with m_dice, so the seed is what a rerun of a failed walk needs. The moves share
// no state but the session, the panes, the plugin and the image file, and each has to cope with
// whatever the moves before it left behind.
class PaneUser {
public:
    explicit PaneUser(unsigned seed) : m_dice(seed)
    {
        m_panes.resize(641, 481);
        m_panes.show();
        EXPECT_TRUE(QTest::qWaitForWindowExposed(&m_panes));
        m_panes.SetPaneHooks(&m_plugin);
        for (int index = 0; index < m_panes.GetViewCount(); ++index)
            m_panes.GetViewByIndex(index).SetShortcuts(Shortcuts::Always);
        PaintMaterial();
        for (int count = 0; count < 6; ++count)
            AddObject();
    }
    // Runs while all members are still alive, so the panes let go of the mode and the plugin
    // before any of the three is destroyed.
    ~PaneUser()
    {
        m_panes.SetSubController(m_panes.GetDefaultSubController());
        m_panes.SetPaneHooks(nullptr);
    }

    void Step()
    {
        struct Move {
            int weight;
            void (PaneUser::*make)();
            const char* name;
        };
        // Asks the panes instead of keeping a flag, since the mode can also end without EditMesh,
        // for instance when its mesh is deleted.
        const bool editsMesh = &m_panes.GetCurrentSubController() == &m_meshMode;
        // Weights are relative. They add up to 112 outside the mesh mode, where a drag gets 40,
        // and to 136 inside it, where "mesh mode" rises from 6 to 30.
        const Move moves[] = {
            {8, &PaneUser::AddObject, "add"},
            {6, &PaneUser::Select, "select"},
            {40, &PaneUser::Drag, "drag"},
            {3, &PaneUser::Delete, "delete"},
            {8, &PaneUser::Undo, "undo"},
            {10, &PaneUser::ChangeObject, "change object"},
            {8, &PaneUser::ChangeSettings, "pane settings"},
            {8, &PaneUser::RunPaneCommand, "pane command"},
            {8, &PaneUser::Navigate, "navigate"},
            {3, &PaneUser::Arrange, "arrange"},
            {4, &PaneUser::ChangeSurroundings, "surroundings"},
            {editsMesh ? 30 : 6, &PaneUser::EditMesh, "mesh mode"},
        };
        const Move& move = m_dice.PickByWeight(moves);
        SCOPED_TRACE(move.name);
        (this->*move.make)();
        // On the other steps the panes merely paint, so a comparison also meets pictures that were
        // carried through several moves unchecked.
        if (m_dice.OneIn(2))
            Compare();
        else
            Paint();
    }

private:
    // The document keeps cameras in a list of their own, so both are joined here. The pointers are
    // borrowed and good until the next deletion, which is why each move asks anew.
    std::vector<Object*> ListObjects()
    {
        std::vector<Object*> objects;
        for (const auto& object : m_session.GetDocument().GetObjectList())
            objects.push_back(object.get());
        for (const auto& camera : m_session.GetDocument().GetCameraList())
            objects.push_back(camera.get());
        return objects;
    }

    // Leaves out hidden panes, as a layout or a maximized pane may not show them all. At least one
    // has to be visible.
    BaseView& PickPane()
    {
        std::vector<BaseView*> shown;
        for (int index = 0; index < m_panes.GetViewCount(); ++index) {
            if (BaseView& pane = m_panes.GetViewByIndex(index); pane.isVisible())
                shown.push_back(&pane);
        }
        return *m_dice.Pick(shown);
    }

    void Paint()
    {
        // Edits have to reach the panes before they draw. grabFramebuffer then renders at once,
        // without waiting for the event loop; its image is dropped, because the drawing itself is
        // what counts.
        m_session.Flush();
        for (int index = 0; index < m_panes.GetViewCount(); ++index) {
            if (BaseView& pane = m_panes.GetViewByIndex(index); pane.isVisible())
                pane.grabFramebuffer();
        }
    }

    void Compare()
    {
        m_session.Flush();
        ExpectShortcutsNotToShow(m_panes);
    }

    /// On whole numbers, where faces of several objects lie in one plane.
    Vector3 PickPlace()
    {
        const auto number = [&] { return m_dice.Between(-3, 3) * 3; };
        const double x = number(), y = number();
        return {x, y, double(number())};
    }

    void AddObject()
    {
        using enum ObjectType;
        // Keeps long walks from filling the scene: beyond 30 objects an addition becomes a
        // deletion.
        if (ListObjects().size() > 30)
            return Delete();
        const ObjectType type = m_dice.Pick({Cube, Cube, Cube, Cube, Sphere, Cone, Plane, Torus, Disc, Light, Camera,
                                             Mesh, Mesh, RotationalSweep, ObjectRef});
        const std::vector<Object*> objects = ListObjects();
        Object* target = type == ObjectRef && !objects.empty() ? m_dice.Pick(objects) : nullptr;
        if (type == ObjectRef && (!target || target->GetType() == Camera))
            return;
        Object* made = m_session.CreateNewObject(type, {.target = target});
        if (!made)
            return;
        // Inside this function `Mesh` is the enumerator brought in by `using enum`, so the class
        // needs its namespace in the cast below.
        if (type == Mesh)
            static_cast<zelto::Mesh*>(made)->SetControlMesh(MakeSheet(m_dice.Pick({2, 7, 40})));
        m_session.Edit(made, Change::Transform, [&] {
            // A cube reaches its scale to either side, and places are multiples of 3, so scales 3
            // and 6 make faces meet: a cube of scale 3 at x 0 and one of scale 6 at x -3 both end
            // at x 3. The turn by 33 degrees below gives some that fit nowhere.
            made->SetScale(Vector3(m_dice.Pick({1, 1, 3, 6})));
            made->SetRotate(90 * m_dice.Below(2), 0, m_dice.Pick({0, 0, 90, 33}));
            made->SetTranslate(PickPlace());
        });
        if (m_dice.OneIn(2))
            m_session.SelectObject(made);
    }

    // A wavy square from -1 to 1 with side * side faces and one more row and column of vertices: 9
    // vertices and 4 faces for 2, 1681 and 1600 for 40. `side` has to be at least 1, as u and v
    // are divided by it.
    MeshData MakeSheet(int side)
    {
        MeshData sheet;
        for (int row = 0; row <= side; ++row) {
            for (int column = 0; column <= side; ++column) {
                const double u = 2.0 * column / side - 1.0, v = 2.0 * row / side - 1.0;
                sheet.vertices.emplace_back(u, v, 0.4 * std::sin(5 * u) * std::cos(4 * v));
                sheet.texCoords.emplace_back(u, v, 0.0);
                if (row == side || column == side)
                    continue;
                // Vertices are numbered row by row. With side 2, row 1 and column 0 give 3, and
                // the face runs round 3, 4, 7, 6. The last two are appended in the next row, so
                // the indices are complete only after the loops.
                const int here = row * (side + 1) + column;
                WireFace& face = sheet.AddFace(here, here + 1, here + side + 2, here + side + 1);
                // Each vertex has added one texture coordinate, so the same indices fit both
                // lists.
                face.texCoords = face.vertices;
                face.material = int16_t(row % 2);
            }
        }
        sheet.BuildEdges();
        return sheet;
    }

    void Select()
    {
        const std::vector<Object*> objects = ListObjects();
        m_session.SelectObject(objects.empty() || m_dice.OneIn(6) ? nullptr : m_dice.Pick(objects));
    }

    // Takes any object, including a camera that a pane looks through or the mesh being edited.
    void Delete()
    {
        if (const std::vector<Object*> objects = ListObjects(); !objects.empty())
            m_session.DeleteObject(*m_dice.Pick(objects));
    }

    void Undo() { m_session.Undo(); }

    void Drag()
    {
        if (!m_session.GetSelectedObject())
            Select();
        if (m_dice.OneIn(4))
            m_session.GetTools().SetMode(m_dice.Pick({MouseMode::Move, MouseMode::Rotate, MouseMode::UniformScale}));
        BaseView& pane = PickPane();
        Stroke(pane, Qt::LeftButton, m_dice.OneIn(10) ? Qt::ShiftModifier : Qt::NoModifier);
    }

    /// Every move is painted, as it is when a hand makes it.
    void Stroke(BaseView& pane, Qt::MouseButton button, Qt::KeyboardModifiers keys)
    {
        QPoint at = m_dice.PointIn(pane.rect());
        const auto send = [&](QEvent::Type type, Qt::MouseButton changed, Qt::MouseButtons held) {
            QMouseEvent event(type, at, pane.mapToGlobal(at), changed, held, keys);
            QCoreApplication::sendEvent(&pane, &event);
        };
        send(QEvent::MouseButtonPress, button, button);
        for (int left = m_dice.Between(1, 5); left > 0; --left) {
            at = m_dice.PointNear(at, m_dice.Pick({5, 20, 80}));
            send(QEvent::MouseMove, Qt::NoButton, button);
            // Comparing here checks pictures in the middle of a drag, with the button still held.
            m_dice.OneIn(3) ? Compare() : Paint();
        }
        send(QEvent::MouseButtonRelease, button, Qt::NoButton);
    }

    void ChangeObject()
    {
        const std::vector<Object*> objects = ListObjects();
        if (objects.empty())
            return;
        Object& object = *m_dice.Pick(objects);
        const Color color = m_dice.Pick({kNoColor, 0xff0000U, 0x00c0ffU});
        m_session.Edit(&object, Change::Color, [&] { object.SetOwnColor(color); });
        if (object.AsLight())
            m_session.Edit(&object, Change::Value, [&] {
                static_cast<Light&>(object).SetColor({1, m_dice.Below(3) / 2.0, 1, 1});
            });
        m_session.Edit(&object, Change::Value, [&] {
            object.SetVisibility(m_dice.OneIn(6) ? BaseObject::kMaxVisibility : 0);
            object.SetUVMapping(m_dice.OneIn(2));
            object.SetTexture(m_dice.OneIn(2) ? m_material : std::string());
            if (auto* mesh = dynamic_cast<Mesh*>(&object)) {
                mesh->SetUseUVMapping(m_dice.OneIn(2));
                mesh->SetSubTextureNames({m_material, "none.png"});
            }
        });
        if (TextureLink* link = object.GetTextureLink())
            m_session.Edit(link, Change::Transform, [&] { link->SetScale(m_dice.Pick({-1, 1, 3}), 1, 1); });
    }

    void ChangeSettings()
    {
        BaseView& pane = PickPane();
        ViewSettings settings = pane.GetSettings();
        // The bound has to match the number of cases: there is no default, so a setting added
        // without raising it would not be reached.
        switch (m_dice.Below(9)) {
        case 0: settings.alpha = m_dice.Pick({255, 255, 254, 128}); break;
        case 1: settings.lightFactor = m_dice.Pick({1.0, 0.5}); break;
        case 2: settings.gridSize = m_dice.Pick({10.0, 20.0}); break;
        case 3: settings.doBackFaceCull = !settings.doBackFaceCull; break;
        case 4: settings.doBackFaceSolid = !settings.doBackFaceSolid; break;
        case 5: settings.doDepthTest = !m_dice.OneIn(4); break;
        case 6: settings.useSceneLights = !settings.useSceneLights; break;
        case 7: settings.polyFact = m_dice.Pick({1.0F, 1.0F, 3.0F}); break;
        case 8: settings.edgeFact = m_dice.Pick({0.0F, 0.0F, -2.0F}); break;
        }
        pane.SetSettings(settings);
    }

    void RunPaneCommand()
    {
        using enum CommandId;
        m_panes.ExecuteFor(PickPane(),
                           m_dice.Pick({PaneSolid, PaneTextured, PaneTextured, PaneWireframe, PaneSmoothWireframe,
                                        PaneHiddenLine, PanePoints, PaneTop, PaneFront, PaneSide, PaneFirstCamera,
                                        PaneFirstCamera, PaneGrid, PaneLockGrid, PaneZoomToFit, PaneZoomToObject}));
    }

    // A perspective pane is steered by the mouse, which moves its camera and so changes the scene.
    // A flat pane has a window instead: a copy of its projection is panned and zoomed, and just
    // the window is handed back. Two of the six zoom amounts are 0, which leaves a plain pan.
    void Navigate()
    {
        BaseView& pane = PickPane();
        if (pane.GetViewType() == ViewType::Perspective)
            return Stroke(pane, Qt::RightButton, m_dice.Pick({Qt::NoModifier, Qt::ControlModifier}));
        PaneProjection projection = pane.GetProjection();
        projection.Pan(m_dice.PointNear({}, 150));
        projection.Zoom(m_dice.Pick({0, 0, 12, -12, 40, -40}));
        pane.SetWorldWindow(projection.window);
    }

    void Arrange()
    {
        PaneArrangement& arrangement = m_panes.GetArrangement();
        switch (m_dice.Below(3)) {
        case 0: arrangement.SelectViewSet(m_dice.Below(std::ssize(arrangement.GetLayouts()))); break;
        case 1: m_panes.ExecuteFor(PickPane(), CommandId::PaneMaximize); break;
        case 2: m_panes.resize(m_dice.Between(500, 700), m_dice.Between(400, 500)); break;
        }
        // Lets Qt deliver the pending resize and layout events, so that the painting after this
        // move finds the new sizes and the panes that are now visible.
        QCoreApplication::processEvents();
    }

    /// All that shows in a pane besides its objects and settings.
    void ChangeSurroundings()
    {
        BaseView& pane = PickPane();
        switch (m_dice.Below(6)) {
        case 0: m_plugin.size = m_dice.Below(4); break;
        case 1: PaintMaterial(); break;
        // A new backdrop gets its rows at once by falling through. Case 3 alone sends rows to
        // whatever the pane has at that moment, be it a filled backdrop or one already released.
        // Rows are 40 pixels of three equal bytes, so each is a plain grey.
        case 2: pane.GetBackdrop().CreateRenderBackdrop(40, 30, {}); [[fallthrough]];
        case 3: {
            const std::vector<uint8_t> line(3 * 40, uint8_t(m_dice.Below(256)));
            for (int row = 0; row < 30; ++row)
                pane.GetBackdrop().LineRendered(row, line);
            break;
        }
        case 4: pane.GetBackdrop().ReleaseBackdrop(); break;
        case 5:
            m_preferences.Change([&](GlobalState& state) {
                state.ShowLocalAxis = m_dice.Pick({LocalAxes::None, LocalAxes::All});
                state.SpecularLevel = m_dice.Pick({0.0, 1.0});
                state.Shininess = m_dice.Pick({5, 60});
            });
            break;
        }
        // The plugin's size is a bare number that no pane is told about, so all of them are marked
        // for redrawing here.
        m_panes.InvalidateViews();
    }

    /// The image file that all objects with a material show.
    void PaintMaterial()
    {
        // The cast holds because the session below is given a factory that makes ImageMaterials.
        auto& materials = static_cast<ImageMaterials&>(*m_session.GetDocument().GetMaterials());
        materials.picture.placement[3][0] = m_dice.Pick({0.0, 0.5});
        materials.picture.once = m_dice.OneIn(2);
        QImage image(8, 8, QImage::Format_RGB888);
        image.fill(QColor(m_dice.Below(256), m_dice.Below(256), 200));
        // One black pixel away from the centre makes a shifted or mirrored picture differ, which
        // an evenly filled one would not.
        image.setPixel(1, 1, 0);
        image.save(QString::fromStdString(m_material));
        // The file is overwritten under the same name, so nothing but this notice says that its
        // contents are new.
        m_session.NotifyMaterialChanged(m_material);
    }

    void EditMesh()
    {
        // Entering takes a step of its own: the mesh is made, filled and selected before the mode
        // starts, because the mode works on the selected object. Scaled by 10 the sheet spans -10
        // to 10, about as wide as the places where other objects stand. Strokes follow in later
        // steps.
        if (&m_panes.GetCurrentSubController() != &m_meshMode) {
            Object* mesh = m_session.CreateNewObject(ObjectType::Mesh);
            static_cast<Mesh*>(mesh)->SetControlMesh(MakeSheet(m_dice.Pick({7, 40})));
            m_session.Edit(mesh, Change::Transform, [&] { mesh->SetScale(Vector3(10)); });
            m_session.SelectObject(mesh);
            m_panes.SetSubController(m_meshMode);
            return;
        }
        using enum CommandId;
        if (m_dice.OneIn(12))
            return m_panes.SetSubController(m_panes.GetDefaultSubController());
        if (m_dice.OneIn(4))
            m_session.GetTools().SetMode(m_dice.Pick({MouseMode::EditDrag, MouseMode::Move}));
        m_meshMode.OnZeltoCommand(m_dice.Pick(
            {MeshPoints, MeshEdges, MeshFaces, MeshFaces, MeshMarkAll, MeshUnmarkAll, MeshToggleMarks, MeshUnmarkAll}));
        Stroke(PickPane(), Qt::LeftButton, m_dice.OneIn(2) ? Qt::ShiftModifier : Qt::NoModifier);
    }

    // The order matters: each member uses those above it, from the folder through the preferences
    // to the session, and destruction runs backwards. The panes come last so that they go before
    // the session and the mode they refer to, and the folder outlives all that may still use its
    // files.
    TempFolder m_folder;
    const std::string m_material = m_folder.File("material.png");
    Preferences m_preferences{m_folder.Path()};
    ScriptedUser m_user;
    FileSelector m_files{m_preferences.Get(), m_user};
    EditSession m_session{{m_preferences.Get(), m_files, m_user, [] { return std::make_unique<ImageMaterials>(); }},
                          m_preferences,
                          m_user};
    Dice m_dice;
    Square m_plugin;
    CMeshSubController m_meshMode{m_session};
    CMainViewController m_panes{m_session};
};

class PaneShortcuts : public testing::TestWithParam<int> {};

TEST_P(PaneShortcuts, DoNotShow)
{
    // The parameter is added to the base seed, so the three instances walk with 1, 2 and 3 by
    // default. Instance 0 uses the given seed itself, which is how to replay one from a failure
    // message.
    const int seed = NumberFromEnvironment("ZELTO_WALK_SEED", 1) + GetParam();
    PaneUser user(seed);
    // Stops at the first step that fails, as later ones would go on from a picture already known
    // to be wrong.
    for (int step = 1; step <= NumberFromEnvironment("ZELTO_WALK_STEPS", 40) && !HasFailure(); ++step) {
        SCOPED_TRACE(testing::Message() << "step " << step << " with seed " << seed);
        user.Step();
    }
}

INSTANTIATE_TEST_SUITE_P(Seeds, PaneShortcuts, testing::Range(0, 3));

} // namespace
} // namespace zelto::test
