#include "dialogs/panel/EditPage.h"

namespace zelto {

std::vector<EditPageKind> GetEditPages()
{
    return {};
}

} // namespace zelto
