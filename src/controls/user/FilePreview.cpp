/*
 * Adds a frame beside the file list of a Qt file dialog and draws in it the picture that the
 * reader returns for a path. The dialog's signals replace m_picture and ask for a repaint, and
 * paintEvent scales the picture anew each time. The frame is a child of the dialog, which deletes
 * it.
 */
#include "controls/user/FilePreview.h"

#include "controls/CTBitmap.h"
#include "controls/DeviceBitmap.h"
#include "imaging/CPixelBitmap.h"

#include <QFileDialog>
#include <QGridLayout>
#include <QLineEdit>
#include <QPainter>
#include <QStyle>

namespace zelto {

namespace {

constexpr QSize kPictureSize(200, 150);
constexpr QSize kSmallestDialog(860, 460);
constexpr int kListRow = 1;

} // namespace

FilePreview::FilePreview(QFileDialog& dialog, Reader reader) : QFrame(&dialog)
{
    setObjectName("preview");
    setAccessibleName(tr("Preview"));
    setFrameStyle(StyledPanel | Sunken);
    setFixedSize(kPictureSize.grownBy(contentsMargins()));
    // A native dialog has no Qt layout or name field to join, so this must come before both are
    // looked up.
    dialog.setOption(QFileDialog::DontUseNativeDialog);
    if (auto* grid = qobject_cast<QGridLayout*>(dialog.layout()))
        grid->addWidget(this, kListRow, grid->columnCount(), Qt::AlignTop);
    dialog.resize(dialog.size().expandedTo(kSmallestDialog));

    const auto show = [this, reader = std::move(reader)](const QString& path) {
        m_picture = reader(path.toStdString());
        update();
    };
    connect(&dialog, &QFileDialog::currentChanged, this, show);
    // Here the reader gets the path of a folder; a null answer clears the picture of the file left
    // behind.
    connect(&dialog, &QFileDialog::directoryEntered, this, show);
    // A typed name highlights its file without making it the current one.
    if (auto* name = dialog.findChild<QLineEdit*>("fileNameEdit")) {
        connect(name, &QLineEdit::textEdited, this,
                [&dialog, show](const QString& text) { show(dialog.directory().filePath(text)); });
    }
}

// Stands here because the header only declares CPixelBitmap, and the unique_ptr needs the whole
// type to delete it.
FilePreview::~FilePreview() = default;

void FilePreview::paintEvent(QPaintEvent* event)
{
    QFrame::paintEvent(event);
    if (!m_picture)
        return;
    // A picture of 400 by 400 becomes 150 by 150, and small ones are enlarged.
    const QSize size = QSize(m_picture->Width(), m_picture->Height()).scaled(kPictureSize, Qt::KeepAspectRatio);
    // Counted in device pixels: at a ratio of 2, 150 by 150 is scaled into 300 by 300 and stays
    // sharp.
    CTBitmap scaled({{}, size * devicePixelRatio()});
    if (QPainter* memory = scaled.GetMemoryDC()) {
        memory->setRenderHint(QPainter::SmoothPixmapTransform);
        memory->drawImage(scaled.GetImage().rect(), ToDeviceBitmap(*m_picture));
        QPainter(this).drawImage(QStyle::alignedRect(layoutDirection(), Qt::AlignCenter, size, contentsRect()),
                                 scaled.GetImage());
    }
}

} // namespace zelto
