#pragma once

#include "dialogs/panel/EditPage.h"

namespace zelto {

/// The Edit tab of a mesh. Of the operations on points, edges and faces it unfolds those of the select mode.
class CPropertyPageMainMeshEdit final : public EditPage {
public:
    explicit CPropertyPageMainMeshEdit(const PageContext& context);
};

} // namespace zelto
