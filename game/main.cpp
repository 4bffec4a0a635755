#include <fmt/core.h>

int main() { fmt::print("heroine\n"); }
