/*
 * Runs all requests on one network thread around a curl multi handle. Http makes a transfer on the
 * caller's thread, keeps its call and puts the transfer in a waiting list under the lock; waking
 * the thread makes it take the list over, prepare each transfer and drive them all together. A
 * transfer leaves when curl reports it done or when it is cancelled or late, and Finish then
 * delivers its answer through the call. The running transfers belong to the thread alone, so they
 * need no lock.
 */
#include "engine/net/Http.h"

#include "engine/base/Check.h"
#include "engine/base/WorkerPool.h"
#include "engine/net/HttpTransfer.h"

#include <curl/curl.h>

namespace engine {

namespace {

// The thread on which all requests run. The first request starts it, and it lasts as long as the program.
class HttpThread {
public:
    static HttpThread& Get() {
        // Never deleted, so nothing has to end or join the endless loop of Run when the program
        // exits.
        static HttpThread& thread = *new HttpThread;
        return thread;
    }

    void Add(std::unique_ptr<HttpTransfer> transfer) {
        {
            std::lock_guard guard(lock);
            waiting.push_back(std::move(transfer));
        }
        Wake();
    }
    // Curl allows this call from any thread. A wake-up that comes before the poll makes the next
    // poll return at once, so a request added in between does not wait.
    void Wake() { curl_multi_wakeup(multi); }

    void Trust(const Path& file) {
        std::lock_guard guard(lock);
        certificates = file;
    }

private:
    HttpThread() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi = curl_multi_init();
        Check(multi != nullptr, "the network library does not start");
        // Started last, because Run uses the multi handle from its first round.
        thread = NamedThread("network", [this](std::stop_token) { Run(); });
    }

    void Run() {
        while (true) {
            StartWaiting();
            int running = 0;
            curl_multi_perform(multi, &running);
            // Comes before StopLate, so a transfer that finished in this round keeps its result
            // even if its deadline has just passed.
            EndFinished();
            StopLate();
            curl_multi_poll(multi, nullptr, 0, TimeToSleep(), nullptr);
        }
    }

    void StartWaiting() {
        std::vector<std::unique_ptr<HttpTransfer>> added;
        Path trusted;
        {
            std::lock_guard guard(lock);
            // Swapped out so that the lock is held only briefly: Prepare runs without it, and
            // other threads can add requests meanwhile.
            added.swap(waiting);
            trusted = certificates;
        }
        for (std::unique_ptr<HttpTransfer>& transfer : added) {
            if (!transfer->Prepare(trusted)) {
                // Prepare has noted the fault already, so no curl error is passed on. The transfer
                // never joined the multi handle and is destroyed with the local list.
                transfer->Finish(CURLE_OK);
                continue;
            }
            curl_multi_add_handle(multi, transfer->Easy());
            transfers.push_back(std::move(transfer));
        }
    }

    void EndFinished() {
        int left = 0;
        while (CURLMsg* message = curl_multi_info_read(multi, &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            // Copied now, because the message is no longer valid once End has removed its handle.
            int result = message->data.result;
            auto found = std::find_if(transfers.begin(), transfers.end(), [&](const auto& transfer) {
                return transfer->Easy() == message->easy_handle;
            });
            End(**found, result);
            transfers.erase(found);
        }
    }

    void StopLate() {
        HttpTransfer::Clock::time_point now = HttpTransfer::Clock::now();
        std::erase_if(transfers, [&](const std::unique_ptr<HttpTransfer>& transfer) {
            if (!transfer->MustStop(now)) return false;
            // MustStop has set the fault, so there is no curl error to report.
            End(*transfer, CURLE_OK);
            return true;
        });
    }

    void End(HttpTransfer& transfer, int result) {
        transfer.Finish(result);
        // Must happen before the transfer is destroyed, as its destructor cleans up the handle.
        curl_multi_remove_handle(multi, transfer.Easy());
    }

    int TimeToSleep() const {
        using std::chrono::milliseconds;
        HttpTransfer::Clock::time_point now = HttpTransfer::Clock::now();
        HttpTransfer::Clock::time_point next = now + std::chrono::hours(1);
        for (const std::unique_ptr<HttpTransfer>& transfer : transfers)
            next = std::min(next, transfer->NextDeadline());
        // Rounded up, since 0.4 ms cut to 0 would make the loop spin until the deadline. One
        // already past gives 0, and the hour above keeps a transfer without limits from
        // overflowing the int.
        return static_cast<int>(std::chrono::ceil<milliseconds>(std::max(next - now, {})).count());
    }

    CURLM* multi = nullptr;
    std::vector<std::unique_ptr<HttpTransfer>> transfers; // of the thread alone
    std::mutex lock;                                      // for what follows
    std::vector<std::unique_ptr<HttpTransfer>> waiting;
    Path certificates;
    NamedThread thread;
};

} // namespace

void HttpCall::Cancel() const {
    link->cancelled = true;
    // The flag alone would go unnoticed until the thread's next round; StopLate acts on it.
    HttpThread::Get().Wake();
}

const HttpAnswer& HttpCall::Wait() const {
    Check(!IsMainThread(), "the main thread must not wait for the network");
    std::unique_lock guard(link->lock);
    // The answer is given under the same lock, so it cannot slip in between the check and the
    // sleep.
    link->finished.wait(guard, [this] { return IsDone(); });
    return Value();
}

void HttpCall::Finish(HttpAnswer answer) const {
    // OnProgress skips small steps and says nothing while the size is unknown, so the end is
    // reported here.
    if (answer.Ok()) SetProgress(1);
    {
        std::lock_guard guard(link->lock);
        Give(std::move(answer));
    }
    link->finished.notify_all();
}

HttpCall Http::Send(HttpRequest request) {
    return Download(std::move(request), Path());
}

HttpCall Http::Download(HttpRequest request, Path file) {
    auto transfer = std::make_unique<HttpTransfer>(std::move(request), std::move(file));
    // Taken before Add, after which the network thread may finish and destroy the transfer at any
    // moment.
    HttpCall call = transfer->Call();
    HttpThread::Get().Add(std::move(transfer));
    return call;
}

void Http::TrustOnly(const Path& certificates) {
    // Read when a transfer is started, so requests already running keep what they had.
    HttpThread::Get().Trust(certificates);
}

} // namespace engine
