#pragma once

#include "dialogs/pages/CDialogBase.h"

namespace zelto {

/// The page of a mesh object: its list of materials, and the form in which it is exported.
class CDlgMesh : public CDialogBase {
    Q_OBJECT

public:
    explicit CDlgMesh(const PageContext& context);

private:
    void OnBound() override { m_current = -1; }
    bool IsRow(int row) const;
    void Add();
    void Remove();
    void Move(int by);

    int m_current = -1;
};

} // namespace zelto
