#pragma once

#include <QDialog>

#include <vector>

namespace zelto {

class CObjectTree;
class ViewLayout;

/// Offers the layouts of the panes, each with a small drawing.
class CDlgViewLayouts : public QDialog {
    Q_OBJECT

public:
    CDlgViewLayouts(const std::vector<ViewLayout>& layouts, int current, QWidget* parent);

    int GetChosenLayout() const;

private:
    CObjectTree* m_list;
};

} // namespace zelto
