// Tells the leak checker what the libraries under the drawing keep until the end.

extern "C" const char* __lsan_default_suppressions() {
    return "leak:libfontconfig\n"
           "leak:libpango\n"
           "leak:libglib\n";
}
