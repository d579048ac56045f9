#pragma once

#include "dialogs/layers/LayerTableModel.h"
#include "foundation/settings/ColorScheme.h"

#include <QTableView>

namespace zelto {

/// A list of layers. Either they are edited in it: a click on the color opens a popup, and a double click renames,
/// hides or locks. Or it has check marks, and only those change. Space does what a double click does.
class CLayerListCtrl : public QTableView {
    Q_OBJECT

public:
    /// For editing; the popup offers `colors`.
    CLayerListCtrl(std::vector<Layer> layers, ColorTable colors, QWidget* parent = nullptr);
    /// With check marks on the layers of these ids.
    CLayerListCtrl(std::vector<Layer> layers, const std::vector<int>& checked, QWidget* parent = nullptr);

    LayerTableModel& GetModel() const { return *m_model; }
    /// -1 for none.
    int GetSelectedRow() const;
    void SetAllVisible(bool on);
    void SetAllLocked(bool on);

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    void SetUp();
    void Activate(const QModelIndex& index);
    void PickColor(const QModelIndex& index);

    LayerTableModel* m_model;
    ColorTable m_colors;
};

} // namespace zelto
