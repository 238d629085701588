/** Arabic and Persian keyboards write digits of their own: ٣ and ۳ are 3. */
export const plainDigits = (text: string) =>
  text.replace(/[\u0660-\u0669\u06f0-\u06f9]/g, digit => String(digit.charCodeAt(0) & 15));
