/*
 * Renders thumbnails with a display, a preview and options that belong to the dialog. The run uses
 * the preview inside the display, so each picture appears while it is made. Signals of the run set
 * the name and the start of a material on the bar, and the lines of the preview fill in the steps
 * between.
 */
#include "TextureEd/preview/CDlgRenderThumbnails.h"

#include "TextureEd/EditorSettings.h"
#include "TextureEd/preview/CPreviewRenderWnd.h"
#include "TextureEd/preview/PreviewOptions.h"
#include "editing/EditSession.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"

#include <QBoxLayout>
#include <QLabel>
#include <QProgressBar>

namespace zelto {

namespace {

constexpr int kLinesPerStep = 8;
constexpr int kStepsPerMaterial = kThumbnailSize / kLinesPerStep;

} // namespace

// The display must be made before the run, which takes its preview. At the end the run, a member,
// goes first, and the display, a child widget, after it.
CDlgRenderThumbnails::CDlgRenderThumbnails(const EditSession& session, SceneRender& link,
                                           const std::vector<const CTreeItem*>& materials, ThumbnailFolder folder,
                                           QWidget* parent)
    : ThumbnailRunDialog(tr("Rendering Thumbnails"), tr("&Start"), tr("&Stop"), parent),
      m_display(new CPreviewRenderWnd(session, link)),
      m_run(m_display->GetPreview(), session.GetContext().user, materials, std::move(folder)), m_name(new QLabel)
{
    m_name->setObjectName("name");
    m_name->setTextFormat(Qt::PlainText);
    m_name->setAlignment(Qt::AlignCenter);
    m_name->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
    auto* options = new PreviewOptions(kManagerSettings, session.GetState().ProgramIniFile);

    auto* top = new QWidget;
    auto* layout = new QVBoxLayout(top);
    layout->setContentsMargins({});
    layout->addWidget(m_display, 0, Qt::AlignHCenter);
    layout->addWidget(m_name);
    layout->addWidget(options);
    AddAtTop(top);

    GetBar().setRange(0, std::max(m_run.GetCount(), 1) * kStepsPerMaterial);
    // The settings are passed by reference and belong to the options widget, so what the user
    // changes before the start still counts. From then on the options are disabled.
    Drive(m_run, options->GetSettings());
    connect(this, &ThumbnailRunDialog::runStarted, options, [options] { options->setEnabled(false); });
    connect(&m_run, &ThumbnailRun::materialStarted, this, &CDlgRenderThumbnails::OnMaterialStarted);
    connect(&m_display->GetPreview(), &RenderAudience::lineRendered, this, &CDlgRenderThumbnails::OnRenderLine);
}

void CDlgRenderThumbnails::OnMaterialStarted(int index)
{
    m_current = index;
    m_name->setText(ToQString(m_run.GetName(index)));
    GetBar().setValue(index * kStepsPerMaterial);
}

void CDlgRenderThumbnails::OnRenderLine(int line)
{
    if (line % kLinesPerStep == kLinesPerStep - 1)
        GetBar().setValue(m_current * kStepsPerMaterial + line / kLinesPerStep);
}

} // namespace zelto
