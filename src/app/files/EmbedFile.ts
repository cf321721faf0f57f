import type { EditorUi } from '../../editor/ui/EditorUi';
import { CorvaneFile } from './CorvaneFile';
import { MODE_EMBED } from './modes';

/** The document of a host page, which also stores it: integrations add how. */
export class EmbedFile extends CorvaneFile {
  desc: Record<string, any>;

  constructor(ui: EditorUi, data: string | null, desc?: Record<string, any> | null) {
    super(ui, data);
    this.desc = desc ?? {};
  }

  getMode(): string | null {
    return MODE_EMBED;
  }

  getTitle(): string | null {
    return this.desc.title ?? '';
  }

  getDescriptor(): unknown {
    return this.desc;
  }

  setDescriptor(descriptor: unknown): void {
    this.desc = descriptor as Record<string, any>;
  }
}
