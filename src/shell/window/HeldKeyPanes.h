#pragma once

#include <QWidget>

#include <vector>

class QLabel;

namespace zelto {

struct MouseModeModifiers;

/// "SELECT", "PAN" and "ZOOM" in the status bar: each lights up while the keys of that gesture are held.
class HeldKeyPanes : public QWidget {
    Q_OBJECT

public:
    explicit HeldKeyPanes(const MouseModeModifiers& keys);

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    struct Pane {
        QLabel* label;
        Qt::KeyboardModifiers keys;
    };

    void AddPane(const QString& text, Qt::KeyboardModifiers keys);
    void ShowKeys(Qt::KeyboardModifiers held);

    std::vector<Pane> m_panes;
};

} // namespace zelto
