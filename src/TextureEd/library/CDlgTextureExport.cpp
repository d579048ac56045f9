/*
 * Exports the selected materials of the shown document as a library file, with their thumbnails.
 * OnExport clones the selection into a model of its own, asks for a path, writes the file, passes
 * the pictures on and then has the editor's libraries read that path again. The dialog stays open
 * after an export, so several files can be written in one go.
 */
#include "TextureEd/library/CDlgTextureExport.h"

#include "TextureEd/MaterialEdits.h"
#include "TextureEd/viewers/MaterialList.h"
#include "editing/EditSession.h"
#include "foundation/files/FileSelector.h"
#include "foundation/text/QtText.h"
#include "materials/CTextureDoc.h"
#include "materials/library/LibraryFile.h"
#include "materials/library/MaterialLibraries.h"

#include <QBoxLayout>
#include <QPushButton>

namespace zelto {

CDlgTextureExport::CDlgTextureExport(MaterialEdits& edits, QWidget* parent)
    : QDialog(parent), m_edits(edits), m_list(new MaterialList)
{
    constexpr QSize kFirstSize(420, 380);
    setWindowTitle(tr("Export: Select Materials"));
    m_list->setObjectName("materials");
    m_list->setSelectionMode(QAbstractItemView::ExtendedSelection);

    auto* buttons = new QVBoxLayout;
    const auto add = [&](const char* key, const QString& text, const std::function<void()>& run) {
        auto* button = new QPushButton(text);
        button->setObjectName(key);
        connect(button, &QPushButton::clicked, this, run);
        buttons->addWidget(button);
        return button;
    };
    add("selectAll", tr("&Select all"), [this] { m_list->selectAll(); });
    add("clearAll", tr("&Clear all"), [this] { m_list->clearSelection(); });
    // The button gets its text from FillList, which the constructor calls last, once m_sort is
    // set.
    m_sort = add("sort", {}, [this] {
        m_sorted = !m_sorted;
        FillList();
    });
    buttons->addStretch();
    QPushButton* exportButton = add("export", tr("Export"), [this] { OnExport(); });
    add("close", tr("Close"), [this] { reject(); });

    auto* layout = new QHBoxLayout(this);
    layout->addWidget(m_list, 1);
    layout->addLayout(buttons);
    exportButton->setDefault(true);
    resize(kFirstSize);
    FillList();
}

void CDlgTextureExport::FillList()
{
    m_sort->setText(m_sorted ? tr("Unsort") : tr("Sort"));
    m_list->FillMaterialList(m_edits.GetDoc().GetModel(), std::nullopt, m_sorted);
}

void CDlgTextureExport::OnExport()
{
    CTextureModel chosen;
    // Clones, so the shown document keeps its own materials.
    for (const CTreeItem* material : m_list->GetSelectedMaterials())
        chosen.AddTopItem(material->Clone());
    if (chosen.IsEmpty())
        return m_edits.Tell(tr("Please select one or more textures."), MessageIcon::Warning);

    std::string path;
    if (!m_edits.GetSession().GetContext().files.PromptForFilename(path, prompts::kExportLibrary,
                                                                   AskOverwrite | FolderMustExist))
        return;
    if (!WriteTextureLibrary(path, chosen))
        return m_edits.Tell(tr("Export failed. Unable to complete export to %1.").arg(ToQString(path)),
                            MessageIcon::Error);

    // Those of the library that was there are of other materials.
    const ThumbnailFolder from = ThumbnailFolder::Of(m_edits.GetDoc()), to = ThumbnailFolder::OfLibrary(path);
    // Runs only after the file is written, so a failed export leaves the thumbnails at the target
    // alone. Each name is handed on whatever Read returned for it.
    for (const TreeItemPtr& material : chosen.GetRoot().GetChildren()) {
        const std::string& name = GetItemNode(*material).GetName();
        ThumbnailPicture picture = from.Read(name);
        to.Exchange(name, picture, m_edits.GetUser());
    }

    MaterialLibraries& libraries = m_edits.GetLibraries();
    m_edits.Change([&](CTextureDoc&) { libraries.ReadAgain(path); });
    // The user may have exported over the very library that is shown. The list was filled from
    // that document's model, so it has to be filled again after the reading. For a path that is no
    // known library, Find can't match the shown document.
    if (libraries.Find(path) == &m_edits.GetDoc())
        FillList();
}

} // namespace zelto
