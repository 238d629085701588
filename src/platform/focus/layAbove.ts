import {holdBelow} from '../secondPress';

/** The layers that are open, the topmost last. */
const layers: HTMLElement[] = [];
/** A closed one still fades, and would take back the focus from whatever the member goes on to. */
const closed = new WeakSet<Element>();

/** Only the topmost is in reach, wherever the page keeps it: a sheet's place is there before the sheet opens. */
function keepInReach() {
  const top = layers.at(-1);
  for (const element of document.body.children) {
    // What is announced is heard from anywhere; alerts lie above every layer.
    if (!(element instanceof HTMLElement) || element.matches('[aria-live], dialog, script')) continue;
    element.inert = element !== top && (top !== undefined || closed.has(element));
  }
}

/** Puts all else out of reach of keyboard, finger and screen reader until the layer goes, which it tells by the answer. */
export function layAbove(content: HTMLElement) {
  const layer = [...document.body.children].find(child => child.contains(content)) as HTMLElement;
  layers.push(layer);
  closed.delete(layer);
  layer.dataset.above = '';
  keepInReach();
  return () => {
    layers.splice(layers.lastIndexOf(layer), 1);
    if (!layers.includes(layer)) {
      delete layer.dataset.above;
      closed.add(layer);
    }
    keepInReach();
    holdBelow();
  };
}

/** The same for what covers only its neighbours within a page. */
export function coverNeighbours(content: HTMLElement) {
  const neighbours = [...content.parentElement!.children].filter(
    (child): child is HTMLElement => child instanceof HTMLElement && child !== content,
  );
  for (const neighbour of neighbours) neighbour.inert = true;
  return () => {
    for (const neighbour of neighbours) neighbour.inert = false;
  };
}
