/*
 * Shows one document in the library manager, either a library that the pane owns or the scene's
 * materials, which it only points to. ShowScene and ShowLibrary settle the ownership first and
 * then call Show, which derives colors and enabled buttons from it and fills the list. The buttons
 * change no materials themselves: apart from the thumbnail switch they emit signals, and whoever
 * edits the document calls Refresh afterwards.
 */
#include "TextureEd/library/LibraryPane.h"

#include "TextureEd/CDialogToolBar.h"
#include "TextureEd/viewers/MaterialList.h"
#include "foundation/text/QtText.h"
#include "materials/CTextureDoc.h"

#include <QAction>
#include <QBoxLayout>
#include <QFileInfo>
#include <QLabel>
#include <QScrollBar>

#include <unordered_map>

namespace zelto {

namespace {

// Also part of the sum in GetHeaderHeight, so the layout and that method must keep using the same
// value.
constexpr int kPaneSpacing = 2;

/// Light yellow, with dark text whatever the theme.
QPalette MakeScenePalette()
{
    QPalette colors;
    for (const QPalette::ColorRole ground : {QPalette::Base, QPalette::Window})
        colors.setColor(ground, QColor(255, 255, 192));
    for (const QPalette::ColorRole text : {QPalette::Text, QPalette::WindowText})
        colors.setColor(text, Qt::black);
    return colors;
}

} // namespace

LibraryPane::LibraryPane(Side side) : m_side(side), m_label(new QLabel), m_list(new MaterialList)
{
    setObjectName(GetSideName());
    m_label->setObjectName("library");
    m_label->setTextFormat(Qt::PlainText);
    m_label->setFrameShape(QFrame::StyledPanel);
    m_label->setMargin(kPaneSpacing);
    m_label->setAutoFillBackground(true);
    // Ignoring the width of the text lets a long library path be cut off instead of forcing the
    // pane wider.
    m_label->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
    m_list->setObjectName("materials");
    m_list->setSelectionMode(QAbstractItemView::ExtendedSelection);
    connect(m_list, &QListWidget::itemDoubleClicked, this, &LibraryPane::copyRequested);

    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->setSpacing(kPaneSpacing);
    layout->addWidget(MakeButtons());
    layout->addWidget(m_label);
    layout->addWidget(m_list);
    // Comes last, because Show needs the label, the list and the buttons to exist. With no
    // document it leaves the list and the buttons that depend on one disabled.
    Show(nullptr, tr("Open a library, or make a new one."));
}

// Defined here, where CTextureDoc.h is included, because deleting the owned library needs the
// complete type.
LibraryPane::~LibraryPane() = default;

QWidget* LibraryPane::MakeButtons()
{
    auto* bar = new CDialogToolBar;
    bar->AddButton("new", "file-new", tr("New Library"), [this] { emit newRequested(); });
    bar->AddButton("open", "file-open", tr("Open Library"), [this] { emit openRequested(); });
    // Buttons in m_needLibrary work for a library only, those in m_needMaterials for the scene
    // too. New and Open are in neither list, so an empty pane can still be filled.
    m_needLibrary << bar->AddButton("save", "file-save", tr("Save Library"), [this] { emit saveRequested(); });
    bar->addSeparator();
    m_needLibrary << bar->AddButton("delete", "delete", tr("Delete Material"), [this] { emit deleteRequested(); });
    m_needMaterials << bar->AddButton("renderAll", "material-render-all", tr("Render All Materials"),
                                      [this] { emit renderRequested(true); });
    m_needMaterials << bar->AddButton("render", "render", tr("Render Material"),
                                      [this] { emit renderRequested(false); });
    m_showsThumbnails =
        bar->AddButton("thumbnails", "material-thumbnails", tr("Toggle Thumbnails"), [this] { Refresh(); });
    m_showsThumbnails->setCheckable(true);
    m_showsThumbnails->setChecked(true);
    m_needMaterials << m_showsThumbnails;
    m_needMaterials << bar->AddButton("rename", "rename", tr("Rename Material"), [this] { emit renameRequested(); });
    return bar;
}

int LibraryPane::GetHeaderHeight() const
{
    // Adds up size hints, so it can be called before the window is laid out. The two gaps are
    // those between buttons and label and between label and list: hints of 30 and 20 give 30 + 20
    // + 2 * 2 = 54.
    return layout()->itemAt(0)->sizeHint().height() + m_label->sizeHint().height() + 2 * kPaneSpacing;
}

void LibraryPane::ShowScene(CTextureDoc& scene)
{
    // Must precede Show, since a pane counts as showing the scene only while it owns no library.
    m_library.reset();
    Show(&scene, scene.GetName().empty() ? tr("Materials of the scene") : ToQString(scene.GetName()));
}

void LibraryPane::ShowLibrary(std::unique_ptr<CTextureDoc> library, const QString& label)
{
    m_library = std::move(library);
    Show(m_library.get(), label);
}

void LibraryPane::Show(CTextureDoc* doc, const QString& label)
{
    m_doc = doc;
    m_label->setText(" " + label);
    for (QWidget* part : QWidgetList{m_label, m_list}) {
        part->setEnabled(doc != nullptr);
        part->setPalette(IsScene() ? MakeScenePalette() : QPalette());
    }
    for (QAction* button : m_needLibrary)
        button->setEnabled(IsLibrary());
    for (QAction* button : m_needMaterials)
        button->setEnabled(doc != nullptr);
    // Must happen before Refresh, which starts by collecting the selected materials. Those would
    // still be the ones of the previous document, and its library may have been deleted by now.
    m_list->clearSelection();
    m_list->scrollToTop();
    if (doc)
        Refresh();
}

std::string LibraryPane::GetLibraryPath() const
{
    return m_library ? m_library->GetPath() : std::string();
}

bool LibraryPane::Shows(const std::string& path) const
{
    if (path.empty())
        return IsScene();
    // A link is another path to the same file.
    return IsLibrary() && QFileInfo(ToQString(path)) == QFileInfo(ToQString(GetLibraryPath()));
}

PaneMaterials LibraryPane::GetMaterials() const
{
    // The pane must not be empty, as the document is used without a check.
    return {m_doc->GetModel(), ThumbnailFolder::Of(*m_doc), IsScene()};
}

std::vector<int> LibraryPane::CollectSelectedListMaterials() const
{
    const CTreeItem& root = m_doc->GetModel().GetRoot();
    // Maps each top-level material to its index, so that the selection is resolved without
    // searching the whole level for each material.
    std::unordered_map<const CTreeItem*, int> places;
    for (int index = 0; index < root.GetChildCount(); ++index)
        places.try_emplace(&root.GetChild(index), index);

    std::vector<int> indexes;
    // The result follows the list, not the indexes: if the list yields the materials at 2 and then
    // 0, the result is {2, 0}. Extracting the entry lets each index appear only once, and a
    // material that is not at the top level has no entry and is skipped.
    for (const CTreeItem* material : m_list->GetSelectedMaterials())
        if (const auto place = places.extract(material))
            indexes.push_back(place.mapped());
    return indexes;
}

void LibraryPane::Refresh()
{
    const std::vector<const CTreeItem*> selected = m_list->GetSelectedMaterials();
    const int scrolled = m_list->verticalScrollBar()->value();
    m_list->FillMaterialList(
        m_doc->GetModel(), m_showsThumbnails->isChecked() ? std::optional(ThumbnailFolder::Of(*m_doc)) : std::nullopt);
    m_list->SelectMaterials(selected);
    // Lays the rows out at once. Otherwise the scroll bar could still have the range from before,
    // and would clamp the value restored next.
    m_list->doItemsLayout();
    m_list->verticalScrollBar()->setValue(scrolled);
}

void LibraryPane::ShowThumbnails()
{
    if (!m_showsThumbnails->isChecked())
        m_showsThumbnails->trigger();
}

void LibraryPane::SetSaved()
{
    // Only for a pane that shows a library. Materials and pictures keep separate saved states, so
    // both are set.
    m_library->SetSaved();
    m_library->GetPictures().SetSaved();
}

} // namespace zelto
