/*
 * Fills the row in one of two ways. Speech may wrap, and SetSpeech then shortens it until the
 * layout has one line. A broadcast shrinks instead, and SetBroadcast can lay a background for the
 * rarity behind the crew or ship name.
 */
#include "ui/chat/sys_msg_item.h"

#include <algorithm>

#include "base/log.h"
#include "framework/text/markup_text.h"
#include "items/crew_item_data.h"
#include "items/ship_item_data.h"
#include "services/chat/chat_message.h"

namespace common {

namespace {

std::string SpeechMarkup(const std::string& name, const std::string& words) {
    return fmt::format("[color=#51A1F1]{0}[/color] {1}", Utils::EscapeMarkup(name), Utils::EscapeMarkup(words));
}

}  // namespace

void UI_Sys_MsgItem::SetChatMessage(const ChatMessage& message) {
    // A row that is filled again must not keep an old highlight, because SetBroadcast can return
    // before it sets the page.
    m_HasShipInof->SetSelectedPage(Page_HasShipInof::no);
    m_title->SetWrap(!message.IsBoardCast);
    m_title->SetShrinks(message.IsBoardCast);
    if (message.IsBoardCast) SetBroadcast(message);
    else SetSpeech(message.Content.name(), message.Content.txt());
}

// If the text is too long for one row, three dots replace its end. Never cuts markup.
void UI_Sys_MsgItem::SetSpeech(const std::string& name, const std::string& words) {
    constexpr int kDots = 3;
    m_title->SetText(SpeechMarkup(name, words));
    // This is a copy, because the loop below lays out other texts while it still walks these
    // places.
    const std::vector<TextPlace> places = m_title->Layout().places;
    const auto isInSecondRow = [](const TextPlace& place) { return place.line > 0; };
    const auto secondRow = std::ranges::find_if(places, isInSecondRow);
    if (secondRow == places.end()) return;
    // The dots may be wider than the characters that they replace, so shorten the text until it fits.
    for (auto end = secondRow; end - places.begin() > kDots; --end) {
        // Offsets count the name, one space and the words, without tags. With a name of 4 bytes,
        // an offset of 10 keeps the name and 10 - 4 - 1 = 5 bytes of the words; an offset of 3
        // cuts the name and keeps no words.
        const size_t kept = (end - kDots)->offset;
        const size_t keptOfWords = kept > name.size() ? kept - name.size() - 1 : 0;
        m_title->SetText(SpeechMarkup(name.substr(0, kept), words.substr(0, keptOfWords)) + "...");
        if (std::ranges::none_of(m_title->Layout().places, isInSecondRow)) return;
    }
}

void UI_Sys_MsgItem::SetBroadcast(const ChatMessage& message) {
    const ChatMessage::BoardcastInfo& info = message.Boardcast;
    m_title->SetText(info.Content);
    const int rarity = info.Crew ? info.Crew->Rarity() : info.Ship ? info.Ship->Rarity() : 0;
    const std::vector<TextPlace>& places = m_title->Layout().places;
    const int first = info.CrewOrShipNameStrStarIndex, last = static_cast<int>(places.size()) - 1;
    if (rarity < 1 || first < 0 || first > last) return;
    const float start = places[first].place.x;
    const float end = places[std::min(info.CrewOrShipNameStrEndIndex + 2, last)].place.x;
    m_HasShipInof->SetSelectedPage(Page_HasShipInof::yes);
    m_Rarity->SetSelectedIndex(std::min(rarity - 1, 5));
    // The background reaches 5 units past both ends: a start of 40 and an end of 100 give an
    // offset of 35 and a width of 70.
    m_RarityBg->SetX(m_title->X() + start - 5);
    m_RarityBg->SetWidth(end - start + 10);
    m_RarityBg->data = info;
}

}  // namespace common
