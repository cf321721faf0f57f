import type { Area } from './bundle';

/**
 * The texts that users see, a file for each area. The build writes them into one bundle per language, and the names of
 * shapes for special fields, which load later, into another. What every new window shows doesn't belong there.
 */
const areas = import.meta.glob<Area>('./*.json', { eager: true, import: 'default' });
const shapeAreas = import.meta.glob<Area>('./shapes/*.json', { eager: true, import: 'default' });

export const texts: Area = Object.assign({}, ...Object.values(areas));
export const shapeTexts: Area = Object.assign({}, ...Object.values(shapeAreas));
