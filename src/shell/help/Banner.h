#pragma once

#include "imaging/dib/CDIB.h"

#include <QWidget>

#include <optional>

class QLabel;

namespace zelto {

/// The program's icon and name on a picture, for the splash window and the About box.
class Banner : public QWidget {
    Q_OBJECT

public:
    /// It has the size of the bitmap resource; without that, the given one and a plain color.
    Banner(std::string_view picture, QSize size, QWidget* parent = nullptr);

    /// Lays a line of small print over the picture.
    QLabel* AddLine(const QString& key, const QRect& place, const QString& text);
    QLabel* AddBuildLine(const QRect& place);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    std::optional<CDIB> m_picture;
};

} // namespace zelto
