/*
 * Mirrors a colour on a button as a custom property, tooltip and accessible description; null,
 * undefined, empty text and NONE all show as no colour.
 */
import { qzConstants } from '../../core/util/qzConstants';
import { qzResources } from '../../core/util/qzResources';
import { nameColor } from './nameColor';

/** Shows a colour on the button that changes it. */
export function showColor(button: HTMLElement, color: string | null | undefined, title = color): void {
  const isColor = !!color && color !== qzConstants.NONE;
  button.style.setProperty('--color', isColor ? color : 'transparent');
  button.classList.toggle('geNoColor', !isColor);
  button.title = isColor ? title! : qzResources.get('none');
  // Without a colour this repeats the translated title set just above.
  button.setAttribute('aria-description', isColor ? nameColor(color) : button.title);
}
