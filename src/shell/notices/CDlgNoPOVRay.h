#pragma once

#include "controls/prompts/NoticeDialog.h"

namespace zelto {

/// Tells at start-up that nothing can be rendered.
class CDlgNoPOVRay : public NoticeDialog {
    Q_OBJECT

public:
    enum class Missing { Engine, RayTracer };

    CDlgNoPOVRay(Missing missing, QWidget* parent);

    bool IsUnwanted() const { return m_unwanted; }

private:
    bool m_unwanted = false;
};

} // namespace zelto
