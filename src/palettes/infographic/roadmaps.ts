/*
 * Builds roadmap entries in which a numbered circle or a chevron stands beside a milestone text.
 * Each one maps the five main colours to a pair of boxes, and the index sets how far the pair
 * moves along the way. The colour reaches the milestone through its text, while its box style is
 * the same throughout. Timelines draw their axis first, so the circles lie over it, and switch
 * sides by the parity of the index.
 */
import type { PaletteEntry } from '../../editor/sidebar';
import { box, entry } from '../parts/cells';
import { chevronHead, downwardChevron, MILESTONE_BOX, milestone, numberCircle } from './items';
import { MAIN } from './series';

/**
 * Used for both timelines. The bar is 10 thick and centred on the circles: 205 + 5 equals 180 +
 * 30.
 */
const AXIS = 'html=1;fillColor=#CCCCCC;strokeColor=none;rounded=1;arcSize=50;';

/**
 * The chevrons are 80 high at a pitch of 78, so they overlap by 2.
 */
export const chevronRoadmap: PaletteEntry = entry(
  'Roadmap (vertical)',
  'roadmap vertical',
  [300, 390],
  ...MAIN.flatMap((color, i) => [
    box('', [0, 78 * i, 70, 80], downwardChevron(color)),
    box(milestone(color), [100, 78 * i, 200, 70], MILESTONE_BOX),
  ]),
);

/** Along the way, and up a slope. */
export const arrowRoadmaps: readonly PaletteEntry[] = [
  entry(
    'Roadmap (horizontal)',
    'rodmap horizontal',
    [650, 150],
    ...MAIN.flatMap((color, i) => [
      box('Label', [130 * i, 0, 138, 40], `${chevronHead(color)}fontColor=#FFFFFF;`),
      box(milestone(color), [130 * i, 50, 120, 100], MILESTONE_BOX),
    ]),
  ),
  entry(
    'Roadmap (diagonal)',
    'roadmap diagonal',
    [600, 382],
    ...MAIN.flatMap((color, i) => [
      box(String(i + 1), [90 * i, 317 - 78 * i, 60, 60], numberCircle(color)),
      box(milestone(color), [90 * i + 70, 312 - 78 * i, 170, 70], MILESTONE_BOX),
    ]),
  ),
];

/** Milestones on both sides of a line. */
export const timelines: readonly PaletteEntry[] = [
  entry(
    'Roadmap (vertical)',
    'roadmap vertical',
    [420, 400],
    box('', [205, 0, 10, 400], AXIS),
    ...MAIN.flatMap((color, i) => [
      box(String(i + 1), [180, 10 + 80 * i, 60, 60], numberCircle(color)),
      box(milestone(color), [i % 2 ? 250 : 0, 5 + 80 * i, 170, 70], MILESTONE_BOX),
    ]),
  ),
  entry(
    'Roadmap (horizontal)',
    'roadmap horizontal',
    [600, 260],
    box('', [0, 125, 600, 10], AXIS),
    ...MAIN.flatMap((color, i) => [
      box(String(i + 1), [30 + 120 * i, 100, 60, 60], numberCircle(color)),
      box(milestone(color), [120 * i, i % 2 ? 170 : 0, 120, 90], MILESTONE_BOX),
    ]),
  ),
];
