#pragma once

#include <QFrame>
#include <QImage>

#include <functional>
#include <memory>
#include <string>

class QFileDialog;

namespace zelto {

class CPixelBitmap;

/// The frame beside the list of a file dialog that shows the picture of the file under the cursor.
class FilePreview : public QFrame {
    Q_OBJECT

public:
    /// Gives null for a file without a picture.
    using Reader = std::function<std::unique_ptr<CPixelBitmap>(const std::string& path)>;

    /// Joins the dialog, which for that gives up being the desktop's own.
    FilePreview(QFileDialog& dialog, Reader reader);
    ~FilePreview() override;

    bool HasPicture() const { return m_picture != nullptr; }

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    std::unique_ptr<CPixelBitmap> m_picture;
};

} // namespace zelto
