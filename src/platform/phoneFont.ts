/** Leaves all text in the phone's own font until the next start: `ui/fonts.css` declares it first, then the real font. */
export function keepPhoneFont() {
  for (const sheet of document.styleSheets) {
    // The rules of another site's style sheet, which a browser extension may have added, can't be read.
    if (sheet.href) continue;
    for (let index = sheet.cssRules.length - 1; index >= 0; index--) {
      const rule = sheet.cssRules[index];
      if (rule instanceof CSSFontFaceRule && rule.cssText.includes('url(')) sheet.deleteRule(index);
    }
  }
}
