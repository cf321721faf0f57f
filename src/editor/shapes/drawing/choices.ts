import type { CustomProperty } from '../../../core/shape/qzShape';

/** A row of the format panel with a few values to choose from: their labels by the value that the style gets. */
export const choices = (
  dispName: string,
  labels: Readonly<Record<string, string>>,
): Pick<CustomProperty, 'dispName' | 'type' | 'enumList'> => ({
  dispName,
  type: 'enum',
  enumList: Object.entries(labels).map(([val, label]) => ({ val, dispName: label })),
});
