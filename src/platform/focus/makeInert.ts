import {guardUncovered} from '../doubleTapGuard';

/** The open layers, such as sheets, the topmost last. */
const layers: HTMLElement[] = [];
/** Closed layers stay inert while they fade out. Otherwise they'd take the focus from what the member uses next. */
const closed = new WeakSet<Element>();

/**
 * Makes everything inert except the layer that opened last. That needn't be the last in the document: a sheet's element
 * is there before the sheet opens.
 */
function updateInert() {
  const top = layers.at(-1);
  for (const element of document.body.children) {
    // Announcements must always be heard, and alerts lie above every layer.
    if (!(element instanceof HTMLElement) || element.matches('[aria-live], dialog, script')) continue;
    element.inert = element !== top && (top !== undefined || closed.has(element));
  }
}

/** Makes everything outside a layer inert. Call the returned function when the layer closes. */
export function makeBackgroundInert(content: HTMLElement) {
  const layer = [...document.body.children].find(child => child.contains(content)) as HTMLElement;
  layers.push(layer);
  closed.delete(layer);
  layer.dataset.above = '';
  updateInert();
  return () => {
    layers.splice(layers.lastIndexOf(layer), 1);
    if (!layers.includes(layer)) {
      delete layer.dataset.above;
      closed.add(layer);
    }
    updateInert();
    guardUncovered();
  };
}

/** Makes an element's siblings inert while it covers them. Call the returned function when it no longer does. */
export function makeSiblingsInert(content: HTMLElement) {
  const neighbours = [...content.parentElement!.children].filter(
    (child): child is HTMLElement => child instanceof HTMLElement && child !== content,
  );
  for (const neighbour of neighbours) neighbour.inert = true;
  return () => {
    for (const neighbour of neighbours) neighbour.inert = false;
  };
}
