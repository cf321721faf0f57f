/*
 * Paints appliances by laying pictures over each other. Each class is made from a device
 * description, which names the pictures for front, back and ears and may add a function that lists
 * further parts. At each painting the style is gathered into a face; the ears come first, then the
 * front or the back, then the parts in the order of their list, so later ones cover earlier ones.
 */
import { drawnShape, isOn, type Step } from '../../editor/shapes/drawing';

/**
 * Faces of appliances, put together from pictures: the face, two ears, and what is plugged in. Boxes are fractions of
 * the cell's size.
 */
type Box = readonly [x: number, y: number, w: number, h: number];

/**
 * What the style says about one device, with the flags already turned into booleans. The counts
 * stay strings and are parsed where they are used.
 */
interface Face {
  /**
   * Put directly before a file name, so it has to end with a slash.
   */
  path: string;
  hasEars: boolean;
  isFront: boolean;
  isDC: boolean;
  hasMask: boolean;
  psNum: string;
  bladeNum: string;
  bladeType: string;
}

/** A picture that lies on the face. */
type Part = readonly [file: string, box: Box];

interface Device {
  front: string;
  /**
   * A function where the picture depends on the style.
   */
  back: string | ((face: Face) => string);
  ear: string;
  /** Top and height of the ears. */
  earSpan?: readonly [top: number, height: number];
  /**
   * Called for both sides, so it has to check isFront itself.
   */
  parts?: (face: Face) => readonly Part[];
  /**
   * How many blades a new shape shows; zero if absent.
   */
  blades?: string;
}

/**
 * The share of the width that each ear takes. The face leaves this room free even when the ears
 * are off.
 */
const EAR = 0.04;

/** Flags are on unless the style switches them off; an empty value does that too. */
const isFlagOn = (value: unknown): boolean => value == null || (value !== '' && isOn(value));

const pictures =
  ({ front, back, ear, earSpan = [0, 1], parts }: Device): Step =>
  ({ c, shape, values, lengths: { w, h } }) => {
    // Read from the style itself, where a missing flag can be told from an empty one; the results
    // then replace the entries spread from the values.
    const flag = (key: string): boolean => isFlagOn(shape.style?.[key]);
    const face: Face = {
      ...(values as Face),
      hasEars: flag('hasEars'),
      isFront: flag('isFront'),
      isDC: flag('isDC'),
      hasMask: flag('hasMask'),
    };
    const draw = (file: string, [x, y, width, height]: Box, isMirrored = false): void =>
      c.image(x * w, y * h, width * w, height * h, face.path + file, false, isMirrored, false);
    if (face.hasEars) {
      const [top, height] = earSpan;
      draw(ear, [0, top, EAR, height]);
      // One picture serves both ears; the right one is mirrored. In a cell 400 wide the ears start
      // at 0 and 384, and the face lies between 16 and 384.
      draw(ear, [1 - EAR, top, EAR, height], true);
    }
    const rear = typeof back === 'string' ? back : back(face);
    draw(face.isFront ? front : rear, [EAR, 0, 1 - 2 * EAR, 1]);
    // The boxes of parts are fractions of the whole cell, not of the face between the ears.
    for (const [file, box] of parts?.(face) ?? []) draw(file, box);
  };

const pictured = (device: Device) =>
  drawnShape({
    defaults: {
      path: 'img/lib/f5/',
      hasEars: true,
      isFront: true,
      isDC: true,
      hasMask: true,
      psNum: '2',
      bladeNum: device.blades ?? '0',
      bladeType: '0',
    },
    paint: [pictures(device)],
  });

/** The first boxes, as many as are plugged in. */
const filled = (count: string, file: string, boxes: readonly Box[]): Part[] =>
  boxes.filter((_, i) => Number.parseInt(count, 10) > i).map(box => [file, box]);

/**
 * The order counts: with one supply, the first box is the one that is used.
 */
const SUPPLIES: readonly Box[] = [
  [0.425, 0.05, 0.244, 0.92],
  [0.672, 0.05, 0.245, 0.92],
];

/** One unit high, with power supplies in the back. The picture of the back shows the first AC supply itself. */
const small = (model: string) =>
  pictured({
    front: `${model}_front.png`,
    back: 'big_ip_1600_back.png',
    ear: 'big_ip_5x00_ear.png',
    // Two AC supplies add only the second picture and one adds none, since the first is already in
    // the back. The slice comes after the counting, so that the first one still counts.
    parts: ({ isFront, isDC, psNum }) => {
      if (isFront) return [];
      return isDC
        ? filled(psNum, 'big_ip_4x00_dc.png', SUPPLIES)
        : filled(psNum, 'big_ip_4x00_ac.png', SUPPLIES).slice(1);
    },
  });

/**
 * Shows its modules only on the back and only for DC; the number of supplies has no influence.
 */
const dcModules =
  (...boxes: Box[]) =>
  ({ isFront, isDC }: Face): Part[] =>
    !isFront && isDC ? boxes.map(box => ['big_ip_6900_dc.png', box]) : [];

const large = (model: string) =>
  pictured({
    front: `${model}_front.png`,
    back: 'big_ip_6900_back.png',
    ear: 'big_ip_6900_ear.png',
    parts: dcModules([0.046, 0.025, 0.176, 0.48], [0.227, 0.025, 0.176, 0.48]),
  });

/**
 * The model is the start of the front picture's file name, so it has to match the file and not the
 * class.
 */
export class qzRackF5BigIp1600 extends small('big_ip_1600') {}
export class qzRackF5BigIp2x00 extends small('big_ip_2x00') {}
export class qzRackF5BigIp3600 extends small('big_ip_3600') {}
export class qzRackF5BigIp3900 extends small('big_ip_3900') {}
export class qzRackF5BigIp4x00 extends small('big_ip_4x00') {}
export class qzRackF5BigIp5x00 extends small('big_ip_5x00') {}
export class qzRackF5Em4000 extends small('em_4000') {}
export class qzRackF5BigIpi2000 extends small('big_ip_i2000') {}
export class qzRackF5BigIpi4000 extends small('big_ip_i4000') {}
export class qzRackF5BigIpi5000 extends small('big_ip_i5000') {}
export class qzRackF5BigIpi7000 extends small('big_ip_i7000') {}
export class qzRackF5BigIpi10000 extends small('big_ip_i10000') {}
export class qzRackF5BigIp6900 extends large('big_ip_6900') {}
export class qzRackF5BigIp89x0 extends large('big_ip_89x0') {}
export class qzRackF5BigIp7x00 extends large('big_ip_7x00') {}
export class qzRackF5BigIp10x00 extends large('big_ip_10x00') {}

/**
 * The ears cover only the lower two thirds: 0.33 + 0.67 = 1.
 */
export class qzRackF5BigIp110x0 extends pictured({
  front: 'big_ip_110x0_front.png',
  back: 'big_ip_110x0_back.png',
  ear: 'big_ip_6900_ear.png',
  earSpan: [0.33, 0.67],
  parts: dcModules([0.085, 0.025, 0.177, 0.31], [0.271, 0.025, 0.179, 0.31]),
}) {}

export class qzRackF5Viprion2400 extends pictured({
  front: 'viprion_2400_front.png',
  back: 'viprion_2400_back.png',
  ear: 'viprion_2400_ear.png',
  blades: '4',
  // Here the supplies are on the front. They come as a pair with DC and not at all otherwise,
  // whatever psNum says. Blades fill the upper row before the lower one, so three leave the lower
  // right place free.
  parts: ({ isFront, isDC, bladeNum }) => {
    if (!isFront) return [];
    const supplies = isDC ? '2' : '0';
    return [
      ...filled(supplies, 'viprion_2400_dc.png', [
        [0.178, 0.025, 0.301, 0.273],
        [0.52, 0.025, 0.301, 0.273],
      ]),
      ...filled(bladeNum, 'viprion_2400_blade.png', [
        [0.052, 0.337, 0.45, 0.29],
        [0.495, 0.337, 0.45, 0.29],
        [0.052, 0.655, 0.45, 0.29],
        [0.495, 0.655, 0.45, 0.29],
      ]),
    ];
  },
}) {}

/**
 * The keys are numbers, so the style's string is converted before the lookup. Type 0 and unknown
 * types get the pb100 blade.
 */
const bladeFiles = new Map([
  [1, 'viprion_4400_pb200_blade.png'],
  [2, 'viprion_4400_b4300_blade.png'],
]);

export class qzRackF5Viprion4400 extends pictured({
  front: 'viprion_4400_front_chassis.png',
  back: ({ isDC }) => (isDC ? 'viprion_4400_back_dc.png' : 'viprion_4400_back_ac.png'),
  ear: 'viprion_4400_ear.png',
  // The mask ends at 0.287 of the height, just above the first blade at 0.3. It counts as one part
  // or none, which lets it use the same helper as the blades.
  parts: ({ isFront, hasMask, bladeNum, bladeType }) => {
    if (!isFront) return [];
    const blade = bladeFiles.get(Number(bladeType)) ?? 'viprion_4400_pb100_blade.png';
    return [
      ...filled(hasMask ? '1' : '0', 'viprion_4400_front.png', [[0.033, 0.005, 0.934, 0.282]]),
      ...filled(
        bladeNum,
        blade,
        [0.3, 0.462, 0.625, 0.788].map(y => [0.182, y, 0.74, 0.145]),
      ),
    ];
  },
}) {}

export class qzRackF5Viprion4800 extends pictured({
  front: 'viprion_4800_front.png',
  back: 'viprion_4800_back.png',
  ear: 'viprion_4800_ear.png',
  earSpan: [0.09, 0.8],
  // Eight upright places, 0.107 apart and 0.104 wide; the last runs from 0.824 to 0.928.
  parts: ({ isFront, bladeNum }) =>
    isFront
      ? filled(
          bladeNum,
          'viprion_4800_blade.png',
          Array.from({ length: 8 }, (_, i) => [0.075 + 0.107 * i, 0.245, 0.104, 0.516]),
        )
      : [],
}) {}
