#pragma once

#include "controls/form/FormDialog.h"
#include "model/Layer.h"

namespace zelto {

class CLayerListCtrl;

/// The name for the layer after one of that name: its last number counted up, or "1" behind it.
std::string MakeNextLayerName(std::string name);

/// Edits a copy of the scene's layers. Those that are added have `Layer::kNoId`.
class CDlgEditLayers : public FormDialog {
    Q_OBJECT

public:
    static constexpr int kMaxLayers = 63;

    CDlgEditLayers(std::vector<Layer> layers, const GlobalState& options, QWidget* parent = nullptr);

    const std::vector<Layer>& GetLayers() const;

private:
    void AddAllButton(const char* icon, const QString& tip, void (CLayerListCtrl::*set)(bool), bool on);
    void OnAddLayer(Color firstColor);

    CLayerListCtrl* m_list;
};

} // namespace zelto
