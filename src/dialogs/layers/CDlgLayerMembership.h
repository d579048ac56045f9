#pragma once

#include "model/Layer.h"

#include <QDialog>

#include <vector>

namespace zelto {

class CLayerListCtrl;

/// A small window without a title, in which the layers of one object are ticked.
class CDlgLayerMembership : public QDialog {
    Q_OBJECT

public:
    /// `checked` holds the ids of the object's layers.
    CDlgLayerMembership(const std::vector<Layer>& layers, const std::vector<int>& checked, QWidget* parent);

    /// Of its top left corner, as far as the screen allows.
    void SetPosition(QPoint globalPoint);
    /// Their ids, in the order of the table.
    std::vector<int> GetCheckedLayers() const;

private:
    CLayerListCtrl* m_list;
};

} // namespace zelto
