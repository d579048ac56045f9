#pragma once

#include "TextureEd/viewers/ThumbnailDisplay.h"
#include "materials/library/Thumbnails.h"
#include "materials/tree/CTreeViewer.h"

#include <optional>

namespace zelto {

/// Shows the thumbnail of the material that holds the current item of a `CTextureModel`.
class CThumbnailViewer : public ThumbnailDisplay, public CTreeViewer {
    Q_OBJECT

public:
    explicit CThumbnailViewer(QWidget* parent = nullptr);

    /// Counts from the next change of the model on.
    void SetThumbnailFolder(ThumbnailFolder folder) { m_folder = std::move(folder); }

    /// A render of the shown material paints over its picture, until another material is shown.
    void BeginRender();
    void ShowLine(int line, std::span<const std::uint8_t> pixels);
    /// Reads the file again, unless the render is to stay because no file holds it.
    void EndRender(bool keep);
    void ReadAgain();

    void OnCurrentChanged(const CTreePosition&) override { OnRefresh(); }
    void OnCurrentCleared() override { ShowFile({}); }
    void OnItemRemoved(const CTreePosition& position) override;
    void OnDataReplaced(const CTreePosition&) override { OnRefresh(); }
    void OnItemReplaced(const CTreePosition&) override { OnRefresh(); }
    void OnModelCleared() override { ShowFile({}); }
    void OnRefresh() override;

private:
    void ShowFile(const std::string& path);

    ThumbnailFolder m_folder;
    std::optional<std::string> m_shownFile;
    bool m_showsRender = false;
};

} // namespace zelto
