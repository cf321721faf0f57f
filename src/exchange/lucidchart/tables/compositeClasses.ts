/*
 * Sorts out Lucidchart classes that are drawn as several parts: those that the style map marks
 * with cs, and cards, whose names carry an icon.
 */
import { cs, styleMap } from './styleMap';

/** Cards with an icon, which their classes name. */
const cards = [
  { pattern: /^GCPServiceCard(.+)/, card: 'service' },
  { pattern: /^GCP(?:UserDeviceCard|Input)(.+)/, card: 'device' },
  { pattern: /^GCP(?:Expanded)?ProductCard(.+)/, card: 'product' },
] as const;
export type Card = (typeof cards)[number]['card'];

/**
 * "GCPServiceCardBigQuery" gives the card "service" and the icon "BigQuery". A bare
 * "GCPServiceCard" gives null, as the pattern needs at least one more character.
 */
export function findCard(className: string): { card: Card; icon: string } | null {
  for (const { pattern, card } of cards) {
    const icon = pattern.exec(className)?.[1];
    if (icon) return { card, icon };
  }
  return null;
}

export const isComposite = (className: string): boolean =>
  styleMap.get(className) === cs || findCard(className) !== null;

const inputs = `Database Record Payment Gateway LocalCompute Beacon Storage List Stream MobileDevices CircuitBoard Live Users
  Laptop Application Lightbulb Game Desktop DesktopAndMobile Webcam Speaker Retail Report Phone Blank`;

/** Cards that need more height for their icon. */
export const tallClasses: ReadonlySet<string> = new Set(inputs.split(/\s+/).map(name => `GCPInput${name}`));
