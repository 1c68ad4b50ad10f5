#include "client/shell/widgets/CameraClearColorChanger.h"

#include "engine/canvas/Camera.h"
#include "engine/content/Registered.h"
#include "framework/core/device/DeviceInfo.h"

namespace Velmora {

static const Registered<CameraClearColorChanger> registered;

void CameraClearColorChanger::Setup(Color color) {
    if (_camera) _camera->Background = color;
}

void CameraClearColorChanger::OnWake() { Setup(DeviceInfo::IsProdBuild ? _prodColor : _devColor); }

}  // namespace Velmora
