import {
  type BufferGeometry,
  CanvasTexture,
  Group,
  Mesh,
  MeshLambertMaterial,
  MeshPhongMaterial,
  SphereGeometry,
  SRGBColorSpace,
  Vector3,
} from 'three';
import {EYE, EYE_WIDTH, face, lidEdge} from './face';
import {paintEye, paintSkin, uvAt, uvOfPlainSkin} from './paint';
import type {Looks} from './people';
import {
  addLayer,
  ellipsoid,
  marchRay,
  meshFrom,
  rod,
  type Shape,
  sampleSurface,
  smoothSubtract,
  smoothUnion,
} from './shapes';

/** The top of the neck, about which the head turns. */
const NECK = new Vector3(0, -0.55, -0.2);

/** Neck, shoulders and trunk, in the same place as the head. */
function body(): Shape {
  const neck = rod([0, -0.4, -0.2], [0, -1.7, -0.3], 0.46, 0.52);
  const slant = rod([0, -1.2, -0.45], [1.2, -1.95, -0.45], 0.25);
  const shoulder = rod([0, -2.2, -0.35], [1.55, -2.3, -0.35], 0.48);
  const chest = ellipsoid([0, -4.4, -0.2], [1.5, 2.6, 0.85]);
  const arm = rod([1.6, -2.4, -0.35], [2, -6, -0.2], 0.42);
  return (side, y, z) => {
    const x = Math.abs(side);
    let distance = smoothUnion(slant(x, y, z), shoulder(x, y, z), 0.3);
    distance = smoothUnion(distance, chest(x, y, z), 0.5);
    distance = smoothUnion(distance, arm(x, y, z), 0.2);
    return smoothUnion(distance, neck(x, y, z), 0.25);
  };
}

function skin(shape: Shape): BufferGeometry {
  const rows = sampleSurface(shape, new Vector3(0, -0.15, 0.1), 76, 72);
  for (const {at} of rows.flat()) {
    // Behind the lids the skin gives way to the eyeball.
    const away = Math.hypot((Math.abs(at.x) - EYE.x) / 0.17, (at.y - 0.01) / 0.1);
    if (at.z > 0 && away < 1) at.z = 0.45;
  }
  return meshFrom(rows, uvAt);
}

/** Both lids of one eye, as a ring of skin around its opening; the morph of its side shuts them. */
function eyelids(shape: Shape, side: 1 | -1): BufferGeometry {
  const [rings, steps] = [6, 32];
  const lids = (shut: boolean) => {
    const rows = Array.from({length: rings + 1}, (_, ring) =>
      Array.from({length: steps + 1}, (_, step) => {
        const turn = (step / steps) * 2 * Math.PI;
        const [across, up] = [Math.cos(turn), Math.sin(turn)];
        const edge = lidEdge(shut ? 'shut' : up > 0 ? 'upper' : 'lower', across * side);
        const out = Math.max(0, ring - 1) / (rings - 1);
        const x = EYE.x * side + across * (EYE_WIDTH + 0.06 * out);
        const y = EYE.y + edge * (1 - out) + up * 0.135 * out;
        const point = marchRay(shape, new Vector3(x, y, 1.3), new Vector3(x, y, 0));
        // The first ring is the lids' thick edge, which touches the eyeball.
        point.at.z += ring ? 0.004 * out : -0.03;
        return point;
      }),
    );
    return meshFrom(rows, uvAt);
  };
  const [open, still, shut] = [lids(false), lids(false), lids(true)];
  const [left, right] = side > 0 ? [shut, still] : [still, shut];
  for (const name of ['position', 'normal'] as const) {
    open.morphAttributes[name] = [left.getAttribute(name), right.getAttribute(name)];
  }
  return open;
}

function ear(): BufferGeometry {
  const leaf = ellipsoid([0, 0, 0], [0.06, 0.3, 0.18]);
  const lobe = ellipsoid([0, -0.24, 0.05], [0.05, 0.09, 0.08]);
  const bowl = ellipsoid([0.07, 0.02, 0.03], [0.06, 0.2, 0.1]);
  const shape: Shape = (x, y, z) =>
    smoothSubtract(smoothUnion(leaf(x, y, z), lobe(x, y, z), 0.05), bowl(x, y, z), 0.04);
  return meshFrom(sampleSurface(shape, new Vector3(-0.03, 0, 0), 14, 16), uvOfPlainSkin);
}

function hair(shape: Shape, {hairStyle}: Looks): BufferGeometry {
  const thick = {cropped: 0.03, round: 0.42, bun: 0.04}[hairStyle];
  const bun = ellipsoid([0, 1.15, -0.4], [0.36, 0.3, 0.36]);
  const scalp: Shape =
    hairStyle === 'bun' ? (x, y, z) => smoothUnion(shape(x, y, z), bun(x, y, z), 0.08) : shape;

  // No hair grows within these.
  const front = ellipsoid([0, -0.25, 0.5], [0.82, 1, 0.75]);
  const ear = ellipsoid([0.8, -0.25, -0.1], [0.4, 0.4, 0.25]);
  const neck = ellipsoid([0, -1.1, 0], [1.2, 0.75, 1.2]);
  const thickness = ({x, y, z}: Vector3) => {
    const away = Math.min(front(x, y, z), ear(Math.abs(x), y, z), neck(x, y, z));
    return away > 0 ? thick * (1 - Math.exp((-away * 1.5) / thick)) : Math.max(-0.06, away);
  };
  return meshFrom(
    addLayer(sampleSurface(scalp, new Vector3(0, 0.1, -0.1), 48, 56, 0.75), thickness, 0.5),
    uvAt,
  );
}

function texture(canvas: HTMLCanvasElement): CanvasTexture {
  const made = new CanvasTexture(canvas);
  made.colorSpace = SRGBColorSpace;
  made.anisotropy = 4;
  return made;
}

/** An invented person who looks along z; the part named `head` turns, and the first two morphs shut the eyes. */
export function makePerson(looks: Looks): Group {
  const flesh = new MeshPhongMaterial({
    map: texture(paintSkin(looks)),
    vertexColors: true,
    shininess: 18,
    specular: 0x1e1a18,
  });
  const eye = new MeshLambertMaterial({map: texture(paintEye())});
  const curls = new MeshLambertMaterial({color: looks.hair, vertexColors: true});
  const cloth = new MeshLambertMaterial({color: looks.shirt, vertexColors: true});

  const head = new Group();
  head.name = 'head';
  const shape = face(looks);
  head.add(new Mesh(skin(shape), flesh), new Mesh(hair(shape, looks), curls));
  for (const side of [1, -1] as const) {
    const ball = new Mesh(new SphereGeometry(EYE.radius, 16, 12), eye);
    ball.position.set(EYE.x * side, EYE.y, EYE.z);
    const leaf = new Mesh(ear(), flesh);
    leaf.position.set(0.74 * side, -0.08, -0.06);
    leaf.rotation.set(-0.12, -0.35 * side, 0);
    leaf.scale.x = side;
    head.add(new Mesh(eyelids(shape, side), flesh), ball, leaf);
  }
  for (const part of head.children) part.position.sub(NECK);
  head.position.copy(NECK);
  // With a rather short and deep head, the app's face detection reads the angles most exactly.
  head.scale.set(1, 0.95, 1.13);

  const rows = sampleSurface(body(), new Vector3(0, -2.6, -0.3), 36, 40);
  const shirt = addLayer(rows, ({y, z}) => Math.min(0.05, -1.5 - z * 0.35 - y));
  const person = new Group();
  person.add(
    head,
    new Mesh(meshFrom(rows, uvOfPlainSkin), flesh),
    new Mesh(meshFrom(shirt, uvOfPlainSkin), cloth),
  );
  return person;
}
