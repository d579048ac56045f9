#pragma once

#include "foundation/Colors.h"

#include <QPushButton>

namespace zelto {

struct ColorTable;

/// A button that shows a color, or none (`kNoColor`), and drops a `ColourPickerPopup` down.
class CColourPicker : public QPushButton {
    Q_OBJECT

public:
    /// Which of its two colors the button lets the user choose.
    enum class Role { Text = 1, Background = 2 };

    /// The table is read at every opening and outlives the button.
    explicit CColourPicker(const ColorTable& table, QWidget* parent = nullptr);

    /// The color of the role.
    void SetColour(Color color);
    Color GetColour() const { return m_role == Role::Text ? m_textColor : m_background; }
    void SetBkColour(Color color);
    Color GetBkColour() const { return m_background; }
    /// It shows only without a background color: on one, the text is black or white.
    void SetTextColour(Color color);
    Color GetTextColour() const { return m_textColor; }
    /// While tracking, the button shows every color that the mouse passes over.
    void SetTracking(bool on) { m_tracking = on; }
    /// An empty text leaves that entry out of the popup.
    void SetAutomaticEntryText(const QString& text) { m_automaticText = text; }
    void SetCustomEntryText(const QString& text) { m_customText = text; }

    // ---- Called by no program so far.

    void SetColourRole(Role role) { m_role = role; }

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
    Role m_role = Role::Background;
    Color m_background = kNoColor;
    Color m_textColor = kNoColor;
    bool m_tracking = false;
    QString m_automaticText = tr("Automatic");
    QString m_customText = tr("More Colours...");
};

} // namespace zelto
