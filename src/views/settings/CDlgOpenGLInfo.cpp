/*
 * Builds a read-only dialog about one pane: the driver strings come from the pane's OpenGL
 * context, the triangle and quad counts from the last frame it painted. Both are read once in the
 * constructor, so an open dialog does not follow later frames.
 */
#include "views/settings/CDlgOpenGLInfo.h"

#include "controls/HelpTopic.h"
#include "views/BaseView.h"
#include "views/opengl/OpenGLSetup.h"

#include <QLabel>
#include <QListWidget>

namespace zelto {
namespace {

constexpr int kLongestExtension = 99;
constexpr int kListWidthInLetters = 56;

} // namespace

CDlgOpenGLInfo::CDlgOpenGLInfo(BaseView& pane, QWidget* parent)
    : FormDialog(tr("OpenGL Driver Information"), parent, QDialogButtonBox::Ok)
{
    SetHelpTopic(*this, HelpTopic::PaneSettings);
    DriverInformation driver;
    // The driver can be asked only while a context is current, so the pane's is made current for
    // just this call. Without a valid context the driver fields stay as default-constructed.
    if (pane.isValid()) {
        pane.makeCurrent();
        driver = DriverInformation::OfCurrentContext();
        pane.doneCurrent();
    }

    Form& form = GetForm();
    const auto addText = [&form](const char* key, const QString& caption, const QString& text) {
        QLabel* label = form.Custom(key, caption, new QLabel(text)).Get();
        // Driver text is shown literally; a QLabel would otherwise guess whether it is rich text.
        label->setTextFormat(Qt::PlainText);
        label->setTextInteractionFlags(Qt::TextSelectableByMouse);
        return label;
    };
    addText("vendor", tr("Vendor:"), driver.vendor);
    addText("renderer", tr("Renderer:"), driver.renderer)->setWordWrap(true);
    QListWidget* list = form.Custom("extensions", tr("Supported Extensions:"), new QListWidget).Get();
    list->setMinimumWidth(kListWidthInLetters * fontMetrics().averageCharWidth());
    for (const QString& extension : driver.extensions)
        list->addItem(extension.left(kLongestExtension));
    form.Line(tr("Current scene contains:"), [&] {
        addText("triangles", {}, QString::number(pane.GetLastFrame().paintedTriangles))->setAlignment(Qt::AlignRight);
        form.Note(tr("Triangles"));
        addText("quads", {}, QString::number(pane.GetLastFrame().paintedQuads))->setAlignment(Qt::AlignRight);
        form.Note(tr("Quads"));
    });
}

} // namespace zelto
