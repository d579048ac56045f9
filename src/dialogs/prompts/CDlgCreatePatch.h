#pragma once

#include "controls/form/FormDialog.h"

class QButtonGroup;

namespace zelto {

class Patch;

/// Asks for the shape of a new patch and its number of sub-patches.
class CDlgCreatePatch : public FormDialog {
    Q_OBJECT

public:
    explicit CDlgCreatePatch(QWidget* parent = nullptr);

    /// Gives the patch the shape that was chosen.
    bool Shape(Patch& patch) const;

private:
    enum Kind { kFlatSheet, kCylinder2, kCylinder4 };

    /// One of the numbers; its field may hold what has not been entered yet.
    struct Count {
        int maximum;
        int value = 1;
        QLineEdit* field = nullptr;

        /// 0 when it is no number within the limits.
        int GetTyped() const;
    };

    void AddKind(Kind kind, const QString& text, const std::function<void()>& addCounts);
    void AddCount(const QString& key, Count& count, const QString& behind);
    bool Validate() override;

    Kind m_kind = kFlatSheet;
    Count m_columns, m_rows, m_segments2, m_segments4;
    QButtonGroup* m_kinds;
};

} // namespace zelto
