#include "Host/Frame/FrameLoop.h"
#include "Host/Scene/Ref.h"
#include "Host/Scene/SceneComponent.h"
int main2();
