/** Texts that often precede a phone number. The last two are country calling codes. */
const keywords = ['mobile', 'account', 'number', 'phone', 'phoneNumber', '886', '86'];
const MASKED_LENGTH = 20;

/**
 * Hides phone numbers in the log: masks the 20 characters after each keyword, if one of them is a digit.
 * Support can decode the masked text. It consists of two meaningless random digits, followed by Base64.
 */
export function maskSensitiveInfo(text: string): string {
  return keywords.reduce(maskAfter, text);
}

function maskAfter(text: string, keyword: string): string {
  const search = new RegExp(keyword, 'gi');
  let masked = '';
  let copiedUntil = 0;
  while (search.test(text)) {
    const following = text.slice(search.lastIndex, search.lastIndex + MASKED_LENGTH);
    if (/\d/.test(following)) {
      masked += text.slice(copiedUntil, search.lastIndex) + encode(following);
      copiedUntil = search.lastIndex + following.length;
      search.lastIndex = copiedUntil;
    }
  }
  return masked + text.slice(copiedUntil);
}

function encode(text: string): string {
  const randomDigits = 10 + Math.floor(Math.random() * 90);
  return `【${randomDigits}${btoa(String.fromCharCode(...new TextEncoder().encode(text)))}】`;
}
