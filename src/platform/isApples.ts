/** On iPhones every browser is Apple's within. A service worker knows no `navigator.vendor`. */
export const isApples = () => /AppleWebKit(?!.*Chrome)/.test(navigator.userAgent);
