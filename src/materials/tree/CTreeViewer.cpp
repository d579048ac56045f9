/*
 * Signs a dying viewer off, so its model keeps no dangling pointer.
 */
#include "materials/tree/CTreeViewer.h"

#include "materials/tree/CTreeModel.h"

namespace zelto {

CTreeViewer::~CTreeViewer()
{
    if (m_model)
        m_model->RemoveViewer(*this);
}

} // namespace zelto
