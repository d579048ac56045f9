#include "renderer/api/Handles.h"

using namespace vextral;

VxHandle CreateVolume(VxHandle scene, VolumeCallback evaluate, ReleaseCallback release, void* user)
{
    return With<Scene>(
        scene, [&](Scene& s) { return ToHandle(s.AddVolume(std::make_unique<Volume>(evaluate, release, user))); });
}

void AddGlobalVolume(VxHandle scene, VxHandle volume)
{
    if (Volume* added = As<Volume>(volume))
        With<Scene>(scene, [&](Scene& s) { s.global_volumes.Append(*added); });
}

void AddTextureVolume(VxHandle scene, VxHandle texture, VxHandle volume)
{
    if (Volume* added = As<Volume>(volume))
        With<Texture>(GetReferencedTexture(scene, texture), [&](Texture& t) { t.AddVolume(*added); });
}

void SetVolumeStepResolution(VxHandle, VxHandle volume, double step)
{
    With<Volume>(volume, [&](Volume& v) { v.SetStepLength(float(step)); });
}

void SetVolumeAmbientFlag(VxHandle, VxHandle volume, int on)
{
    With<Volume>(volume, [&](Volume& v) { v.SetFlag(VOLUME_AMBIENT, on); });
}

void SetVolumeDiffuseFlag(VxHandle, VxHandle volume, int on)
{
    With<Volume>(volume, [&](Volume& v) { v.SetFlag(VOLUME_DIFFUSE, on); });
}

void SetVolumeOpacityFlag(VxHandle, VxHandle volume, int on)
{
    With<Volume>(volume, [&](Volume& v) { v.SetFlag(VOLUME_OPACITY, on); });
}

void DeleteAllVolumes(VxHandle scene)
{
    With<Scene>(scene, [](Scene& s) { s.DeleteVolumes(); });
}
