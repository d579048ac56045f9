/*
 * Owns a scene's cameras and tracks which of them is active. The mark is kept in the cameras
 * themselves, so entering and leaving the list clear it, and SetActive rewrites it on the whole
 * list to move it. Remove may take the active camera away without naming a successor; GetActive
 * then picks one when next asked.
 */
#include "model/CameraList.h"

#include "model/objects/Camera.h"
#include "model/walks/AcceptEach.h"

#include <algorithm>

namespace zelto {

CameraList::CameraList() = default;

CameraList::~CameraList() = default;

Camera* CameraList::Add(std::unique_ptr<Camera> camera, bool makeActive)
{
    return Insert(std::move(camera), GetCount(), makeActive);
}

Camera* CameraList::Insert(std::unique_ptr<Camera> camera, int index, bool makeActive)
{
    Camera* added = camera.get();
    if (!added)
        return nullptr;
    // A camera that arrives marked would make two active, so the mark is left to SetActive below.
    added->m_active = false;
    added->SetViewportRatio(Camera::kNewAspectRatio);
    added->InitWire();
    // With 3 cameras, index -1 becomes 0 and index 9 becomes 3.
    m_cameras.insert(m_cameras.begin() + std::clamp(index, 0, GetCount()), std::move(camera));
    if (makeActive || GetCount() == 1)
        SetActive(added);
    return added;
}

std::unique_ptr<Camera> CameraList::Remove(Camera& camera)
{
    const auto found = std::ranges::find(m_cameras, &camera, &std::unique_ptr<Camera>::get);
    if (found == m_cameras.end())
        return nullptr;
    std::unique_ptr<Camera> removed = std::move(*found);
    m_cameras.erase(found);
    removed->m_active = false;
    return removed;
}

void CameraList::RemoveAll()
{
    m_cameras.clear();
}

Camera* CameraList::GetAt(int index) const
{
    return index >= 0 && index < GetCount() ? m_cameras[index].get() : nullptr;
}

Camera* CameraList::Find(std::string_view name) const
{
    const auto found = std::ranges::find(m_cameras, name, &Camera::GetName);
    return found == m_cameras.end() ? nullptr : found->get();
}

void CameraList::Accept(Visitor& visitor)
{
    AcceptEach(m_cameras, visitor);
}

Camera* CameraList::GetActive() const
{
    if (m_cameras.empty())
        return nullptr;
    const auto found = std::ranges::find_if(m_cameras, &Camera::IsActive);
    Camera* active = found == m_cameras.end() ? m_cameras.front().get() : found->get();
    // Stores the choice although the function is const, so that later calls find the same camera.
    active->m_active = true;
    return active;
}

void CameraList::SetActive(Camera* camera, bool force)
{
    if (!force && std::ranges::any_of(m_cameras, &Camera::IsActive))
        return;
    // A camera from outside the list matches no entry and leaves all of them unmarked.
    const Camera* chosen = camera ? camera : GetAt(0);
    for (const auto& each : m_cameras)
        each->m_active = each.get() == chosen;
}

} // namespace zelto
