#pragma once

#include "controls/form/CDlgCommonObject.h"

namespace zelto {

class CommandTarget;

/// The Create tab of the tool panel: the palette of object kinds, scrolling.
class CPropertyPageMainCreate : public CDlgCommonObject {
    Q_OBJECT

public:
    explicit CPropertyPageMainCreate(CommandTarget& commands, QWidget* parent = nullptr);
};

} // namespace zelto
