import {
  AmbientLight,
  CanvasTexture,
  Color,
  DirectionalLight,
  Group,
  Mesh,
  MeshBasicMaterial,
  type Object3D,
  PerspectiveCamera,
  PlaneGeometry,
  Scene,
  SRGBColorSpace,
  WebGLRenderer,
} from 'three';
import {replaceCamera} from '../replaceCamera';
import {type Lenses, makeGlasses} from './glasses';
import {PEOPLE} from './people';
import {makePerson} from './person';

export type Person = keyof typeof PEOPLE;
export type Light = 'day' | 'dim' | 'side' | 'bright';

const LIGHTS: Record<Light, {around: number; lamp: number; from: [number, number, number]; wall: number}> = {
  day: {around: 1.6, lamp: 2.2, from: [2, 3, 6], wall: 0xb9b4a6},
  dim: {around: 0.45, lamp: 0.6, from: [1, 2, 5], wall: 0x3a3833},
  side: {around: 0.7, lamp: 3.2, from: [7, 1, 2], wall: 0x8c877c},
  bright: {around: 2.6, lamp: 3.6, from: [0, 3, 6], wall: 0xe9e6dd},
};
/** In decimetres. */
const ARM_LENGTH = 4.9;
/** Cheap front cameras give about 20 pictures a second. */
const FRAME_MS = 45;
const DEGREE = Math.PI / 180;

/** An invented person's head and shoulders, in decimetres, with the neck near the middle. */
class Figure {
  readonly group = new Group();
  readonly angles = {yaw: 0, pitch: 0, roll: 0};

  private readonly neck: Object3D;

  /** The model must look along z, have a part named `head` that turns, and shut its eyes by its first two morphs. */
  constructor(private readonly model: Object3D) {
    const neck = model.getObjectByName('head');
    if (!neck) throw new Error('This model has no head to turn');
    this.neck = neck;
    model.position.set(-neck.position.x, -neck.position.y - 0.6, -neck.position.z);
    this.group.add(model);
    // Without this, three.js could hide a turned head, because it knows only the bounds of the resting one.
    model.traverse(part => {
      part.frustumCulled = false;
    });
  }

  static of(person: Person | Object3D): Figure {
    return new Figure(typeof person === 'string' ? makePerson(PEOPLE[person]) : person);
  }

  applyAngles(): void {
    const {yaw, pitch, roll} = this.angles;
    this.neck.rotation.set(-pitch * DEGREE, yaw * DEGREE, -roll * DEGREE, 'ZYX');
  }

  wear(lenses: Lenses | null): void {
    const worn = this.neck.getObjectByName('glasses');
    if (worn) this.neck.remove(worn);
    if (lenses) this.neck.add(makeGlasses(lenses));
  }

  openEyes(left: number, right: number): void {
    this.model.traverse(part => {
      const lids = part instanceof Mesh && part.morphTargetInfluences;
      if (lids) [lids[0], lids[1]] = [1 - left, 1 - right];
    });
  }
}

/** An invented person on a canvas that stands in for the front camera. She does what tests tell her. */
export class SpecimenHead {
  readonly canvas: HTMLCanvasElement;
  // Without a graphics card, antialiasing would double the time that a picture takes.
  private readonly renderer = new WebGLRenderer({antialias: false, preserveDrawingBuffer: true});
  private readonly scene = new Scene();
  private readonly camera: PerspectiveCamera;
  private readonly around = new AmbientLight();
  private readonly lamp = new DirectionalLight();
  private readonly moves = new Map<string, (now: number) => void>();
  private companion: Figure | null = null;
  private idCard: Mesh | null = null;
  /** Where the person stands while in the picture. */
  private homeX = 0;

  private constructor(
    private readonly person: Figure,
    width: number,
    height: number,
  ) {
    this.canvas = this.renderer.domElement;
    this.renderer.setSize(width, height, false);
    this.camera = new PerspectiveCamera(40, width / height, 0.1, 100);
    this.scene.add(this.around, this.lamp, person.group);
    this.light('day');
    this.distance(1);
    let drawn = 0;
    this.renderer.setAnimationLoop(now => {
      if (now - drawn < FRAME_MS) return;
      drawn = now;
      for (const move of this.moves.values()) move(now);
      this.draw();
    });
  }

  static async open(person: Person | Object3D = 'amani', width = 640, height = 480): Promise<SpecimenHead> {
    return new SpecimenHead(Figure.of(person), width, height);
  }

  stream(): MediaStream {
    return this.canvas.captureStream();
  }

  /** Makes this page see the head when it asks for a camera. Returns the function that brings the real camera back. */
  replaceCamera(): () => void {
    return replaceCamera(() => this.stream());
  }

  /** Degrees; grows as the face turns towards the image's right. */
  turn(yaw: number, ms = 400): Promise<void> {
    return this.swing('yaw', yaw, ms);
  }

  /** Degrees; grows as the face looks up. */
  tilt(pitch: number, ms = 400): Promise<void> {
    return this.swing('pitch', pitch, ms);
  }

  /** Degrees; grows as the head tips clockwise in the image. */
  roll(roll: number, ms = 400): Promise<void> {
    return this.swing('roll', roll, ms);
  }

  /** Closes both eyes and opens them again, all within the given time. */
  blink(ms = 250): Promise<void> {
    return this.move('eyes', ms, time => {
      this.eyes(time < 0.2 ? 1 - time / 0.2 : Math.max(0, (time - 0.7) / 0.3));
    });
  }

  /** Sets how far the person's own left and right eye are open: 1 is open, 0 closed. */
  eyes(left: number, right = left): void {
    this.person.openEyes(left, right);
  }

  /** Puts glasses on, or takes them off. */
  glasses(lenses: Lenses | null): void {
    this.person.wear(lenses);
  }

  /** Walks out of the picture. */
  leave(ms = 600): Promise<void> {
    return this.walk(-9, ms);
  }

  come(ms = 600): Promise<void> {
    return this.walk(this.homeX, ms);
  }

  /** At 1 the phone is held at arm's length, and the face takes a third of the picture's width. */
  distance(arms: number): void {
    this.camera.position.set(0, 0, ARM_LENGTH * arms);
  }

  light(light: Light): void {
    const {around, lamp, from, wall} = LIGHTS[light];
    this.around.intensity = around;
    this.lamp.intensity = lamp;
    this.lamp.position.set(...from);
    this.scene.background = new Color(wall);
  }

  /** Lets a second person stand beside the first, or sends that person away. */
  async company(person: Person | Object3D | null): Promise<void> {
    const companion = person && Figure.of(person);
    if (this.companion) this.scene.remove(this.companion.group);
    this.companion = companion;
    if (companion) {
      companion.group.position.set(1.45, 0.2, -1.2);
      this.scene.add(companion.group);
    }
    this.placePerson();
  }

  /**
   * Holds up an identity card with the person's portrait beside the face, or puts it away. Size 1 is a real card's
   * size; a card held nearer to the phone looks larger.
   */
  card(size: number | null): void {
    if (this.idCard) this.scene.remove(this.idCard);
    this.idCard = null;
    if (size) {
      const print = new CanvasTexture(this.printCard());
      print.colorSpace = SRGBColorSpace;
      this.idCard = new Mesh(
        new PlaneGeometry(0.856 * size, 0.54 * size),
        new MeshBasicMaterial({map: print}),
      );
      this.idCard.position.set(0.43 * size - 1.9, -0.4, 0.8);
      this.scene.add(this.idCard);
    }
    this.placePerson();
  }

  /** Draws at once, for tests that take single pictures. */
  draw(): HTMLCanvasElement {
    this.person.applyAngles();
    this.renderer.render(this.scene, this.camera);
    return this.canvas;
  }

  close(): void {
    this.renderer.setAnimationLoop(null);
    this.renderer.dispose();
  }

  private placePerson(): void {
    this.homeX = (this.idCard ? 0.85 : 0) - (this.companion ? 0.85 : 0);
    this.person.group.position.x = this.homeX;
  }

  private swing(axis: 'yaw' | 'pitch' | 'roll', to: number, ms: number): Promise<void> {
    const {angles} = this.person;
    const from = angles[axis];
    return this.move(axis, ms, time => {
      angles[axis] = from + (to - from) * time * time * (3 - 2 * time);
    });
  }

  private walk(to: number, ms: number): Promise<void> {
    const {position} = this.person.group;
    const from = position.x;
    return this.move('walk', ms, time => {
      position.x = from + (to - from) * time;
    });
  }

  /** Calls `step` with the share of the time that has passed; a new move of the same part takes over. */
  private move(part: string, ms: number, step: (time: number) => void): Promise<void> {
    const start = performance.now();
    return new Promise(done => {
      const move = (now: number) => {
        const time = ms > 0 ? Math.min(1, Math.max(0, (now - start) / ms)) : 1;
        step(time);
        if (time < 1) return;
        this.moves.delete(part);
        done();
      };
      this.moves.set(part, move);
      if (ms <= 0) move(start);
    });
  }

  private printCard(): HTMLCanvasElement {
    const portrait = this.portrait();
    const card = document.createElement('canvas');
    Object.assign(card, {width: 856, height: 540});
    const pen = card.getContext('2d');
    if (!pen) throw new Error('This browser cannot draw the card');
    const box = (colour: string, height: number) => {
      pen.fillStyle = colour;
      pen.fillRect(0, 0, card.width, height);
    };
    const write = (text: string, x: number, y: number, font: string, colour: string) => {
      Object.assign(pen, {font, fillStyle: colour});
      pen.fillText(text, x, y);
    };
    box('#dfe8dc', card.height);
    box('#2f5d43', 90);
    write('SPECIMEN CARD', 30, 62, 'bold 46px sans-serif', '#ffffff');
    for (const [line, text] of ['NAME  A. SPECIMEN', 'NUMBER  00000000', 'NOT A REAL PERSON'].entries()) {
      write(text, 400, 190 + line * 70, '30px sans-serif', '#33413a');
    }
    pen.drawImage(portrait, 30, 110, 330, 410);
    return card;
  }

  /** Draws the first person alone, looking straight ahead. */
  private portrait(): HTMLCanvasElement {
    const picture = document.createElement('canvas');
    Object.assign(picture, {width: 330, height: 410});
    const camera = new PerspectiveCamera(19, picture.width / picture.height, 0.1, 100);
    camera.position.set(0, -0.1, 7.4);
    const {angles, group} = this.person;
    const [pose, x] = [{...angles}, group.position.x];
    Object.assign(angles, {yaw: 0, pitch: 0, roll: 0});
    group.position.x = 0;
    this.person.applyAngles();
    if (this.companion) this.companion.group.visible = false;
    this.renderer.render(this.scene, camera);
    // The view was squeezed into the camera's canvas, which is wider. Stretching it into the portrait corrects that.
    picture.getContext('2d')?.drawImage(this.canvas, 0, 0, picture.width, picture.height);
    if (this.companion) this.companion.group.visible = true;
    Object.assign(angles, pose);
    group.position.x = x;
    return picture;
  }
}
