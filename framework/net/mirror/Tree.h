// All that a class of the mirror is made of.
#pragma once
#include "framework/net/mirror/Array.h"
#include "framework/net/mirror/Entity.h"
#include "framework/net/mirror/Map.h"
#include "framework/net/mirror/Mirror.h"
#include "framework/net/mirror/Primitive.h"
