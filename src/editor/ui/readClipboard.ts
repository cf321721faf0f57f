let known: Promise<ClipboardItems> | null = null;

/** What is on the clipboard of the system. */
export const readClipboard = async (): Promise<ClipboardItems> => known ?? navigator.clipboard.read();

/** What `use` asks the clipboard for comes from this reading: Firefox has the user confirm each new one. */
export function shareReading(reading: Promise<ClipboardItems>, use: () => void): void {
  known = reading;
  try {
    use();
  } finally {
    known = null;
  }
}
