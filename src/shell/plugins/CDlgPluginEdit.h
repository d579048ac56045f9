#pragma once

#include "dialogs/pages/points/PointEditDialog.h"

namespace zelto {

class CommandList;
class CPluginSubController;

/// What the Edit tab shows in a plugin's edit mode: how it is worked, and a button for each of its commands.
class CDlgPluginEdit : public PointEditDialog {
    Q_OBJECT

public:
    CDlgPluginEdit(const PageContext& context, CPluginSubController& mode, const CommandList& commands);
};

} // namespace zelto
