#pragma once

#include "dialogs/panel/EditPage.h"

namespace zelto {

/// The Edit tab of the three sweeps.
class CPropertyPageMainSweepEdit final : public EditPage {
public:
    explicit CPropertyPageMainSweepEdit(const PageContext& context);
};

/// The Edit tab of a patch.
class CPropertyPageMainBezierEdit final : public EditPage {
public:
    explicit CPropertyPageMainBezierEdit(const PageContext& context);
};

} // namespace zelto
