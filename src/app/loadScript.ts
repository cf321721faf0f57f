const loading = new Map<string, Promise<void>>();

/** Adds a script to the page, also one that has run before. */
export function addScript(url: string, attributes: Record<string, string> = {}): Promise<void> {
  const script = document.createElement('script');
  script.src = url;
  for (const [name, value] of Object.entries(attributes)) script.setAttribute(name, value);
  const loaded = new Promise<void>((resolve, reject) => {
    script.addEventListener('load', () => resolve());
    script.addEventListener('error', event => {
      script.remove();
      reject(new Error(`Failed to load ${url}`, { cause: event }));
    });
  });
  document.head.append(script);
  return loaded;
}

/** Adds a script to the page, once. After a failure, the next call tries again. */
export function loadScript(url: string, attributes: Record<string, string> = {}): Promise<void> {
  const present = loading.get(url);
  if (present) return present;
  const loaded = addScript(url, attributes).catch(error => {
    loading.delete(url);
    throw error;
  });
  loading.set(url, loaded);
  return loaded;
}
