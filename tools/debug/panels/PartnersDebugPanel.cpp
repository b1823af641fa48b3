/*
 * Lets a tester fire requests at the social network and the partners, and watch what comes of
 * them. Build() adds the buttons and starts two routines that poll four times a second: one lists
 * the latest calls each simulated partner received, the other shows which providers have started.
 * Answers to the requests arrive through events instead, and all of them write to one "Outcome"
 * label. The subscriptions live in following until OnDisabled() drops them, while states ties each
 * provider's tag to its label for the polling routine.
 */
#include "tools/debug/panels/PartnersDebugPanel.h"

#include "engine/base/Text.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/partners/SimulatedPartner.h"
#include "tools/debug/tester/TesterGUI.h"
#include "tools/debug/window/UIDebugWindow.h"

namespace Lotmark::Performance {

using namespace engine;
using partners::SimulatedPartner;
using PM::PluginManager;
using PM::Testing::TesterGUI;

namespace {

constexpr const char* link = "https://drive.example";

std::string LastCallsOf(const SimulatedPartner& partner) {
    constexpr std::size_t mostShown = 6;
    // Index of the first call to show. With 8 calls it is 8 - 6 = 2, so the last six remain; with
    // 4 it is 4 - 4 = 0, and the std::min keeps the unsigned subtraction from wrapping round.
    std::size_t first = partner.calls.size() - std::min(partner.calls.size(), mostShown);
    std::vector<std::string> last(partner.calls.begin() + std::ptrdiff_t(first), partner.calls.end());
    return last.empty() ? "nothing yet" : Join(last, "\n");
}

} // namespace

DESCRIBE(PartnersDebugPanel) {
    c.Base<DebugPanel>();
}

bool PartnersDebugPanel::IsOffered() const {
    return PM::Surroundings::IsPermitted();
}

void PartnersDebugPanel::Build(const Form& form) {
    AddTesterScreens(form);
    AddRequests(form);
    Start(ShowCalls(form.Column("Calls")));
    AddStarts(form);
    // Comes after AddStarts(), which fills the states that this routine walks through.
    Start(ShowStarted());
}

// They lie over this window, which therefore makes room.
void PartnersDebugPanel::AddTesterScreens(const Form& form) {
    // Without the tester's interface the whole row is left out, so the handlers below exist only
    // where an instance was found at building time.
    if (!TesterGUI::Instance()) return;
    Form row = form.Row();
    row.Button("Tester screen", [] {
        UIDebugWindow::Instance()->OnRequestBack();
        TesterGUI::Instance()->ShowTesterGUI(true);
    });
    row.Button("Console", [] {
        UIDebugWindow::Instance()->OnRequestBack();
        TesterGUI::ToggleConsole();
    });
}

void PartnersDebugPanel::AddRequests(const Form& form) {
    Form first = form.Row(), second = form.Row();
    first.Button("Share", [] {
        PluginManager::FacebookShare("What a drive", link, "content:Partners/Games/town.fiddlefox/16x9",
                                     "Once around the town without a scratch");
    });
    first.Button("Invite",
                 [] { PluginManager::FacebookInvite("Come along", "There is a seat free. ", link); });
    first.Button("Request", [] {
        PluginManager::FacebookAppRequest("Lend me a wheel", {"amal", "dov"}, "wheel", "A wheel", {}, 0,
                                          nullptr);
    });
    second.Button("Share panel", [] {
        PluginManager::OpenSharePanel({"What a drive! ", link}, "Once around the town");
    });
    second.Button("Sign in", &PluginManager::GameCenterLogIn);
    second.Button("Sign out", &PluginManager::GameCenterLogOut);

    Handle<KeyValueLabel> outcome = form.Pair("Outcome", "-");
    // Ties an event to a text for the outcome label. The inner handler copies the label's handle
    // and the pointer to the text, as it outlives this method; the pointer stays valid because the
    // callers pass string literals. Only the latest answer is visible, since each one overwrites
    // the last.
    auto tell = [&](Event<>& event, const char* text) {
        following.push_back(event.Add([outcome, text] { outcome->SetLabels("Outcome", text); }));
    };
    tell(PluginManager::FacebookShareCompletedEvent, "shared");
    tell(PluginManager::FacebookShareFailEvent, "not shared");
    tell(PluginManager::FacebookInviteCompletedEvent, "invited");
    tell(PluginManager::FacebookInviteFailEvent, "not invited");
    tell(PluginManager::FacebookAppRequestCompletedEvent, "requested");
    tell(PluginManager::FacebookAppRequestFailEvent, "not requested");
    tell(PluginManager::LoginInGCSuccessfulEvent, "signed in");
    tell(PluginManager::LoginInGCFailEvent, "not signed in");
    tell(PluginManager::LoggedOutGC, "signed out");
}

// Some stand in no delivered sequence, so that nothing else would ever start them.
void PartnersDebugPanel::AddStarts(const Form& form) {
    // Entries of an earlier build hold that build's labels, so they go before new rows are added.
    states.clear();
    Handle<PM::PMProvidersManager> providers = PM::PMProvidersManager::Instance();
    if (!providers) return;
    for (const auto& [tag, record] : providers->ProvidersData()) {
        Form row = form.Row();
        states.emplace_back(tag, row.Pair(record.providerName, ""));
        // Looking the tag up in the manager is itself what starts the provider, hence the
        // discarded result.
        row.Button("Start " + tag, [providers, tag] { (void)(*providers)[tag]; });
    }
}

Routine PartnersDebugPanel::ShowStarted() {
    // The manager is fetched anew each round, and the routine ends by itself once there is none.
    while (Handle<PM::PMProvidersManager> providers = PM::PMProvidersManager::Instance()) {
        for (const auto& [tag, label] : states) {
            const PM::PMProvider* record = providers->ProvidersData().Find(tag); // none once it is excluded
            bool isStarted = providers->Started().Contains(tag);
            // A provider that has lost its record keeps the text it showed last.
            if (record) label->SetLabels(record->providerName, isStarted ? "started" : "-");
        }
        co_await RealSeconds(0.25);
    }
}

// Partners appear with the first thing that is asked of them.
Routine PartnersDebugPanel::ShowCalls(Form calls) {
    std::vector<Handle<UI::Label>> lists;
    while (true) {
        std::span<SimulatedPartner* const> partners = SimulatedPartner::All();
        // Adds a heading and a label only for partners that have come in since the last round.
        // List i belongs to partner i, so this relies on All() keeping its order and never getting
        // shorter.
        while (lists.size() < partners.size()) {
            calls.Heading(partners[lists.size()]->name);
            lists.push_back(calls.Label(""));
        }
        for (std::size_t i = 0; i < lists.size(); ++i) lists[i]->SetTextDirectly(LastCallsOf(*partners[i]));
        co_await RealSeconds(0.25);
    }
}

} // namespace Lotmark::Performance
