/*
 * Appends lines to a file whose folder is not there yet, then overwrites it, reading it back each
 * time.
 */
#include "gui/util/FileUtility.h"

#include <gtest/gtest.h>

#include <array>

#include "engine/support/TestBench.h"

namespace gui {
namespace {

TEST(DesignersFiles, AreMadeWithTheirFolderAndReadWithoutAByteOrderMark) {
    const test::TestBench bench;
    const std::filesystem::path report = bench.UserFolder() / "Reports" / "levels.txt";
    FileUtility::AppendLinesToFile(std::array<std::string, 2>{"a", "b"}, report);
    FileUtility::AppendLinesToFile(std::array<std::string, 1>{"c"}, report);
    EXPECT_EQ(FileUtility::LoadFileInTxt(report), "a\nb\nc\n");

    // Saving replaces the three lines, and reading drops the three bytes of the UTF-8 mark.
    FileUtility::SaveTxtInFile("\xEF\xBB\xBFx", report);
    EXPECT_EQ(FileUtility::LoadFileInTxt(report), "x");
}

}  // namespace
}  // namespace gui
