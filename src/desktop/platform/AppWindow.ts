import { AppPage } from './AppPage';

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

/** A page in a window of its own on the user's desktop. */
export class AppWindow extends AppPage {
  /** The page zoom; 1 shows the page in its natural size. */
  zoom = 1;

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
