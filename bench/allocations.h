#pragma once
// How often anything has asked for memory since the start.
extern long allocations;
