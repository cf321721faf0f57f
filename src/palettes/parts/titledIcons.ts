import { toStencilName } from './stencilNames.ts';

interface TitledIcon {
  title: string;
  /** The stencil's name. */
  name: string;
  icon: string;
}

/** Reads icons written as "Backup Job: calendar-clock, Failover: arrow-right". */
export const readTitledIcons = (icons: string): TitledIcon[] =>
  icons.split(/,\s+/).map(entry => {
    const [title, icon] = entry.split(': ');
    return { title, name: toStencilName(title), icon };
  });
