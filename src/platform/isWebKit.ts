/**
 * True in Safari, and in every browser on an iPhone, since those all use Safari's engine. Service workers have no
 * `navigator.vendor`, which would tell as well.
 */
export const isWebKit = () => /AppleWebKit(?!.*Chrome)/.test(navigator.userAgent);
