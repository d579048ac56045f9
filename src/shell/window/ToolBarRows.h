#pragma once

#include <QObject>

class QMainWindow;
class QToolBar;

namespace zelto {

/// Keeps every button in sight: gives the object bar a row of its own while the window is too narrow for all bars.
class ToolBarRows : public QObject {
public:
    /// Both bars are in the window already. It dies with the window.
    ToolBarRows(QMainWindow& window, QToolBar& mainBar, QToolBar& objectBar);

    /// Puts a bar that comes and goes behind the main one. Its room is kept while it is hidden, so that the panes
    /// don't jump when it comes.
    void DockToolBar(QToolBar& bar);
    /// Takes back a row that the user has not asked for: before the bars' places are stored.
    void Release();

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    bool AllFit() const;
    void Arrange();

    QMainWindow& m_window;
    QToolBar& m_mainBar;
    QToolBar& m_objectBar;
    bool m_addedRow = false;
};

} // namespace zelto
