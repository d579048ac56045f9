#pragma once

#include "views/settings/Clipping.h"
#include "views/settings/PaneWindow.h"

namespace zelto {

/// How one pane draws: clipping, transparency, light, back faces and the grid. Enter leaves it open.
class CDlgOpenGLSettings : public PaneWindow {
    Q_OBJECT

public:
    explicit CDlgOpenGLSettings(BaseView& pane);

private:
    void AddClippingRows();
    Form::Row<QWidget> AddClippingLine(ClippingPlane plane, const QString& key, const QString& caption,
                                       const QString& buttonTip);
    void AddDrawingRows();
    void AddGridRows();
    bool IsPerspective() const;
    /// Whether the render mode and the kind of pane give the field an effect.
    Form::Condition Matters(unsigned field) const;
    QString GetPaneName() const;
};

} // namespace zelto
