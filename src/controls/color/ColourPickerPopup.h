#pragma once

#include "foundation/Colors.h"
#include "foundation/settings/ColorScheme.h"

#include <QFrame>

#include <optional>

namespace zelto {

/// A grid of named colors, with an entry for `kNoColor` above it and one for the color dialog below.
/// It ends with exactly one of `accepted` and `rejected`, and then deletes itself.
class ColourPickerPopup : public QFrame {
    Q_OBJECT

public:
    /// An empty table stands for the built-in colors; an empty text leaves its entry out.
    ColourPickerPopup(Color initial, ColorTable table, const QString& automaticText, const QString& customText,
                      QWidget* owner);

    /// Below the owner, or above it where the screen ends.
    void Open();
    /// The same for a part of the owner.
    void Open(const QRect& part);

signals:
    void hovered(zelto::Color color);
    void accepted(zelto::Color color);
    void rejected();

protected:
    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void hideEvent(QHideEvent* event) override;

private:
    enum class Kind { Automatic, Cell, Custom };
    struct Item {
        Kind kind;
        Color color;
        QString text;
        QRect area;
    };

    std::optional<int> ItemAt(QPoint point) const;
    int Neighbour(int key) const;
    void SetHot(int item);
    void Accept();

    std::vector<Item> m_items; ///< In reading order.
    Color m_initial;
    int m_columns;
    int m_firstCell = 0;
    int m_lastCell = 0;
    std::optional<int> m_marked;
    std::optional<int> m_hot;
    bool m_openedByDoubleClick = false;
    bool m_ending = false;
};

} // namespace zelto
