const keywords = ['mobile', 'account', 'number', 'phone', 'phoneNumber', '886', '86'];
const WINDOW = 20;

/**
 * Wraps what stands behind a word for phone numbers, when there is a digit in it, so that no number
 * can be read off a log at a glance. Support can still undo it: the wrapping is Base64 behind two
 * random digits.
 */
export function maskSensitiveInfo(text: string): string {
  return keywords.reduce(wrapBehind, text);
}

function wrapBehind(text: string, keyword: string): string {
  const search = new RegExp(keyword, 'gi');
  let masked = '';
  let done = 0;
  while (search.test(text)) {
    const behind = text.slice(search.lastIndex, search.lastIndex + WINDOW);
    if (/\d/.test(behind)) {
      masked += text.slice(done, search.lastIndex) + wrap(behind);
      done = search.lastIndex + behind.length;
      search.lastIndex = done;
    }
  }
  return masked + text.slice(done);
}

function wrap(text: string): string {
  const salt = 10 + Math.floor(Math.random() * 90);
  return `【${salt}${btoa(String.fromCharCode(...new TextEncoder().encode(text)))}】`;
}
