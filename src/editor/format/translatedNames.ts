import { qzResources } from '../../core/util/qzResources';

/** A value of a style key, and what users read for it in English. */
export interface Choice {
  val: string;
  dispName: string;
}

/** Names of properties and of their values stand in tables, in English; their translations have this name as key. */
export const translateName = (name: string): string => qzResources.get(`property.${name.trim()}`, null, name.trim());

export const translateChoices = (choices: Choice[]): Choice[] =>
  choices.map(({ val, dispName }) => ({ val: String(val), dispName: translateName(dispName) }));
