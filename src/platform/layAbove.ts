/** How many layers lie above each of the body's children. */
const layersAbove = new WeakMap<HTMLElement, number>();

const change = (element: HTMLElement, by: number) => {
  const layers = (layersAbove.get(element) ?? 0) + by;
  layersAbove.set(element, layers);
  element.inert = layers > 0;
};

/** Puts all else out of reach of keyboard, finger and screen reader until the layer goes, which it tells by the answer. */
export function layAbove(content: HTMLElement) {
  const layer = [...document.body.children].find(child => child.contains(content)) as HTMLElement;
  // What is announced is heard from anywhere; alerts lie above every layer.
  const beneath = [...document.body.children].filter(
    (child): child is HTMLElement =>
      child instanceof HTMLElement && child !== layer && !child.matches('[aria-live], dialog, script'),
  );
  for (const element of beneath) change(element, 1);
  layer.dataset.above = '';
  return () => {
    for (const element of beneath) change(element, -1);
    delete layer.dataset.above;
  };
}
