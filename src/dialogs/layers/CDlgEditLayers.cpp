/*
 * Puts a layer list into a form with buttons that add, delete, show, hide, lock and unlock. The
 * layers live in the list's model: the buttons change them there, and GetLayers reads them back
 * from it. A new layer follows the last one, with its color and flags and a name from
 * MakeNextLayerName.
 */
#include "dialogs/layers/CDlgEditLayers.h"

#include "controls/HelpTopic.h"
#include "controls/Icons.h"
#include "controls/widgets/CCtrlBitmapButton.h"
#include "dialogs/layers/CLayerListCtrl.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/Text.h"
#include "model/file/SceneFormat.h"

#include <QLabel>
#include <QPushButton>

namespace zelto {

std::string MakeNextLayerName(std::string name)
{
    // Without a digit, find_last_of answers npos, and adding 1 wraps it to 0. The number then goes
    // to the end of the name.
    size_t end = name.find_last_of("0123456789") + 1;
    if (end == 0)
        end = name.size();
    // As on paper, so that the number may have any length.
    for (; end > 0 && name[end - 1] == '9'; --end)
        name[end - 1] = '0';
    // This digit takes the carry from the nines behind it: "Layer 199" is "Layer 100" by now and
    // becomes "Layer 200".
    if (end > 0 && name[end - 1] >= '0' && name[end - 1] < '9') {
        ++name[end - 1];
        return name;
    }
    // No digit is left to take the carry, so a 1 is put in: "Layer 99" has become "Layer 00" and
    // gives "Layer 100", and "Wall" gives "Wall1".
    const std::string rest = '1' + name.substr(end);
    // The front of the name is shortened to make room, not the number. The min keeps the unsigned
    // subtraction from wrapping around.
    return CutToBytes(name.substr(0, end), mdl::kMaxStringBytes - std::min(rest.size(), mdl::kMaxStringBytes)) + rest;
}

CDlgEditLayers::CDlgEditLayers(std::vector<Layer> layers, const GlobalState& options, QWidget* parent)
    : FormDialog(tr("Edit Layers"), parent), m_list(new CLayerListCtrl(std::move(layers), options.PickerColourTable))
{
    SetHelpTopic(*this, HelpTopic::Layers);
    Form& form = GetForm();
    m_list->setMinimumSize(fontMetrics().averageCharWidth() * 66, fontMetrics().height() * 16);
    m_list->setAccessibleName(tr("Layers"));
    form.Custom("layers", {}, m_list);
    form.Line({}, [&] {
        form.Button("addLayer", tr("&Add Layer"),
                    [this, color = options.GetColor("Wireframe", "Default")] { OnAddLayer(color); })
            .EnabledWhen([this] { return std::ssize(GetLayers()) < kMaxLayers; });
        // Remove needs an existing row, and the condition rules out the -1 that stands for no
        // selection.
        form.Button("deleteLayer", tr("&Delete Layer"), [this] { m_list->GetModel().Remove(m_list->GetSelectedRow()); })
            .EnabledWhen([this] { return m_list->GetSelectedRow() >= 0; });
        AddAllButton("visible", tr("Show all layers"), &CLayerListCtrl::SetAllVisible, true);
        AddAllButton("hidden", tr("Hide all layers"), &CLayerListCtrl::SetAllVisible, false);
        AddAllButton("unlocked", tr("Unlock all layers"), &CLayerListCtrl::SetAllLocked, false);
        AddAllButton("locked", tr("Lock all layers"), &CLayerListCtrl::SetAllLocked, true);
    });
    form.Note(tr("Double-click on individual items to toggle their state."));
    connect(m_list->selectionModel(), &QItemSelectionModel::selectionChanged, &form, &Form::Reload);
}

const std::vector<Layer>& CDlgEditLayers::GetLayers() const
{
    return m_list->GetModel().GetLayers();
}

void CDlgEditLayers::AddAllButton(const char* icon, const QString& tip, void (CLayerListCtrl::*set)(bool), bool on)
{
    auto* button = new CCtrlBitmapButton(Icon(icon), tip);
    button->SetCaption(tr("All"));
    connect(button, &QToolButton::clicked, this, [=, this] { std::invoke(set, m_list, on); });
    GetForm().Custom(QString("all-") + icon, {}, button);
}

void CDlgEditLayers::OnAddLayer(Color firstColor)
{
    // Used as it is only for an empty list.
    Layer layer(Layer::kNoId, tr("Layer 0").toStdString(), firstColor);
    if (!GetLayers().empty()) {
        const Layer& last = GetLayers().back();
        layer = {Layer::kNoId, MakeNextLayerName(last.GetName()), last.GetColor(), last.GetFlags()};
    }
    m_list->GetModel().Append(std::move(layer));
    // Selecting the new row also reloads the form, through the connection made in the constructor.
    m_list->selectRow(m_list->GetModel().rowCount() - 1);
}

} // namespace zelto
