/*
 * Composes the terms of service and the privacy policy from tables of Korean sections.
 * TermsString() cuts the articles into pages and adds an introduction to the first and an addendum
 * to the last; PrivacyString() gives its whole document at once. Both pass their sections through
 * Written(), which lays out heading, clause and items alike. The Korean texts go to Tr() piece by
 * piece, so whoever edits one must look after its translations too, while Raw() is for what stays
 * the same in every language.
 */
#include "game/account/legal_texts.h"

#include "game/server/network_manager.h"

namespace game {
namespace {

// Another page needs another break below, as page n runs from PageBreaks[n] up to, but not
// including, PageBreaks[n + 1].
constexpr size_t TermsPages = 3;
/// Where each page begins among the articles, and where the last one ends.
constexpr std::array<size_t, TermsPages + 1> PageBreaks{0, 12, 25, 37};
constexpr Color HeadingColor = Color::Rgb(0xffc24b);

// Holds views only, so its texts must outlive it, as the literals here do. The items are lines
// below the clause, and most sections have none.
struct Section {
    std::string_view heading;
    std::string_view clause;
    std::vector<std::string_view> items;
};

// clang-format off
const Section Articles[PageBreaks.back()] = {
    {"제1조 (목적)", "이 약관은 서비스 이용에 관한 회사와 회원의 권리와 의무를 정합니다."},
    {"제2조 (용어의 정의)", "회원은 이 약관에 동의한 사람을, 콘텐츠는 게임 안의 재화와 아이템을 말합니다."},
    {"제3조 (회사 정보)", "회사는 상호와 연락처를 게임 안에서 볼 수 있게 합니다."},
    {"제4조 (약관의 변경)", "약관을 바꿀 때에는 7일 전에, 회원에게 불리한 변경은 30일 전에 알립니다."},
    {"제5조 (이용계약의 성립)", "이용계약은 회원이 약관에 동의하고 접속한 때에 성립합니다."},
    {"제6조 (약관 외 준칙)", "이 약관에 없는 사항은 관련 법령을 따릅니다."},
    {"제7조 (운영 정책)", "회사는 공정한 게임을 위해 운영 정책을 정하고 공지할 수 있습니다."},
    {"제8조 (개인정보의 보호)", "개인정보는 개인정보 처리방침에 따라 보호됩니다."},
    {"제9조 (회사의 의무)", "회사는 서비스를 안정적으로 제공하고 장애를 신속히 복구합니다."},
    {"제10조 (회원의 의무)", "회원은 부정 프로그램을 쓰거나 다른 회원을 괴롭혀서는 안 됩니다."},
    {"제11조 (계정의 관리)", "회원은 계정을 스스로 관리하며 남에게 넘길 수 없습니다."},
    {"제12조 (닉네임)", "남을 사칭하거나 불쾌감을 주는 닉네임은 변경될 수 있습니다."},
    {"제13조 (서비스의 제공)", "서비스는 점검 시간을 제외하고 하루 24시간 제공됩니다."},
    {"제14조 (이용 환경)", "서비스에는 인터넷 연결이 필요하며 통신 요금은 회원이 부담합니다."},
    {"제15조 (서비스의 변경)", "회사는 게임의 내용과 균형을 조정할 수 있습니다."},
    {"제16조 (서비스의 종료)", "서비스를 종료할 때에는 30일 전에 알립니다."},
    {"제17조 (기록의 보관)", "회사는 분쟁 해결을 위해 게임 기록과 채팅을 보관할 수 있습니다."},
    {"제18조 (광고)", "서비스에는 광고가 포함될 수 있으며 시청 여부는 회원이 선택합니다."},
    {"제19조 (저작권)", "게임과 콘텐츠의 저작권은 회사에 있습니다."},
    {"제20조 (회원의 게시물)", "채팅에 쓴 글의 책임은 작성한 회원에게 있습니다."},
    {"제21조 (콘텐츠의 구매)", "구매한 콘텐츠는 구매한 계정에서만 쓸 수 있습니다."},
    {"제22조 (확률형 아이템)", "뽑기의 확률은 게임 안에 표시됩니다."},
    {"제23조 (대금의 결제)", "결제는 앱 마켓이 정한 방법을 따릅니다."},
    {"제24조 (청약 철회)", "쓰지 않은 유료 콘텐츠는 7일 안에 구매를 철회할 수 있습니다."},
    {"제25조 (과오금의 환급)", "잘못 결제된 금액은 전액 돌려드립니다."},
    {"제26조 (미성년자)", "미성년자의 결제에는 법정대리인의 동의가 필요합니다."},
    {"제27조 (계약의 해지)", "회원은 언제든지 계정을 삭제할 수 있으며 삭제된 기록은 복구되지 않습니다."},
    {"제28조 (이용 제한)", "약관을 어긴 회원은 이용이 제한될 수 있습니다."},
    {"제29조 (잠정 조치)", "도용이 의심되는 계정은 조사하는 동안 정지될 수 있습니다."},
    {"제30조 (이의 신청)", "이용 제한에는 14일 안에 이의를 신청할 수 있습니다."},
    {"제31조 (손해 배상)", "고의나 과실로 상대에게 손해를 입힌 쪽은 이를 배상합니다."},
    {"제32조 (면책)", "회사는 천재지변 등 불가항력으로 인한 중단에 책임지지 않습니다."},
    {"제33조 (회원에 대한 통지)", "통지는 게임 안의 우편이나 공지로 합니다."},
    {"제34조 (고충 처리)", "의견과 불만은 고객센터에서 접수합니다."},
    {"제35조 (분쟁의 조정)", "분쟁이 생기면 먼저 성실히 협의합니다."},
    {"제36조 (준거법)", "이 약관은 대한민국 법에 따라 해석됩니다."},
    {"제37조 (약관의 효력)", "일부 조항이 무효여도 나머지 조항은 유효합니다."},
};

// Sections can be added without changing a count. Their numbers are part of the headings, though,
// and have to be kept in sequence by hand.
const Section PrivacySections[] = {
    {"1. 수집하는 정보", "필수: 계정 ID, 닉네임, 기기 ID, 국가, 게임 기록. 선택: 푸시 알림 토큰."},
    {"2. 이용 목적", "회원 확인, 게임 기록의 저장, 문의 응대와 부정 이용 방지에 씁니다."},
    {"3. 제3자 제공", "동의나 법령의 근거가 있을 때에만 제공합니다.", {"- 받는 곳: KelvoPlus", "- 목적: 로그인과 고객 지원"}},
    {"4. 보유와 파기", "계정을 삭제하면 파기합니다. 다만 다음 기록은 법령에 따라 보관합니다.", {"- 결제 기록: 5년", "- 분쟁 처리 기록: 3년"}},
    {"5. 이용자의 권리", "회원과 법정대리인은 고객센터에 열람, 정정, 삭제를 요청할 수 있습니다."},
    {"6. 자동 수집", "광고 식별자를 수집할 수 있으며 기기 설정에서 거부할 수 있습니다."},
    {"7. 동의의 거부", "필수 정보의 수집을 거부하면 서비스를 이용할 수 없습니다."},
};
// clang-format on

Text Paragraph(const Text& text)
{
    // Ends with an empty line, where Heading() ends with a single break to keep its clause right
    // below.
    return text + Raw("\n\n");
}

Text Heading(std::string_view key)
{
    return Colored(Tr(key), HeadingColor) + Raw("\n");
}

Text Written(const Section& section)
{
    Text body = Tr(section.clause);
    // Items follow the clause line by line, inside the same paragraph. The section on third
    // parties thus gives a heading, a clause, two items and then the empty line.
    for (const std::string_view item : section.items)
        body += Raw("\n") + Tr(item);
    return Heading(section.heading) + Paragraph(body);
}

} // namespace

Text TermsString(size_t page)
{
    Text text;
    // Must come before the breaks are used: page 3 would read PageBreaks[4], beyond the last. A
    // negative number turns into a huge size_t and ends here too.
    if (page >= TermsPages)
        return text;

    if (page == 0)
        text = Paragraph(Tr("Gateward 서비스 이용약관")) +
               Paragraph(Tr("Quillmoor(이하 회사)는 이 약관에 따라 Gateward를 제공합니다.")) +
               Paragraph(Tr("이 서비스는 유료 아이템을 판매합니다."));
    // Page 0 takes the indexes 0 to 11, which are articles 1 to 12. Page 1 takes articles 13 to
    // 25, and page 2 articles 26 to 37.
    for (size_t article = PageBreaks[page]; article < PageBreaks[page + 1]; ++article)
        text += Written(Articles[article]);
    // The addendum has no article number, so it stands outside the table and its breaks.
    if (page == TermsPages - 1)
        text +=
            Written({"부칙", "이 약관은 2026년 1월 1일부터 적용됩니다."}) + Raw("© Quillmoor. All rights reserved.");
    return text;
}

Text PrivacyString()
{
    Text text = Paragraph(Tr("Gateward 개인정보 처리방침")) +
                Paragraph(Tr("Quillmoor는 Gateward와 관련 서비스에 필요한 정보만 수집합니다."));
    for (const Section& section : PrivacySections)
        text += Written(section);
    // The address is read from the NetworkManager at each call, so a text composed earlier doesn't
    // follow a change.
    text += Heading("문의처") + Paragraph(Raw("Quillmoor\n" + NetworkManager::Instance()->supportAddress));
    // The last line is no Paragraph(), so that no empty lines trail behind it.
    return text + Paragraph(Tr("이 방침이 바뀌면 7일 전에 공지합니다.")) + Tr("시행일: 2026년 1월 1일");
}

} // namespace game
