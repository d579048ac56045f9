#pragma once

#include "dialogs/pages/CDialogBase.h"

namespace zelto {

struct LightColor;

/// The page of a point light, and the rows that all lights have.
class CDlgLight : public CDialogBase {
    Q_OBJECT

public:
    explicit CDlgLight(const PageContext& context, const QString& title = tr("Point Light Parameters"));

private:
    Binding<double> ColorPart(double LightColor::*part) const;
    void AddColorRows();
};

class CDlgAreaLight : public CDlgLight {
    Q_OBJECT

public:
    explicit CDlgAreaLight(const PageContext& context);
};

class CDlgSpotLight : public CDlgLight {
    Q_OBJECT

public:
    explicit CDlgSpotLight(const PageContext& context);
};

} // namespace zelto
