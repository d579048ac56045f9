#include "views/backdrop/CDlgBackDrop.h"

#include "controls/HelpTopic.h"
#include "controls/Icons.h"
#include "controls/number/CFloatEdit.h"
#include "controls/user/ApplicationCursors.h"
#include "controls/widgets/CCtrlBitmapButton.h"
#include "foundation/files/FileSelector.h"
#include "foundation/files/Paths.h"
#include "foundation/text/QtText.h"
#include "views/backdrop/Backdrop.h"
#include "views/overlay/Pictures.h"

#include <QCheckBox>
#include <QPushButton>

namespace zelto {
namespace {

constexpr int kFormWidth = 340;
constexpr char kScaleFormat[] = "%.4f";

} // namespace

CDlgBackDrop::CDlgBackDrop(const Backdrop& backdrop, bool perspective, FileSelector& files, QWidget* parent)
    : FormDialog(tr("Set Backdrop for View"), parent), m_files(files), m_perspective(perspective),
      m_settings(backdrop.GetSettings()), m_imageSize(backdrop.GetPicture().size())
{
    SetHelpTopic(*this, HelpTopic::Backdrop);
    SetFixedInView(perspective || m_settings.fixedInView);
    AddRows();

    QPushButton* clear = GetButtons().addButton(tr("&Clear"), QDialogButtonBox::ResetRole);
    clear->setObjectName("clear");
    clear->setAutoDefault(false);
    connect(clear, &QPushButton::clicked, this, [this] {
        m_settings.fileName.clear();
        accept();
    });
}

void CDlgBackDrop::AddRows()
{
    Form& form = GetForm();
    form.setMinimumWidth(kFormWidth);
    const auto isScalable = [this] { return HasImage() && !m_settings.fixedInView; };

    form.Line(tr("&Backdrop Image:"), [&] {
        form.Label("file", {}, [this] { return HasImage() ? ToQString(FileNameOf(m_settings.fileName)) : "-"; });
        const auto browse = form.Custom("browse", {}, new CCtrlBitmapButton(Icon("file-open"), tr("Choose the image")));
        connect(browse.Get(), &QToolButton::clicked, this, [this] { GetForm().Commit({}, [this] { Browse(); }); });
        browse->setFocus();
    });
    form.Label("size", tr("Image Size:"),
               [this] { return HasImage() ? tr("%1 x %2").arg(m_imageSize.width()).arg(m_imageSize.height()) : "-"; });
    form.Gap();
    form.Line(tr("&Scale of Image:"),
              [&] {
                  form.Float("scaleX", {},
                             {[this] { return m_settings.halfWidth; }, [this](double half) { SetHalfWidth(half); }})
                      ->SetFormat(kScaleFormat);
                  form.Float("scaleY", tr("x"), m_settings.halfHeight)
                      .EnabledWhen([this] { return !m_settings.keepAspect; })
                      ->SetFormat(kScaleFormat);
              })
        .EnabledWhen(isScalable)
        .Tip(tr("How far the picture reaches from the origin, sideways and upwards"));
    form.Check("fixedInView", tr("&Fixed in View"),
               {[this] { return m_settings.fixedInView; }, [this](bool on) { SetFixedInView(on); }})
        .EnabledWhen([this] { return HasImage() && !m_perspective; })
        .Tip(tr("The picture fills the pane, however that is panned and zoomed"));
    form.Check("keepAspect", tr("&Keep Aspect"),
               {[this] { return m_settings.keepAspect; },
                [this](bool on) {
                    m_settings.keepAspect = on;
                    SetHalfWidth(m_settings.halfWidth);
                }})
        .EnabledWhen([this] { return m_perspective || !m_settings.fixedInView; })
        .Tip(m_perspective ? tr("The picture covers only what the camera renders")
                           : tr("The height follows from the width"));
}

void CDlgBackDrop::Browse()
{
    std::string path = m_settings.fileName == Backdrop::kRenderedName ? std::string() : m_settings.fileName;
    if (!m_files.PromptForFilename(path, prompts::kLoadBackdrop, FileMustExist))
        return;
    const WaitCursor wait;
    m_settings.fileName = path;
    m_imageSize = LoadPicture(path).size();
    SetHalfWidth(m_settings.halfWidth);
}

void CDlgBackDrop::SetHalfWidth(double halfWidth)
{
    m_settings.halfWidth = halfWidth;
    m_settings.FitHeightTo(m_imageSize);
}

void CDlgBackDrop::SetFixedInView(bool fixed)
{
    m_settings.fixedInView = fixed;
    if (fixed && !m_perspective)
        m_settings.keepAspect = false;
}

} // namespace zelto
