#include "TextureEd/library/CDlgSelectTextureLib.h"

#include "TextureEd/MaterialEdits.h"
#include "controls/Icons.h"
#include "editing/EditSession.h"
#include "foundation/text/QtText.h"
#include "materials/CTextureDoc.h"
#include "materials/library/MaterialLibraries.h"

#include <QGuiApplication>

namespace zelto {

namespace {

constexpr int kIndentation = 12;

} // namespace

CDlgSelectTextureLib::CDlgSelectTextureLib(MaterialEdits& edits, QWidget* parent) : QTreeWidget(parent), m_edits(edits)
{
    setHeaderHidden(true);
    setRootIsDecorated(false);
    setIndentation(kIndentation);
    auto* scene = new QTreeWidgetItem(this);
    scene->setIcon(0, Icon("material"));
    m_documents.insert(scene, nullptr);
    AddLibraryFolder(edits.GetLibraries().GetRoot(), tr(" [ Texture Library ]"), *invisibleRootItem());
    topLevelItem(1)->setExpanded(true);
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

void CDlgSelectTextureLib::AddLibraryFolder(const LibraryFolder& folder, const QString& label, QTreeWidgetItem& parent)
{
    auto* folderRow = new QTreeWidgetItem(&parent, {label});
    folderRow->setIcon(0, Icon("file-open"));
    folderRow->setFlags(Qt::ItemIsEnabled);
    for (CTextureDoc* library : folder.libraries) {
        auto* row = new QTreeWidgetItem(folderRow, {ToQString(library->GetName())});
        row->setIcon(0, Icon("material-library"));
        row->setToolTip(0, ToQString(library->GetPath()));
        m_documents.insert(row, library);
    }
    for (const LibraryFolder& inner : folder.folders)
        AddLibraryFolder(inner, ToQString(inner.name), *folderRow);
}

void CDlgSelectTextureLib::ShowSelectedRow()
{
    if (!selectedItems().isEmpty()) {
        CTextureDoc* library = m_documents.value(selectedItems().front());
        if (!library || m_edits.GetLibraries().Open(*library))
            m_edits.SelectDocument(library);
    }
    FollowDocuments();
}

void CDlgSelectTextureLib::FollowDocuments()
{
    const QSignalBlocker fromEditor(this);
    const std::string& sceneName = m_edits.GetSceneDoc().GetName();
    topLevelItem(0)->setText(0,
                             tr(" < Textures in %1 >").arg(sceneName.empty() ? tr("the scene") : ToQString(sceneName)));
    topLevelItem(0)->setToolTip(0, topLevelItem(0)->text(0).toHtmlEscaped());
    QTreeWidgetItem* shown = m_documents.key(m_edits.IsSceneShown() ? nullptr : &m_edits.GetDoc());
    selectionModel()->select(indexFromItem(shown), QItemSelectionModel::ClearAndSelect);
    MarkModified(*topLevelItem(0));
    MarkModified(*topLevelItem(1));
}

bool CDlgSelectTextureLib::MarkModified(QTreeWidgetItem& row)
{
    bool modified = false;
    if (const auto document = m_documents.find(&row); document != m_documents.end())
        modified = (*document ? **document : m_edits.GetSceneDoc()).IsModified();
    for (int index = 0; index < row.childCount(); ++index)
        modified |= MarkModified(*row.child(index));
    QFont marked = font();
    marked.setBold(modified);
    row.setFont(0, marked);
    return modified;
}

} // namespace zelto
