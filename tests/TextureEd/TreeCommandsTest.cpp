// Add, the clipboard, Rename and Material Usage.

#include "EditorWindowFixture.h"
#include "TextureEd/viewers/ItemLooks.h"
#include "controls/ClipboardBlock.h"
#include "controls/lists/CNewListCtrl.h"
#include "materials/Trees.h"
#include "materials/nodes/interior/tdInterior.h"
#include "materials/nodes/interior/tdMedia.h"
#include "materials/nodes/patterns/tdBitmapModifiers.h"
#include "materials/nodes/patterns/tdNoisePattern.h"
#include "support/RunPovray.h"
#include "support/window/MaterialEditorDriver.h"

#include <QClipboard>
#include <QListWidget>
#include <QMimeData>
#include <QPlainTextEdit>

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class TreeCommands : public EditorWindow {
protected:
    TreeItemPtr Put(TreeItemPtr material)
    {
        Model().AddTopItem(material);
        Select(*material);
        return material;
    }
    void Select(const CTreeItem& item) { Model().SetCurrentPosition(*Model().FindPositionOf(item)); }
    void Press(Qt::Key key) { QTest::keyClick(&Tree(), key, Qt::ControlModifier); }
    std::string Saved()
    {
        return Written([this](Stream& out) { Materials().SaveMaterials(out); });
    }
    std::string Text() { return FindEditor<QPlainTextEdit>(Editor(), "povText").toPlainText().toStdString(); }

    void RunDialog(CommandId command, std::function<void(QDialog&)> work)
    {
        InNextDialog(std::move(work));
        Run(command);
        ShowActive(Editor());
    }
    void Rename(const QString& name)
    {
        RunDialog(CommandId::MaterialRename, [&](QDialog& dialog) { Enter(dialog, "name", name); });
    }
    Object& CreateUserOf(const std::string& material)
    {
        Object& object = *session.CreateNewObject(ObjectType::Cube, {.mayAskName = false});
        session.AssignMaterial(object, material);
        return object;
    }
};

TEST_F(TreeCommands, EveryEntryOfAddInsertsItsKindAndUndoRestoresTheBytes)
{
    std::set<std::pair<NodeKind, NodeKind>> visited;
    std::set<NodeKind> reached;
    std::function<void(CTreePosition)> tryAllBelow = [&](CTreePosition position) {
        const CTreeItem& item = Model().GetItemAt(position);
        const NodeKind parentKind = Model().GetParentItemAt(position).GetKind();
        if (!visited.emplace(item.GetKind(), item.GetKind() == MapEntry ? parentKind : None).second)
            return;
        const std::string before = Saved();
        std::set<NodeKind> offered;
        for (int index = 0; Model().SetCurrentPosition(position), index < ListAddMenu(Editor()).size(); ++index) {
            QAction* entry = ListAddMenu(Editor())[index];
            if (!entry->isEnabled())
                continue;
            const auto kind = NodeKind(entry->data().toInt());
            SCOPED_TRACE(std::string(GetKindName(kind)) + " in " + std::string(GetKindName(item.GetKind())));
            if (kind == MapEntry)
                InNextDialog([](QDialog& dialog) { dialog.accept(); });
            entry->trigger();
            ASSERT_EQ(Model().GetCurrentItem()->GetKind(), kind);
            ASSERT_EQ(&Model().GetCurrentItem()->GetParent(0), &item);
            offered.insert(kind);
            tryAllBelow(*Model().GetCurrentPosition());
            Run(CommandId::MaterialUndo);
            ASSERT_EQ(Saved(), before);
        }
        reached.merge(offered);
    };
    Put(Node(Material, "Any"));
    tryAllBelow(CTreePosition(0));

    std::vector<NodeKind> neverOffered;
    for (int kind = 0; kind < kNodeKindCount; ++kind)
        if (!reached.contains(NodeKind(kind)))
            neverOffered.push_back(NodeKind(kind));
    EXPECT_THAT(neverOffered, ElementsAre(Root, Halo, BitmapModifiers, Thumbnail, VextralDef, Material));
}

TEST_F(TreeCommands, AddSaysWhatHasNoRoom)
{
    const auto entries = [this] {
        std::string text;
        for (const QAction* entry : ListAddMenu(Editor()))
            text += (entry->isEnabled() ? "+" : "-") + entry->text().toStdString();
        return text;
    };
    EXPECT_EQ(entries(), "-nothing selected");
    const TreeItemPtr finish = Node(Finish, "", {Node(AmbientColor)});
    Put(Node(Material, "A", {Node(StandardTexture, "", {finish})}));
    Select(*finish);
    EXPECT_EQ(entries(), "-ambient color+reflection color");
    Select(finish->GetChild(0));
    EXPECT_EQ(entries(), "-nothing to add");
}

TEST_F(TreeCommands, AColorThatNeedsASwitchTurnsItOnInTheSameStep)
{
    const TreeItemPtr media = Node(Media), interior = Node(Interior, "", {media});
    Put(Node(Material, "Fog", {interior}));
    Select(*interior);
    AddPart(Editor(), "fade color", Qt::ControlModifier);
    EXPECT_EQ(Model().GetCurrentItem(), interior.get());
    EXPECT_THAT(Text(), HasSubstr("fade_color"));
    Select(*media);
    AddPart(Editor(), "scattering color");
    EXPECT_TRUE(As<tdMedia>(*media).values.scatteringOn);

    Run(CommandId::MaterialUndo);
    Run(CommandId::MaterialUndo);
    EXPECT_FALSE(As<tdInterior>(*interior).values.fadeOn || As<tdMedia>(*media).values.scatteringOn);
    EXPECT_FALSE(Run(CommandId::MaterialUndo));

    Select(*Put(Node(Material, "Lamplight", {ColorNode({1, 1, 1}, ScatteringColor)}))->GetChildren()[0]);
    Press(Qt::Key_C);
    Select(*media);
    Press(Qt::Key_V);
    EXPECT_TRUE(As<tdMedia>(*media).values.scatteringOn);
    Run(CommandId::MaterialUndo);
    EXPECT_FALSE(As<tdMedia>(*media).values.scatteringOn);
}

TEST_F(TreeCommands, APartComesBackInFrontOfTheSelectedOne)
{
    const TreeItemPtr ambient = Node(AmbientColor), pigment = Node(Pigment);
    Put(Node(Material, "A", {Node(StandardTexture, "", {pigment, Node(Finish, "", {ambient})})}));
    Select(*pigment);
    Run(CommandId::MaterialDelete);
    Select(*ambient);
    Run(CommandId::MaterialUndo);
    EXPECT_EQ(Model().GetCurrentItem(), pigment.get());
}

TEST_F(TreeCommands, TheContextMenuHasAddInlineOrAsASubmenu)
{
    Put(Node(Material, "A"));
    for (const bool submenu : {false, true}) {
        preferences.Change([&](GlobalState& state) { state.UseAddMenus = submenu; });
        emit Tree().customContextMenuRequested(Tree().visualItemRect(Tree().topLevelItem(0)).center());
        auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
        ASSERT_TRUE(menu);
        EXPECT_EQ(menu->actions().front()->text(), submenu ? "&Add" : "standard texture");
        EXPECT_EQ(menu->actions().back(), Editor().GetCommands().GetAction(CommandId::MaterialRename));
        menu->close();
    }
}

TEST_F(TreeCommands, PastesAsANewMaterial)
{
    const TreeItemPtr ruby = Put(Node(Material, "Ruby", {Texture({1, 0, 0}, "Red")}));
    Press(Qt::Key_C);
    WriteFile(home.File("a.pov"), "#version 3.7;\n" + QGuiApplication::clipboard()->text().toStdString() +
                                      "\nsphere { 0, 1 material { Ruby } }");
    RunPovray(home.Path(), {"+Ia.pov", "+W8", "+H8", "-F"});
    Press(Qt::Key_E);
    EXPECT_EQ(Outline(Model().GetRoot()), "Ruby(Red(())) Ruby_1(Red_1(()))");
    Press(Qt::Key_Z);
    EXPECT_THAT(TopRows(), ElementsAre("Ruby"));

    Select(ruby->GetChild(0));
    Press(Qt::Key_X);
    Press(Qt::Key_E);
    EXPECT_EQ(Outline(Model().GetRoot()), "Ruby Red((()))");

    ClickPart(Editor(), "[pigment]");
    Press(Qt::Key_C);
    Press(Qt::Key_E);
    EXPECT_THAT(user.messages, ElementsAre("A pigment may not be a pasted as a top level material."));
}

TEST_F(TreeCommands, TheTextShownAndCopiedTellsWhereAPictureLies)
{
    const std::string path = home.File("pictures/a.gif");
    WriteFile(path, "");
    files.GetType(FileKind::ImageMap)->searchPath = home.File("pictures");
    Put(Node(Material, "M", {With<tdBitmapModifiers>(Materialmap, {.fileName = "a.gif"})}));
    EXPECT_THAT(Text(), HasSubstr("gif   \"" + path + "\""));
    Press(Qt::Key_C);
    EXPECT_EQ(QGuiApplication::clipboard()->text().trimmed().toStdString(), Text());
}

TEST_F(TreeCommands, PastesBesideWhatCannotTakeIt)
{
    const TreeItemPtr finish = Node(Finish), texture = Node(StandardTexture, "", {finish});
    Put(Node(Material, "Bare", {texture}));
    Select(Put(Node(Material, "Red", {Texture({1, 0, 0})}))->GetChild(0).GetChild(0));
    Press(Qt::Key_C);
    for (int round = 0; round < 2; ++round) {
        Select(*finish);
        Press(Qt::Key_V);
    }
    EXPECT_TRUE(HasColor("Bare", {1, 0, 0}));
    EXPECT_EQ(texture->GetChildCount(), 2);
    EXPECT_THAT(user.messages, ElementsAre(HasSubstr("4) A pigment is already present in the parent")));
}

TEST_F(TreeCommands, ACutBlockPastesNothing)
{
    Put(MakePlainMaterial("Gold", {}));
    Press(Qt::Key_C);
    const QByteArray whole =
        *ReadClipboardBlock(QGuiApplication::clipboard()->mimeData()->data(kMaterialClipboardFormat));
    for (qsizetype length = 0; length < whole.size(); ++length) {
        auto* content = new QMimeData;
        content->setData(kMaterialClipboardFormat, MakeClipboardBlock(whole.left(length)));
        QGuiApplication::clipboard()->setMimeData(content);
        ASSERT_TRUE(Run(CommandId::MaterialPasteTopLevel));
    }
    EXPECT_THAT(TopRows(), ElementsAre("Gold"));
    EXPECT_THAT(user.messages, IsEmpty());
}

TEST_F(TreeCommands, AFieldOfSeveralLinesKeepsTheClipboardKeys)
{
    const TreeItemPtr code = Node(DirectCode);
    Put(Node(Material, "Own", {code}));
    Select(*code);
    QWidget& field = TypeOnly(Editor(), "text", "abc");
    QTest::keyClick(&field, Qt::Key_A, Qt::ControlModifier);
    QTest::keyClick(&field, Qt::Key_X, Qt::ControlModifier);
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "abc");
    EXPECT_EQ(code->GetParentCount(), 1);
}

TEST_F(TreeCommands, ObjectsFollowARenamedMaterialAlsoPastANamesake)
{
    Put(MakePlainMaterial("Gold", {}));
    session.AssignMaterial(*ball, "Gold");
    Object& second = CreateUserOf("Gold");
    Rename("Gold");
    Rename("Ball");
    EXPECT_FALSE(Run(CommandId::MaterialUndo));
    Rename("Brass");
    EXPECT_EQ(ball->GetOwnTextureName() + second.GetOwnTextureName(), "BrassBrass");
    EXPECT_THAT(Text(), HasSubstr("#declare Brass"));
    Run(CommandId::MaterialUndo);
    EXPECT_EQ(ball->GetOwnTextureName() + second.GetOwnTextureName(), "GoldGold");

    Run(CommandId::MaterialRedo);
    Put(MakePlainMaterial("Gold", {}));
    Object& newcomer = CreateUserOf("Gold");
    Run(CommandId::MaterialUndo);
    EXPECT_THAT(TopRows(), ElementsAre("Gold_1", "Gold"));
    EXPECT_EQ(ball->GetOwnTextureName() + newcomer.GetOwnTextureName(), "Gold_1Gold");
}

TEST_F(TreeCommands, OnlyAMaterialWithoutAnInteriorBecomesOneForMeshes)
{
    Put(Node(Material, "Glass", {Node(Interior)}));
    RunDialog(CommandId::MaterialRename, [](QDialog& dialog) { EXPECT_FALSE(IsEnabled(dialog, "mesh2")); });
    Put(MakePlainMaterial("Skin", {}));
    RunDialog(CommandId::MaterialRename, [](QDialog& dialog) { Click(dialog, "mesh2"), dialog.accept(); });
    Click(Editor(), "assign");
    Click(Editor(), "clear");
    EXPECT_THAT(user.messages, ElementsAre("Only for use with mesh2.", "Only for use with mesh2."));
}

TEST_F(TreeCommands, AMapEntryMovesToWhereItsValueBelongs)
{
    const TreeItemPtr entry = Entry(0.2, Node(SolidColor));
    const TreeItemPtr map = Node(PigmentmapNoisePattern, "", {entry, Entry(0.5, Node(SolidColor))});
    Put(Node(Material, "A", {Node(StandardTexture, "", {Node(Pigment, "", {map})})}));
    const std::string before = Saved();
    Select(*entry);
    RunDialog(CommandId::MaterialRename, [](QDialog& dialog) { Enter(dialog, "position", "0.7"); });
    EXPECT_EQ(&map->GetChild(1), entry.get());
    EXPECT_EQ(Tree().currentItem()->text(0), "0.70000");
    Run(CommandId::MaterialUndo);
    EXPECT_EQ(Saved(), before);
}

TEST_F(TreeCommands, UsageDetachesAndReplacesInTheSelectedObjectsOnly)
{
    Put(MakePlainMaterial("Tin", {}));
    Put(MakePlainMaterial("Gold", {}));
    session.AssignMaterial(*ball, "Gold");
    Object &second = CreateUserOf("Gold"), &third = CreateUserOf("Gold");
    user.answer = MessageAnswer::Yes;
    InNextDialog([&](QDialog& dialog) {
        auto& list = FindEditor<CNewListCtrl>(dialog, "objects");
        Click(dialog, "detach");
        EXPECT_THAT(user.messages, ElementsAre("No objects selected."));
        list.SelectItem(0);
        Click(dialog, "detach");
        list.SelectItem(0);
        InNextDialog([](QDialog& picker) {
            FindEditor<QListWidget>(picker, "materials").setCurrentRow(1);
            Click(picker, "assign");
        });
        Click(dialog, "replace");
        ASSERT_EQ(list.GetItemCount(), 1);
        emit list.doubleClicked(list.model()->index(0, 0));
    });
    Run(CommandId::MaterialUsedBy);
    EXPECT_EQ(ball->GetOwnTextureName() + "," + second.GetOwnTextureName() + "," + third.GetOwnTextureName(),
              ",Tin,Gold");
    EXPECT_EQ(session.GetSelectedObject(), &third);
    EXPECT_FALSE(Editor().isVisible());
}

TEST_F(TreeCommands, EveryNodeAndPatternHasAnIcon)
{
    for (int kind = 0; kind < kNodeKindCount; ++kind) {
        const CTreeItem item(CTexFabrik::CreateNode(NodeKind(kind)));
        auto* pattern = dynamic_cast<tdNoisePattern*>(&item.GetData());
        for (int type = 0; type <= (pattern ? int(PatternType::Slope) : 0); ++type) {
            if (pattern)
                pattern->values.type = PatternType(type);
            EXPECT_FALSE(GetImageIcon(GetItemImage(item)).isNull()) << kind << " " << type;
        }
    }
    const TreeItemPtr finish = Node(Finish), first = Node(StandardTexture, "", {finish});
    EXPECT_EQ(GetItemImage(*finish), 1);
    const TreeItemPtr second = Node(StandardTexture, "", {finish});
    EXPECT_EQ(GetItemImage(*finish), 21);
}

} // namespace
} // namespace zelto::test
