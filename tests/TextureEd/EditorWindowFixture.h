#pragma once

#include "TextureEd/CDlgTextureEditor.h"
#include "TextureEd/MaterialCommands.h"
#include "controls/commands/CommandList.h"
#include "materials/CTextureDoc.h"
#include "povray/render/SceneRender.h"
#include "support/window/EditorFixture.h"
#include "support/window/MaterialEditorDriver.h"

#include <QTreeWidget>

namespace zelto::test {

/// The materials editor, open on a scene whose one object, Ball, is selected.
class EditorWindow : public testing::Test {
protected:
    void SetUp() override
    {
        keys.LoadCommandList(home.Path(), user);
        ball = session.CreateNewObject(ObjectType::Sphere, {.mayAskName = false});
        session.RenameObject(*ball, "Ball");
        session.SelectObject(ball);
        QObject::connect(&session, &EditSession::materialChanged,
                         [this](const std::string& name) { changed.push_back(name); });
        commands.Execute(CommandId::MaterialEditor);
        ShowActive(Editor());
    }

    CDlgTextureEditor& Editor() { return commands.GetEditor(); }
    QTreeWidget& Tree() { return FindEditor<QTreeWidget>(Editor(), "materials"); }
    CTextureDoc& Materials() { return *AsTextureDoc(session.GetDocument().GetMaterials()); }
    CTextureModel& Model() { return Materials().GetModel(); }
    bool Run(CommandId command) { return Editor().GetCommands().Execute(command); }

    void Create(const QString& name)
    {
        InNextDialog([&](QDialog& dialog) { CreatePlain(dialog, name); });
        Run(CommandId::MaterialCreate);
        ShowActive(Editor());
        SelectColor();
    }

    /// That of the current material, a plain one.
    void SelectColor()
    {
        CTreePosition material = *Model().GetCurrentPosition();
        while (!material.IsTopLevel())
            material.GoUp();
        Model().SetCurrentPosition(material.Child(0).Child(0).Child(0));
    }

    void ClickRow(QTreeWidgetItem* row)
    {
        QTest::mouseClick(Tree().viewport(), Qt::LeftButton, {}, Tree().visualItemRect(row).center());
    }

    QStringList TopRows()
    {
        QStringList rows;
        for (int i = 0; i < Tree().topLevelItemCount(); ++i)
            rows << Tree().topLevelItem(i)->text(0);
        return rows;
    }

    bool HasColor(std::string_view material, const RgbftColor& color)
    {
        return Materials().GetMaterialColor(material).value().IsEqual(color);
    }

    TempHome home;
    Preferences preferences{home.Path()};
    ScriptedUser user;
    FileSelector files{preferences.Get(), user};
    SceneContext context{preferences.Get(), files, user, MakeSceneMaterials};
    EditSession session{context, preferences, user};
    std::vector<std::string> changed;
    CommandList keys;
    QWidget window;
    CommandRouter mainCommands{keys};
    SceneRender link{preferences.Get()};
    MaterialCommands commands{window, session, mainCommands, link};
    Object* ball = nullptr;
};

} // namespace zelto::test
