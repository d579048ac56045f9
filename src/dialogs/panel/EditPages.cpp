#include "dialogs/panel/EditPage.h"

#include "dialogs/mesh/CPropertyPageMainMeshEdit.h"
#include "dialogs/panel/CurveEditPages.h"
#include "model/objects/meshes/Mesh.h"
#include "model/objects/patches/Patch.h"
#include "model/objects/sweeps/Sweep.h"

namespace zelto {

namespace {

template <class Kind, class Page>
EditPageKind PageFor()
{
    return {[](const BaseObject& object) { return dynamic_cast<const Kind*>(&object) != nullptr; },
            [](const PageContext& context) { return new Page(context); }};
}

} // namespace

std::vector<EditPageKind> GetEditPages()
{
    return {
        PageFor<Sweep, CPropertyPageMainSweepEdit>(),
        PageFor<Patch, CPropertyPageMainBezierEdit>(),
        PageFor<Mesh, CPropertyPageMainMeshEdit>(),
    };
}

} // namespace zelto
