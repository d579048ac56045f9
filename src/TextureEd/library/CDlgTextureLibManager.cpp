/*
 * Runs the window in which materials are copied and moved between two panes. Requests from a
 * pane's buttons arrive as signals: edits go on to PaneEdits, which keeps one undo history for
 * both panes, while making, opening and saving libraries is handled here. Whatever replaces a
 * pane's document first asks about unsaved changes and then goes through LoadPane. Closing asks
 * for both panes in done.
 */
#include "TextureEd/library/CDlgTextureLibManager.h"

#include "TextureEd/CDialogToolBar.h"
#include "TextureEd/EditorSettings.h"
#include "TextureEd/MaterialEdits.h"
#include "TextureEd/library/CDlgNewTextureLib.h"
#include "TextureEd/library/LibraryPane.h"
#include "TextureEd/library/SelectLibraryDialog.h"
#include "TextureEd/preview/CDlgRenderThumbnails.h"
#include "TextureEd/viewers/MaterialList.h"
#include "controls/HelpTopic.h"
#include "controls/Icons.h"
#include "controls/user/ApplicationCursors.h"
#include "editing/EditSession.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"
#include "materials/CTextureDoc.h"
#include "materials/MaterialUtilities.h"

#include <QBoxLayout>
#include <QDir>
#include <QGuiApplication>
#include <QMenuBar>
#include <QScreen>

namespace zelto {

namespace {

constexpr const char* kManagerPlacement = "LibraryPlacement";

} // namespace

CDlgTextureLibManager::CDlgTextureLibManager(MaterialEdits& edits, SceneRender& link, const PaneLibraries& libraries,
                                             QWidget* parent)
    : QDialog(parent), m_edits(edits), m_link(link), m_left(new LibraryPane(LibraryPane::Side::Left)),
      m_right(new LibraryPane(LibraryPane::Side::Right)), m_paneEdits(edits, *m_left, *m_right)
{
    setWindowTitle(tr("Texture Library Manager"));
    setWindowIcon(Icon("material-library"));
    SetHelpTopic(*this, HelpTopic::LibraryManager);
    auto* layout = new QHBoxLayout(this);
    layout->setSpacing(2);
    layout->setMenuBar(MakeMenus());
    layout->addWidget(m_left, 1);
    layout->addLayout(MakeMiddleColumn());
    layout->addWidget(m_right, 1);
    ConnectPane(*m_left);
    ConnectPane(*m_right);
    RestorePlacement();

    LoadPane(*m_left, libraries.left);
    // Keeps the scene out of the second pane when the first has it. With both paths empty, the
    // left pane gets the scene and the right one stays empty; with only the left path given, the
    // right pane gets the scene. If the left library can't be read, the left pane stays empty and
    // the scene goes to the right.
    if (!libraries.right.empty() || !m_left->IsScene())
        LoadPane(*m_right, libraries.right);
    m_left->GetList().setFocus();
    // LoadPane returns early when a file can't be read, so the buttons are brought up to date here
    // in any case.
    UpdateCopyMoveButtons();
}

QMenuBar* CDlgTextureLibManager::MakeMenus()
{
    auto* menus = new QMenuBar;
    // The text after the tab is only displayed as the shortcut; QDialog itself turns Escape into
    // reject, which ends in done.
    menus->addMenu(tr("&File"))->addAction(tr("&Close\tESC"), this, &QDialog::reject);
    // Not the editor's keys: its Redo is Ctrl+A, which in these lists selects all.
    QMenu* edit = menus->addMenu(tr("&Edit"));
    QAction* undo = edit->addAction(Icon("undo"), tr("&Undo"), QKeySequence::Undo, &m_paneEdits, &PaneEdits::Undo);
    QAction* redo = edit->addAction(Icon("redo"), tr("&Redo"), QKeySequence::Redo, &m_paneEdits, &PaneEdits::Redo);
    undo->setObjectName("undo");
    redo->setObjectName("redo");
    const auto followHistory = [this, undo, redo] {
        undo->setEnabled(m_paneEdits.GetHistory().CanUndo());
        redo->setEnabled(m_paneEdits.GetHistory().CanRedo());
    };
    // The signal reports later changes only, so the first state is set by hand.
    followHistory();
    connect(&m_paneEdits, &PaneEdits::historyChanged, this, followHistory);
    return menus;
}

QLayout* CDlgTextureLibManager::MakeMiddleColumn()
{
    constexpr int kGapBetweenWays = 28;
    auto* column = new QVBoxLayout;
    for (LibraryPane* source : {m_left, m_right}) {
        // The buttons are named after the pane that receives: those for the left pane as source
        // are "copy-right" and "move-right".
        const std::string way = m_paneEdits.GetOther(*source).GetSideName();
        auto* bar = new CDialogToolBar;
        bar->setOrientation(Qt::Vertical);
        QAction* copy = bar->AddButton("copy-" + way, "material-copy-" + way, tr("Copy Material"),
                                       [this, source] { m_paneEdits.Copy(*source); });
        QAction* move = bar->AddButton("move-" + way, "material-move-" + way, tr("Move Material"),
                                       [this, source] { m_paneEdits.Move(*source); });
        m_transfers.push_back({source, copy, move});
        // The first gap is as high as the left pane's header, so the upper buttons begin level
        // with the lists.
        column->addSpacing(source == m_left ? m_left->GetHeaderHeight() : kGapBetweenWays);
        column->addWidget(bar);
    }
    column->addStretch(1);
    return column;
}

void CDlgTextureLibManager::ConnectPane(LibraryPane& pane)
{
    connect(&pane, &LibraryPane::newRequested, this, [this, &pane] { OnNewLibrary(pane); });
    connect(&pane, &LibraryPane::openRequested, this, [this, &pane] { OnOpenLibrary(pane); });
    connect(&pane, &LibraryPane::saveRequested, this, [this, &pane] { OnSaveLibrary(pane); });
    connect(&pane, &LibraryPane::deleteRequested, this, [this, &pane] { m_paneEdits.Delete(pane); });
    connect(&pane, &LibraryPane::renameRequested, this, [this, &pane] { m_paneEdits.RenameMaterial(pane); });
    connect(&pane, &LibraryPane::copyRequested, this, [this, &pane] { m_paneEdits.Copy(pane); });
    connect(&pane, &LibraryPane::renderRequested, this, [this, &pane](bool all) { RenderThumbnails(pane, all); });
}

void CDlgTextureLibManager::RestorePlacement()
{
    constexpr QSize kLeastSize(500, 285);
    constexpr double kShareOfScreen = 0.75;
    setMinimumSize(kLeastSize);
    // The default comes first, so that a stored placement can override it. On a screen of 1920 by
    // 1080 it is 1440 by 810.
    resize(screen()->size() * kShareOfScreen);
    kManagerSettings.RestorePlacement(kManagerPlacement, *this);
}

void CDlgTextureLibManager::UpdateCopyMoveButtons()
{
    const bool bothFilled = m_left->GetDoc() && m_right->GetDoc();
    for (const auto& [source, copy, move] : m_transfers) {
        copy->setEnabled(bothFilled);
        // A move takes materials out of its source, which is allowed for a library but not for the
        // scene; from the scene they can only be copied.
        move->setEnabled(bothFilled && source->IsLibrary());
    }
}

PaneLibraries CDlgTextureLibManager::GetLibraries() const
{
    return {m_left->GetLibraryPath(), m_right->GetLibraryPath()};
}

void CDlgTextureLibManager::OnNewLibrary(LibraryPane& pane)
{
    // Asked before the dialog, but an answer other than Cancel drops nothing yet: the changes stay
    // in the pane until LoadPane replaces its document. Cancelling the next dialog therefore loses
    // nothing.
    if (!AskSaveLibrary(pane))
        return;
    CDlgNewTextureLib dialog(GetRootFolder(), m_edits.GetUser(), this);
    if (dialog.exec() != QDialog::Accepted)
        return;

    const std::string& path = dialog.GetPath();
    CreateFolderPath(GetRootFolder());
    // The new library is written as an empty file and then loaded like any other.
    if (!SaveLibrary(CTextureModel(), path, m_edits.GetUser()))
        return m_edits.Tell(tr("Could not create %1 \n").arg(ToQString(path)), MessageIcon::Error);
    // Only a warning: the library file exists by now, and is loaded without the folder.
    if (!ThumbnailFolder::OfLibrary(path).Create())
        m_edits.Tell(tr("Could not create thumbnail directory."), MessageIcon::Warning);
    LoadPane(pane, path);
}

void CDlgTextureLibManager::OnOpenLibrary(LibraryPane& pane)
{
    if (!AskSaveLibrary(pane))
        return;
    SelectLibraryDialog dialog(GetRootFolder(), &m_edits.GetSceneDoc(), m_edits.GetUser(), this);
    if (dialog.exec() != QDialog::Accepted)
        return;

    const std::string path = dialog.GetPath();
    // A library or the scene is shown in one pane at a time, since two panes would hold two
    // separate copies of the same file. An empty path asks about the scene.
    if (pane.Shows(path))
        m_edits.Tell(tr("Already loaded"), MessageIcon::Information);
    else if (const LibraryPane& other = m_paneEdits.GetOther(pane); other.Shows(path))
        m_edits.Tell(tr("Already in %1 pane loaded").arg(other.GetSideName()), MessageIcon::Information);
    else
        LoadPane(pane, path);
}

void CDlgTextureLibManager::OnSaveLibrary(LibraryPane& pane)
{
    // The pane must show a library; its save button is disabled otherwise.
    if (SaveLibrary(pane.GetDoc()->GetModel(), pane.GetLibraryPath(), m_edits.GetUser()))
        NoteSaved(pane);
    else
        m_edits.Tell(tr("Could not save texture library."), MessageIcon::Error);
}

void CDlgTextureLibManager::OnDeleteLibrary()
{
    SelectLibraryDialog(GetRootFolder(), nullptr, m_edits.GetUser(), this, tr("Delete Texture Lib"), tr("Delete"))
        .exec();
}

void CDlgTextureLibManager::LoadPane(LibraryPane& pane, const std::string& path)
{
    const WaitCursor reading;
    auto library = path.empty() ? nullptr : std::make_unique<CTextureDoc>(path);
    // Reads into a new document before the pane is touched, so a failure leaves pane and history
    // as they were.
    if (library && !ReadLibrary(*library, m_edits.GetUser()))
        return;

    // Must come before the pane gets its new document, because it works on the pictures of the old
    // one.
    DropChanges(pane);
    m_paneEdits.ClearHistory();
    // The label is the path below the root folder: with the root /lib, the file /lib/wood/oak is
    // labelled wood/oak.
    if (library)
        pane.ShowLibrary(std::move(library), QDir(ToQString(GetRootFolder())).relativeFilePath(ToQString(path)));
    else
        pane.ShowScene(m_edits.GetSceneDoc());
    UpdateCopyMoveButtons();
}

bool CDlgTextureLibManager::AskSaveLibrary(LibraryPane& pane)
{
    if (!m_paneEdits.IsModified(pane))
        return true;
    // The namespace is needed, as this method hides the free function of the same name.
    const SaveAnswer answer =
        zelto::AskSaveLibrary(pane.GetDoc()->GetModel(), pane.GetLibraryPath(), m_edits.GetUser());
    if (answer == SaveAnswer::Saved)
        NoteSaved(pane);
    return answer != SaveAnswer::Cancelled;
}

void CDlgTextureLibManager::NoteSaved(LibraryPane& pane)
{
    m_paneEdits.SetSaved(pane);
    // The pane saved its own copy of the library, so the editor's libraries have to read the file
    // again to match it.
    m_edits.GetLibraries().ReadAgain(pane.GetLibraryPath());
}

void CDlgTextureLibManager::DropChanges(LibraryPane& pane)
{
    // Changes to the materials vanish with the pane's copy of the library, but the pictures have
    // to be restored explicitly.
    if (m_paneEdits.IsModified(pane))
        pane.GetDoc()->GetPictures().RestoreSaved(m_edits.GetUser());
}

void CDlgTextureLibManager::done(int result)
{
    // Both questions come before anything is dropped, so Cancel at the second keeps the changes of
    // both panes. Returning without QDialog::done is what keeps the window open.
    if (!AskSaveLibrary(*m_left) || !AskSaveLibrary(*m_right))
        return;
    DropChanges(*m_left);
    DropChanges(*m_right);
    kManagerSettings.SavePlacement(kManagerPlacement, *this);
    QDialog::done(result);
}

void CDlgTextureLibManager::RenderThumbnails(LibraryPane& pane, bool all)
{
    pane.ShowThumbnails();
    MaterialList& list = pane.GetList();
    std::vector<const CTreeItem*> materials = list.GetSelectedMaterials();
    // With nothing selected, the button for selected materials renders all of them too.
    if (all || materials.empty())
        materials = list.GetMaterials();
    if (materials.empty())
        return;

    CDlgRenderThumbnails dialog(m_edits.GetSession(), m_link, materials, pane.GetMaterials().thumbnails, this);
    // The captured list and vector are older than the dialog and so outlive its run. The index
    // counts within the materials handed to the dialog, not within the list's rows.
    connect(&dialog.GetRun(), &ThumbnailRun::materialStarted, &list,
            [&](int index) { list.ShowRenderOf(materials[index]); });
    connect(&dialog.GetRun(), &ThumbnailRun::materialEnded, &list, &MaterialList::EndRender);
    if (QGuiApplication::keyboardModifiers() & Qt::ShiftModifier)
        dialog.SetAutoStart();
    dialog.exec();
    // Clears the mark in the list even if the dialog was closed in the middle of a material.
    list.EndRender();
}

const std::string& CDlgTextureLibManager::GetRootFolder() const
{
    return m_edits.GetSession().GetState().TextureLibraryPath;
}

} // namespace zelto
