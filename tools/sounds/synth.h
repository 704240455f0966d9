// Turns a description into sound.
#pragma once

#include "audio.h"
#include "description.h"

Audio Render(const Sound& sound, const std::map<std::string, Sound>& sounds);
