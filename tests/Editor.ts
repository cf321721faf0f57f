import type { Locator, Page } from 'playwright';

const rectangleHeight = 60;

/** A place on the canvas, from its left upper corner. */
type Place = [x: number, y: number];

/** What a user does in one of the program's windows. */
export class Editor {
  readonly canvas: Locator;

  constructor(readonly page: Page) {
    this.canvas = page.locator('.geDiagramContainer');
  }

  async createDiagram(): Promise<void> {
    await this.page.getByText('Создать новую диаграмму').click();
    await this.page.locator('.geTab').first().waitFor();
  }

  private async onScreen([x, y]: Place): Promise<Place> {
    const area = (await this.canvas.boundingBox())!;
    return [area.x + x, area.y + y];
  }

  private async drag(to: Place): Promise<void> {
    const { mouse } = this.page;
    await mouse.down();
    await mouse.move(to[0] - 30, to[1] - 10, { steps: 6 });
    await mouse.move(...to, { steps: 2 });
    await mouse.up();
  }

  /** Drags a shape from the sidebar to a place on the canvas, where the middle of its upper border comes, and types its label. */
  async drawShape(title: string, place: Place, label: string): Promise<void> {
    await this.page.locator(`.geSidebar .geItem[aria-label="${title}"]`).first().hover();
    await this.drag(await this.onScreen(place));
    await this.page.keyboard.press('F2');
    await this.page.keyboard.type(label);
    await this.click([20, 20]);
  }

  async click(place: Place): Promise<void> {
    await this.page.mouse.click(...(await this.onScreen(place)));
  }

  private async centerOf(label: string): Promise<Place> {
    const { x, y, width, height } = (await this.label(label).boundingBox())!;
    return [x + width / 2, y + height / 2];
  }

  /** Draws a connection from the arrow that shows below a rectangle under the pointer. */
  async connect(from: string, to: string): Promise<void> {
    const { mouse } = this.page;
    const [x, y] = await this.centerOf(from);
    await mouse.move(x - 5, y);
    await mouse.move(x, y);
    const arrow: Place = [x, y + rectangleHeight / 2 + 20];
    await this.page.waitForFunction(([x, y]) => document.elementFromPoint(x, y)?.localName === 'img', arrow);
    await mouse.move(...arrow);
    await this.drag(await this.centerOf(to));
  }

  async relabel(from: string, to: string): Promise<void> {
    await this.label(from).dblclick();
    await this.page.keyboard.type(to);
    await this.click([20, 20]);
  }

  /** Saves changes to the file, and waits for the end of that: the status tells of the former save until it knows of them. */
  async save(): Promise<void> {
    await this.page.getByText('Изменения не сохранены').waitFor();
    await this.page.keyboard.press('Control+s');
    await this.page.getByText('Все изменения сохранены').waitFor();
  }

  /** A watched page always believes that it has the focus, so it has to be told that the user came over. */
  async takeFocus(): Promise<void> {
    await this.page.bringToFront();
    await this.click([20, 20]);
    await this.page.evaluate(() => window.dispatchEvent(new Event('focus')));
  }

  /** Whether the database holds unsaved work, as it does where none can lie beside a file. */
  hasDraft(): Promise<boolean> {
    return this.page.evaluate(
      () =>
        new Promise(resolve => {
          indexedDB.open('kestle').onsuccess = ({ target }) => {
            const database = (target as IDBOpenDBRequest).result;
            database.transaction('objects').objectStore('objects').count().onsuccess = event => {
              database.close();
              resolve((event.target as IDBRequest<number>).result > 0);
            };
          };
        }),
    );
  }

  /** Closes the window as its frame does: the program may ask first. */
  close(): Promise<void> {
    return this.page.close({ runBeforeUnload: true });
  }

  label(text: string): Locator {
    return this.canvas.getByText(text, { exact: true });
  }
}
