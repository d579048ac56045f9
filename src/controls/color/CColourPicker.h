#pragma once

#include "foundation/Colors.h"

#include <QPushButton>

namespace zelto {

struct ColorTable;

/// A button that shows a color, or none (`kNoColor`), and drops a `ColourPickerPopup` down.
class CColourPicker : public QPushButton {
    Q_OBJECT

public:
    /// The table is read at every opening and outlives the button.
    explicit CColourPicker(const ColorTable& table, QWidget* parent = nullptr);

    void SetColour(Color color);
    Color GetColour() const { return m_color; }
    /// While tracking, the button shows every color that the mouse passes over.
    void SetTracking(bool on) { m_tracking = on; }
    /// An empty text leaves that entry out of the popup.
    void SetAutomaticEntryText(const QString& text) { m_automaticText = text; }
    void SetCustomEntryText(const QString& text) { m_customText = text; }

signals:
    void opened();
    void hovered(zelto::Color color);
    void accepted(zelto::Color color);
    void rejected();

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    void Open();

    const ColorTable& m_table;
    Color m_color = kNoColor;
    bool m_tracking = false;
    QString m_automaticText = tr("Automatic");
    QString m_customText = tr("More Colours...");
};

} // namespace zelto
