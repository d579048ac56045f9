#pragma once

#include "views/settings/PaneWindow.h"

namespace zelto {

/// Shifts the depth of a pane's faces and of the selected object's outline against each other. Enter closes it.
class CDlgPolygonOffset : public PaneWindow {
    Q_OBJECT

public:
    explicit CDlgPolygonOffset(BaseView& pane);
};

} // namespace zelto
