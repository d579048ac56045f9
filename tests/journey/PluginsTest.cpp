// A scene made with the example plugins, from their buttons to POV-Ray's picture.

#include "foundation/text/QtText.h"
#include "journey/ExamplePlugins.h"
#include "materials/CTextureDoc.h"
#include "materials/PlainMaterial.h"
#include "plugins/windows/PluginsInWindow.h"
#include "shell/plugins/PluginMenus.h"

#include <QMenu>

namespace zelto::test {
namespace {

// Eight corners and six faces of four, whose numbers count from 1 as OBJ files do. The corners lie
// at -1 and 1, so the cube's centre stands 1 above its lowest point.
constexpr char kObjCube[] =
    "o Box\nv -1 -1 -1\nv 1 -1 -1\nv 1 1 -1\nv -1 1 -1\nv -1 -1 1\nv 1 -1 1\nv 1 1 1\nv -1 1 1\n"
    "f 4 3 2 1\nf 5 6 7 8\nf 1 2 6 5\nf 2 3 7 6\nf 3 4 8 7\nf 4 1 5 8\n";

struct PluginJourney : PluginsInWindow {
    Object& Selected() { return dynamic_cast<Object&>(*app.Editor().GetSelectedObject()); }
    Object& Named(const std::string& name)
    {
        Object* object = app.Document().FindObjectByName(name);
        // Throws with the name in the message, so a missing object ends the test with a readable
        // reason rather than with a null reference.
        return object ? *object : throw std::runtime_error("there is no " + name);
    }
    void Choose(const char* menuName, const QString& text)
    {
        // Triggers the entries that start with the given text, so it has to be long enough to fit
        // just one. The menu must already exist under this name.
        for (QAction* item : app.Frame().findChild<QMenu*>(menuName)->actions()) {
            if (item->text().startsWith(text))
                item->trigger();
        }
        app.Settle();
    }
    void MoveTo(const char* x, const char* z)
    {
        // The fields belong to the Modify tab, which may be hidden after creating or editing. They
        // move the selected object, and y stays as it was.
        app.Run(CommandId::ModifyTab);
        app.Type("translateX", x);
        app.Type("translateZ", z);
    }

    /// The pixels of the picture that the object's wire covers in the 3D pane.
    QRect ShownInPane(const Object& object, QSize picture)
    {
        const PaneProjection pane = app.Pane(ViewType::Perspective).GetProjection();
        const QRectF frame = pane.GetPictureRect();
        QPolygonF points;
        // Takes a vertex into the scene by the object's matrix, then into the pane, then from the
        // frame to the picture. With a frame 480 wide and a picture of 240, distances from the
        // frame's corner are halved. Vertices must lie in view, since the projected point is used
        // unchecked.
        for (const Vector3& vertex : object.GetCurrentWire().GetMesh().vertices)
            points << (*pane.Project(vertex * object.GetEffectiveMatrix()) - frame.topLeft()) * picture.width() /
                          frame.width();
        return points.boundingRect().toRect();
    }
    static QRect ShownInPicture(const QImage& picture, QColor color)
    {
        QRect found;
        for (int y = 0; y < picture.height(); ++y) {
            for (int x = 0; x < picture.width(); ++x)
                found |= picture.pixelColor(x, y) == color ? QRect(x, y, 1, 1) : QRect();
        }
        return found;
    }
};

TEST_F(PluginJourney, EachObjectRendersWhereThePaneShowsIt)
{
    RestartWithExamplePlugins(app);
    app.ChangeOptions([](GlobalState& state) { state.Resolution = {240, 180}; });
    app.Create(CommandId::CreateCamera);
    for (const auto& [editor, value] : {std::pair("positionX", "1"), {"positionY", "-16"}, {"positionZ", "7"}})
        app.Type(editor, value);

    app.Run(CommandId::CreateTab);
    Click(app.Frame(), "Star");
    app.Settle();
    const size_t withFive = Selected().GetCurrentWire().GetMesh().faces.size();
    app.Type("control1", "7");
    // The faces grow with the number of points: withFive / 5 is the share of one point. If five
    // points had 50 faces, seven would need 70.
    EXPECT_EQ(Selected().GetCurrentWire().GetMesh().faces.size(), withFive / 5 * 7);
    MoveTo("-5", "0");

    app.Run(CommandId::CreateTab);
    Click(app.Frame(), "Pipe");
    app.Run(CommandId::EditTab);
    // Pulls the end of the pipe from z = 2 to z = 4. The extents must follow, with half a unit of
    // room.
    app.Drag(ViewType::Front, {2, 0, 2}, {2, 0, 4});
    Vector3 min, max;
    ASSERT_TRUE(Selected().GetExtents(min, max, true));
    EXPECT_NEAR(max.z, 4, 0.5);
    app.Run(CommandId::ModifyTab);

    WriteFile(app.Home().File("cube.obj"), kObjCube);
    app.AnswerFile(app.Home().File("cube.obj"));
    Choose(menus::kImport, "Wavefront OBJ");
    ASSERT_EQ(Selected().GetName(), "Box");
    MoveTo("5", "3");
    Choose(menus::kPlugins, "Drop to Floor");
    // The cube reaches 1 below its centre, so it rests on the floor at z = 1, while x and y are
    // kept.
    EXPECT_EQ(Selected().GetTranslate(), Vector3(5, 0, 1));
    app.Run(CommandId::Undo);
    EXPECT_EQ(Selected().GetTranslate(), Vector3(5, 0, 3));

    app.AnswerFile(app.Home().File("UDO/Solids.udo"));
    app.Create(CommandId::CreateUserObject);
    MoveTo("0", "-3");
    // The user object file brings in more than one solid. The tetrahedron is removed and the
    // octahedron stays for the comparison.
    app.Editor().DeleteObject(Named("Tetrahedron"));

    app.Editor().SelectObject(&Named("Star001"));
    app.Run(CommandId::Copy);
    app.Run(CommandId::Paste);
    // The program picks the name of the copy, so it is read from the selection, which is on the
    // pasted object.
    const std::string pasted = Selected().GetName();
    MoveTo("-5", "3");

    const std::pair<std::string, QColor> painted[] = {{"Star001", Qt::red},
                                                      {pasted, Qt::green},
                                                      {"Pipe001", Qt::blue},
                                                      {"Box", Qt::cyan},
                                                      {"Octahedron", Qt::magenta}};
    for (const auto& [name, color] : painted) {
        // With full ambient and a plain colour of its own, an object appears in the picture in
        // exactly that colour, which is what ShownInPicture searches for.
        AsTextureDoc(app.Document().GetMaterials())
            ->GetModel()
            .AddTopItem(MakePlainMaterial(
                "Of" + name, {.color = {color.redF(), color.greenF(), color.blueF()}, .finish = {.ambient = 1}}));
        app.Editor().AssignMaterial(Named(name), "Of" + name);
    }
    app.Create(CommandId::CreatePointLight);
    app.Type("translateZ", "-900"); // the materials shine by themselves
    const std::string path = app.Home().File("plugins.mdl");
    app.AnswerFile(path);
    app.Run(CommandId::FileSaveAs);
    // Empties the scene before it is loaded, so what follows comes from the file. Objects are
    // looked up by name again, as references from before would no longer hold.
    app.Run(CommandId::FileNew);
    app.AnswerFile(path);
    app.Run(CommandId::FileOpen);
    EXPECT_EQ(Named(pasted).GetCurrentWire().GetMesh().faces.size(), withFive / 5 * 7);

    const QImage picture(ToQString(app.Render().picture));
    for (const auto& [name, color] : painted) {
        SCOPED_TRACE(name);
        const QRect wire = ShownInPane(Named(name), picture.size()), rendered = ShownInPicture(picture, color);
        // Adds the offsets in x and y: a corner that is off by 3 and 4 pixels just passes, one off
        // by 4 and 4 fails.
        EXPECT_LE((wire.topLeft() - rendered.topLeft()).manhattanLength(), 7);
        EXPECT_LE((wire.bottomRight() - rendered.bottomRight()).manhattanLength(), 7);
    }

    // The program ends with a star in the scene and one in the undo stack.
    app.Editor().SelectObject(&Named(pasted));
    app.Run(CommandId::Delete);
    app.Editor().SelectObject(&Named("Star001"));
    // The scene has unsaved changes, so ending the program asks about saving. The answer must be
    // ready before the restart.
    app.AnswerSavePrompt(MessageAnswer::No);
    app.Restart();
}

} // namespace
} // namespace zelto::test
