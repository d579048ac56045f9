#pragma once

#include <QDialog>

#include <vector>

class QTreeWidget;

namespace zelto {

class ViewLayout;

/// Offers the layouts of the panes, each with a small drawing.
class LayoutChooser : public QDialog {
    Q_OBJECT

public:
    LayoutChooser(const std::vector<ViewLayout>& layouts, int current, QWidget* parent);

    int GetChosenLayout() const;

private:
    QTreeWidget* m_list;
};

} // namespace zelto
