#pragma once

#include "model/ObjectLink.h"

#include <QDialog>

class QCheckBox;

namespace zelto {

class CTreeWindow;
class EditSession;

/// Lets the user choose an object from the tree of the scene. The row that the user is on is highlighted in the
/// panes. The dialog remembers its place and its check box.
class CSelectBrowserDlg : public QDialog {
    Q_OBJECT

public:
    enum class Mode {
        Pick, ///< The first button ends the dialog; without a row as cancelled.
        Add,  ///< The first button, or Shift with a click, sends `addRequested`, and the dialog stays.
    };

    /// "%1" in the title becomes the name of the selected object, on whose row the dialog opens.
    CSelectBrowserDlg(EditSession& session, Mode mode, const QString& title, const QString& buttonText,
                      QWidget* parent = nullptr);

    /// The object of the chosen row, or null.
    Object* GetSelection() const { return m_chosen.Get(); }
    void Choose(Object* object);

    void accept() override;
    void done(int result) override;

signals:
    void addRequested(zelto::Object* object, bool leaveInPlace);

private:
    void AddNow(Object* object);
    void LoadSettings();
    void SaveSettings() const;

    EditSession& m_session;
    Mode m_mode;
    ObjectLink m_chosen;
    CTreeWindow* m_tree;
    QCheckBox* m_inPlace;
    QPushButton* m_cancel;
};

} // namespace zelto
