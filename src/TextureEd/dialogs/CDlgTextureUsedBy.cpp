/*
 * Shows which objects use a material, and detaches it from the selected ones or replaces it. Both
 * buttons lead to Apply, where an empty name means to detach. Apply asks the user, edits the scene
 * through the session and then fills the list again. Each row carries an index into m_users, so
 * FillList has to renew the rows and that vector together.
 */
#include "TextureEd/dialogs/CDlgTextureUsedBy.h"

#include "controls/lists/CNewListCtrl.h"
#include "controls/widgets/DialogButtons.h"
#include "editing/EditSession.h"
#include "editing/ObjectKinds.h"
#include "foundation/UserInterface.h"
#include "foundation/text/QtText.h"
#include "model/CZeltoDoc.h"
#include "model/Object.h"
#include "model/objects/TextureLink.h"
#include "model/walks/Changes.h"
#include "model/walks/Searches.h"

#include <QLabel>
#include <QPushButton>
#include <QVBoxLayout>

namespace zelto {

CDlgTextureUsedBy::CDlgTextureUsedBy(EditSession& session, std::string material, MaterialPicker pick, QWidget* parent)
    : QDialog(parent), m_session(session), m_material(std::move(material)), m_list(new CNewListCtrl({tr("Object")}))
{
    constexpr QSize kFirstSize(380, 360);
    setWindowTitle(tr("Material Usage"));
    auto* heading = new QLabel(tr("Objects using '%1':").arg(ToQString(m_material)));
    heading->setObjectName("heading");
    heading->setTextFormat(Qt::PlainText);
    m_list->setObjectName("objects");
    m_list->setSelectionMode(QAbstractItemView::ExtendedSelection);
    // Rows are sorted by name, so a row's number says nothing about its place in m_users.
    m_list->Sort(0, true);

    auto* buttons = new DialogButtons(QDialogButtonBox::Close);
    QPushButton* detach = buttons->addButton(tr("&Detach"), QDialogButtonBox::ActionRole);
    QPushButton* replace = buttons->addButton(tr("&Replace"), QDialogButtonBox::ActionRole);
    detach->setObjectName("detach");
    detach->setToolTip(tr("Take the material off the selected objects"));
    replace->setObjectName("replace");
    replace->setToolTip(tr("Give the selected objects another material"));

    auto* layout = new QVBoxLayout(this);
    layout->addWidget(heading);
    layout->addWidget(m_list);
    layout->addWidget(buttons);
    buttons->button(QDialogButtonBox::Close)->setDefault(true);
    resize(kFirstSize);
    FillList();

    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    connect(detach, &QPushButton::clicked, this, [this] { Apply({}); });
    // A cancelled choice and the same material both do nothing. An empty name from the picker goes
    // on to Apply and detaches.
    connect(replace, &QPushButton::clicked, this, [this, pick = std::move(pick)] {
        if (const std::optional<std::string> other = pick(*this); other && *other != m_material)
            Apply(*other);
    });
    connect(m_list, &QAbstractItemView::doubleClicked, this, [this](const QModelIndex& row) {
        // Goes by the data of the row, never by its number.
        m_session.SelectObject(m_users.at(m_list->GetItemData(row.row())));
        accept();
    });
}

void CDlgTextureUsedBy::FillList()
{
    // Searches the whole document anew, so that objects which no longer use the material drop out
    // after an edit.
    TextureUseVisitor uses(m_material);
    m_session.GetDocument().AcceptObjects(uses);
    m_users = uses.GetUsers();
    m_list->DeleteAllItems();
    // Objects found as "Zeta" and "Alpha" get the data 0 and 1. Sorting shows "Alpha" in row 0,
    // but its data still leads to m_users.at(1).
    for (int index = 0; const Object* user : m_users)
        m_list->AddItem({ToQString(user->GetName())}, m_session.GetKinds().IconOf(*user), index++);
}

void CDlgTextureUsedBy::Apply(const std::string& newMaterial)
{
    std::set<const Object*> chosen;
    // Starts with the first selected row and goes on from each one found, until a negative row
    // ends the search.
    for (int row = m_list->GetNextSelected(); row >= 0; row = m_list->GetNextSelected(row))
        chosen.insert(m_users.at(m_list->GetItemData(row)));

    UserInterface& user = m_session.GetContext().user;
    if (chosen.empty())
        return user.Tell(tr("No objects selected.").toStdString(), MessageIcon::Warning);
    const QString question =
        newMaterial.empty() ? tr("Are you sure that you would like to clear\nthe textures of the selected objects?")
                            : tr("Are you sure that you would like to rename\nthe textures of the selected objects?");
    // Nothing has been changed up to here, so any answer but Yes leaves the scene as it was.
    if (user.ShowMessage(MessageIcon::Question, MessageButtons::YesNo, question.toStdString()) != MessageAnswer::Yes)
        return;

    // An object's link to its material may be selected, and goes with the material.
    for (Object* object : m_users)
        if (object->GetTextureLink() && m_session.GetSelectedObject() == object->GetTextureLink())
            m_session.SelectObject(object);
    // The chosen set goes along with both names, since the visitor is taken to all objects of the
    // document, not just to the selected ones.
    TextureRenameVisitor rename(m_material, newMaterial, std::move(chosen));
    m_session.Edit(nullptr, Change::Value | Change::Tree, [&] { m_session.GetDocument().AcceptObjects(rename); });
    // Follows the edit, so that listeners find the new state. The name is empty after a detach.
    m_session.NotifyMaterialChanged(newMaterial);
    // The edit has made the list outdated: the pointers in m_users were gathered for the former
    // users.
    FillList();
}

} // namespace zelto
