/** Enlarges text as a phone does whose owner has chosen larger letters: letters and lines grow, boxes don't. */
export function enlargeText(root: HTMLElement, factor: number) {
  const sizes = [...root.querySelectorAll<HTMLElement>('*')].map(element => {
    const {fontSize, lineHeight} = getComputedStyle(element);
    return {element, fontSize: Number.parseFloat(fontSize), lineHeight: Number.parseFloat(lineHeight)};
  });
  for (const {element, fontSize, lineHeight} of sizes) {
    element.style.setProperty('font-size', `${fontSize * factor}px`, 'important');
    if (lineHeight) element.style.setProperty('line-height', `${lineHeight * factor}px`, 'important');
  }
}
