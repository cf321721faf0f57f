import type { VsdxShape } from '../../shape/VsdxShape';

/** What holds other shapes, which packages list beside it. A frame is the empty list of a pool's lanes or phases. */
export type ContainerKind = 'pool' | 'lane' | 'phase' | 'frame' | 'container';

const kindsByName: readonly (readonly [RegExp, ContainerKind])[] = [
  [/^CFF Container\b/, 'pool'],
  [/^(Swimlane|Phase) List\b/, 'frame'],
  [/^(Swimlane|Functional band)\b/, 'lane'],
  [/^(Phase|Separator)\b/, 'phase'],
];

const kindsByCategory = new Map<string, ContainerKind>([
  ['Swimlane', 'lane'],
  ['Phase', 'phase'],
]);

const structures = new Set(['Container', 'List']);

/** Instances of stencils have the name of theirs; what they are in a structure is among the data for programs. */
export function getContainerKind(shape: VsdxShape): ContainerKind | null {
  const stencil = shape.getMasterId() ? shape.master?.master.getAttribute('NameU') : null;
  const name = stencil ?? shape.getNameU();
  const categories = shape.getUserValue('msvShapeCategories').split(';');
  return (
    kindsByName.find(([pattern]) => pattern.test(name))?.[1] ??
    categories.map(category => kindsByCategory.get(category)).find(kind => kind) ??
    (structures.has(shape.getUserValue('msvStructureType')) ? 'container' : null)
  );
}
