/*
 * Holds the layers as table rows, and optionally a set of ticked layer ids. Whether that set
 * exists decides the mode: with it, names carry check marks and can't be edited, and the headers
 * and state columns turn to their short form. Changes inside a row go through Change, which tells
 * the views, while Append and Remove announce theirs themselves.
 */
#include "dialogs/layers/LayerTableModel.h"

#include "controls/Icons.h"
#include "foundation/text/QtText.h"
#include "foundation/text/Text.h"
#include "model/file/SceneFormat.h"

namespace zelto {

LayerTableModel::LayerTableModel(std::vector<Layer> layers, std::optional<std::set<int>> checked, QObject* parent)
    : QAbstractTableModel(parent), m_layers(std::move(layers)), m_checked(std::move(checked))
{
}

bool LayerTableModel::IsChecked(int row) const
{
    return m_checked && m_checked->contains(m_layers.at(row).GetId());
}

void LayerTableModel::ToggleCheck(int row)
{
    Change(row, [this](const Layer& layer) {
        // erase answers how many ids it removed, so 0 means that the layer wasn't ticked and now
        // gets its tick. From {3, 5}, toggling layer 5 leaves {3}, and toggling it again brings
        // {3, 5} back.
        if (m_checked && !m_checked->erase(layer.GetId()))
            m_checked->insert(layer.GetId());
    });
}

// Runs `change` on the layer in place and reports the whole row as changed, since the callers may
// touch any column. A row out of range throws.
void LayerTableModel::Change(int row, const std::function<void(Layer&)>& change)
{
    change(m_layers.at(row));
    emit dataChanged(index(row, 0), index(row, kColumnCount - 1));
}

void LayerTableModel::Append(Layer layer)
{
    // First and last row are both inclusive: with three layers, 3 and 3 announce one new row at
    // the end. The vector may change only between begin and end, or the views lose step with it.
    beginInsertRows({}, rowCount(), rowCount());
    m_layers.push_back(std::move(layer));
    endInsertRows();
}

void LayerTableModel::Remove(int row)
{
    beginRemoveRows({}, row, row);
    m_layers.erase(m_layers.begin() + row);
    endRemoveRows();
}

int LayerTableModel::rowCount(const QModelIndex& parent) const
{
    // A valid parent would be a cell, and the cells of a table have no children.
    return parent.isValid() ? 0 : static_cast<int>(m_layers.size());
}

int LayerTableModel::columnCount(const QModelIndex& parent) const
{
    return parent.isValid() ? 0 : kColumnCount;
}

Qt::ItemFlags LayerTableModel::flags(const QModelIndex& index) const
{
    return QAbstractTableModel::flags(index).setFlag(Qt::ItemIsEditable, index.column() == kName && !m_checked);
}

QVariant LayerTableModel::data(const QModelIndex& index, int role) const
{
    if (!index.isValid())
        return {};
    const Layer& layer = m_layers.at(index.row());
    // Shared by the two state columns. The icon always shows, but with check marks the text moves
    // from the cell into the tip, as the columns are narrow then.
    const auto state = [&](const char* icon, const QString& text) -> QVariant {
        if (role == Qt::DecorationRole)
            return Icon(icon);
        return role == (m_checked ? Qt::ToolTipRole : Qt::DisplayRole) ? text : QVariant();
    };
    switch (index.column()) {
    case kName:
        if (role == Qt::CheckStateRole && m_checked)
            return IsChecked(index.row()) ? Qt::Checked : Qt::Unchecked;
        return role == Qt::DisplayRole || role == Qt::EditRole ? ToQString(layer.GetName()) : QVariant();
    // The color has a role of its own, so the base delegate draws no text for it and the swatch
    // delegate fetches it.
    case kColor: return role == kColorRole ? layer.GetColor() : QVariant();
    case kVisibility: return layer.IsVisible() ? state("visible", tr("Visible")) : state("hidden", tr("Hidden"));
    default: return layer.IsLocked() ? state("locked", tr("Locked")) : state("unlocked", tr("Unlocked"));
    }
}

bool LayerTableModel::setData(const QModelIndex& index, const QVariant& value, int role)
{
    if (index.column() != kName || role != Qt::EditRole)
        return false;
    // The limit counts UTF-8 bytes, not letters: an "é" takes two.
    const std::string name = CutToBytes(value.toString().toStdString(), mdl::kMaxStringBytes);
    Change(index.row(), [&](Layer& layer) { layer.SetName(name); });
    return true;
}

QVariant LayerTableModel::headerData(int section, Qt::Orientation orientation, int role) const
{
    if (orientation != Qt::Horizontal || role != Qt::DisplayRole)
        return {};
    // The titles must stand in the order of the columns. A section beyond them gets an empty title
    // from value().
    if (m_checked)
        return QStringList{tr("On Name"), tr("Col"), tr("Vis"), tr("Lck")}.value(section);
    return QStringList{tr("Name"), tr("Color"), tr("Visibility"), tr("State")}.value(section);
}

} // namespace zelto
