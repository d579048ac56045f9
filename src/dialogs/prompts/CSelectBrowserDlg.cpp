/*
 * Shows the scene tree with one chosen object, held in `m_chosen`: the tree reads it through a
 * callback, and `Choose` changes it when the tree reports another row. In `Pick` mode confirming
 * ends the dialog; in `Add` mode it sends `addRequested` and leaves the work to the receiver, as
 * often as the user likes. Closing goes through `done`, which stores the settings and takes the
 * highlight away.
 */
#include "dialogs/prompts/CSelectBrowserDlg.h"

#include "controls/HelpTopic.h"
#include "controls/widgets/DialogButtons.h"
#include "editing/EditSession.h"
#include "editing/browser/CTreeWindow.h"
#include "foundation/settings/RegistryKey.h"
#include "foundation/text/QtText.h"
#include "model/Object.h"

#include <QCheckBox>
#include <QPushButton>
#include <QVBoxLayout>

namespace zelto {

namespace {

constexpr QSize kMinimumSize(250, 200);
constexpr QSize kFirstSize(360, 440);
constexpr char kSettings[] = "Settings";
constexpr char kPosition[] = "BrowserPos";
constexpr char kInPlace[] = "BrowserInPlace";

} // namespace

CSelectBrowserDlg::CSelectBrowserDlg(EditSession& session, Mode mode, const QString& title, const QString& buttonText,
                                     QWidget* parent)
    : QDialog(parent), m_session(session), m_mode(mode),
      m_tree(new CTreeWindow(session, SceneTreeModel::Scope::Scene, [this] { return m_chosen.Get(); })),
      m_inPlace(new QCheckBox(tr("&Leave added objects in their current position and orientation")))
{
    BaseObject* selected = session.GetSelectedObject();
    // With nothing selected the dialog starts without a chosen object.
    m_chosen.Set(selected ? selected->AsObject() : nullptr);
    // "[*]" alone would be taken for the place of a modified mark.
    setWindowTitle(title.arg(selected ? ToQString(selected->GetName()).replace("[*]", "[*][*]") : QString()));
    SetHelpTopic(*this, mode == Mode::Add ? HelpTopic::Group : HelpTopic::Camera);

    auto* buttons = new DialogButtons;
    QPushButton* confirm = buttons->addButton(buttonText, QDialogButtonBox::AcceptRole);
    m_cancel = buttons->addButton(tr("Cancel"), QDialogButtonBox::RejectRole);
    auto* layout = new QVBoxLayout(this);
    layout->addWidget(m_tree);
    layout->addWidget(m_inPlace);
    layout->addWidget(buttons);
    confirm->setDefault(true);
    confirm->setObjectName("confirm");
    m_cancel->setObjectName("cancel");
    m_tree->setObjectName("TreeWindow");
    m_tree->setFocus();
    m_inPlace->setObjectName("inPlace");
    m_inPlace->setChecked(true);
    // In `Pick` mode the box is hidden but still loaded and saved, so the stored setting passes
    // through unchanged.
    m_inPlace->setVisible(mode == Mode::Add);
    setMinimumSize(kMinimumSize.expandedTo(layout->minimumSize()));
    resize(kFirstSize);
    // Comes after the first size and the checked box, which are the defaults that stored values
    // replace.
    LoadSettings();

    connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    connect(m_tree, &CTreeWindow::objectChosen, this, &CSelectBrowserDlg::Choose);
    if (mode == Mode::Add)
        connect(m_tree, &CTreeWindow::shiftClicked, this, &CSelectBrowserDlg::AddNow);
}

void CSelectBrowserDlg::Choose(Object* object)
{
    // The object is stored before `ShowChosen`, because the tree asks the callback for it.
    m_chosen.Set(object);
    m_session.SetHighlightedObject(object);
    m_tree->ShowChosen();
}

void CSelectBrowserDlg::accept()
{
    // Does not close in `Add` mode, so there the dialog ends through its second button or the
    // window's own closing. In `Pick` mode an accept without a chosen object becomes `Rejected`.
    if (m_mode == Mode::Add)
        AddNow(GetSelection());
    else
        done(GetSelection() ? Accepted : Rejected);
}

void CSelectBrowserDlg::AddNow(Object* object)
{
    // Confirming without a chosen row arrives here as null and does nothing.
    if (!object)
        return;
    // From the first request on there is something that leaving the dialog does not undo, so the
    // button no longer says Cancel.
    m_cancel->setText(tr("Close"));
    m_tree->EndSearch();
    emit addRequested(object, m_inPlace->isChecked());
    // Back to the tree, so that the next object can be picked straight away.
    m_tree->setFocus();
}

void CSelectBrowserDlg::done(int result)
{
    // `QDialog::reject` also ends in `done`, so place and check box are remembered after a cancel
    // too, and no object stays highlighted in the panes.
    SaveSettings();
    m_session.SetHighlightedObject(nullptr);
    QDialog::done(result);
}

void CSelectBrowserDlg::LoadSettings()
{
    RegistryKey key;
    // Without the key, or without one of its values, the defaults from the constructor remain.
    if (!key.Open(RegistryKeyPath(kSettings)))
        return;
    if (std::string position; key.ReadString(kPosition, position))
        restoreGeometry(QByteArray::fromBase64(QByteArray::fromStdString(position)));
    if (int inPlace = 0; key.ReadDword(kInPlace, inPlace))
        m_inPlace->setChecked(inPlace);
}

void CSelectBrowserDlg::SaveSettings() const
{
    RegistryKey key;
    if (!key.Create(RegistryKeyPath(kSettings)))
        return;
    // The geometry is binary data, and Base64 turns it into text that can be stored as a string;
    // `LoadSettings` decodes it again.
    key.WriteString(kPosition, saveGeometry().toBase64().toStdString());
    key.WriteDword(kInPlace, m_inPlace->isChecked());
}

} // namespace zelto
