#pragma once

#include "dialogs/pages/CDialogBase.h"

namespace zelto {

// The pages of the shapes that are told by a few numbers.

/// For the shapes whose ends can be left open.
class OpenShapePage : public CDialogBase {
    Q_OBJECT

protected:
    using CDialogBase::CDialogBase;

    void AddOpenRow(const QString& text, Binding<bool> open);
};

class CDlgCone : public OpenShapePage {
    Q_OBJECT

public:
    explicit CDlgCone(const PageContext& context);
};

class CDlgCylinder : public OpenShapePage {
    Q_OBJECT

public:
    explicit CDlgCylinder(const PageContext& context);
};

class CDlgDisc : public CDialogBase {
    Q_OBJECT

public:
    explicit CDlgDisc(const PageContext& context);
};

class CDlgTorus : public CDialogBase {
    Q_OBJECT

public:
    explicit CDlgTorus(const PageContext& context);
};

class CDlgSuperQuadric : public CDialogBase {
    Q_OBJECT

public:
    explicit CDlgSuperQuadric(const PageContext& context);
};

} // namespace zelto
