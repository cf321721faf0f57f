/*
 * Sends real requests, to the server of the page and to object URLs, and checks which callback
 * runs and what arrives. Just the submission of forms is mocked, since it would open a window.
 */
import { describe, expect, it, vi } from 'vitest';
import { qzUtils } from './qzUtils';
import { qzXmlRequest } from './qzXmlRequest';

/** Calls the request and tells which callback ran, after both had the time to. */
const outcome = async (start: (onload: () => void, onerror: () => void) => void): Promise<string[]> => {
  const calls: string[] = [];
  start(
    () => calls.push('load'),
    () => calls.push('error'),
  );
  await vi.waitFor(() => expect(calls).not.toEqual([]));
  // One callback has run by now; the extra time lets a wrong second one show up in the list.
  await new Promise(resolve => setTimeout(resolve, 20));
  return calls;
};

const bytes = (): string => URL.createObjectURL(new Blob([Uint8Array.from({ length: 256 }, (_, i) => i)]));

describe('a request', () => {
  it('counts any answer as loaded and none as failed', async () => {
    let request: qzXmlRequest | undefined;
    const missing = await outcome((onload, onerror) => {
      request = qzUtils.get('/no/such/file.xml?import', onload, onerror);
    });
    expect(missing).toEqual(['load']);
    expect(request!.getStatus()).toBeGreaterThanOrEqual(200);
    // Nobody listens there, and that is no address
    for (const url of ['http://127.0.0.1:9/', 'http://']) {
      // The first address fails through the error event after sending, the second already in
      // `open`, which throws; both have to end in `onerror`.
      expect(await outcome((onload, onerror) => qzUtils.get(url, onload, onerror))).toEqual(['error']);
    }
  });

  it('delivers the bytes of a binary file', async () => {
    const text = await new Promise<string>(resolve => {
      qzUtils.get(bytes(), request => resolve(request.getText()), null, true);
    });
    // The charset x-user-defined moves bytes from 128 on into a private range: 200 arrives as
    // 0xF7C8, and `& 255` gives 200 again.
    expect(Array.from(text, char => char.charCodeAt(0) & 255)).toEqual(Array.from({ length: 256 }, (_, i) => i));
  });

  it('is complete at once when it blocks', () => {
    const request = qzUtils.load(URL.createObjectURL(new Blob(['<a b="1"/>'])));
    expect([request.isReady(), request.getDocumentElement()!.getAttribute('b')]).toEqual([true, '1']);
  });

  it('posts its parameters as a form, encoded or decoded', () => {
    const submit = vi.spyOn(HTMLFormElement.prototype, 'submit').mockImplementation(function (this: HTMLFormElement) {
      posted.push([this.target, ...Array.from(this.elements, field => (field as HTMLTextAreaElement).value)]);
    });
    const posted: string[][] = [];
    // A field called "submit" hides the form's own method, and the second value has an equals sign
    // of its own: it is split into "c%0Ad" and "e", then joined again.
    const request = new qzXmlRequest('/echo', 'submit=a%20b&xml=c%0Ad=e');
    request.simulate(document, '_blank');
    request.decodeSimulateValues = true;
    request.simulate(document, '_blank');
    submit.mockRestore();
    expect(posted).toEqual([
      ['_blank', 'a%20b', 'c%0Ad=e'],
      ['_blank', 'a b', 'c\nd=e'],
    ]);
    expect(document.forms).toHaveLength(0);
  });
});
