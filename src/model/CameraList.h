#pragma once

#include <memory>
#include <string_view>
#include <vector>

namespace zelto {

class Camera;
class Visitor;

/// The cameras of a scene, in order; at most one is active. Their names are the caller's to enter.
class CameraList {
public:
    CameraList();
    ~CameraList();

    /// Appends the camera; the first of a list becomes active in any case. Null adds nothing.
    Camera* Add(std::unique_ptr<Camera> camera, bool makeActive = false);
    /// The same at an index from 0.
    Camera* Insert(std::unique_ptr<Camera> camera, int index, bool makeActive = false);
    /// Null when it is not in the list.
    std::unique_ptr<Camera> Remove(Camera& camera);

    int GetCount() const { return static_cast<int>(m_cameras.size()); }
    /// The index counts from 0; null past the end.
    Camera* GetAt(int index) const;
    Camera* Find(std::string_view name) const;
    auto begin() const { return m_cameras.begin(); }
    auto end() const { return m_cameras.end(); }
    /// The visitor may delete the camera it is given.
    void Accept(Visitor& visitor);

    /// When none is active the first becomes so. Null for an empty list.
    Camera* GetActive() const;
    /// Makes the camera (null: the first) the active one; without `force` only when none is active.
    void SetActive(Camera* camera, bool force = true);

    // ---- Called by no program so far.

    void RemoveAll();

private:
    std::vector<std::unique_ptr<Camera>> m_cameras;
};

} // namespace zelto
