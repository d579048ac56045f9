#pragma once

#include "TextureEd/MaterialEdits.h"
#include "controls/commands/CommandSet.h"

#include <QPointer>

class QDialog;
class QWidget;

namespace zelto {

class CDlgTSelectTexture;
class CDlgTextureEditor;
class CommandRouter;
class SceneRender;

/// The main window's way to the materials: the commands "Material Editor" and "Assign Material", and what others
/// may ask of the editor.
class MaterialCommands : public CommandSet {
public:
    MaterialCommands(QWidget& window, EditSession& session, CommandRouter& mainCommands, SceneRender& link);
    ~MaterialCommands() override;

    /// The editor's window, made at the first call.
    CDlgTextureEditor& GetEditor();
    /// Before the program ends; false when the user wants to stay.
    bool AskToSaveLibraries() { return m_edits.AskToSaveLibraries(); }

    // These concern the scene's materials, whatever the editor shows.

    /// Lets the user choose one; none when that is cancelled.
    std::optional<std::string> PickMaterial();
    /// The same for an object: the name is empty when the user pressed Clear.
    std::optional<std::string> PickMaterialSelected(const std::string& preselected);
    /// After a change that was no task: the editor and the panes show the materials anew.
    void RefreshTree();

    // ---- Called by no program so far.

    /// Ends an open pick as its Cancel would, once the present event has been handled.
    void CancelPick();
    /// Makes it current; nothing happens when the scene has no such item.
    void SelectItem(const CTreeItem& item, bool expand);
    void SelectMaterial(const std::string& name);

private:
    std::optional<std::string> RunPick(CDlgTSelectTexture&& dialog);
    void OnMaterialEditor();
    void OnAssignMaterial();
    void OnSelectionChanged();
    void FollowSelection();

    QWidget& m_window;
    CommandRouter& m_mainCommands;
    SceneRender& m_link;
    MaterialEdits m_edits;
    /// A child of the window, which may delete it first.
    QPointer<CDlgTextureEditor> m_editor;
    QPointer<QDialog> m_openPick;
};

} // namespace zelto
