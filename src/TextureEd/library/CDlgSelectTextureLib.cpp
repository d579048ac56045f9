/*
 * Keeps the selected row of the library tree and the document shown in the materials editor in
 * step, in both directions. A selected row goes through ShowSelectedRow to the editor. Changes in
 * the editor come back through FollowDocuments, which renames, selects and marks rows.
 */
#include "TextureEd/library/CDlgSelectTextureLib.h"

#include "TextureEd/MaterialEdits.h"
#include "controls/user/ApplicationCursors.h"
#include "editing/EditSession.h"
#include "materials/CTextureDoc.h"
#include "materials/library/MaterialLibraries.h"

#include <QGuiApplication>

namespace zelto {

CDlgSelectTextureLib::CDlgSelectTextureLib(MaterialEdits& edits, QWidget* parent)
    : LibraryTree(edits.GetLibraries().GetRoot(), &edits.GetSceneDoc(), parent), m_edits(edits)
{
    FollowDocuments();

    // Queued: a library that can't be read brings up a message, which must not come in the middle of a click.
    connect(this, &QTreeWidget::itemSelectionChanged, this, &CDlgSelectTextureLib::ShowSelectedRow,
            Qt::QueuedConnection);
    connect(this, &QTreeWidget::itemClicked, this, [this] {
        if (QGuiApplication::keyboardModifiers() & Qt::ControlModifier)
            emit hideRequested();
    });
    connect(&edits, &MaterialEdits::documentShown, this, &CDlgSelectTextureLib::FollowDocuments);
    connect(&edits, &MaterialEdits::historyChanged, this, &CDlgSelectTextureLib::FollowDocuments);
    connect(&edits.GetSession(), &EditSession::titleChanged, this, &CDlgSelectTextureLib::FollowDocuments);
}

void CDlgSelectTextureLib::ShowSelectedRow()
{
    // No value means that no row is selected; a null pointer means the scene, which needs no
    // opening.
    if (const std::optional<CTextureDoc*> library = GetSelectedDocument()) {
        const WaitCursor reading;
        if (!*library || m_edits.GetLibraries().Open(**library))
            m_edits.SelectDocument(*library);
    }
    // If the library could not be opened, this moves the selection back to the document still
    // shown.
    FollowDocuments();
}

void CDlgSelectTextureLib::FollowDocuments()
{
    // Without the blocker, selecting a row here would queue ShowSelectedRow again.
    const QSignalBlocker fromEditor(this);
    NameSceneRow(m_edits.GetSceneDoc());
    SelectDocument(m_edits.IsSceneShown() ? nullptr : &m_edits.GetDoc());
    MarkModified(m_edits.GetSceneDoc());
}

} // namespace zelto
