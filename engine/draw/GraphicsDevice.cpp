#include "engine/draw/GraphicsDevice.h"

bool GraphicsDevice::isOpen() { return false; }
Image GraphicsDevice::read(Texture*) { return {}; }
void GraphicsDevice::forget(const Texture&) {}
void GraphicsDevice::forget(const ShaderProgram&) {}
