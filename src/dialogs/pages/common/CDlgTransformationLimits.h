#pragma once

#include "controls/form/FormDialog.h"
#include "model/ObjectConstraints.h"

#include <optional>

namespace zelto {

class EditSession;
struct TransformPart;

/// Edits the limits of an object's transformation, and gives them to it on OK. While the arrows of a limit are held
/// the object shows that limit.
class CDlgTransformationLimits : public FormDialog {
    Q_OBJECT

public:
    CDlgTransformationLimits(EditSession& session, BaseObject& object, QWidget* parent = nullptr);

    void done(int result) override;

private:
    void AddLimitRows(const TransformPart& part);
    void AddEndRow(const TransformPart& part, const QString& key, const QString& caption,
                   double ObjectConstraints::Limit::*end);
    void AddJointRows(const TransformPart& part, Range dampening);
    void ToggleAll();
    void DropFixedJoints();
    void Preview(const TransformPart& part, const Vector3& value);
    void Apply();

    EditSession& m_session;
    BaseObject& m_object;
    ObjectConstraints m_constraints;
    std::optional<Vector3> m_beforePreview;
};

} // namespace zelto
