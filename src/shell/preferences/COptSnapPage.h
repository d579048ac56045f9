#pragma once

#include "shell/preferences/PreferencePage.h"

namespace zelto {

/// The steps in which drags move, scale and rotate.
class COptSnapPage : public PreferencePage {
    Q_OBJECT

public:
    COptSnapPage(PreferenceValues& values, EditSession& session);

private:
    struct Column {
        const char* key;
        QString title;
        Range range;
        Vector3* steps;
        double all; ///< What was last entered for all three axes.
    };

    void AddSteps();

    std::vector<Column> m_columns;
};

} // namespace zelto
