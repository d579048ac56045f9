// Writes "Commandlist.h", the numbers of the commands that "CommandList.txt" names: make_command_names <file>

#include "controls/commands/CommandTable.h"

#include <fmt/format.h>

#include <fstream>

// Writes a heading and one #define line per command to the file named by its argument; failures to
// open or write surface in the stream's state after the close, which decides the exit code.
int main(int argc, char** argv)
{
    if (argc != 2) {
        fmt::print(stderr, "Usage: make_command_names <file>\n");
        return EXIT_FAILURE;
    }
    std::ofstream file(argv[1]);
    file << "; The numbers of the commands that CommandList.txt names. The program reads this file at start-up.\n\n";
    for (const zelto::CommandInfo& command : zelto::AllCommands())
        file << fmt::format("#define {:<36} {}\n", command.name, static_cast<int>(command.id));
    file.close();
    return file ? EXIT_SUCCESS : EXIT_FAILURE;
}
