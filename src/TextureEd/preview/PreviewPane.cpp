/*
 * Renders the current material into the viewer and runs the thumbnails of the whole document, both
 * with the same preview. RenderPreview only starts a render; its lines then come in by signals
 * that paint the viewer and fill the bar, and OnRenderEnded clears up and reports. Two flags guard
 * this: one keeps a second start out while the first is waiting, the other keeps single failures
 * quiet during a thumbnail run.
 */
#include "TextureEd/preview/PreviewPane.h"

#include "TextureEd/EditorSettings.h"
#include "TextureEd/MaterialEdits.h"
#include "TextureEd/preview/CDlgRenderEditorThumbnails.h"
#include "TextureEd/preview/PreviewOptions.h"
#include "TextureEd/viewers/CThumbnailViewer.h"
#include "editing/EditSession.h"
#include "foundation/settings/Preferences.h"
#include "foundation/text/QtText.h"
#include "materials/CTextureDoc.h"
#include "povray/preview/ThumbnailRun.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QProgressBar>
#include <QScopedValueRollback>

namespace zelto {

namespace {

constexpr int kProgressWidth = 6;

} // namespace

PreviewPane::PreviewPane(MaterialEdits& edits, SceneRender& link, QWidget* parent)
    : QWidget(parent), m_edits(edits),
      m_preview(link, edits.GetSession().GetState(), ResolveAlongSearchPaths(edits.GetSession().GetContext().files)),
      m_options(new PreviewOptions(kEditorSettings, edits.GetSession().GetState().ProgramIniFile)),
      m_viewer(new CThumbnailViewer), m_progress(new QProgressBar)
{
    m_progress->setOrientation(Qt::Vertical);
    // A vertical bar fills from the bottom; inverted, it grows downwards beside the picture, whose
    // lines come from the top.
    m_progress->setInvertedAppearance(true);
    m_progress->setTextVisible(false);
    m_progress->setRange(0, kThumbnailSize);
    m_progress->setFixedSize(kProgressWidth, kThumbnailSize);

    auto* picture = new QHBoxLayout;
    picture->setSpacing(1);
    picture->addStretch();
    picture->addWidget(m_viewer);
    picture->addWidget(m_progress);
    picture->addStretch();
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->addLayout(picture);
    layout->addWidget(m_options);
    layout->addWidget(MakeNextParentSwitch());

    connect(&m_preview, &RenderAudience::started, m_viewer, &CThumbnailViewer::BeginRender);
    connect(&m_preview, &RenderAudience::lineRendered, this, [this](int line, std::span<const std::uint8_t> pixels) {
        m_viewer->ShowLine(line, pixels);
        // Lines count from 0, so the last one, kThumbnailSize - 1, fills the bar.
        m_progress->setValue(line + 1);
    });
    connect(&m_preview, &RenderAudience::ended, this, &PreviewPane::OnRenderEnded);
    connect(&edits, &MaterialEdits::materialDeleted, this, [this] { m_preview.Stop(); });
    connect(&edits.GetSession(), &EditSession::sceneClosing, this, [this] { m_preview.RequestStop(); });
    connect(&edits, &MaterialEdits::thumbnailsChanged, m_viewer, &CThumbnailViewer::ReadAgain);
}

QWidget* PreviewPane::MakeNextParentSwitch()
{
    Preferences& preferences = m_edits.GetSession().GetPreferences();
    auto* box = new QCheckBox(tr("Preview next Parent"));
    box->setObjectName("nextParent");
    box->setToolTip(tr("Of a material that mixes several textures, render only the one that is selected"));
    box->setChecked(preferences.Get().TexturePreviewNextParent);
    // Only the preference is changed here. RenderPreview reads the state each time it is called,
    // so the switch takes effect at the next render.
    connect(box, &QCheckBox::toggled, this, [&preferences](bool on) {
        preferences.Change([on](GlobalState& state) { state.TexturePreviewNextParent = on; });
    });
    return box;
}

// Does nothing if there is no item to preview or if an earlier call is still inside Start.
void PreviewPane::RenderPreview()
{
    const CTextureDoc& doc = m_edits.GetDoc();
    const CTreeItem* item = FindItemToPreview(doc.GetModel(), m_edits.GetSession().GetState().TexturePreviewNextParent);
    if (!item || m_starting)
        return;
    // Only the picture of a whole material is expected by the document. For a part, such as one
    // texture of a mix, the keeper stays empty, so its picture isn't taken for that of the
    // material.
    const PictureKeeper keep =
        item->GetKind() == NodeKind::Material ? doc.GetPictures().Expect(*item) : PictureKeeper();
    // Start can handle key presses while it waits, and one of them may call this function again.
    // The flag turns that call away, and is reset on each way out.
    const QScopedValueRollback starting(m_starting, true);
    if (const std::optional<std::string> refusal = m_preview.Start(*item, m_options->GetSettings(), keep))
        m_edits.Tell(ToQString(*refusal), MessageIcon::Error);
}

void PreviewPane::OnRenderEnded(const RenderOutcome& outcome)
{
    m_progress->reset();
    m_viewer->EndRender(outcome.Succeeded() && outcome.picture.empty());
    // A stop is no error, and during a thumbnail run the run itself tells what failed.
    if (!outcome.Succeeded() && outcome.status != RenderOutcome::Status::Stopped && !m_rendersThumbnails)
        m_edits.Tell(ToQString(outcome.message), MessageIcon::Error);
}

// The run lives on the stack, which works because exec returns only when the dialog has closed. As
// the run shares the pane's preview, its pictures show up line by line in the viewer too.
void PreviewPane::RenderThumbnails()
{
    const CTextureDoc& doc = m_edits.GetDoc();
    ThumbnailRun run(m_preview, m_edits.GetSession().GetContext().user, doc.GetMaterialItems(),
                     ThumbnailFolder::Of(doc));
    // The handler refers to the local run. The connection ends with the run, which is its sender,
    // so it can't be called later.
    connect(&run, &ThumbnailRun::materialStarted, this, [this, &run](int index) {
        m_edits.SelectMaterial(run.GetName(index), false);
        m_viewer->BeginRender();
    });
    // Still set when the dialog has gone, up to the end of this function.
    const QScopedValueRollback running(m_rendersThumbnails, true);
    CDlgRenderEditorThumbnails(run, m_options->GetSettings(), window()).exec();
    m_preview.RequestStop(); // the user may have closed it
}

} // namespace zelto
