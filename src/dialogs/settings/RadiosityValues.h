#pragma once

#include "controls/number/Range.h"

#include <QString>

#include <vector>

namespace zelto {

struct SceneSettings;

/// One value of the radiosity, as its page shows it and as a preset stores it.
struct RadiosityValue {
    enum class Kind { Real, Whole, Flag };

    /// A flag is 0 or 1.
    struct Access {
        Kind kind;
        double (*get)(const SceneSettings&);
        void (*set)(SceneSettings&, double);
    };

    const char* key;
    QString label;
    Range range;
    Access access;
    QString tip;
};

/// In their three groups: the first values, those that POV-Ray 3.5 brought, and its flags.
std::vector<std::vector<RadiosityValue>> RadiosityValues();

} // namespace zelto
