#pragma once

#include <QTimer>

class QTreeView;

namespace zelto {

/// Makes the only column of a tree as wide as its rows, so that a long one can be scrolled to, and at least as wide
/// as the tree. The tree owns it.
class FittingColumn : public QObject {
    Q_OBJECT

public:
    explicit FittingColumn(QTreeView& tree);

protected:
    bool eventFilter(QObject* viewport, QEvent* event) override;

private:
    void Fit();
    int GetCoveredWidth() const;

    QTreeView& m_tree;
    QTimer m_soon;
};

} // namespace zelto
