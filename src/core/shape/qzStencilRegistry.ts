/*
 * Keeps stencils in one shared table, where adding a name again replaces its entry.
 */
import type { qzStencil } from './qzStencil';

/** The stencils by the names that styles use. */
export class qzStencilRegistry {
  static stencils: Record<string, qzStencil> = {};

  static addStencil(name: string, stencil: qzStencil): void {
    qzStencilRegistry.stencils[name] = stencil;
  }

  static getStencil(name: string): qzStencil | null {
    // Without the own-property test, a name like "toString" would yield an inherited function.
    return Object.hasOwn(qzStencilRegistry.stencils, name) ? qzStencilRegistry.stencils[name] : null;
  }
}
