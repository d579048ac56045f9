#pragma once

#include <QDir>
#include <QStringList>

#include <optional>

namespace zelto {

/// An INI file written for POV-Ray 3.5, sorted into what the host sees to and what povray 3.7 may read.
struct RenderRequest {
    /// `command` is the INI file's path, alone or followed by options, with quotes where needed.
    /// Nothing when the file cannot be read.
    static std::optional<RenderRequest> Read(const QString& command);

    /// Where a picture with that extension belongs.
    QString PicturePath(const QString& extension) const;

    /// Of a material. Nobody continues it, and nothing but its picture is kept.
    bool IsPreview() const;

    QDir folder;    ///< Of the INI file; relative names start here.
    QString scene;  ///< "Input_File_Name"
    QString output; ///< "Output_File_Name"
    bool writesPicture = true;
    bool rendersPart = false;
    bool continues = false;
    bool displays = true; ///< The host shows the picture as it grows.
    int width = 0;        ///< 0: not given.
    int height = 0;
    QStringList options; ///< The lines to pass on.
};

} // namespace zelto
