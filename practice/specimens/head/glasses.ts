import {CircleGeometry, CylinderGeometry, Group, Mesh, MeshPhongMaterial, TorusGeometry} from 'three';
import {EYE} from './face';

/** How much each kind of lens hides the eyes. */
const TINTS = {
  clear: {opacity: 0.12, color: 0xdfe9f2},
  light: {opacity: 0.35, color: 0x4a4038},
  dark: {opacity: 0.5, color: 0x0a0a0a},
};
export type Lenses = keyof typeof TINTS;

/** Makes round glasses for an invented person. They belong on the part of her that turns, the head. */
export function makeGlasses(lenses: Lenses): Group {
  const frame = new MeshPhongMaterial({color: 0x17191c, shininess: 60});
  const glass = new MeshPhongMaterial({
    ...TINTS[lenses],
    transparent: true,
    shininess: 90,
    specular: 0x8899aa,
  });
  const glasses = new Group();
  glasses.name = 'glasses';
  // Measured from the top of the neck, about which the head turns.
  glasses.position.set(0, 0.56, 1.06);
  for (const side of [1, -1]) {
    const rim = new Mesh(new TorusGeometry(0.2, 0.017, 8, 28), frame);
    const lens = new Mesh(new CircleGeometry(0.2, 28), glass);
    for (const part of [rim, lens]) part.position.set(EYE.x * side, 0, 0);
    glasses.add(rim, lens);
  }
  const bridge = new Mesh(new CylinderGeometry(0.017, 0.017, 0.24, 8), frame);
  bridge.rotation.z = Math.PI / 2;
  glasses.add(bridge);
  return glasses;
}
