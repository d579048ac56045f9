#pragma once

#include "controls/form/CDlgCommonObject.h"

namespace zelto {

class CommandTarget;
class ObjectKinds;

/// The Create tab of the tool panel: the palette of object kinds, scrolling.
class CPropertyPageMainCreate : public CDlgCommonObject {
    Q_OBJECT

public:
    CPropertyPageMainCreate(const ObjectKinds& kinds, CommandTarget& commands, QWidget* parent = nullptr);
};

} // namespace zelto
