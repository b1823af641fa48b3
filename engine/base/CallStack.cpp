/*
 * Notes running functions as bare addresses, which is quick, and turns them into names later, when
 * somebody asks. A throw passes through the replaced __cxa_throw, which files the stack in a table
 * under the exception's address; OfThrow reads it there and ForgetThrow removes it when the
 * exception is destroyed. A crash signal runs PrintCrash, which tries Text first and PrintRaw if
 * that attempt fails. The table has its own lock; Text and SymbolName share another for look-ups,
 * which PrintRaw does without.
 */
#include "engine/base/CallStack.h"

#include "engine/base/LogWriter.h"

#include <backtrace.h>
#include <charconv>
#include <csignal>
#include <cstring>
#include <cxxabi.h>
#include <dlfcn.h>
#include <mutex>
#include <sys/syscall.h>
#include <unistd.h>
#include <unordered_map>
#include <unwind.h>

namespace engine {

namespace {

backtrace_state* Names() {
    // libbacktrace cannot free a state, so one is made on first use and kept. Null lets it find
    // the running program's file itself, and true lets several threads use it.
    static backtrace_state* state = backtrace_create_state(
        nullptr, true, [](void*, const char*, int) {}, nullptr);
    return state;
}

// Two threads would each read all debug information on their first look-up. A crash does not wait for it.
std::mutex lookUpLock;

void IgnoreError(void*, const char*, int) {}

// Helpers of the standard library would bury the lines that matter. Only our own paths start at the source
// folder.
bool IsLibraryCode(const char* file) {
    return *file == '/' || *file == '.';
}

// What a throw leaves behind for as long as its exception lives.
struct Throw {
    CallStack stack;
    // The exception's own destructor, null for a type without one. The runtime is given
    // ForgetThrow in its place, which calls this one.
    void (*destroy)(void*);
};

struct Throws {
    std::mutex lock;
    std::unordered_map<const void*, Throw> byException;
};

Throws& AllThrows() {
    // Never destroyed, so that exceptions which live or die while the program exits still find the
    // table.
    static Throws& throws = *new Throws;
    return throws;
}

void ForgetThrow(void* exception) {
    void (*destroy)(void*) = nullptr;
    {
        Throws& throws = AllThrows();
        std::lock_guard lock(throws.lock);
        auto found = throws.byException.find(exception);
        if (found == throws.byException.end()) return;
        // Copied out and called after the lock is released: a destructor may itself throw and
        // catch, which needs the same lock. Erasing first also means that a new exception at this
        // address finds no old entry.
        destroy = found->second.destroy;
        throws.byException.erase(found);
    }
    if (destroy) destroy(exception);
}

// False when memory has run out.
bool RememberThrow(void* exception, const CallStack& stack, void (*destroy)(void*)) {
    thread_local bool busy = false;
    // Storing may run out of memory and throw, which comes back here on the same thread with the
    // lock already held. That inner throw goes unrecorded instead of waiting for itself.
    if (busy) return false;
    busy = true;
    bool remembered = true;
    try {
        Throws& throws = AllThrows();
        std::lock_guard lock(throws.lock);
        throws.byException[exception] = {stack, destroy};
    } catch (...) {
        remembered = false;
    }
    busy = false;
    return remembered;
}

void WriteError(std::string_view text) {
    // Straight to the system, without a buffer or the heap, because this also runs inside the
    // signal handler.
    [[maybe_unused]] ssize_t count = write(STDERR_FILENO, text.data(), text.size());
}

constexpr unsigned SecondsForReadableNames = 20;

// The first attempt looks up readable names. When the heap is too damaged for that, it crashes or hangs
// itself, and the second attempt prints the stack without allocating.
void PrintCrash(int signal) {
    static std::atomic<int> attempts = 0;
    // Static, so that a second attempt, perhaps on another thread, prints the first crash and not
    // its own failure.
    static CallStack stack;
    // Only the main thread's stack tells what a test was waiting for.
    if (signal == SIGALRM && attempts == 0 && gettid() != getpid()) {
        // The kernel may hand an alarm to any thread; on Linux the main thread's id equals the
        // process id. Once an attempt has begun nothing is passed on, since the main thread may be
        // the one that hangs.
        syscall(SYS_tgkill, getpid(), getpid(), signal);
        return;
    }
    // Attempt 0 prints readable names, attempt 1 the raw stack, and from 2 on the signal goes
    // directly to its default action.
    int attempt = attempts++;
    if (attempt == 0) {
        stack = CallStack::Here();
        // If the look-up hangs, the alarm enters this handler again as attempt 1.
        alarm(SecondsForReadableNames);
        char title[80]; // in one piece, because the log's thread may be writing too
        std::snprintf(title, sizeof title, "Crash: %s\n",
                      signal == SIGALRM ? "Out of time" : sigdescr_np(signal));
        WriteError(title);
        LogWriter::Get().FlushAfterCrash();
        WriteError(stack.Text() + "\n");
    } else if (attempt == 1) {
        stack.PrintRaw();
    }
    // With the default action back in place, raising the signal again ends the process with the
    // status of a real crash.
    std::signal(signal, SIG_DFL);
    raise(signal);
}

} // namespace

CallStack CallStack::Here() {
    CallStack stack;
    auto add = [](_Unwind_Context* context, void* data) {
        auto& stack = *static_cast<CallStack*>(data);
        int isCall = 0;
        // Despite its name, isCall is 0 for an ordinary return address and not 0 where a signal
        // interrupted the function.
        uintptr_t address = _Unwind_GetIPInfo(context, &isCall);
        if (address == 0 || stack.count == MaxCount) return _URC_END_OF_STACK;
        // A return address lies behind its call and may already belong to the next line, so one
        // byte less is stored: 0x401005 becomes 0x401004. An interrupted address is exact and
        // stays.
        stack.addresses[static_cast<size_t>(stack.count++)] = isCall ? address : address - 1;
        return _URC_NO_REASON;
    };
    _Unwind_Backtrace(add, &stack);
    return stack;
}

CallStack CallStack::OfThrow(const std::exception_ptr& error) {
    static_assert(sizeof(error) == sizeof(void*));
    const void* exception;
    // An exception_ptr holds just the address of the thrown object, the same one that __cxa_throw
    // received as its key.
    memcpy(&exception, &error, sizeof exception);
    Throws& throws = AllThrows();
    std::lock_guard lock(throws.lock);
    auto found = throws.byException.find(exception);
    return found == throws.byException.end() ? CallStack() : found->second.stack;
}

std::string CallStack::Text() const {
    struct Output {
        std::string text;
        bool isMainReached = false;
    } output;
    // Called once for each function at an address, so inlined ones get their own lines. Returning
    // 0 asks for the next.
    auto add = [](void* data, uintptr_t, const char* file, int line, const char* function) {
        auto& output = *static_cast<Output*>(data);
        if (!file || !function || IsLibraryCode(file)) return 0;
        std::string name = ReadableName(function);
        if (name == "engine::CallStack::Here()" || name == "__cxa_throw" || name == "PrintCrash") return 0;
        if (!output.text.empty()) output.text += '\n';
        output.text += name + " (" + file + ":" + std::to_string(line) + ")";
        output.isMainReached = strcmp(function, "main") == 0;
        return 0;
    };
    std::lock_guard guard(lookUpLock);
    // What lies beyond main is the startup of the process and is left out.
    for (int i = 0; i < count && !output.isMainReached; ++i)
        backtrace_pcinfo(Names(), addresses[static_cast<size_t>(i)], add, IgnoreError, &output);
    return output.text;
}

void CallStack::PrintRaw() const {
    auto print = [](void*, uintptr_t, const char* file, int line, const char* function) {
        if (!file || !function || IsLibraryCode(file)) return 0;
        std::array<char, 12> number;
        char* end = std::to_chars(number.begin(), number.end(), line).ptr;
        for (std::string_view part :
             {std::string_view(function), std::string_view(" ("), std::string_view(file),
              std::string_view(":"), std::string_view(number.begin(), end), std::string_view(")\n")})
            WriteError(part);
        return 0;
    };
    for (int i = 0; i < count; ++i)
        backtrace_pcinfo(Names(), addresses[static_cast<size_t>(i)], print, IgnoreError, nullptr);
}

std::string ReadableName(const char* mangled) {
    int status = 0;
    char* readable = abi::__cxa_demangle(mangled, nullptr, nullptr, &status);
    // Names that are not mangled, such as "main", come back as they are.
    if (!readable) return mangled;
    std::string name = readable;
    free(readable);
    return name;
}

std::string SymbolName(const void* function) {
    std::string name;
    auto take = [](void* data, uintptr_t, const char* symbol, uintptr_t, uintptr_t) {
        if (symbol) *static_cast<std::string*>(data) = ReadableName(symbol);
    };
    std::lock_guard guard(lookUpLock);
    backtrace_syminfo(Names(), reinterpret_cast<uintptr_t>(function), take, IgnoreError, &name);
    // This must go before the cut at the first parenthesis, which it contains itself:
    // "engine::(anonymous namespace)::Names()" becomes "engine::Names()" and then "engine::Names".
    constexpr std::string_view Unnamed = "(anonymous namespace)::";
    if (size_t start = name.find(Unnamed); start != std::string::npos) name.erase(start, Unnamed.size());
    return name.substr(0, name.find('('));
}

void PrintCallStackOnCrash() {
    static std::array<char, 1 << 18> stack; // a crash may come from having none left
    stack_t alternative = {};
    alternative.ss_sp = stack.data();
    alternative.ss_size = stack.size();
    sigaltstack(&alternative, nullptr);

    struct sigaction action = {};
    action.sa_handler = PrintCrash;
    // The handler runs on the stack above. SA_NODEFER lets the same signal interrupt it, without
    // which a crash during the first attempt could not start the second.
    action.sa_flags = SA_ONSTACK | SA_NODEFER;
    for (int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT, SIGALRM})
        sigaction(signal, &action, nullptr);

    std::set_terminate([] {
        if (std::exception_ptr error = std::current_exception()) LogException("Nobody caught", error);
        // Raises SIGABRT, so an uncaught exception also ends up in PrintCrash.
        abort();
    });
}

} // namespace engine

// Takes the place of the runtime's own function, notes the call stack and passes the exception on to it.
extern "C" void __cxa_throw(void* exception, void* type, void (*destroy)(void*)) {
    using ThrowFunction = void (*)(void*, void*, void (*)(void*));
    // Finds the next definition after this one, which is the runtime's; searched for once.
    static auto next = reinterpret_cast<ThrowFunction>(dlsym(RTLD_NEXT, "__cxa_throw"));
    bool remembered = engine::RememberThrow(exception, engine::CallStack::Here(), destroy);
    // An exception that was not stored keeps its own destructor, because ForgetThrow would find no
    // entry and call nothing.
    next(exception, type, remembered ? engine::ForgetThrow : destroy);
    __builtin_unreachable();
}
