#pragma once

#include "model/Layer.h"

#include <QAbstractTableModel>

#include <functional>
#include <optional>
#include <set>
#include <vector>

namespace zelto {

/// A working copy of layers, one in each row.
class LayerTableModel : public QAbstractTableModel {
    Q_OBJECT

public:
    enum Column { kName, kColor, kVisibility, kState, kColumnCount };
    /// Of `kColor`: the layer's `Color`.
    static constexpr int kColorRole = Qt::UserRole;

    /// With `checked`, the ids of an object's layers, the rows have check marks and only short texts.
    LayerTableModel(std::vector<Layer> layers, std::optional<std::set<int>> checked, QObject* parent = nullptr);

    const std::vector<Layer>& GetLayers() const { return m_layers; }
    bool HasCheckMarks() const { return m_checked.has_value(); }
    bool IsChecked(int row) const;

    void ToggleCheck(int row);
    void Change(int row, const std::function<void(Layer&)>& change);
    void Append(Layer layer);
    void Remove(int row);

    int rowCount(const QModelIndex& parent = {}) const override;
    int columnCount(const QModelIndex& parent = {}) const override;
    Qt::ItemFlags flags(const QModelIndex& index) const override;
    QVariant data(const QModelIndex& index, int role) const override;
    bool setData(const QModelIndex& index, const QVariant& value, int role) override;
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override;

private:
    std::vector<Layer> m_layers;
    std::optional<std::set<int>> m_checked;
};

} // namespace zelto
