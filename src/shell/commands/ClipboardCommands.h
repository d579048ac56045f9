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
/// The keys never come here from a field. Copy takes a number only when the user has selected it himself: after an
/// entry it stays selected.
class ClipboardCommands : public QObject, public CommandSet {
    Q_OBJECT

public:
    ClipboardCommands(QWidget& window, EditSession& editor);

signals:
    /// What the three commands would do may have changed, for another reason than the scene.
    void statesChanged();

private:
    QLineEdit* GetFocusedField() const;
    /// The same, unless it holds a number that is not to be copied.
    QLineEdit* GetTextToCopy() const;
    Object* GetObjectToCopy() const;
    /// The selected group, while a row of its tree is highlighted.
    Group* GetGroupToPasteInto() const;
    /// Whether there is something to take from the field, or without one an object.
    bool CanTake(const QLineEdit* field) const;
    bool CanPaste() const;
    void Copy();
    /// True when it is on the clipboard now.
    bool CopyObject();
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
