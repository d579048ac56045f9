#pragma once

#include <QEvent>
#include <QPalette>
#include <QWidget>

namespace zelto {

/// Gives the placeholder text of an editor the color of its text, thinned: not every desktop's palette has one for it.
class FaintHint : public QObject {
public:
    explicit FaintHint(QWidget& editor) : QObject(&editor), m_editor(editor)
    {
        editor.installEventFilter(this);
        Derive();
    }

    bool eventFilter(QObject*, QEvent* event) override
    {
        if (event->type() == QEvent::PaletteChange)
            Derive();
        return false;
    }

private:
    void Derive()
    {
        constexpr double kOpacity = 0.6;
        QColor faint = m_editor.palette().color(QPalette::Text);
        faint.setAlphaF(kOpacity);
        if (m_editor.palette().color(QPalette::PlaceholderText) == faint)
            return;
        QPalette hint; // with nothing else in it, all else follows the desktop
        hint.setColor(QPalette::PlaceholderText, faint);
        m_editor.setPalette(hint);
    }

    QWidget& m_editor;
};

} // namespace zelto
