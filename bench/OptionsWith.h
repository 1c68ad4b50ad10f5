/*
 * Points an application's data folder at a temporary one and leaves the other options at their
 * defaults.
 */
#pragma once
#include "engine/platform/Application.h"
#include "tests/support/engine/TemporaryFolder.h"

namespace Engine {

inline ApplicationOptions OptionsWith(const TemporaryFolder& data) {
    ApplicationOptions options;
    options.DataFolder = data.Path();
    return options;
}

}  // namespace Engine
