// How the materials editor answers among thousands of materials, and how soon a list of thumbnails can be used.

#include "TextureEd/CDlgTextureEditor.h"
#include "TextureEd/MaterialCommands.h"
#include "TextureEd/viewers/MaterialList.h"
#include "Timing.h"
#include "controls/commands/CommandList.h"
#include "editing/EditSession.h"
#include "foundation/settings/Preferences.h"
#include "foundation/text/QtText.h"
#include "materials/CTextureDoc.h"
#include "materials/PlainMaterial.h"
#include "povray/render/SceneRender.h"
#include "support/TestEnvironment.h"
#include "support/window/EditorFixture.h"
#include "support/window/FormDriver.h"

#include <QTreeWidget>
#include <fmt/format.h>

using namespace zelto;

namespace {

// Report numbers its rounds 0 to 14 from this count, and MeasureEditor subtracts that number from
// a row index, so raising it also raises the smallest library that can be measured.
constexpr int kRounds = 15;

// Material i is named by its number, and MeasureEditor relies on that to reach the last one both
// by name and by position.
void Fill(CTextureModel& model, int count)
{
    for (int i = 0; i < count; ++i)
        model.GetRoot().AddChild(MakePlainMaterial(fmt::format("Material{}", i), {}));
}

/// Each round with its repaint.
void Report(std::string_view what, const std::function<void(int round)>& work)
{
    // Counts on from round to round, so that the work can do something different each time.
    // Repeating the same selection or the same value could leave nothing to update, and the best
    // round would then be an empty one.
    int round = 0;
    const double best = timing::BestMilliseconds(kRounds, [&] {
        work(round++);
        // Inside the timed part, because Qt only posts the repaint that the work asks for. Without
        // this the figure would leave the painting out.
        QApplication::processEvents();
    });
    fmt::print("{:36} {:6.1f} ms\n", what, best);
}

void MeasureEditor(int count)
{
    const test::TempHome home;
    Preferences preferences(home.Path());
    test::ScriptedUser user;
    FileSelector files(preferences.Get(), user);
    SceneContext context{preferences.Get(), files, user, MakeSceneMaterials};
    EditSession session(context, preferences, user);
    CommandList keys;
    CommandRouter mainCommands(keys);
    QWidget window;
    SceneRender link(preferences.Get());
    MaterialCommands commands(window, session, mainCommands, link);

    CTextureModel& model = AsTextureDoc(session.GetDocument().GetMaterials())->GetModel();
    Fill(model, count);
    Object* ball = session.CreateNewObject(ObjectType::Sphere, {.mayAskName = false});
    // The last name that Fill gave, Material3999 among 4000, and so the same material that
    // position count - 1 refers to below.
    ball->SetTexture(fmt::format("Material{}", count - 1));
    session.SelectObject(ball);
    fmt::print("among {} materials\n", count);
    // Timed once rather than as the best of several rounds, since only the first opening includes
    // what is set up for it.
    fmt::print("{:36} {:6.1f} ms\n", "  opening the editor",
               timing::Milliseconds([&] { commands.Execute(CommandId::MaterialEditor); }));
    CDlgTextureEditor& editor = commands.GetEditor();
    test::ShowActive(editor);

    auto& tree = test::FindEditor<QTreeWidget>(editor, "materials");
    // Starts at the last row but one and moves up a row each round: among 40 materials from row 38
    // to row 24. A count below 16 would lead to a negative row.
    Report("  selecting a material", [&](int round) { tree.setCurrentItem(tree.topLevelItem(count - 2 - round)); });
    // Goes three levels down into the last material, so that the next row finds a field named
    // "red" in the editor.
    model.SetCurrentPosition(CTreePosition(count - 1).Child(0).Child(0).Child(0));
    // Even rounds enter .5 and odd ones 0, so that each entry differs from the one before.
    Report("  a page edit", [&](int round) { test::Enter(editor, "red", round % 2 ? "0" : ".5"); });
    // Must follow the page edits, which give it something to take back. Both rows run the same
    // number of rounds.
    Report("  an Undo", [&](int) { editor.GetCommands().Execute(CommandId::MaterialUndo); });
}

void MeasureList(int count)
{
    const test::TempFolder folder;
    const ThumbnailFolder thumbnails{folder.File("")};
    CTextureModel model;
    Fill(model, count);
    QImage picture(kThumbnailSize, kThumbnailSize, QImage::Format_RGB32);
    // A new QImage has undefined pixels, so it is filled before it is saved.
    picture.fill(Qt::red);
    for (int i = 0; i < count; ++i)
        picture.save(ToQString(thumbnails.PathOf(fmt::format("Material{}", i))));

    MaterialList list;
    list.resize(600, 700);
    test::ShowActive(list);
    fmt::print("a list of {} thumbnails\n", count);
    // The list is filled here without processing events, so this is the time until the call
    // returns, not until the pictures are visible.
    fmt::print("{:36} {:6.1f} ms\n", "  filling it, at first",
               timing::Milliseconds([&] { list.FillMaterialList(model, thumbnails); }));
    Report("  again, and painting it", [&](int) { list.FillMaterialList(model, thumbnails); });
    // Starts after the last refill above. There is one turn for each thumbnail, and a turn with
    // nothing pending returns at once, so spare turns add little.
    fmt::print("{:36} {:6.1f} ms\n", "  until all pictures are read", timing::Milliseconds([&] {
                   for (int turn = 0; turn < count; ++turn)
                       QApplication::processEvents();
               }));
}

} // namespace

int main(int argc, char** argv)
{
    const test::TestEnvironment environment;
    QApplication application(argc, argv);
    MeasureEditor(40);
    // The same rows as for 40 materials. A row that grows much from one to the other depends on
    // the size of the library.
    MeasureEditor(4000);
    MeasureList(1000);
}
