#pragma once

#include "model/Object.h"

#include <functional>

namespace zelto {

class TerrainPicture;

/// A terrain from an image: the image spans x and y from -1 to 1, its heights z from -1 to 1.
class HeightField final : public Object {
public:
    static constexpr int kMaxStep = 50;

    explicit HeightField(CZeltoDoc& document);

    const std::string& GetImageFile() const { return m_imageFile; }
    /// Drops the loaded image.
    void SetImageFile(std::string name);
    /// Heights below it are cut away; 0 to 1, in ten-thousandths.
    double GetWaterLevel() const;
    void SetWaterLevel(double level);
    /// The wire samples every n-th pixel; 1 to 50.
    int GetStep() const { return m_step; }
    void SetStep(int pixels) { m_step = pixels; }
    /// That of the present wire: larger where it would have too many faces.
    int GetShownStep() const { return m_shownStep; }
    bool GetSmooth() const { return m_smooth; }
    void SetSmooth(bool on) { m_smooth = on; }

    /// Finds the image along the search path and reads it; `InitWire` then shows it. False, with nothing loaded,
    /// when there is no such image, it is smaller than 2 x 2, or `TerrainPictures` refuses it.
    bool LoadImage(bool triesAgain = true);
    bool IsLoaded() const { return m_picture != nullptr; }
    /// 0 when not loaded.
    int GetImageWidth() const;
    int GetImageHeight() const;

    /// The solid below the loaded terrain, down to that height: the wire's faces, then those that close it.
    MeshData MakeBlock(double bottom) const;

    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    void InitWire() override;
    /// Also by the peaks between the samples.
    bool WidenByShape(Vector3& min, Vector3& max, const Matrix4& placement) const override;
    void ResolveLinks() override;
    void CollectResources(ResourceTable& resources) const override;
    void Save(RecordWriter& out) const override;
    void Load(RecordReader& in) override;

    // ---- Called by no program so far.

    /// Calls `line` for every line of the sampled grid. The wire's edges hold only the base.
    void DrawLines(const std::function<void(const Vector3&, const Vector3&)>& line) const;

private:
    std::string m_imageFile;
    int m_waterLevel = 0;
    int m_step = 4;
    int m_shownStep = 4;
    bool m_smooth = false;
    bool m_wantsImage = false; // stays set while the file is missing, so that it shows again when the file is back
    std::shared_ptr<TerrainPicture> m_picture;
};

} // namespace zelto
