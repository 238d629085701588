/** Turns the digits of Arabic and Persian keyboards into 0 to 9: ٣ and ۳ become 3. */
export const plainDigits = (text: string) =>
  text.replace(/[\u0660-\u0669\u06f0-\u06f9]/g, digit => String(digit.charCodeAt(0) & 15));
