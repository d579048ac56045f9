#pragma once

#include "foundation/Maths.h"
#include "foundation/files/FileStamp.h"

#include <QSize>

#include <map>
#include <memory>
#include <optional>
#include <string>

class QOpenGLTexture;

namespace zelto {

class CZeltoDoc;
struct GlobalState;

/// The picture of a material.
struct MaterialTexture {
    unsigned name = 0; ///< of the texture; 0 when there is none
    Matrix4 toPicture; ///< from the material's space to where the picture fills the unit square
    bool once = false; ///< not repeated

    bool operator==(const MaterialTexture&) const = default;
};

/// The image maps that a pane shows, as textures of its context: one for each file, whichever materials use it.
class TextureCache {
public:
    TextureCache();
    ~TextureCache();

    /// That of the material's first image map, loaded at first use.
    const MaterialTexture& FindTexture(const std::string& material, const CZeltoDoc& document);
    /// The name of the texture with the ring that shows the radius of a weld; 0 when it cannot be read.
    unsigned FindWeldMarker(const GlobalState& state);
    /// Materials may have changed. This alone needs no current context.
    void Invalidate();
    /// After a frame: drops the textures that no material has asked for since `Invalidate`.
    void RemoveStale();
    int GetCount() const { return int(m_byFile.size()); }
    /// Grows when a texture is loaded: its name may have been that of another.
    int GetLoadCount() const { return m_loadCount; }

private:
    struct TextureEntry {
        std::unique_ptr<QOpenGLTexture> texture; ///< None for a file that can't be read.
        bool used = true;
    };

    /// 0 when there is none.
    unsigned FindTextureOf(const std::string& file, const GlobalState& state);

    /// A file that was painted over gets another texture: materials may still show the one before.
    std::map<FileStamp, TextureEntry> m_byFile;
    std::map<std::string, MaterialTexture> m_byMaterial;
    std::unique_ptr<QOpenGLTexture> m_weldMarker;
    int m_loadCount = 0;
    std::pair<int, bool> m_scaling; ///< The largest size and the smoothing that the textures were made with.
};

/// Each side rounded up to a power of two, at least 2, after it was limited to `largest`.
QSize GetTextureSize(QSize image, int largest);

} // namespace zelto
