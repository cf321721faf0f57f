import { randomInt } from 'node:crypto';
import { AppPage } from './AppPage';
import type { WindowNumber, WindowSystem } from './windowSystem';

type WindowState = 'normal' | 'minimized' | 'maximized' | 'fullscreen';

export interface WindowBounds {
  left?: number;
  top?: number;
  width?: number;
  height?: number;
  windowState?: WindowState;
}

/** The work area of a display. */
export interface WorkArea {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** A mark of signs without a width, which nobody sees in a title. */
const createMark = (): string =>
  [...randomInt(0x10000).toString(2).padStart(16, '0')].map(digit => (digit === '1' ? '\u2060' : '\u200b')).join('');

/** A page in a window of its own on the user's desktop. */
export class AppWindow extends AppPage {
  /** The page zoom; 1 shows the page in its natural size. */
  zoom = 1;
  private systemWindow: WindowNumber | null = null;

  async getBounds(): Promise<WindowBounds> {
    const { bounds } = await this.session.send('Browser.getWindowForTarget', { targetId: this.session.info?.targetId });
    return bounds;
  }

  async setBounds(bounds: WindowBounds): Promise<void> {
    const { windowId } = await this.session.send('Browser.getWindowForTarget', {
      targetId: this.session.info?.targetId,
    });
    await this.session.send('Browser.setWindowBounds', { windowId, bounds });
  }

  async setZoom(zoom: number): Promise<void> {
    this.zoom = zoom;
    await this.session.send('Emulation.setDeviceMetricsOverride', {
      width: 0,
      height: 0,
      deviceScaleFactor: zoom,
      scale: zoom,
      mobile: false,
    });
  }

  /** The window's number in the window system, which the browser doesn't tell: a mark in the title leads to it. */
  async findSystemWindow(system: WindowSystem): Promise<WindowNumber | null> {
    if (this.systemWindow) return this.systemWindow;
    const mark = createMark();
    // The page may set its title anew meanwhile.
    const keepMark = (): Promise<void> =>
      this.run(mark => {
        if (!document.title.endsWith(mark)) document.title += mark;
      }, mark);
    this.systemWindow = await system.findByTitle(title => title.includes(mark), keepMark);
    await this.run(mark => {
      document.title = document.title.replace(mark, '');
    }, mark);
    return this.systemWindow;
  }

  /** Where the file lies that the page holds under a global name: the page itself learns only what is in it. */
  async getFilePath(name: string): Promise<string | null> {
    const { result } = await this.session.send('Runtime.evaluate', { expression: name });
    if (!result.objectId) return null;
    const { path } = await this.session.send('DOM.getFileInfo', { objectId: result.objectId });
    this.session.post('Runtime.releaseObject', { objectId: result.objectId });
    return path || null;
  }

  hasFocus(): Promise<boolean> {
    return this.run(() => document.hasFocus());
  }

  bringToFront(): void {
    this.session.post('Page.bringToFront');
  }

  /** The work areas of all displays, as far as the browser tells them. */
  getWorkAreas(): Promise<WorkArea[]> {
    return this.run(async () => {
      const area = ({ availLeft = 0, availTop = 0, availWidth, availHeight }: any) => ({
        x: availLeft,
        y: availTop,
        width: availWidth,
        height: availHeight,
      });
      try {
        const { screens } = await (window as any).getScreenDetails();
        return screens.map(area);
      } catch {
        return [area(screen)];
      }
    });
  }
}
