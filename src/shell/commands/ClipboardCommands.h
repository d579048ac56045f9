#pragma once

#include "controls/commands/CommandSet.h"

#include <QObject>

class QLineEdit;
class QWidget;

namespace zelto {

class EditSession;
class Group;
class Object;

/// Cut, Copy and Paste: of the selected object, or of the text while a text field has the focus.
class ClipboardCommands : public QObject, public CommandSet {
    Q_OBJECT

public:
    ClipboardCommands(QWidget& window, EditSession& editor);

signals:
    /// What the three commands would do may have changed, for another reason than the scene.
    void statesChanged();

private:
    QLineEdit* GetFocusedField() const;
    /// Null while a field has the focus.
    Object* GetObjectToCopy() const;
    /// The selected group, while a row of its tree is highlighted.
    Group* GetGroupToPasteInto() const;
    bool CanCopy() const;
    bool CanPaste() const;
    /// True when an object is on the clipboard now.
    bool Copy();
    void Cut();
    void Paste();
    /// Those that were copied in the mesh edit mode, as a new mesh.
    void PasteFaces();
    void OnClipboardChanged();
    void OnFocusChanged();

    QWidget& m_window;
    EditSession& m_editor;
    // Kept, since each look at the clipboard waits for the program that owns it.
    bool m_clipboardHasObject = false;
    bool m_clipboardHasText = false;
};

} // namespace zelto
