#pragma once

#include "controls/widgets/CFlatButton.h"

#include <optional>
#include <string_view>

namespace zelto {

/// A flat button that shows an image, and perhaps a caption.
class CCtrlBitmapButton : public CFlatButton {
    Q_OBJECT

public:
    CCtrlBitmapButton(const QIcon& image, const QString& tip, QWidget* parent = nullptr);

    void SetCaption(const QString& caption, Alignment alignment = Alignment::Left);

    // ---- Called by no program so far.

    /// While the button is disabled it shows `disabledImage`, which may be a null icon; without one, `image` greyed.
    void SetImage(const QIcon& image, std::optional<QIcon> disabledImage = std::nullopt);
    /// One of the program's own icons, by the name that `Icon` takes.
    void SetObjectImage(std::string_view name);

protected:
    void changeEvent(QEvent* event) override;

private:
    void ShowImage();

    QIcon m_image;
    std::optional<QIcon> m_disabledImage;
};

} // namespace zelto
