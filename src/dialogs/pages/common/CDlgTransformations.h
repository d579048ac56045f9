#pragma once

#include "dialogs/pages/CDialogBase.h"

class QMenu;

namespace zelto {

enum class MouseMode;
struct TransformPart;

/// Scale, rotation and translation of the object or of its local coordinate system, the mouse modes that change them,
/// and their limits.
class CDlgTransformations : public CDialogBase {
    Q_OBJECT

public:
    explicit CDlgTransformations(const PageContext& context);

private:
    void AddModeButton(const QString& key, const QString& text, const QIcon& icon, MouseMode mode);
    void AddPart(const TransformPart& part, const std::function<void()>& addModeButtons);
    void AddLimitButtons();
    void FillLimitsMenu(QMenu& menu);

    bool IsLocalMode() const;
    /// The object, or in local mode its coordinate system.
    BaseObject& GetTarget() const;
    bool IsEditable(const TransformPart& part, int axis) const;
    void SetComponent(const TransformPart& part, int axis, double value);
    void FreezeOrModify();
    void ChangeLimits(const std::function<void(BaseObject&)>& change);
    /// For the group and everything in it, once the user has said yes to the question, if there is one.
    void ChangeAllLimits(const QString& question, const std::function<void(BaseObject&)>& change);
};

} // namespace zelto
