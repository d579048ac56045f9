#pragma once

#include <QString>

namespace zelto {

/// What a notice tells about the plugin that it concerns.
struct PluginCredits {
    QString fileName = "-";
    QString name = "-";
    QString description = "-";
    QString copyright = "-";
    QString contact = "-";
    QString site = "-";
};

} // namespace zelto
