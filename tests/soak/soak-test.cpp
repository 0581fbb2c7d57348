#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <string_view>
#include <unistd.h>

/// What the allocator caches for each thread would count as taken. It reads its settings only when a program starts, so
/// this one starts itself again without the caches.
int main(int count, char** words) {
    constexpr const char *variable = "GLIBC_TUNABLES", *setting = "glibc.malloc.tcache_count=0";
    const char* current = std::getenv(variable);
    if (!current || current != std::string_view(setting)) {
        setenv(variable, setting, true);
        execv("/proc/self/exe", words);
        std::perror("Can't start again without the allocator's caches");
        return EXIT_FAILURE;
    }
    testing::InitGoogleTest(&count, words);
    return RUN_ALL_TESTS();
}
