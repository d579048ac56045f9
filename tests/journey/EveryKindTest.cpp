// Whatever can be done to a cube can be done to every other kind of object, or is refused.

#include "dialogs/prompts/CSelectBrowserDlg.h"
#include "editing/ObjectKinds.h"
#include "foundation/text/QtText.h"
#include "journey/ExamplePlugins.h"
#include "journey/walk/SceneChecks.h"
#include "materials/CTextureDoc.h"
#include "materials/PlainMaterial.h"
#include "model/walks/WalkTree.h"
#include "povray/export/SceneExport.h"
#include "support/window/AppDriver.h"
#include "support/window/FormDriver.h"

#include <QComboBox>
#include <QListWidget>
#include <QMenuBar>
#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using testing::HasSubstr;

// Each value is one bit, so a row can join several: NoCsg | NoMesh is 8 + 32 = 40. A row with 0
// must accept every operation.
enum Refusal {
    NoMaterial = 1,
    NoReference = 2,
    // Adding the object to a group leaves it without a parent and gives one message.
    NoGroup = 4,
    NoCsg = 8,
    // The object may join a CSG, but evaluating that CSG fails with one message.
    NoEvaluation = 16,
    NoMesh = 32,
    NoLayer = 64,
    NoPaste = 128,
};

// One kind of object and what the tests expect of it. The name also becomes part of the test's
// name, so it must be unique and made of letters, digits or underscores. For a plugin it must
// equal the caption of the kind.
struct KindRow {
    const char* name;
    ObjectType type;
    CommandId
        command; ///< For a mesh and a reference, that of what they are made from. A plugin's is found by the name.
    // Text that the exported scene must contain once the object is made.
    const char* statement;
    int refusals = 0;
    // Answers the file dialog that creating the object opens; null where no file is asked for.
    const char* file = nullptr; ///< In the home folder.
};

// clang-format off
const KindRow kKindRows[] = {
    {"Cube", ObjectType::Cube, CommandId::CreateCube, "box {"},
    {"Sphere", ObjectType::Sphere, CommandId::CreateSphere, "sphere {"},
    {"Cylinder", ObjectType::Cylinder, CommandId::CreateCylinder, "cylinder {"},
    {"Cone", ObjectType::Cone, CommandId::CreateCone, "cone {"},
    {"Torus", ObjectType::Torus, CommandId::CreateTorus, "torus {"},
    {"Plane", ObjectType::Plane, CommandId::CreatePlane, "plane {"},
    {"Disc", ObjectType::Disc, CommandId::CreateDisc, "disc {", NoCsg},
    {"Superquadric", ObjectType::SuperQuad, CommandId::CreateSuperQuad, "superellipsoid {"},
    {"HeightField", ObjectType::HeightField, CommandId::CreateHeightField, "height_field {", 0, "terrain.png"},
    {"TranslationalSweep", ObjectType::TranslationalSweep, CommandId::CreateTranslationalSweep, "prism {"},
    {"RotationalSweep", ObjectType::RotationalSweep, CommandId::CreateRotationalSweep, "lathe {"},
    {"TaperingSweep", ObjectType::TaperingSweep, CommandId::CreateTaperingSweep, "prism {"},
    {"Patch", ObjectType::Patch, CommandId::CreateBezierPatch, "bicubic_patch {"},
    {"UserDefined", ObjectType::UserObject, CommandId::CreateUserObject, "#include", NoEvaluation, "UDO/one.udo"},
    {"Triangles", ObjectType::TriangleMesh, CommandId::CreateTriangleMesh, "_Raw", 0, "RAW/Gem.raw"},
    {"Blob", ObjectType::Blob, CommandId::CreateBlob, "blob {", 0, "Blobs/Dumbbell.blb"},
    {"Text", ObjectType::TrueType, CommandId::CreateText, "text {"},
    {"Star", ObjectType::PluginObject, CommandId::None, "prism {"},
    {"Pipe", ObjectType::PluginObject, CommandId::None, "merge {", NoCsg | NoMesh},
    {"Mesh", ObjectType::Mesh, CommandId::CreateCube, "mesh2 {"},
    {"Reference", ObjectType::ObjectRef, CommandId::CreateCone, "object {", NoMesh | NoPaste},
    {"Group", ObjectType::Group, CommandId::CreateGroup, "union {", NoCsg},
    {"Csg", ObjectType::CSG, CommandId::CreateCsg, "union {"},
    {"PointLight", ObjectType::Light, CommandId::CreatePointLight, "light_source {", NoMaterial | NoMesh | NoLayer},
    {"Spotlight", ObjectType::SpotLight, CommandId::CreateSpotLight, "spotlight",
     NoMaterial | NoCsg | NoMesh | NoLayer},
    {"AreaLight", ObjectType::AreaLight, CommandId::CreateAreaLight, "area_light",
     NoMaterial | NoCsg | NoMesh | NoLayer},
    {"Camera", ObjectType::Camera, CommandId::CreateCamera, "camera {",
     NoMaterial | NoReference | NoGroup | NoCsg | NoMesh | NoLayer},
};
// clang-format on

class KindsInTheWindow : public testing::Test {
protected:
    KindsInTheWindow()
    {
        RestartWithExamplePlugins(app);
        app.Frame().resize(800, 600); // painting takes most of the time
        WriteFile(app.Home().File("terrain.png"), ReadFile(DataFile("terrain/grey8.png")));
        const std::string solids = ReadFile(app.Home().File("UDO/Solids.udo"));
        // Keeps only what stands before the Octahedron section. If the marker were not found, the
        // whole text would be kept.
        WriteFile(app.Home().File("UDO/one.udo"), solids.substr(0, solids.find("[Octahedron")));
        app.Editor().GetTools().Change([](ToolSwitches& tools) { tools.showGroupingAdvice = false; });
    }

    void AddMaterial(const char* name, const RgbftColor& color)
    {
        AsTextureDoc(app.Document().GetMaterials())->GetModel().AddTopItem(MakePlainMaterial(name, {.color = color}));
    }

    // Brings up the modify page for the object and leaves the focus on the view, not on an editor
    // that an earlier step used.
    void Select(Object& object)
    {
        app.Editor().SelectObject(&object);
        app.Run(CommandId::ModifyTab);
        ShowActive(app.Frame());
        app.Frame().GetView().setFocus();
    }

    // Creates an object of the kind and returns the one that is selected at the end. For a mesh or
    // a reference that is not the object first created. Answers to dialogs are prepared before the
    // command that opens them.
    Object& Make(const KindRow& kind)
    {
        if (kind.file)
            app.AnswerFile(app.Home().File(kind.file));
        if (kind.type == ObjectType::Patch)
            app.AnswerDialog([](QDialog& dialog) { dialog.accept(); });
        CommandId command = kind.command;
        // Only plugin rows come here without a command; theirs is found by comparing captions.
        for (const ObjectKind& known : app.Editor().GetKinds().GetRows()) {
            if (command == CommandId::None && known.caption == kind.name)
                command = known.command;
        }
        Object& made = app.Create(command);
        if (kind.type == ObjectType::Mesh) {
            app.Run(CommandId::ConvertToMesh);
        } else if (kind.type == ObjectType::ObjectRef) {
            // The original is marked as not exported before the reference is made, so that the
            // reference stands for it in the scene.
            made.SetExported(false);
            Duplicate(true);
        } else if (made.AsGroup()) {
            // Creating a member moves the selection to it. AddMember selects the group again, so
            // the group is what Make returns.
            AddMember(made, app.Create(CommandId::CreateSphere));
            AddMember(made, app.Create(CommandId::CreateTorus));
        }
        return *app.Editor().GetSelectedObject()->AsObject();
    }

    /// False when the dialog offers no references.
    bool Duplicate(bool asReference)
    {
        bool offered = false;
        // A camera is duplicated without a question.
        if (app.Editor().GetSelectedObject()->GetType() != ObjectType::Camera) {
            app.AnswerDialog([&](QDialog& dialog) {
                offered = IsEnabled(dialog, "references");
                // Clicking toggles the box, so it is clicked only when its state differs from the
                // wanted one.
                if (IsChecked(dialog, "references") != asReference)
                    Click(dialog, "references");
                dialog.accept();
            });
        }
        app.Run(CommandId::Duplicate);
        return offered;
    }

    // The group has to be selected first, because the add button in the frame belongs to the
    // selected object. The member is picked by its address, so equal names do no harm.
    void AddMember(Object& group, Object& member)
    {
        Select(group);
        app.AnswerDialog([&](QDialog& dialog) {
            static_cast<CSelectBrowserDlg&>(dialog).Choose(&member);
            Click(dialog, "confirm");
        });
        Click(app.Frame(), "add");
        app.Settle();
    }

    // Acts on the selected object. The material must already be in the document, since the first
    // match is taken without a check.
    void Assign(const QString& material)
    {
        app.AnswerDialog([&](QDialog& dialog) {
            auto& list = FindEditor<QListWidget>(dialog, "materials");
            list.setCurrentItem(list.findItems(material, Qt::MatchExactly).at(0));
            Click(dialog, "assign");
        });
        app.Run(CommandId::AssignMaterial);
    }

    AppDriver app;
};

// Runs the operations on one row of the table. Most go through WithUndo, so each starts from the
// same scene, and the object must come back from Undo as the same instance because later steps
// keep using the pointer.
class EveryKind : public KindsInTheWindow, public testing::WithParamInterface<KindRow> {
protected:
    bool Refuses(Refusal refusal) const { return GetParam().refusals & refusal; }
    Object& Selected() { return *app.Editor().GetSelectedObject()->AsObject(); }

    std::string Export()
    {
        const ExportResult result = ExportPovScene(app.Document(), "scene.mdl", false);
        EXPECT_TRUE(result);
        std::string text = ReadFile(result.scenePath);
        // Without the marker the whole text is erased, and the checks for a statement then fail.
        return text.erase(0, text.find("global_settings")); // the head has the date
    }

    /// The names of all objects and the lines that POV-Ray gets; sorted, since Undo puts an object back at the head.
    std::string Snapshot()
    {
        // Sorting also means that two scenes which differ only in the order of their lines count
        // as equal.
        QStringList lines = ToQString(Export()).split('\n');
        WalkTree(app.Document(), [&](const Object& each) { lines << ToQString(each.GetName()); });
        lines.sort();
        return lines.join('\n').toStdString();
    }

    /// Runs an operation on the selected object, which may check its outcome, and takes it back again.
    void WithUndo(const char* name, const std::function<void()>& operation)
    {
        SCOPED_TRACE(name);
        Select(*object);
        const std::string before = Snapshot();
        // An operation may take several steps. If the count goes from 5 to 8, Undo runs three
        // times; the loop also ends when Undo is no longer available.
        const auto steps = app.Editor().GetUndoStack().GetCount();
        operation();
        // Holds for refused operations too: a camera that may not join a group still leaves the
        // newly created group in the scene.
        EXPECT_NE(Snapshot(), before);
        ExpectCopyReadsBack(app);
        while (app.Editor().GetUndoStack().GetCount() > steps && app.Run(CommandId::Undo)) {
        }
        EXPECT_EQ(Snapshot(), before);
    }

    /// Alt with an underlined letter reaches one menu, button or field, and no command takes it first.
    void ExpectDistinctMnemonics()
    {
        // Maps each letter to the texts of all that react to it. Widgets are collected first, then
        // menus and enabled commands are added to the letters found, so a letter that no visible
        // widget uses is not checked.
        std::map<QChar, QStringList> users;
        const auto add = [&](const QKeySequence& keys, const QString& text) {
            // The key sequence reads like "Alt+E", so its last character is the letter.
            if (!keys.isEmpty())
                users[keys.toString().back()] << text;
        };
        for (const QWidget* widget : app.Frame().findChildren<QWidget*>()) {
            const auto* label = qobject_cast<const QLabel*>(widget);
            const auto* button = qobject_cast<const QAbstractButton*>(widget);
            if (widget->isVisible() && button)
                add(button->shortcut(), button->text());
            else if (widget->isVisible() && label && label->buddy())
                add(QKeySequence::mnemonic(label->text()), label->text());
        }
        for (auto& [letter, texts] : users) {
            for (const QAction* menu : app.Frame().menuBar()->actions()) {
                if (QKeySequence::mnemonic(menu->text()).toString().endsWith(letter))
                    texts << menu->text();
            }
            // The virtual key code of a letter is its upper-case character code, 0x45 for E, so
            // the character can be used directly.
            const Shortcut altKey{Shortcut::VirtualKey | Shortcut::Alt, letter.unicode()};
            for (const CommandId command : app.Services().commandList.CommandsOfKey(altKey)) {
                if (app.State(command).enabled)
                    texts << ToQString(app.Services().commandList.FindCommand(command)->name);
            }
            // The one text left is the widget that brought the letter in.
            EXPECT_EQ(texts.size(), 1) << texts.join(", ").toStdString();
        }
    }

    void ExpectCopySelected(ObjectType type)
    {
        EXPECT_NE(&Selected(), object);
        EXPECT_NE(Selected().GetName(), object->GetName());
        EXPECT_EQ(Selected().GetType(), type);
    }

    void GiveMaterial()
    {
        Select(*object);
        ASSERT_EQ(app.State(CommandId::AssignMaterial).enabled, !Refuses(NoMaterial));
        if (Refuses(NoMaterial))
            return;
        Assign("Red");
        EXPECT_TRUE(object->UsesMaterial("Red"));
        // The pattern allows spaces and line breaks between the brace and the name, so the layout
        // of the export does not matter.
        EXPECT_THAT(Export(), testing::ContainsRegex("(material|texture) \\{[ \n]*Red"));
    }

    // The drag starts at the origin, so the object must be there to be caught. Mouse positions are
    // whole pixels, hence the tolerance: a move by (2.1, 0.9, 0) is off by 0.14 and passes.
    void Drag()
    {
        const Vector3 start = object->GetTranslate();
        app.Drag(ViewType::Top, {0, 0, 0}, {2, 1, 0});
        EXPECT_LT((object->GetTranslate() - start - Vector3(2, 1, 0)).Length(), 0.2);
    }

    void Rename()
    {
        app.AnswerDialog([](QDialog& dialog) { Enter(dialog, "name", "Renamed"); });
        app.Run(CommandId::Rename);
        EXPECT_EQ(object->GetName(), "Renamed");
    }

    void CopyAndPaste()
    {
        EXPECT_TRUE(app.Run(CommandId::Copy));
        EXPECT_TRUE(app.Run(CommandId::Paste));
        ExpectCopySelected(object->GetType());
    }

    // Does not use WithUndo, which demands that the scene changes.
    void ExpectPasteRefused()
    {
        Select(*object);
        const std::string before = Snapshot();
        app.AnswerDialog([](QDialog& warning) { warning.accept(); });
        EXPECT_TRUE(app.Run(CommandId::Copy));
        app.Run(CommandId::Paste);
        EXPECT_EQ(Snapshot(), before);
    }

    // Where references are refused, the duplicate is an ordinary copy of the same type and the
    // reference count stays 0.
    void Reference()
    {
        ASSERT_EQ(Duplicate(true), !Refuses(NoReference));
        ExpectCopySelected(Refuses(NoReference) ? object->GetType() : ObjectType::ObjectRef);
        EXPECT_EQ(object->GetRefCount(), Refuses(NoReference) ? 0 : 1);
    }

    void PutIntoGroup()
    {
        Object& group = app.Create(CommandId::CreateGroup);
        AddMember(group, *object);
        EXPECT_EQ(object->GetParent(), Refuses(NoGroup) ? nullptr : &group);
        EXPECT_EQ(app.TakeMessages().size(), Refuses(NoGroup) ? 1u : 0u);
    }

    void CutOutOfBlockAndEvaluate()
    {
        Object& block = app.Create(CommandId::CreateCube);
        // Stretched and raised, the block differs from a plain cube, so something is left of it
        // even when the object cut out is a cube.
        app.Type("scaleX", "3");
        app.Type("translateZ", "0.3");
        Object& csg = app.Create(CommandId::CreateCsg);
        // Typing a letter in a combo box picks the entry that begins with it; the export below
        // confirms that it was the difference.
        QTest::keyClicks(&FindEditor<QComboBox>(app.Frame(), "operation"), "D");
        AddMember(csg, block);
        AddMember(csg, *object);
        // A light joins, with the warning that it will not shine there.
        EXPECT_EQ(app.TakeMessages().size(), Refuses(NoCsg) || object->AsLight() ? 1u : 0u);
        ASSERT_EQ(object->GetParent(), Refuses(NoCsg) ? nullptr : &csg);
        if (Refuses(NoCsg))
            return;
        EXPECT_THAT(Export(), HasSubstr("difference {"));

        Click(app.Frame(), "evaluate");
        app.Settle();
        EXPECT_EQ(csg.AsGroup()->IsEvaluated(), !Refuses(NoEvaluation));
        // The earlier TakeMessages call has emptied the list, so the warning about a light is not
        // counted again here.
        EXPECT_EQ(app.TakeMessages().size(), Refuses(NoEvaluation) ? 1u : 0u);
    }

    // The mesh replaces the original, which leaves the scene, and becomes the selection. The type
    // is asserted before the cast that relies on it.
    void ConvertToMesh()
    {
        ASSERT_TRUE(app.Run(CommandId::ConvertToMesh));
        EXPECT_FALSE(app.Document().IsInScene(*object));
        ASSERT_EQ(Selected().GetType(), ObjectType::Mesh);
        EXPECT_FALSE(static_cast<Mesh&>(Selected()).GetControlMesh().faces.empty());
    }

    // Runs without Undo, so the new layer stays in the scene and is part of what is saved and
    // reopened at the end.
    void HideByLayer()
    {
        app.AnswerDialog([](QDialog& dialog) {
            Click(dialog, "addLayer");
            dialog.accept();
        });
        app.Run(CommandId::EditLayers);
        Select(*object);
        if (Refuses(NoLayer)) {
            // FindEditor throws when there is no such editor, which shows that the frame offers no
            // layers for this kind.
            EXPECT_THROW(FindEditor(app.Frame(), "layers"), std::runtime_error);
            return;
        }
        app.AnswerDialog([](QDialog& dialog) {
            auto& list = FindEditor<QAbstractItemView>(dialog, "layers");
            const QRect row = list.visualRect(list.model()->index(0, 0));
            // Aims 8 pixels into the row, at its check box; a click on the name would only select
            // the row.
            QTest::mouseClick(list.viewport(), Qt::LeftButton, {}, {row.left() + 8, row.center().y()});
            dialog.accept();
        });
        Click(app.Frame(), "layers");
        // Keeps the marks of a selection out of the two pictures that are compared.
        app.Editor().SelectObject(nullptr);

        // Each call toggles the layer and then takes a picture. The first call hides the object
        // and the second shows it again, so the order of the checks below matters.
        const auto draw = [this] {
            app.Run(CommandId::ToggleLayer1);
            return app.Pane(ViewType::Top).grabFramebuffer();
        };
        const QImage hidden = draw();
        EXPECT_FALSE(object->IsShown());
        EXPECT_NE(draw(), hidden);
    }

    // Set by the test once the object under test is made; the operations above must not run before
    // that. It is not owned here.
    Object* object = nullptr;
};

TEST_P(EveryKind, TakesEveryOperation)
{
    const KindRow& kind = GetParam();
    AddMaterial("Red", {1, 0, 0});
    const std::string empty = Snapshot();
    ASSERT_EQ(Make(kind).GetType(), kind.type);
    EXPECT_THAT(Export(), HasSubstr(kind.statement));
    // Undoes everything back to the start. The material Red has to survive this, because
    // GiveMaterial assigns it later.
    while (app.Run(CommandId::Undo)) {
    }
    EXPECT_EQ(Snapshot(), empty);

    // Made anew, since the first object was undone.
    object = &Make(kind);
    Select(*object);
    ExpectDistinctMnemonics();
    // Only some kinds have an edit page. For the others the command does not run and the second
    // check is skipped.
    if (app.Run(CommandId::EditTab))
        ExpectDistinctMnemonics();
    // Not undone, so the material stays on the object for the steps that follow and for saving.
    GiveMaterial();
    WithUndo("drag", [&] { Drag(); });
    WithUndo("rename", [&] { Rename(); });
    if (Refuses(NoPaste))
        ExpectPasteRefused();
    else
        WithUndo("copy and paste", [&] { CopyAndPaste(); });
    WithUndo("duplicate", [&] {
        Duplicate(false);
        ExpectCopySelected(kind.type);
    });
    WithUndo("reference", [&] { Reference(); });
    WithUndo("group", [&] { PutIntoGroup(); });
    WithUndo("difference", [&] { CutOutOfBlockAndEvaluate(); });
    Select(*object);
    EXPECT_EQ(app.State(CommandId::ConvertToMesh).enabled, !Refuses(NoMesh));
    if (!Refuses(NoMesh))
        WithUndo("convert to a mesh", [&] { ConvertToMesh(); });
    WithUndo("delete", [&] {
        app.Run(CommandId::Delete);
        EXPECT_FALSE(app.Document().IsInScene(*object));
    });
    HideByLayer();

    // Taken after all operations, so it covers the material and the layer that were left in place.
    const std::string beforeSaving = Snapshot();
    ExpectSceneReopens(app);
    EXPECT_EQ(Snapshot(), beforeSaving);
}

INSTANTIATE_TEST_SUITE_P(Kinds, EveryKind, testing::ValuesIn(kKindRows),
                         [](const auto& row) { return row.param.name; });

// Guards the table against kinds added later without a row, then renders an object of every row in
// one picture and looks for each solid where it should appear.
TEST_F(KindsInTheWindow, AllHaveARowAndRenderInOneScene)
{
    for (const ObjectKind& kind : app.Editor().GetKinds().GetRows()) {
        EXPECT_TRUE(kind.command == CommandId::None || std::ranges::count(kKindRows, kind.type, &KindRow::type))
            << kind.caption.toStdString();
    }

    // The solids stand in a row before a blue plane, in the light of the three lights.
    constexpr int kSpacing = 6, kWidth = 600;
    // Half the width in view. With 27 rows it is 6 * 27 / 2 = 81, more than the solids need,
    // because the plane, the lights and the camera take no place in the row.
    constexpr double kDistance = 300, kHalfView = kSpacing * std::ssize(kKindRows) / 2.0;
    AddMaterial("Red", {1, 0, 0});
    AddMaterial("Blue", {0, 0, 1});
    std::vector<std::pair<const char*, double>> solids;
    for (const KindRow& kind : kKindRows) {
        Object& object = Make(kind);
        if (auto* camera = dynamic_cast<Camera*>(&object)) {
            camera->SetPosition(Vector3(0, -1, 1).Normalized() * kDistance);
            camera->SetLookAt({});
            // The view spans 81 to each side at a distance of 300, so the angle is 2 * atan(81 /
            // 300), about 30 degrees. The division turns radians into degrees.
            camera->SetAngle(2 * std::atan(kHalfView / kDistance) / DegToRad);
            app.Document().GetCameraList().SetActive(camera);
        } else if (object.AsLight()) {
            // Lies on the line from the origin to the camera but nearer, so the light falls on the
            // sides that the camera sees.
            object.SetTranslate(0, -100, 100);
        } else if (kind.type == ObjectType::Plane) {
            Assign("Blue");
            object.SetTranslate(0, 0, -5);
        } else {
            Assign("Red");
            // The size is read before the entry is added: the first solid gets 6 * 1 - 81 = -75,
            // the second -69.
            solids.emplace_back(kind.name, kSpacing * (std::ssize(solids) + 1) - kHalfView);
            object.SetTranslate(solids.back().second, 0, 0);
        }
    }
    app.ChangeOptions([](GlobalState& options) {
        options.Resolution.width = kWidth;
        options.CheckTexturesBeforeExport = false;
    });
    app.Editor().GetFiles().SaveScene(app.Home().File("scene.mdl"));
    const RenderOutcome outcome = app.Render();
    const QImage picture(ToQString(outcome.picture));
    ASSERT_EQ(picture.width(), kWidth) << outcome.message;

    // No solid reaches this corner, so the blue plane must show there.
    EXPECT_GT(qBlue(picture.pixel(1, 1)), qRed(picture.pixel(1, 1)));
    for (const auto& [name, x] : solids) {
        // Turns the position into a picture column: x = -75 gives 600 * 6 / 162, cut to 22.
        // Neighbours are about 22 columns apart, so the bands of 13 columns searched below do not
        // overlap.
        const int column = static_cast<int>(kWidth * (x + kHalfView) / (2 * kHalfView));
        int red = 0;
        for (int across = -6; across <= 6; ++across) {
            for (int line = 0; line < picture.height(); ++line)
                red += qRed(picture.pixel(column + across, line)) > qBlue(picture.pixel(column + across, line));
        }
        EXPECT_GT(red, 0) << name;
    }
}

} // namespace
} // namespace zelto::test
