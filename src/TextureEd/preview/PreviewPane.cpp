#include "TextureEd/preview/PreviewPane.h"

#include "TextureEd/EditorSettings.h"
#include "TextureEd/MaterialEdits.h"
#include "TextureEd/preview/CDlgRenderEditorThumbnails.h"
#include "TextureEd/viewers/CThumbnailViewer.h"
#include "editing/EditSession.h"
#include "foundation/settings/Preferences.h"
#include "foundation/text/QtText.h"
#include "materials/CTextureDoc.h"
#include "povray/preview/ThumbnailRun.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QComboBox>
#include <QProgressBar>
#include <QScopedValueRollback>

namespace zelto {

namespace {

constexpr const char* kFloor = "RenderFloor";
constexpr const char* kWall = "RenderWall";
constexpr const char* kObject = "RenderObject";
constexpr int kProgressWidth = 6;

QCheckBox* MakeSwitch(const char* key, const QString& text, bool on, const std::function<void(bool)>& set)
{
    auto* box = new QCheckBox(text);
    box->setObjectName(key);
    box->setChecked(on);
    QObject::connect(box, &QCheckBox::toggled, box, set);
    return box;
}

} // namespace

PreviewPane::PreviewPane(MaterialEdits& edits, SceneRender& link, QWidget* parent)
    : QWidget(parent), m_edits(edits),
      m_preview(link, edits.GetSession().GetState(), ResolveAlongSearchPaths(edits.GetSession().GetContext().files)),
      m_viewer(new CThumbnailViewer), m_progress(new QProgressBar)
{
    m_settings = {ReadEditorSwitch(kFloor, m_settings.floor), ReadEditorSwitch(kWall, m_settings.wall),
                  ReadEditorText(kObject, m_settings.object)};
    m_viewer->setObjectName("thumbnail");
    m_progress->setOrientation(Qt::Vertical);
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
    layout->addLayout(MakeOptions());

    connect(&m_preview, &RenderAudience::started, m_viewer, &CThumbnailViewer::BeginRender);
    connect(&m_preview, &RenderAudience::lineRendered, this, [this](int line, std::span<const std::uint8_t> pixels) {
        m_viewer->ShowLine(line, pixels);
        m_progress->setValue(line + 1);
    });
    connect(&m_preview, &RenderAudience::ended, this, &PreviewPane::OnRenderEnded);
    connect(&edits, &MaterialEdits::materialDeleted, this, [this] { m_preview.Stop(); });
}

QLayout* PreviewPane::MakeOptions()
{
    Preferences& preferences = m_edits.GetSession().GetPreferences();
    auto* objects = new QComboBox;
    objects->setObjectName("previewObject");
    for (const std::string& name : ReadPreviewObjects(preferences.Get().ProgramIniFile))
        objects->addItem(ToQString(name));
    objects->setCurrentText(ToQString(m_settings.object));
    if (objects->count() > 0)
        m_settings.object = objects->currentText().toStdString();
    connect(objects, &QComboBox::currentTextChanged, this,
            [this](const QString& name) { SaveEditorText(kObject, m_settings.object = name.toStdString()); });

    QCheckBox* nextParent = MakeSwitch(
        "nextParent", tr("Preview next Parent"), preferences.Get().TexturePreviewNextParent, [&preferences](bool on) {
            preferences.Change([on](GlobalState& state) { state.TexturePreviewNextParent = on; });
        });
    nextParent->setToolTip(tr("Of a material that mixes several textures, render only the one that is selected"));

    auto* options = new QGridLayout;
    options->addWidget(MakeSwitch("floor", tr("Floor"), m_settings.floor,
                                  [this](bool on) { SaveEditorSwitch(kFloor, m_settings.floor = on); }),
                       0, 0);
    options->addWidget(MakeSwitch("wall", tr("Wall"), m_settings.wall,
                                  [this](bool on) { SaveEditorSwitch(kWall, m_settings.wall = on); }),
                       0, 1);
    options->addWidget(objects, 0, 2);
    options->addWidget(nextParent, 1, 0, 1, 3);
    options->setColumnStretch(2, 1);
    return options;
}

void PreviewPane::RenderPreview()
{
    const CTextureDoc& doc = m_edits.GetDoc();
    const CTreeItem* item = FindItemToPreview(doc.GetModel(), m_edits.GetSession().GetState().TexturePreviewNextParent);
    if (!item || m_starting)
        return;
    const std::string thumbnail = item->GetKind() == NodeKind::Material
                                      ? GetCurrentMaterialThumbnailPath(doc.GetModel(), ThumbnailFolder::Of(doc))
                                      : std::string();
    const QScopedValueRollback starting(m_starting, true);
    if (const std::optional<std::string> refusal = m_preview.Start({*item, m_settings, thumbnail}))
        m_edits.Tell(ToQString(*refusal), MessageIcon::Error);
}

void PreviewPane::OnRenderEnded(const RenderOutcome& outcome)
{
    m_progress->reset();
    m_viewer->EndRender(outcome.Succeeded() && outcome.picture.empty());
    if (!outcome.Succeeded() && outcome.status != RenderOutcome::Status::Stopped && !m_rendersThumbnails)
        m_edits.Tell(ToQString(outcome.message), MessageIcon::Error);
}

void PreviewPane::RenderThumbnails()
{
    const CTextureDoc& doc = m_edits.GetDoc();
    ThumbnailRun run(m_preview, m_edits.GetSession().GetContext().user, doc.GetMaterialItems(),
                     ThumbnailFolder::Of(doc));
    connect(&run, &ThumbnailRun::materialStarted, this, [this, &run](int index) {
        m_edits.SelectMaterial(run.GetName(index));
        m_viewer->BeginRender();
    });
    const QScopedValueRollback running(m_rendersThumbnails, true);
    CDlgRenderEditorThumbnails(run, m_settings, window()).exec();
}

} // namespace zelto
